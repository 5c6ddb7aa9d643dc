using System.Numerics;
using Lua;
using QmCore.Data;
using tbl;

// The player is shown something: a letter, a map, a picture, a message.

public sealed class FTaskShowLetter : Interlude
{
    /// <summary>A backslash and an n begin a new line.</summary>
    [Authored(Required = true)] public string LetterText { get; set; } = "信的内容";

    protected override bool IsGuarded => true;

    protected override bool Ask()
    {
        Scripts.FireEvent("CinematicOpenLetter", LetterText.Replace("\\n", "\n"));
        return true;
    }
}

/// <summary>A place of the city map opens for good: who quits in place of an answer finds its task done.</summary>
public sealed class FTaskShowCityMap : Interlude
{
    protected override bool IsGuarded => true;

    protected override bool Ask()
    {
        GardenService.Instance.MapPointGarden = -1;
        var task = TaskService.Instance.currentTaskId;
        if (TableCityMapUtility.Instance.Data.Values.FirstOrDefault(point => point.taskId == task.ToString()) is not { } opened)
        {
            VXDebug.LogError($"任务：{task}在CityMap表中找不到对应的解锁任务");
            return false;
        }
        Scripts.FireEvent("CinematicOpenCityMap", opened.id, opened.id - 1);
        TaskService.Instance.OnStoryTold(Held);
        return true;
    }
}

/// <summary>Somebody writes to the player's phone.</summary>
public sealed class FTaskShowMobileFrom : Interlude
{
    [Authored(Required = true), RowOf(typeof(MobileFrom))] public int mobile_id;

    /// <summary>Where the phone lies.</summary>
    [Authored] public Vector2 pos;

    protected override bool Ask()
    {
        Scripts.FireEvent("OnOpenMobileFrom", mobile_id, pos.X, pos.Y);
        return true;
    }
}

/// <summary>A picture stays while the scene goes on.</summary>
public sealed class FTaskShowStaticImage : FTemporaryEvent
{
    [Authored(Required = true)] public string ImageName { get; set; } = "";
    [Authored] public Vector2 offsetXY;

    /// <summary>Else the picture has its own size.</summary>
    [Authored] public bool useSetSize;
    [Authored] public Vector2 setSize = new(100, 100);

    protected override void Change() => LuaService.Instance.FireEvent("OnGotoShowStaticImage", new LuaTable
    {
        ["imageName"] = ImageName, ["offsetXY"] = Pair(offsetXY), ["useSetSize"] = useSetSize, ["setSize"] = Pair(setSize),
    });

    protected override void Undo() => LuaService.Instance.FireEvent("OnHideStaticImage");

    static LuaTable Pair(Vector2 point) => new() { ["x"] = point.X, ["y"] = point.Y };
}

/// <summary>A picture lies below a cover that the player wipes away. One event opens the panel, a later one lets the player begin, a third one ends it.</summary>
public sealed class FTaskObjectEraseBlack : FEvent
{
    public enum EraseBlackStatue { None, OpenPanel, EnableOpperation, HidePanel }

    [Authored(Required = true)] public EraseBlackStatue eraseBlackStatue;
    [Authored] public string pre_path = "Texture/Task/Chapter/";
    [Authored] public string show_bg_path = "";
    [Authored] public string mask_bg_path = "";

    /// <summary>The width of a stroke, the seconds that the end takes, and how far out all has to be touched; 0 for the usual.</summary>
    [Authored] public float line_width;
    [Authored] public float skip_time;
    [Authored] public float radius = 300;

    protected override void OnTrigger(float time)
    {
        switch (eraseBlackStatue)
        {
            case EraseBlackStatue.OpenPanel:
                LuaService.Instance.FireEvent("OpenEraseBlackPanel", line_width, skip_time, pre_path + show_bg_path, pre_path + mask_bg_path, radius);
                break;
            case EraseBlackStatue.EnableOpperation:
                Held.Pause();
                LuaService.Instance.FireEvent("EnableEraseBlackOperation");
                break;
            case EraseBlackStatue.HidePanel:
                LuaService.Instance.FireEvent("HideEraseBlackPanel");
                break;
        }
    }

    protected override void OnStop()
    {
        if (eraseBlackStatue == EraseBlackStatue.OpenPanel) LuaService.Instance.FireEvent("HideEraseBlackPanel");
    }
}

/// <summary>What the player has found in a garden leads on: to a gift or to a level of its own.</summary>
public sealed class FTaskObjectEasterEggs : FEvent
{
    public enum EasterType { EnterLevel, Reaward }

    [Authored(Required = true), RowOf(typeof(TableEasterEggs))] public int easterId;
    [Authored] public EasterType eastertype;

    protected override void OnTrigger(float time)
    {
        if (TableEasterEggsUtility.Instance.Get(easterId) is not { } row)
        {
            VXDebug.LogError("[EasterEggsService]彩蛋表找不到对应得id :" + easterId);
            return;
        }
        PanelService.Instance?.CanClickFloor = true;
        LuaService.Instance.FireEvent("StartEnterEasterEggsCinematic", true);
        WorldInputManager.Instance?.worldController.Operate(true);
        if (eastertype == EasterType.Reaward)
        {
            VXDebug.Log($"彩蛋 :{easterId} 剧情结束打开奖励界面");
            LuaService.Instance.FireEvent("EasterEggsOpenReward", easterId, row.reward_id);
            EasterEggsService.Instance.currentEasterId = 0;
            return;
        }
        OuesideLevelGuideExport.SaveEasterEggsInfo(easterId, 1);
        VXDebug.Log($"彩蛋 :{easterId} 剧情结束打开关卡界面");
        LuaService.Instance.FireEvent("EasterEggsEnterLevel", easterId, row.level);
        EasterEggsService.Instance.currentEasterId = easterId;
        GameEventManager.Instance.RaiseEvent(GameEventDefine.EasterObjectUpdate, new GameEventDefine.EasterObjectUpdateArgs { egg_id = easterId });
    }
}
