using Lua;

/// <summary>The player cleans up; the story waits, and nothing else in the garden can be touched.</summary>
public sealed class InteractiveWithGarbageEvent : FEvent
{
    /// <summary>Names of litter in the first part of the garden.</summary>
    [Authored(Required = true)] public string[] garbages = [];

    /// <summary>Seconds until scripts offer to skip it, and until they do it themselves.</summary>
    [Authored] public float skipTime = 5;
    [Authored] public float skipTimeCom = 10;

    protected override void OnTrigger(float time)
    {
        var marks = new LuaTable();
        foreach (var name in garbages.Select(static name => name.Trim()))
        {
            if (TaskObjectService.Instance?.GetRegionGameObject(1)?.Find(name) is not { } thing)
            {
                VXDebug.LogError($"找不到{name}物件");
                continue;
            }
            var litter = thing.Get<InteractiveWithGarbage>();
            var (place, size) = (litter?.getPos() ?? thing.Position, litter?.areaSize ?? new(100, 100));
            marks[marks.ArrayLength + 1] = new LuaTable { ["name"] = name, ["x"] = place.X, ["y"] = place.Y, ["z"] = place.Z, ["width"] = size.X, ["height"] = size.Y };
            InteractiveWithGarbage.Tell(name, isGone: false);
        }
        if (marks.ArrayLength == 0)
        {
            VXDebug.LogError("数据错误，garbages 没有填写数据");
            return;
        }
        Held.Pause();
        WorldInputManager.RemoveAllGestureRecognizers();
        LuaService.Instance.FireEvent("OnGotoShowInteractableObjectGarbage", new LuaTable { ["skipTime"] = skipTime, ["skipTimeCom"] = skipTimeCom, ["draginfo"] = marks });
    }

    protected override void OnFinish() => WorldInputManager.Instance?.SetGestureRecognizersForGame();
    protected override void OnStop() => OnFinish();
}

/// <summary>The story goes on from here only when scripts have said that all is clean.</summary>
public sealed class InteractiveWithGarbageContinueEvent : FEvent
{
    const string Cleaned = "InteractableSystemGarbageCom";

    bool needPause = true;

    protected override void OnInit()
    {
        needPause = true;
        GameEventManager.Instance.RegisterEvent(Cleaned, OnCleaned);
    }

    void OnCleaned(GameEventArgs? args) => needPause = false;

    protected override void OnTrigger(float time)
    {
        if (needPause) Held.Pause();
    }

    protected override void OnDestroy() => GameEventManager.Instance.UnregisterEvent(Cleaned, OnCleaned);
}
