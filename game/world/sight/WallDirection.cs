using Engine.Drawing;

public enum WallDirectionEnum { East, South, West, North }

/// <summary>Hides the walls of a side of a house while the camera looks along the way that this one faces, so that the player sees into the rooms.</summary>
/// <remarks>Any wall of a side can hide the whole side.</remarks>
public sealed class WallDirection : Component
{
    readonly List<MeshRenderer> own = [];

    [Authored] public WallDirectionEnum diretion;

    /// <summary>Its forward axis is the way that the wall faces.</summary>
    [Authored] public Transform? NormalDirection;

    protected override void OnCreate() => Sides.Current.Add(diretion, Object, own);

    protected override void OnDestroy() => Sides.Current.Remove(diretion, own);

    protected override void OnUpdate()
    {
        if (!NormalDirection.Alive() || (CameraManager.GetIntance()?.DefaultCamera.OrNone() ?? Camera.Main) is not { } eye) return;
        Sides.Current.Show(diretion, VisibilityFor(System.Numerics.Vector3.Dot(eye.Transform.Forward, NormalDirection.Forward)) >= 0.3f);
    }

    /// <summary>From 0 to 1, by how much the camera looks along the wall's way.</summary>
    public static float VisibilityFor(float along)
    {
        var against = 0.15f - along;
        return against >= 0.05f ? 1 : MathF.Max((against - 0.1f) / 0.1f + 1, 0);
    }
}

/// <summary>Something that hangs on the walls of a side, and goes with them.</summary>
public sealed class WallProp : Component
{
    readonly List<MeshRenderer> own = [];

    [Authored] public WallDirectionEnum diretion;

    protected override void OnEnable() => Sides.Current.Add(diretion, Object, own);

    protected override void OnDisable() => Sides.Current.Remove(diretion, own);
}

/// <summary>What belongs to the four sides of the houses in a world, and which of it was hidden in this frame.</summary>
sealed class Sides
{
    readonly List<MeshRenderer>[] wallDatas = [[], [], [], []];
    readonly int[] hidden = new int[4];   // the frame in which a wall has hidden the side

    public static Sides Current => PerWorld<Sides>.Current;

    public void Add(WallDirectionEnum side, SceneObject what, List<MeshRenderer> own)
    {
        own.Clear();
        what.GetAllBelow(own);
        wallDatas[(int)side].AddRange(own);
    }

    public void Remove(WallDirectionEnum side, List<MeshRenderer> own)
    {
        foreach (var renderer in own) wallDatas[(int)side].Remove(renderer);
        own.Clear();
    }

    public void Show(WallDirectionEnum side, bool isShown)
    {
        if (isShown && hidden[(int)side] == Time.Frame) return;
        if (!isShown) hidden[(int)side] = Time.Frame;
        foreach (var renderer in wallDatas[(int)side])
            if (renderer.Alive()) renderer.Enabled = isShown;
    }
}
