using Engine.Motion;

namespace Vxf.UI;

/// <summary>How a motion goes on after its first round.</summary>
public enum LoopType
{
    Restart,

    /// <summary>There and back.</summary>
    Yoyo,
}

public static class Loops
{
    /// <param name="loops">Rounds in all, each way counting as one; less than 0 is without end.</param>
    public static Tween Looped(this Tween tween, int loops, LoopType type) => type == LoopType.Yoyo ? tween.PingPong(loops == 0 ? 1 : loops) : tween.Repeat(loops == 0 ? 1 : loops);
}
