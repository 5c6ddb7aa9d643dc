/*
 * Drives one hidden object through three animation states (hidden, resting, hinting), chosen anew
 * on each update from saved progress, the main cinematic and the main character's position.
 * OnStart accepts the table row only if it is usable and the object isn't completed; otherwise row
 * stays null, and updates, taps and level results are ignored. A tap passes through OnClick and
 * ClickAniComplete to EasterEggsService.GoOn. The answer comes back as events: one makes the
 * object tappable again, the other hides it after a win or puts it to rest.
 */
using System.Collections;
using System.Numerics;
using QmCore.Data;
using tbl;

/// <summary>Something hidden in a garden. It hints at itself when the main character comes near; a tap leads to its story, and that to its level.</summary>
public sealed class LogicObjectEasterEggs : LogicObject
{
    const string Rests = "Idle00", Hints = "Hint", Hides = PrefabAnimation.PARAMETER_HIDE, MiddlePart = "EasterLogic";
    [RowOf(typeof(AudioEventBase))] const int FoundAudio = 10010;

    TableEasterEggs? row;
    PrefabAnimation? moves;
    SceneObject? clickEffect, hintEffect;
    /// <summary>
    /// Both drop on an accepted tap and rise together in OnUpdated, so one tap can't start the
    /// story twice.
    /// </summary>
    bool canClick = true, canHint = true;
    string shown = "";

    [Authored(Required = true), RowOf(typeof(TableEasterEggs))] public int EasterEggsId;

    /// <summary>Where it is.</summary>
    public Vector3 Middle { get; private set; }

    /// <summary>
    /// An id without a table row counts as 0, the same as not begun.
    /// </summary>
    int State => EasterEggsService.Instance.GetLevelEasterEggs(EasterEggsId)?.type ?? 0;

    bool IsFound => State == EasterEggsService.Completed;

    /// <summary>The story has come so far that it can be found, or it has been, and its level waits.</summary>
    bool IsOpen => !IsFound && (State != 0 || Tasks.taskInfos.IsTaskComplete(row!.check_task, nameof(LogicObjectEasterEggs)));

    protected override void OnStart()
    {
        base.OnStart();
        moves = Get<PrefabAnimation>();
        var told = TableEasterEggsUtility.Instance.Get(EasterEggsId);
        if (told is null) VXDebug.LogError("[EasterEggsService]彩蛋表找不到对应得id :" + EasterEggsId);
        else if (told.effect_rect.Count < 2) VXDebug.LogError("[EasterEggsService]特效大小距离不对   " + EasterEggsId);
        else if (told.ani_name == "") VXDebug.LogError("彩蛋表没有 点击动画名 彩蛋id:" + EasterEggsId);
        else if (IsFound) Object.ActiveSelf = false;
        else row = told;
        // Taken once here, so IsNear keeps measuring from this point even if the object moves
        // later.
        Middle = Transform.Find(MiddlePart)?.Position ?? Transform.Position;
        if (row is not null) Show(IsOpen ? Rests : Hides);
    }

    protected override void OnEnable() => Listen(true);

    protected override void OnDisable()
    {
        Listen(false);
        clickEffect.OrNone()?.ActiveSelf = false;
    }

    void Listen(bool isOn)
    {
        GameEventManager.Instance.Listen(isOn, GameEventDefine.EasterLevelFail, OnLevelEnded);
        GameEventManager.Instance.Listen(isOn, GameEventDefine.EasterObjectUpdate, OnUpdated);
    }

    protected override void OnUpdate()
    {
        if (row is null) return;
        var isOpen = IsOpen;
        // Hiding wins over hinting, and IsNear is only evaluated while hints are allowed.
        var now = !isOpen || GameCinematicService.Instance.IsPlayingMainSequence() ? Hides : canHint && IsNear ? Hints : Rests;   // it would stand before the people
        if (now != shown) Show(now);
        // Runs on every update, but the service fires its event only when the id is new to its
        // set.
        if (canClick && isOpen) EasterEggsService.Instance.addShowEggsPrefab(EasterEggsId);
    }

    /// <summary>The main character stands near enough, and the player sees it.</summary>
    bool IsNear
    {
        get
        {
            if (WorldInputManager.Instance?.worldController is not { IsIncinematic: false, Object.ActiveInHierarchy: true } || AgentService.Instance.MainAgent is not { } walker) return false;
            // A box on the ground, height ignored, with effect_rect as half sizes: for 2 and 3, an
            // offset of 1.5 in X and 3 in Z is near, 2.1 in X is not.
            var way = Vector3.Abs(walker.GetWorldPosition() - Middle);
            return way.X <= row!.effect_rect[0] && way.Z <= row.effect_rect[1];
        }
    }

    void Show(string state)
    {
        shown = state;
        // The effect is created on the first hint, then reused; an empty name or "0" means none.
        if (state == Hints && row!.hint_effect_name is not ("" or "0")) hintEffect = hintEffect.OrNone() ?? Bring(row.hint_effect_name);
        hintEffect.OrNone()?.ActiveSelf = state == Hints;
        moves?.Play(state);
    }

    SceneObject? Bring(string effect)
    {
        if (ResourceService.Instance.GetResourceLoader(ResourceType.Effect)?.Load<SceneObject>(effect) is { } template) return template.Copy(Transform.Find(row!.hint_path) ?? Transform);
        VXDebug.LogError("点击特效加载名不对" + effect);
        return null;
    }

    public override void OnClick()
    {
        if (row is null || !canClick || AreTapsBlocked || !IsOpen) return;
        canClick = canHint = false;
        AudioManager.Instance.PlayAudio(FoundAudio);
        if (row.effect_name != "") clickEffect = clickEffect.OrNone() ?? Bring(row.effect_name);
        clickEffect?.ActiveSelf = true;
        ReportExport.Report("EasterObjectClick", new Dictionary<string, string> { ["ID"] = EasterEggsId.ToString() });
        StartRoutine(ClickAniComplete());
    }

    IEnumerator ClickAniComplete()
    {
        yield return Wait.FrameEnd;
        Show(Rests);
        // For a begun egg, GoOn raises the update event before it returns, so taps are accepted
        // again during the wait below.
        EasterEggsService.Instance.GoOn(row!);
        yield return Wait.Seconds(2);
        clickEffect.OrNone()?.ActiveSelf = false;
    }

    void OnLevelEnded(GameEventArgs? args)
    {
        if (row is null || args is not GameEventDefine.EasterLevelFailArgs level || level.egg_id != EasterEggsId) return;
        // CheckEggCinematic raises this event before it starts the closing story, so the object is
        // already gone when that plays.
        if (level.is_success) Object.ActiveSelf = false;
        else Show(Rests);
    }

    void OnUpdated(GameEventArgs? args)
    {
        if (args is GameEventDefine.EasterObjectUpdateArgs egg && egg.egg_id == EasterEggsId) canClick = canHint = true;
    }
}
