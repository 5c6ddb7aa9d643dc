/*
 * Turns a pipe's picture between 0 and 90 degrees: setPipeDir sets the two angles and puts the
 * clock back, and Update moves the picture until the time is up.
 */
using System.Numerics;
using QmCore.Data;
using tbl;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>A pipe turns after each move: blasts along it pass.</summary>
sealed class PipeLooks : KindLooks
{
    [RowOf(typeof(AudioEventBase))] const int TurnAudio = 40287;
    const int FirstLevel = 50156, Level = 2;
    const float TurnTime = 20 * Time.FixedStep;

    /// <summary>
    /// At rest turned equals TurnTime, which makes Update return at once.
    /// </summary>
    float from, to, turned = TurnTime;   // degrees, seconds

    public override void Begin()
    {
        (from, to, turned) = (0, view.EntityID >= FirstLevel ? 90 : 0, TurnTime);
        Turn(to);
    }

    /// <param name="dir">1 upright, 2 level.</param>
    public void setPipeDir(int dir)
    {
        (from, to, turned) = (to, dir == Level ? 90 : 0, 0);
        if (from != to) AudioManager.Instance.PlayAudio(TurnAudio);
    }

    public override void Update()
    {
        if (turned >= TurnTime) return;
        turned = Math.Min(turned + Time.Delta, TurnTime);
        // After 10 of the 20 steps a turn from 0 to 90 stands at 45 degrees; the cap above makes
        // it end exactly on its target.
        Turn(float.Lerp(from, to, turned / TurnTime));
    }

    void Turn(float degrees) => view.Skeleton?.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, degrees * MathF.PI / 180);

    public override void Present(int state)
    {
        if (!IsCovered && view.Hp is 3 or 4) Play(view.Hp == 4 ? Cat_Appear_2 : Cat_Appear_3);
    }
}
