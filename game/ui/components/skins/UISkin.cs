/// <summary>Switches a part of the interface between looks that its template has ready.</summary>
public sealed class UISkin : Component
{
    static readonly Dictionary<SkinComponentType, IUISkinHandler> handlers = new()
    {
        [SkinComponentType.Image] = new UISkinGraphicHandler(),
        [SkinComponentType.GradientColor] = new UISkinGradientColorHandler(),
    };

    [Authored] public List<UISkinDatas> SkindatasList = [];

    /// <summary>The look that shows, counted from 0. Setting it shows it, also when it is the same.</summary>
    public int EnableSkinIndex
    {
        get;
        set
        {
            field = value;
            RefreshSkin();
        }
    }

    public void RefreshSkin()
    {
        foreach (var data in SkindatasList[EnableSkinIndex].SkindataList) handlers[data.type].DoHandle(data);
    }
}

/// <summary>One look.</summary>
public sealed class UISkinDatas : IAuthoredValue
{
    [Authored] public List<UISkinData> SkindataList = [];
}

/// <summary>What a look changes on one element.</summary>
public sealed class UISkinData : IAuthoredValue
{
    [Authored] public SceneObject? GameObject;
    [Authored] public SkinComponentType type = SkinComponentType.Invalid;
    [Authored] public AttributeType attribute = AttributeType.Invalid;

    /// <summary>Colours as "ff8800" or "ff880080", several with ";" between them; or the name of a picture.</summary>
    [Authored] public string skinValue = "";

    public static Color ConvertToColor(string value) =>
        Color.TryParse("#" + value, out var color) ? color : throw new FormatException($"\"{value}\" is no colour such as \"ff8800\".");

    public static List<Color> ConvertToGradientColors(string value) => [.. value.Split(';').Select(ConvertToColor)];
}

public enum SkinComponentType { Invalid = -1, Text, Image, GradientColor }

public enum AttributeType { Invalid = -1, Color, Size, Url }
