using System.Collections;
using System.Numerics;
using Engine.Motion;
using Engine.Ui;
using QmNativeCore;
using Vxf.UI;
using static GameEventDefine;

// What happens over the whole screen. Each object plays its clip as soon as it appears.
public sealed partial class BattleUIController
{
    const float RallyFlight = 1.2f, RallyCurve = 0.5f;

    /// <summary>Two rainbows close on the place where they were joined, and burst there.</summary>
    [Authored] public ClipPlayer? DoubleRainbowNode;
    [Authored] public ClipPlayer? DoubleRainbowEffectNode;

    /// <summary>Lights up the row and the column that are cleared.</summary>
    [Authored] public ClipPlayer? Cross;

    /// <summary>What a level is given to begin with: it flies from one place to a place for each.</summary>
    [Authored] public List<SceneObject> Buffs = [];
    [Authored] public List<Transform> BuffEnds = [];
    [Authored] public Transform? BuffStart;

    /// <summary>The words of a level for what it wants above all, and for what else it wants.</summary>
    [Authored] public Text? RRHTarget;
    [Authored] public Text? MinorTarget;

    public void UpdataRRHTarget(string rrh, string minor)
    {
        RRHTarget?.Content = rrh;
        MinorTarget?.Content = minor;
    }

    public void PlayDoubleRainbowAnimNew(Vector3 position) => StartRoutine(DoubleRainbow(position));

    IEnumerator DoubleRainbow(Vector3 position)
    {
        foreach (var shown in (ClipPlayer?[])[DoubleRainbowNode, DoubleRainbowEffectNode])
        {
            if (shown is null) continue;
            yield return Show(shown, position);
        }
    }

    static IEnumerator Show(ClipPlayer shown, Vector3 position)
    {
        shown.Transform.Position = position;
        shown.Object.ActiveSelf = false;
        shown.Object.ActiveSelf = true;
        yield return Wait.Seconds(shown.Find()!.Length);
        shown.Object.ActiveSelf = false;
    }

    public void PlayCross(Vector3 position, bool isNewbie)
    {
        if (Cross is null) return;
        if (!isNewbie) GameEventManager.Instance.RaiseEvent(GAME_ENABLE_SETTING, new EnableSettingArg { bEnable = false, delayEnableTime = Cross.Find()!.Length });
        StartRoutine(Show(Cross, position));
    }

    /// <summary>Brings the gifts of a level; play begins when they are there.</summary>
    public void PlayRallyBuffAnim() => StartRoutine(RallyBuffs());

    IEnumerator RallyBuffs()
    {
        for (var i = 0; i < Buffs.Count; i++)
        {
            Buffs[i].ActiveSelf = true;
            TweenBezier.Begin(Buffs[i], RallyFlight, BuffStart, BuffEnds[i], up: i % 2 == 0, RallyCurve);
        }
        yield return Wait.Seconds(RallyFlight);
        foreach (var buff in Buffs) buff.ActiveSelf = false;
        if (Boards.Current is { } board) QmRequest.LoadFinish(board.Context);
        GameEventManager.Instance.RaiseEvent(START_GAME);
    }
}

/// <summary>What scripts can let happen on the screen of a level.</summary>
public static class BattleUIExport
{
    /// <inheritdoc cref="BattleUIController.PlayRallyBuffAnim"/>
    public static void PlayRallyBuffAnim() => BattleUIController.Instance?.PlayRallyBuffAnim();

    public static void ShowReloadTip() => BattleUIController.Instance?.ShowReloadTip();

    /// <inheritdoc cref="BattleUIController.UpdataRRHTarget"/>
    public static void UpdataRRHTarget(string rrh, string minor) => BattleUIController.Instance?.UpdataRRHTarget(rrh, minor);
}
