using QmCore.Data;
using VX.Game.Effect;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>A camera poses when the board appears, and again when it is free to take photos.</summary>
sealed class CameraLooks : KindLooks
{
    [RowOf(typeof(QmEffectInfo))] const int PoseEffect = 1215;
    const int EffectOrder = 101;

    public override void Present(int state)
    {
        if (state == 1) Play(Blast);
        else if (IsCovered) Play(BigObstacoLoop);
        else
        {
            Play(BigObstacolPack);
            EffectItem.Play(new EffectParams(PoseEffect, view.GameObject, EffectOrder, Board));
        }
    }
}
