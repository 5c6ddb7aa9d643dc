/*
 * Runs one tool button through ready, waiting, locked and ready again. UpdateItem rebuilds
 * TimeItems from the bag, and the shown count, the icon and the ids sent on use are read from that
 * list. A click sets bReqUse; GAME_OPERATE then dims the buttons that are not waiting.
 * GAME_OPERATE_REMOVE or GAME_USE_ITEM_FAILED ends the wait and starts a short lock, which
 * OnUpdate counts down until Resume opens the buttons.
 */
using System.Collections;
using Engine.Ui;
using QmCore.Data;
using QmNativeCore;
using tbl;
using VX.Core.QmCore.Data;
using static BagStaticsSaveData;
using static GameEventDefine;

/// <summary>The button of a tool from the bag, in the second kind of interface. Of a tool that also comes for a limited time, what ends first is used first.</summary>
public sealed class BattleUIGameItemController : Component
{
    const float Dimmed = 0.2f, Fades = 0.2f;
    const int FirstInside = 100, Used = 2;
    const long Day = 86400;

    /// <summary>
    /// Sorted by EndTime, without empty or expired entries as of the last UpdateItem, so the first
    /// is what is used next.
    /// </summary>
    List<Item> TimeItems = [];
    Routine? countdown;
    CanvasGroup look = null!;
    float gameItemLeftTick;   // seconds until the buttons can be pressed again
    bool bReqUse;   // this tool waits for its cell
    bool isWon;

    [Authored(Required = true), RowOf(typeof(ItemBase))] public int ItemID;
    [Authored(Required = true)] public Button ItemButton = null!, PlusButton = null!;
    [Authored(Required = true)] public Image ItemIcon = null!;
    [Authored(Required = true)] public Text ItemCountLable = null!, TimeLable = null!;
    [Authored(Required = true)] public SceneObject CountObj = null!, TimeObject = null!;

    static bool IsAlone => MapIndividualController.Instance is not null;   // nobody has a bag there

    /// <summary>
    /// While timed entries exist, each counts as one and the permanent stock is left out: two timed
    /// and five permanent show 2.
    /// </summary>
    int Count => IsAlone ? 1 : TimeItems.Count > 0 ? TimeItems.Count : PlayerController.Instance.GetItemCountByUUID(ItemID);

    protected override void OnCreate()
    {
        look = Object.GetOrAdd<CanvasGroup>();
        ItemButton.Clicked += OnGameItemClick;
        PlusButton.Clicked += OnAddGameItemClick;
    }

    protected override void OnEnable()
    {
        Listen(true);
        (gameItemLeftTick, isWon) = (0, false);
        // Clears a wait or lock left from before disabling, since no event reached the button
        // meanwhile.
        Resume();
        UpdateItem();
    }

    protected override void OnDisable() => Listen(false);

    void Listen(bool isOn)
    {
        var events = GameEventManager.Instance;
        events.Listen(isOn, GAME_NOTIFY_BAG_CHANGED, OnBagChanged);
        events.Listen(isOn, GAME_NOTIFY_BAGITEM_COUNT_CHANGED, OnBagChanged);
        events.Listen(isOn, GAME_ITEM_NUM_CHANGED_EVENT, OnNumberChanged);
        events.Listen(isOn, GAME_OPERATE, OnOperate);
        events.Listen(isOn, GAME_OPERATE_REMOVE, OnOperateEnd);
        events.Listen(isOn, GAME_USE_ITEM_FAILED, OnOperateEnd);
        events.Listen(isOn, GAME_RESULT, OnResult);
    }

    void OnBagChanged(GameEventArgs? argument) => UpdateItem();

    /// <summary>Shows what the bag has.</summary>
    public void UpdateItem()
    {
        var (bag, now) = (PlayerController.Instance.BagData, TimeService.Instance.GetCurrentTimestamp());
        // A tool without a timed row gives an empty list, and ids the bag lacks drop out. At time
        // 250, entries ending at 200 and 300 leave only the second.
        TimeItems = [.. (TimeItemMapBaseUtility.Instance.Get(ItemID)?.map_ids ?? []).Select(id => bag.GetItemByUUID(id)).OfType<Item>()
            .Where(item => item.count > 0 && item.EndTime > now).OrderBy(static item => item.EndTime)];
        UIImageExport.SetImageName2(ItemIcon, ItemBaseUtility.Instance.Get(GetRealID())?.icon ?? "", false);
        ItemCountLable.Content = Count.ToString();
        CountObj.ActiveSelf = Count > 0;
        PlusButton.Object.ActiveSelf = Count < 1;
        TimeObject.ActiveSelf = TimeItems.Count > 0;
        // Otherwise two countdowns would write the same label.
        countdown?.Stop();
        if (TimeItems is [var first, ..]) countdown = StartRoutine(UpdateTime(first.EndTime));
    }

