using System.Numerics;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data;
using VX.Game.Effect;
using static coremsg.ConveyorMoveDirection;

/// <summary>A cell of a belt: its shape, an arrow that moves with each step of the belt, and on the first cell a light that runs along all of it.</summary>
sealed class BeltLooks : KindLooks
{
    [RowOf(typeof(AudioEventBase))] const int MoveAudio = 40280;
    [RowOf(typeof(QmEffectInfo))] const int LightEffect = 1142;
    const float Entry = -0.5f;   // arrows rest between the cells, where pieces don't hide them
    const int ArrowOrder = 30, LightOrder = 39;

    static QmConfigCrashConfig Times => QmConfig.Instance.CrashConfig;

    conveyorData? here;
    EffectItem arrow, light;
    int arrowEffect;
    float step, run;   // seconds that the arrow has moved, and the light
    bool isMoving;
    conveyorData? lit;   // the cell that the light is on

    public override void Begin() => (here, lit, step, run, isMoving, arrowEffect) = (null, null, 0, 0, false, 0);

    public override void Join(QmMapInfo map)
    {
        here = Map.GetConveyorData(view.Pos, view.EntityID);
        if (here is null || view.Transform?.Find("Icon") is not { } icon) return;
        var (name, turn) = here.dir switch
        {
            UpToDown => ("Conveyor_VH", 90),
            DownToUp => ("Conveyor_VH", 270),
            LeftToRight => ("Conveyor_VH", 180),
            RightToLeft => ("Conveyor_VH", 0),
            DownToRight or RightToDown => ("Conveyor_W2", 90),
            DownToLeft or LeftToDown => ("Conveyor_W2", 0),
            UpToRight or RightToUp => ("Conveyor_W2", 180),
            _ => ("Conveyor_W2", 270),
        };
        view.ChangeIcon(name);
        icon.LocalRotation = Turns.Euler(0, 0, turn);
        icon.Object.ActiveSelf = true;
    }

    public override void Present(int state)
    {
        if (state != 0 || here is null) return;
        if (here.play_effect > 0)
            view.EffectObj = EffectItem.Play(new EffectParams(here.play_effect, view.GameObject, LightOrder, Board));
        view.EffectObj?.EffectComp?.Transform.LocalRotation = Turns.Euler(0, 0, here.cur_dir switch { 1 => 180, 2 => 90, 3 => 270, _ => 0 });
        MoveArrow(Entry);
        if (here.type != conveyorData.conveyorType.Head) return;
        lit = here;
        light = EffectItem.Play(new EffectParams(LightEffect, view.GameObject, LightOrder, Board));
    }

    /// <summary>Where the belt turns, its arrow does so in the middle of the cell.</summary>
    void MoveArrow(float along)
    {
        var effect = Arrow(along < 0 ? here!.Enters ^ 1 : here!.cur_dir);
        if (effect != arrowEffect)
        {
            arrow.ForceRecycle();
            arrow = EffectItem.Play(new EffectParams(arrowEffect = effect, view.GameObject, ArrowOrder, Board));
        }
        arrow.EffectComp?.Transform.Position = PlaceIn(here, along);
    }

    /// <summary>The effect for an arrow up, down, left or right.</summary>
    static int Arrow(int direction) => direction switch { 0 => 1140, 1 => 1139, 2 => 1138, _ => 1141 };

    /// <summary>The belt takes a step.</summary>
    public void Conveyor_Start_Move()
    {
        if (here?.type == conveyorData.conveyorType.Head) AudioManager.Instance.PlayAudio(MoveAudio);
        (isMoving, step) = (true, 0);
    }

    public override void Update()
    {
        if (isMoving && here is not null)
        {
            step += Time.Delta;
            var part = step / (Times.ConveyorJianTouMoveWaitTick * Time.FixedStep);
            isMoving = part < 1;
            MoveArrow(isMoving ? part - 0.5f : Entry);
        }
        if (lit is not null) RunAlong();
    }

    void RunAlong()
    {
        run += Time.Delta / (Times.ConveyorLiuGuangMoveTick * Time.FixedStep);
        if (run >= 1)
        {
            run -= 1;
            lit = Map.GetConveyorData(lit!.next_pos, view.EntityID) ?? here!;
        }
        if (light.EffectComp is not { } shown) return;
        shown.Transform.Position = PlaceIn(lit!, run - 0.5f);
        shown.Transform.LocalRotation = Turns.Euler(0, 0, lit!.cur_dir switch { 0 => 270, 1 => 90, 2 => 0, _ => 180 });
    }

    /// <param name="along">From -0.5, where the belt enters the cell, to 0.5, where it leaves.</param>
    Vector3 PlaceIn(conveyorData cell, float along)
    {
        var way = along < 0 ? Step(cell.Enters) * -1 : Step(cell.cur_dir);
        return Board.GetLayoutPosition(cell.cur_pos) + way * (along * Map.Grid.Step);
    }

    static Vector3 Step(int direction) => direction switch { 0 => Vector3.UnitY, 1 => -Vector3.UnitY, 2 => -Vector3.UnitX, _ => Vector3.UnitX };

    public override void End()
    {
        arrow.ForceRecycle();
        light.ForceRecycle();
        arrow = light = default;   // these looks wait for their next use, and would hold both
    }
}
