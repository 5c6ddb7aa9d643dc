using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using coremsg;
using Engine.Drawing;
using Engine.Motion;
using Engine.Ui;
using tbl;
using static GameEventDefine;

/// <summary>Brings the panels around a board, as the table of panels says, and takes them away at the level's end.</summary>
/// <remarks>A panel that serves nothing but common levels is made for each of them; the others stay as long as the scene does.</remarks>
public sealed class BattleUILoader : Component
{
    const float MOVE_DISTANCE = 100, PanelAnim = 0.2f, FadeAnim = 0.8f;
    const float BeforeClosing = 2, BeforeCurtain = 1.6f;   // until then the last pieces are gathered; a level of coins has nothing more to show

    /// <summary>What marks the panels of a mode of play. The tutorial brings its own.</summary>
    static readonly Dictionary<int, Func<UIBundleBase, bool>> PanelLevelTypeMap = new() { [0] = static row => row.isCommonUse };

    readonly Dictionary<string, SceneObject> PanelAllLoaded = [];
    readonly Dictionary<SceneObject, Vector3> PanelToBeHideInItem = [];   // what steps aside while an item is used, and its place

    public static BattleUILoader? Instance => Sole<BattleUILoader>.Instance;

    /// <summary>A board that plays by itself is in no procedure that would bring its panels.</summary>
    [Authored] public bool LoadsItself;

    static IEnumerable<UIBundleBase> Rows => PanelLevelTypeMap.TryGetValue(GamePlayModule.Instance.GetGameMode(), out var isWanted)
        ? UIBundleBaseUtility.Instance.Data.Values.Where(row => isWanted(row) && Fits(row)) : [];

    /// <summary>Whether the panel belongs to the kind of interface that the player has: 0 to both, 1 to the first, 2 to the second.</summary>
    static bool Fits(UIBundleBase row) => row.loadType == 0 || row.loadType != 2 - UIPanelServiceExport.GetUIType();

    static bool IsForOneLevel(UIBundleBase row) => row is { isCommonUse: true, isRallyUse: false, isWeeklyUse: false, isNPCUse: false, isDanUse: false, isBossUse: false };

    protected override void OnCreate() => Sole<BattleUILoader>.Instance = this;

    protected override void OnEnable() => Listen(true);

    protected override void OnDisable() => Listen(false);

    void Listen(bool isOn)
    {
        var events = GameEventManager.Instance;
        events.Listen(isOn, GAMEPLAY_STATE_CHANGE, OnStateChanged);
        events.Listen(isOn, GAME_OPERATE, OnOperate);
        events.Listen(isOn, GAME_OPERATE_REMOVE, OnOperateEnd);
    }

    protected override void OnStart()
    {
        if (LoadsItself) Load();
    }

    /// <summary>Brings the panels for the mode that is played next.</summary>
    public void Load()
    {
        foreach (var row in Rows) Load(row);
    }

    /// <summary>The same with one panel in a frame, and its files read before.</summary>
    public IEnumerator LoadInSteps()
    {
        foreach (var row in Rows.ToList())
        {
            if (!PanelAllLoaded.ContainsKey(row.name)) yield return Templates?.LoadAsync<SceneObject>(PathOf(row));
            Load(row);
            yield return null;
        }
    }

    static ResourceLoader? Templates => ResourceService.Instance.GetResourceLoader(ResourceType.Panel);

    static string PathOf(UIBundleBase row) => $"{row.bundle_name}/{row.path}";

    void Load(UIBundleBase row)
    {
        if (!PanelAllLoaded.TryGetValue(row.name, out var panel) && !TryMake(row, out panel)) return;
        panel.ActiveSelf = row.active;
        PlayClip(panel, 0);
    }

    bool TryMake(UIBundleBase row, [NotNullWhen(true)] out SceneObject? panel)
    {
        var template = Templates?.Load<SceneObject>(PathOf(row));
        panel = template?.Copy(Transform.Find(row.root_name) ?? Transform);
        if (panel is null) return false;
        PanelAllLoaded[row.name] = panel;
        panel.GetOrAdd<GraphicRaycaster>();
        var canvas = panel.GetOrAdd<Canvas>();
        (canvas.OverridesSorting, canvas.SortingOrder) = (true, row.sortingOrder);
        if (row.needItemHide) PanelToBeHideInItem[panel] = panel.Transform.Position;
        return true;
    }

    /// <summary>Takes down what was made for this level alone.</summary>
    public void Unload()
    {
        foreach (var row in Rows)
        {
            if (!IsForOneLevel(row) || !PanelAllLoaded.Remove(row.name, out var panel)) continue;
            PanelToBeHideInItem.Remove(panel);
            panel.Destroy();
        }
    }

    public void DeactiveAllPanels()
    {
        StopRoutines();
        foreach (var panel in PanelAllLoaded.Values) panel.ActiveSelf = false;
        if (Curtain is { } curtain) (curtain.BGImage, curtain.Enabled) = (null, false);
    }

    void OnOperate(GameEventArgs? argument) => SetItemPanelState(false);

    void OnOperateEnd(GameEventArgs? argument) => SetItemPanelState(true);

    public void SetItemPanelState(bool shown)
    {
        foreach (var (panel, place) in PanelToBeHideInItem)
            if (panel.Alive()) panel.Transform.Position = place - new Vector3(shown ? 0 : MOVE_DISTANCE, 0, 0);
    }

    void OnStateChanged(GameEventArgs? argument)
    {
        if (argument is GamePlayStateChangedArg { State: (int)QmEnumLevelStateType.EN_ELST_RESULT_WIN }) AnimClose();
    }

    /// <summary>The level is over: the scenery closes over the board, and the panels go.</summary>
    public void AnimClose()
    {
        BattleUIController.Instance?.HideJumpSuccess();   // it would take the first touch of what comes now
        foreach (var panel in PanelAllLoaded.Values)
            if (panel.ActiveSelf) StartRoutine(AnimPanel(panel));
        StartRoutine(AnimCamera());
    }

    static IEnumerator AnimPanel(SceneObject panel)
    {
        yield return Wait.Seconds(GameLevelExport.IsGoldLevel(PlayerController.Instance.MapInitLevelConst) ? BeforeCurtain : BeforeClosing);
        var length = PlayClip(panel, 1);
        if (length > PanelAnim) VXDebug.LogWarning($"BattleUILoader Close Anim Too Long [{length} > {PanelAnim}]");
        if (length > 0) yield return Wait.Seconds(Math.Min(length, PanelAnim + FadeAnim));
        panel.ActiveSelf = false;
    }

    /// <param name="index">0 lets a panel come, 1 lets it go.</param>
    /// <returns>The seconds that it takes.</returns>
    static float PlayClip(SceneObject panel, int index)
    {
        if (panel.Get<ClipPlayer>() is not { } player || player.Clips.Count <= index) return 0;
        player.Stop();
        player.Play(player.Clips[index].Name);
        return player.Clips[index].Length;
    }

    static FadeByMask? Curtain => Camera.Main?.Get<FadeByMask>();

    static IEnumerator AnimCamera()
    {
        if (Curtain is not { } curtain || VXMapController.Instance is not { BG0: { } scenery }) yield break;
        (curtain.BGImage, curtain.SimpleFade, curtain.Percent, curtain.Enabled) = (scenery, GameQualityLevel.Instance.GetQualityLevel() == 0, 0, true);
        yield return Wait.Seconds(BeforeCurtain);
        for (var start = Time.Now; curtain.Percent < 1; curtain.Percent = (float)Math.Min((Time.Now - start) / FadeAnim, 1)) yield return null;
    }
}
