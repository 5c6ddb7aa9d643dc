using Engine.Ui;

/// <summary>Changes one kind of component as a look says.</summary>
public interface IUISkinHandler
{
    void DoHandle(UISkinData data);
}

/// <summary>Colours graphics and gives them other pictures.</summary>
public sealed class UISkinGraphicHandler : IUISkinHandler
{
    public void DoHandle(UISkinData data)
    {
        var graphic = data.GameObject!.Get<Graphic>()!;
        switch (data.attribute)
        {
            case AttributeType.Invalid:
                break;
            case AttributeType.Color:
                graphic.Color = UISkinData.ConvertToColor(data.skinValue);
                break;
            case AttributeType.Url:
                if (Pictures.Find(data.skinValue) is not { } picture) VXDebug.LogError("not found image :" + data.skinValue);
                else if (graphic is Image image) image.Show(picture, inItsSize: false);
                else if (graphic is RawImage raw) raw.Show(picture, inItsSize: false);
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(data), data.attribute, "A skin can't change this of a picture.");
        }
    }
}

/// <summary>Sets the colours of a gradient: at the top, at the bottom, on the left and on the right. They are multiplied where they meet.</summary>
public sealed class UISkinGradientColorHandler : IUISkinHandler
{
    public void DoHandle(UISkinData data)
    {
        if (data.attribute != AttributeType.Color || UISkinData.ConvertToGradientColors(data.skinValue) is not [var top, var bottom, var left, var right]) return;
        var gradient = data.GameObject!.Get<Gradient>()!;
        (gradient.TopLeft, gradient.TopRight, gradient.BottomLeft, gradient.BottomRight) = (top * left, top * right, bottom * left, bottom * right);
    }
}
