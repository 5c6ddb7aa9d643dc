using System.Numerics;
using Engine.Ui;
using static WindowParts;

/// <summary>Many pictures on one element: a <see cref="Collage"/>.</summary>
public static class UICollageExport
{
    /// <summary>Adds a picture by its name, which stands on the point, seen from the element's pivot. All must share a texture.</summary>
    public static void Add(uint windowId, string name, float x, float y, float scale)
    {
        if (On<Collage>(windowId) is not { } collage) return;
        if (Pictures.Find(name) is { } picture) collage.Add(picture, new Vector2(x, y), scale);
        else VXDebug.LogError("not found image :" + name);
    }

    public static void Clear(uint windowId) => On<Collage>(windowId)?.Clear();
}
