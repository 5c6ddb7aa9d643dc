using Engine.Ui;

/// <summary>Keeps the text on its object from asking for more than a certain width.</summary>
public sealed class TextMaxWidth : Component
{
    [Authored] public float maxWidth = 100;

    /// <summary>To be called when the text has changed: a long one gets the width, a short one as much as it needs.</summary>
    public void CheckMaxWidth()
    {
        if (Get<Text>() is not { } text || Get<LayoutElement>() is not { } layoutElement) return;
        var isCapped = layoutElement.PreferredWidth >= 0;
        if (!isCapped && text.PreferredWidth > maxWidth) layoutElement.PreferredWidth = maxWidth;
        else if (isCapped && text.PreferredWidth < maxWidth) layoutElement.PreferredWidth = -1;
    }
}

/// <summary>Shortens the text on its object until it fits.</summary>
public sealed class TextOverflowEllipsis : Component
{
    /// <summary>To be called when the text has changed. Where not even a letter fits, the text stays as it is.</summary>
    public void SetEllipsize()
    {
        if (Get<Text>() is not { } text) return;
        var room = Get<TextMaxWidth>()?.maxWidth ?? text.Rect.Width;
        if (text.PreferredWidth < room) return;
        var whole = Texts.Of(text.Content);
        for (var length = whole.Length - 1; length > 0; length--)
        {
            if (char.IsLowSurrogate(whole[length])) continue;   // a letter of two parts
            var shortened = whole[..length] + "...";
            if (text.PreferredWidthOf(shortened) >= room) continue;
            text.Content = shortened;
            return;
        }
    }
}
