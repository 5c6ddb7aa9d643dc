using System.Collections;
using System.Numerics;
using Engine.Motion;
using Engine.Ui;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data;
using static GameEventDefine;

/// <summary>Gathers what is left of the board when a level is won. Scripts hear "OnBattleGathered" when it is over, or has been passed over by a touch.</summary>
public sealed class BattleUICollectPanel : Component
{
    [RowOf(typeof(AudioEventBase))] const int BirthAudio = 10015, CollectAudio = 10031;

    /// <summary>Where all of it flies to. It comes by its first clip and goes by its second one.</summary>
    [Authored(Required = true)] public ClipPlayer CollectCenter = null!;
    [Authored(Required = true)] public Button Touch = null!;

    /// <summary>On their way all pieces pass through a smaller picture of the board.</summary>
    [Authored(Required = true)] public RectTransform CollectRect = null!;

    protected override void OnCreate() => Touch.Clicked += End;

    protected override void OnEnable()
    {
        Show(false);
        GameEventManager.Instance.RegisterEvent(UI_GAME_WAIT_TO_ENTER_HALL, OnWait);
    }

    protected override void OnDisable() => GameEventManager.Instance.UnregisterEvent(UI_GAME_WAIT_TO_ENTER_HALL, OnWait);

    void OnWait(GameEventArgs? argument)
    {
        StopRoutines();
        StartRoutine(Collect());
    }

    IEnumerator Collect()
    {
        Show(true);
        AudioManager.Instance.PlayAudio(BirthAudio);
        CollectCenter.Play(CollectCenter.Clips[0].Name);
        yield return Wait.Seconds(CollectCenter.Clips[0].Length);
        AudioManager.Instance.PlayAudio(CollectAudio);
        var (low, high) = (CollectRect.Min, CollectRect.Max);
        GameEventManager.Instance.RaiseEvent(UI_GAME_END_COLLECT, new UIGameEndColldecArg
        {
            Target = CollectCenter.Transform,
            TopLeft = CollectRect.ToWorld(new Vector3(low.X, high.Y, 0)), BottomRight = CollectRect.ToWorld(new Vector3(high.X, low.Y, 0)),
        });
        yield return Wait.Seconds(QmConfig.Instance.AnimationConfig.GameEndCollect);
        CollectCenter.Play(CollectCenter.Clips[1].Name);   // nobody waits for that: the meadow is empty
        End();
    }

    void End()
    {
        StopRoutines();
        Touch.Object.ActiveSelf = false;
        LuaService.Instance.FireEvent("OnBattleGathered");
    }

    void Show(bool isOn) => CollectCenter.Object.ActiveSelf = Touch.Object.ActiveSelf = isOn;
}
