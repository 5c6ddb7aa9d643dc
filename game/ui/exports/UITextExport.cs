using Engine.Text;
using Engine.Ui;
using static WindowParts;

/// <summary>Texts, their looks, and how they fit.</summary>
public static class UITextExport
{
    const int Bold = 1, Italic = 2;

    static Text? Of(uint windowId) => On<Text>(windowId);

    public static void SetText(uint windowId, string text) => Of(windowId)?.Content = text;
    public static string GetText(uint windowId) => Of(windowId)?.Content ?? "";

    /// <summary>Sets the text and widens its rectangle to it, up to a limit beyond which it breaks into lines.</summary>
    public static void SetTextSize(uint windowId, string contentStr, float textSizeMinWidth, float textSizeMaxWidth)
    {
        if (Of(windowId) is not { } text) return;
        text.Content = contentStr;
        var wanted = text.PreferredWidth;
        if (textSizeMinWidth >= wanted) return;
        text.Rect.Width = MathF.Min(wanted, textSizeMaxWidth);
        if (wanted > textSizeMaxWidth) text.Rect.Height = MathF.Ceiling(text.PreferredHeight);
    }

    /// <summary>Makes the rectangle as wide as a text would be; the element keeps its own.</summary>
    /// <param name="content">Empty for the element's own text.</param>
    public static void CenterTextAccordingPreferredWidth(uint windowId, float maxWidth, string content)
    {
        if (Of(windowId) is { } text) text.Rect.Width = MathF.Min(maxWidth, text.PreferredWidthOf(string.IsNullOrEmpty(content) ? text.Content : content));
        else VXDebug.LogError("CenterTextAccordingPreferredWidth 没有找到Text组件");
    }

    /// <param name="htmlColor">As "#rrggbb" or "#rrggbbaa"; anything else changes nothing.</param>
    public static void SetHtmlColor(uint windowId, string htmlColor)
    {
        if (Color.TryParse(htmlColor, out var color)) Of(windowId)?.Color = color;
    }

    public static void SetColorText(uint windowId, string text, string htmlColor)
    {
        SetText(windowId, text);
        SetHtmlColor(windowId, htmlColor);
    }

    /// <summary>Eight digits, red first and alpha last.</summary>
    public static string GetHtmlColor(uint windowId)
    {
        if (Of(windowId) is not { } text) return "";
        var bytes = text.Color.Pack();
        return $"{bytes & 255:X2}{bytes >> 8 & 255:X2}{bytes >> 16 & 255:X2}{bytes >> 24:X2}";
    }

    public static void SetTextColor(uint windowId, int r, int g, int b, int a) => Of(windowId)?.Color = FromBytes(r, g, b, a);
    public static void SetTextColorF(uint windowId, float r, float g, float b, float a) => Of(windowId)?.Color = new Color(r, g, b, a);

    /// <summary>Colours the outline and the shadow.</summary>
    public static void SetTextOutlineColor(uint windowId, int r, int g, int b, int a)
    {
        if (Of(windowId) is { } text) SetTextOutlineColor(text.Transform, r, g, b, a);
    }

    /// <inheritdoc cref="SetTextOutlineColor(uint, int, int, int, int)"/>
    public static void SetTextOutlineColor(Transform element, int r, int g, int b, int a)
    {
        if (element.Get<Text>() is { } text) text.OutlineColor = text.ShadowColor = FromBytes(r, g, b, a);
    }

    static Color FromBytes(int r, int g, int b, int a) => new(r / 255f, g / 255f, b / 255f, a / 255f);

    public static void SetFontSize(uint windowId, int size) => Of(windowId)?.FontSize = size;
    public static int GetFontSize(uint windowId) => (int)(Of(windowId)?.FontSize ?? 0);

    /// <param name="style">1 is bold, 2 italic, 3 both.</param>
    public static void SetFontStyle(uint windowId, int style)
    {
        if (Of(windowId) is { } text) (text.Bold, text.Italic) = ((style & Bold) != 0, (style & Italic) != 0);
    }

    public static int GetFontStyle(uint windowId) => Of(windowId) is { } text ? (text.Bold ? Bold : 0) + (text.Italic ? Italic : 0) : 0;

    /// <param name="alignment">From 0, upper left, row by row to 8, lower right.</param>
    public static void SetAlignment(uint windowId, int alignment) => Of(windowId)?.Align = (Align)Math.Clamp(alignment, 0, 8);
    public static int GetAlignment(uint windowId) => (int)(Of(windowId)?.Align ?? 0);

    /// <param name="multiLine">Despite the name, true lets a line run on beyond the rectangle and false breaks it.</param>
    public static void SetMultiLine(uint windowId, bool multiLine) => Of(windowId)?.Wraps = !multiLine;
    public static bool GetMultiLine(uint windowId) => Of(windowId) is { Wraps: false };

    /// <param name="overflowMethod">0 leaves out lines that have no room, 1 shows them below the rectangle.</param>
    public static void SetOverflowMethod(uint windowId, int overflowMethod)
    {
        if (overflowMethod is 0 or 1) Of(windowId)?.Truncates = overflowMethod == 0;
    }

    public static int GetOverflowMethod(uint windowId) => Of(windowId) is { Truncates: false } ? 1 : 0;

    /// <inheritdoc cref="TextMaxWidth.CheckMaxWidth"/>
    public static void CheckMaxWidth(uint windowId) => On<TextMaxWidth>(windowId)?.CheckMaxWidth();

    /// <inheritdoc cref="TextOverflowEllipsis.SetEllipsize"/>
    public static void SetEllipsize(uint windowId)
    {
        if (On<TextOverflowEllipsis>(windowId) is { } fitting) fitting.SetEllipsize();
        else VXDebug.LogError("没有找到SetEllipsize依赖的TextOverflowEllipsis组件");
    }
}

/// <summary>The sizes that an element asks its layout for. Axis 0 is the width, 1 the height.</summary>
public static class UILayoutUtilityExport
{
    public static float GetMinSize(uint windowId, int axis) => Measure(windowId, axis).Min;
    public static float GetFlexibleSize(uint windowId, int axis) => Measure(windowId, axis).Flexible;
    public static float GetPreferredSize(uint windowId, int axis) => Measure(windowId, axis).Preferred;

    public static float GetMinWidth(uint windowId) => GetMinSize(windowId, 0);
    public static float GetMinHeight(uint windowId) => GetMinSize(windowId, 1);
    public static float GetFlexibleWidth(uint windowId) => GetFlexibleSize(windowId, 0);
    public static float GetFlexibleHeight(uint windowId) => GetFlexibleSize(windowId, 1);
    public static float GetPreferredWidth(uint windowId) => GetPreferredSize(windowId, 0);

    /// <summary>Only for texts. One that is hidden or off is shown, since nothing else can be measured.</summary>
    public static float GetPreferredHeight(uint windowId)
    {
        if (On<Text>(windowId) is not { } text) return 0;
        foreach (var component in text.Object.Components.ToArray())
            if (component is ILayoutSource && !component.IsRunning) component.Enabled = text.Object.ActiveSelf = true;
        return GetPreferredSize(windowId, 1);
    }

    static LayoutSize Measure(uint windowId, int axis) => On<RectTransform>(windowId) is { } rect && axis is 0 or 1 ? Layout.Measure(rect, axis) : default;
}
