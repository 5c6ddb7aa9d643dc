using System.Numerics;
using Engine.Drawing;
using Engine.Ui;
using static WindowParts;

// Pictures of characters on elements of the interface.
public static partial class UIImageExport
{
    static GetPicsService Portraits => GetPicsService.Instance;

    /// <summary>Shows a character or thing by the address of its template, such as "people/Dog".</summary>
    public static void Set3DSprite(uint windowId, string name, string idle, int type, float x, float y, float z)
    {
        if (On<RawImage>(windowId) is not { } image) return;
        Prepare(image);
        Show(image, Portraits.GetTexTure(name, idle, new Vector3(x, y, z), (GetPicsTexture.Kind)type), name, idle);
    }

    /// <summary>Shows a dressed character as soon as it is there.</summary>
    /// <param name="type">3; nothing else is dressed.</param>
    public static async void Set3DSprite(uint windowId, int taskid, string idle, Vector3 pos, int type)
    {
        if (On<RawImage>(windowId) is not { } image) return;
        if (type != (int)GetPicsTexture.Kind.Dressed)
        {
            VXDebug.LogErrorFormat("No Image: {0}{1}", taskid, idle);
            return;
        }
        Prepare(image);
        var picture = await Portraits.NameGetTex(taskid, idle, pos);
        if (image.Alive()) Show(image, picture, taskid, idle);
    }

    static void Prepare(RawImage image)
    {
        Portraits.InitRenderTexture((int)image.Rect.Size.X, (int)image.Rect.Size.Y);
        Portraits.ResetCamera();
        Portraits.SetCameraFiledView(angle: 20);
    }

    static void Show(RawImage image, Texture? picture, object name, string idle)
    {
        if (picture is null) VXDebug.LogErrorFormat("No Image: {0}{1}", name, idle);
        else image.Show(Pictures.Of(picture), inItsSize: false);   // it was made to measure
    }
}

public static partial class UISkeletonOrImageExport
{
    /// <summary>Shows a character by the address of its template.</summary>
    public static void Set3DImage(uint windowId, string name, string idle, float x, float y, float z)
    {
        if (On<UISkeletonOrImage>(windowId) is not { } place) return;
        var picture = GetPicsService.Instance.GetTexTure(name, idle, new Vector3(x, y, z), GetPicsTexture.Kind.Character);
        place.SetRawImage(picture is null ? null : Pictures.Of(picture), name + idle);
    }
}
