/*
 * Keeps the pictures of two linked kinds of obstacle in step with the core's messages.
 * SerialObstacleLooks has no clock: the level's lines or a later message go straight to
 * setObstacle_direct, which shows or hides four links. ShrinkObstacleLooks holds the length of the
 * body and the place of this part in it. A hit changes both at once and plays a crash, while the
 * new resting picture waits until drawsIn has run out in Update.
 */
using coremsg;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data;
using static EEntityState;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>A serial obstacle shows to which neighbours it is chained.</summary>
sealed class SerialObstacleLooks : KindLooks
{
    const int LinkOrder = 40;

    public override void Place(QmMapInfo map, MsgInit level)
    {
        foreach (var line in level.line)
            if (line.object_id == view.InstanceID) setObstacle_direct(line);
    }

    /// <summary>
    /// A new message has zero for all four sides, so links left by the view's last object vanish
    /// before Place brings the real ones.
    /// </summary>
    public override void Begin() => setObstacle_direct(new MsgDataObstacleDirect());

    public void setObstacle_direct(MsgDataObstacleDirect data)
    {
        Show("root/up", "Lian_U", data.up);
        Show("root/down", "Lian_D", data.down);
        Show("root/left", "Lian_L", data.left);
        Show("root/right", "Lian_R", data.right);
        GameHelper.SetSortingOrder(view.Transform?.Find("root"), LinkOrder);
    }

    void Show(string part, string bone, uint isChained)
    {
        view.Transform?.Find(part)?.Object.ActiveSelf = isChained != 0;
        // The flag itself is the width: 0 flattens the bone to nothing, 1 shows it in full.
        if (view.Graphic?.Find(bone) is { } link) link.ScaleBy = link.ScaleBy with { X = isChained };
    }
}

/// <summary>A part of a body that shrinks: its head, its end, or one between them. With each hit the body draws in its end.</summary>
sealed class ShrinkObstacleLooks : KindLooks
{
    [RowOf(typeof(AudioEventBase))] const int ShrinkAudio = 40252, EndAudio = 40253;
    const int HeadOrder = 43, MoreTicks = 6;

    int total, index;
    float drawsIn;   // seconds until it shows its new part

    public override void Begin() => (total, index, drawsIn) = (0, 0, 0);

    public override void Place(QmMapInfo map, MsgInit level)
    {
        foreach (var part in level.shrink)
            if (part.object_id == view.InstanceID) (total, index) = ((int)part.total, (int)part.index);
        ShowShrinkSkin();
    }

    /// <summary>Upright bodies look towards the middle of the board.</summary>
    bool PosRight => view.EntityID is 50067 or 50069 && view.Pos.X > Map.Grid.Size.X / 2;

    bool IsLast => index == total - 1;

    /// <summary>The body is shorter.</summary>
    public void setShrink_direct(MsgDataShrinkData data)
    {
        (total, index) = ((int)data.total, (int)data.index);
        // Starts the clock that Update runs down; without it the part would stay in its crash
        // animation and never rest as its new self.
        drawsIn = Wait;
        Play(index > 0 ? IsLast ? Shrink_Crash3 : Shrink_Crash4
            : total == 1 ? PosRight ? Blast_bird_left : Blast_bird
            : PosRight ? Shrink_Crash1_left : Shrink_Crash2);
    }

    static float Wait => (QmConfig.Instance.CrashConfig.ShrinkCrashWaitTick + MoreTicks) * Time.FixedStep;

    public override void Update()
    {
        if (RunsOut(ref drawsIn)) ShowShrinkSkin();
    }

    void ShowShrinkSkin()
    {
        if (index > 0)
        {
            // The end is tested first: with a total of 4, the parts 1, 2 and 3 play Idle1, Idle2
            // and Idle3, but with a total of 2, part 1 is the end and plays Idle3.
            Play(IsLast ? PosRight ? Shrink_Idle3_left : Shrink_Idle3 : index == 1 ? Shrink_Idle1 : Shrink_Idle2);
            return;
        }
        // A head that is being collected keeps the sorting order it has.
        if (view.CurrentState is not (Collect or CurtainCollect)) view.SetSortingOrder(HeadOrder);
        Play(view.CurrentState == Collect ? PosRight ? Shrink_Idle4_left : Shrink_Idle4 : PosRight ? Shrink_Idle0_left : Shrink_Idle0);
    }

    public override float? Crash()
    {
        AudioManager.Instance.PlayAudio(index == 0 ? EndAudio : ShrinkAudio);
        if (index == 0) return Play(Blast);
        Play(total == 2 ? PosRight ? Blast_left : Blast : PosRight ? Collected_left : Collected);
        // Parts behind the head are gone after the shared wait, not after the length of their own
        // animation as the head is.
        return Wait;
    }
}
