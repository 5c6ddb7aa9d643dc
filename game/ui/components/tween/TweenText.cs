using Engine.Ui;

namespace Vxf.UI;

/// <summary>Reveals a text letter by letter, each in the place and looks that it has in the whole text.</summary>
public sealed class TweenText : Tweener
{
    Text? mText;
    bool isWritten;

    /// <summary>What shows at the end: a text, or what the catalogue has for it.</summary>
    [Authored]
    public string TotalText
    {
        get;
        set => (field, isWritten) = (value ?? "", false);
    } = "";

    public static TweenText? Begin(Text text, float duration, string totalText)
    {
        if (Begin<TweenText>(text.Object, duration) is not { } tween) return null;
        tween.TotalText = totalText;
        tween.EndIfInstant();
        return tween;
    }

    protected override void OnUpdate(float factor, bool isFinished)
    {
        mText ??= Get<Text>();
        if (mText is null) return;
        if (!isWritten) mText.Content = TotalText;
        isWritten = true;
        mText.LettersShown = isFinished ? int.MaxValue : Math.Max(1, (int)(mText.Arranged.Letters.Length * factor));
    }
}
