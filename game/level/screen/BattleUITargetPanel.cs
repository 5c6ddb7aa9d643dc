/*
 * Fills a grid with one slot for each target of the level and passes on the news that a target is
 * complete. OnEnable hands the slot list to the battle screen, and OnMapInit refills that same
 * list, so a reference to it stays valid from level to level. FinishedTargets does the counting
 * against this list.
 */
using System.Numerics;
using Engine.Ui;
using QmCore.Data;
using static GameEventDefine;

/// <summary>Lists the targets of a level, for the first battle and the second kind of interface.</summary>
public sealed class BattleUITargetPanel : Component
{
    const float MAX_INV = 60;

    readonly List<BattleTargetItemController> items = [];
    readonly FinishedTargets finished = new();

    [Authored(Required = true)] public GridGroup LevelTargets = null!;
    [Authored(Required = true)] public SceneObject TargetPrefab = null!;
    [Authored] public Text? LevelName;
    [Authored] public Transform? CenterDummy;

    protected override void OnEnable()
    {
        if (BattleUIController.Instance is { } screen) (screen.CenterDummy, screen.Targets) = (CenterDummy, items);
        Listen(true);
    }

    protected override void OnDisable() => Listen(false);

    void Listen(bool isOn)
    {
        GameEventManager.Instance.Listen(isOn, GAME_MAP_INIT, OnMapInit);
        GameEventManager.Instance.Listen(isOn, GAME_ITEM_COLLECT_FINISHED, OnNotifyItemCollectFinished);
    }

    void OnMapInit(GameEventArgs? argument)
    {
        if (argument is not MapInitArg init || MapTableUtility.Instance.Get(init.MapID) is not { } map) return;
        LevelName?.Content = LevelTitle.Of(map);
        // Ids left from the last level would count towards this one and could report it complete
        // too early.
        finished.Clear();
        foreach (var slot in items) slot.OrNone()?.Object.DestroyNow();
        items.Clear();
        LevelTargets.Spacing = new Vector2(0, SpacingOf(map.Target.Count, LevelTargets.Object.Rect.Height, LevelTargets.CellSize.Y));
        foreach (var target in map.Target)
        {
            // The prefab may come without the controller, which is added then.
            var slot = TargetPrefab.Copy(LevelTargets.Transform).GetOrAdd<BattleTargetItemController>();
            slot.InitItem(target.Count, target.Id);
            slot.ItemSetOutLine(map.Diff);
            items.Add(slot);
        }
        BattleUIController.Instance?.TakesCoins = true;   // they need no place to fly to
    }

    /// <summary>What is free between the slots and around them, shared out.</summary>
    static float SpacingOf(int slots, float height, float slot) => slots < 2 ? 0 : Math.Clamp((height - slot * slots) / (slots + 1), 0, MAX_INV);

    void OnNotifyItemCollectFinished(GameEventArgs? argument)
    {
        // The result can be dropped, as Add itself raises GAME_COLLECT_DONE and tells the core.
        if (argument is ItemCollectFinishedArg { CollectID: var id }) _ = finished.Add(id, items);
    }
}