    IEnumerator UpdateTime(uint end)
    {
        // Subtracting as long lets a passed end go negative instead of wrapping round. At zero
        // UpdateItem drops the expired entry and starts on the next.
        for (long left; (left = end - (long)TimeService.Instance.GetCurrentTimestamp()) > 0;)
        {
            TimeLable.Content = TimeText(left);
            yield return Wait.Seconds(1);
        }
        UpdateItem();
    }

    /// <summary>
    /// 3725 gives 01:02:05; from a full day on only days and hours remain, so 90000 gives 1 day and
    /// 1 hour.
    /// </summary>
    public static string TimeText(long seconds) => seconds < Day
        ? $"{seconds / 3600:D2}:{seconds / 60 % 60:D2}:{seconds % 60:D2}"
        : string.Format(Texts.Of("{0:D2}天{1:D2}时"), seconds / Day, seconds % Day / 3600);

    /// <summary>The place in the bag of what is used next.</summary>
    public long GetUUID() => TimeItems is [var first, ..] ? first.uuid : ItemID;

    public int GetRealID() => TimeItems is [var first, ..] ? first.id : ItemID;

    void OnGameItemClick()
    {
        if (isWon || bReqUse || !BattleUIMainPanel.TakesPresses || Boards.Current is not { } board) return;
        if (Count < 1)
        {
            OnAddGameItemClick();
            return;
        }
        // Must be set before GAME_OPERATE is raised, because OnOperate reads it to keep this
        // button bright.
        bReqUse = true;
        BattleUIController.Instance?.StaysBright = Transform;
        if (PlayerController.IsInsideItem(ItemID))
        {
            // Turns the item id into a number from 1: 100 gives 1, 102 gives 3.
            QmInputManager.Instance!.EnterInsideItem(ItemID - FirstInside + 1);
            GameEventManager.Instance.RaiseEvent(GAME_OPERATE);
        }
        else QmRequest.UseTool(board.Context, ItemID, GetUUID(), GetRealID());
    }

    void OnAddGameItemClick()
    {
        if (!isWon) LuaService.Instance.FireEvent(LuaEventDefine.GAME_SHOW_BUY_SINGLE_ITEM, ItemID);
    }

    /// <summary>The board's input has used the tool, or the player missed the board.</summary>
    void OnNumberChanged(GameEventArgs? argument)
    {
        if (!bReqUse || argument is not ItemNumChangeArg change) return;
        if (change.change_type != Used) StartRoutine(BattleUIMainPanel.LeaveItem());
        // Comes back to OnOperateEnd, which clears bReqUse here and locks every listening button,
        // not just this one.
        GameEventManager.Instance.RaiseEvent(GAME_OPERATE_REMOVE);
    }

    /// <summary>Only the tool that waits for its cell stays bright.</summary>
    void OnOperate(GameEventArgs? argument)
    {
        look.Alpha = bReqUse ? 1 : Dimmed;
        ItemButton.Interactable = PlusButton.Interactable = bReqUse;
    }

    void OnOperateEnd(GameEventArgs? argument)
    {
        (look.Alpha, bReqUse) = (1, false);
        ItemButton.Interactable = PlusButton.Interactable = false;
        // At least one step, because OnUpdate ignores a lock of zero and would never call Resume.
        // Fifty ticks of 0.02 seconds lock for one second.
        gameItemLeftTick = Time.FixedStep * Math.Max(QmConfig.Instance.LogicConfig.tool_lock_tick, 1);
    }

    void OnResult(GameEventArgs? argument) => isWon = argument is GameResultArg { result: true };

    protected override void OnUpdate()
    {
        if (isWon) look.Alpha = Math.Max(look.Alpha - Time.Delta / Fades, 0);
        if (gameItemLeftTick <= 0) return;
        gameItemLeftTick -= Time.Delta;
        // True only in the frame that crosses zero, so Resume runs once per lock.
        if (gameItemLeftTick <= 0) Resume();
    }

    void Resume()
    {
        (look.Alpha, bReqUse) = (1, false);
        ItemButton.Interactable = PlusButton.Interactable = true;
    }
}
