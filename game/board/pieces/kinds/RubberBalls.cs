using static QmCore.Data.QmAnimationStateDefine;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>A rubber ball gets hotter with every hit, and stays so until it flies.</summary>
sealed class RubberBallLooks : KindLooks
{
    static readonly State[] Heat = [Idle5, Idle4, Blast_Loop];

    public override bool Rest()
    {
        Play(Heat[Math.Clamp(view.Hp, 0, Heat.Length - 1)]);
        return true;
    }
}
