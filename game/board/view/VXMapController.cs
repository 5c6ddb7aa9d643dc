using QmNativeCore;

/// <summary>The board on which the game's levels are played.</summary>
public sealed class VXMapController : BoardController
{
    /// <summary>The one of this world, or null.</summary>
    public static VXMapController? Instance => Sole<VXMapController>.Instance;

    public override Context Context => NativeCoreImport.Context;
    internal override int Rank => 0;

    protected override void OnCreate()
    {
        base.OnCreate();
        Sole<VXMapController>.Instance = this;
    }
}
