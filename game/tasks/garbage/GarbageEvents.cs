using System.Numerics;
using Lua;

/// <summary>The player wipes things away that lie about in the garden. The story waits until scripts let it go on.</summary>
public sealed class InteractiveWithGarbageEvent : FTemporaryEvent
{
    const int Region = 1;

    static readonly Vector2 UsualArea = new(100);

    /// <summary>The things, by the names of their objects; "Weeds/Nettles" is a part of one.</summary>
    [Authored(Required = true)] public List<string> garbages = [];

    /// <summary>After how many seconds the player can pass over it, and after how many it is done for them.</summary>
    [Authored] public float skipTime = 5;
    [Authored] public float skipTimeCom = 10;

    protected override void Change()
    {
        var draginfo = new LuaTable();
        foreach (var garbage in garbages)
        {
            if (TaskObjectService.Instance?.GetRegionGameObject(Region)?.Find(garbage.Trim()) is not { } thing)
            {
                VXDebug.LogError("找不到" + garbage.Trim() + "物件");
                continue;
            }
            var name = thing.Object.Name;
            draginfo.Set(draginfo.ArrayLength + 1, DragInfo(name, thing));
            GameEventManager.Instance.RaiseEvent(InteractiveWithGarbage.GarbagePre + name, new GameEventDefine.IntArg());
        }
        if (draginfo.ArrayLength == 0)
        {
            VXDebug.LogError("数据错误，garbages 没有填写数据");
            GameEventManager.Instance.RaiseEvent(InteractiveWithGarbageContinueEvent.Cleaned);   // nobody could wipe anything away, and the story would wait for ever
            return;
        }
        Held.PauseFollowingEvents(true);
        WorldInputManager.RemoveAllGestureRecognizers();
        LuaService.Instance.FireEvent("OnGotoShowInteractableObjectGarbage", new LuaTable { ["skipTime"] = skipTime, ["skipTimeCom"] = skipTimeCom, ["draginfo"] = draginfo });
    }

    static LuaTable DragInfo(string name, Transform thing)
    {
        var garbage = thing.Get<InteractiveWithGarbage>();
        var info = new LuaTable();
        info.Set("name", name);
        info.Set("pos", garbage?.getPos() ?? thing.Position);
        info.Set("dragSize", garbage?.areaSize ?? UsualArea);
        return info;
    }

    protected override void Undo() => WorldInputManager.Instance?.SetGestureRecognizersForGame();
}

/// <summary>Holds the story until all is wiped away, if it isn't yet.</summary>
public sealed class InteractiveWithGarbageContinueEvent : FEvent
{
    /// <summary>Scripts raise it when nothing is left to wipe away.</summary>
    public const string Cleaned = "InteractableSystemGarbageCom";

    bool needPause = true;

    protected override void OnInit() => GameEventManager.Instance.RegisterEvent(Cleaned, OnCleaned);

    protected override void OnDestroy() => GameEventManager.Instance.UnregisterEvent(Cleaned, OnCleaned);

    void OnCleaned(GameEventArgs? arg) => needPause = false;

    protected override void OnTrigger(float time)
    {
        if (needPause) Held.PauseFollowingEvents(true);
    }

    protected override void OnFinish() => needPause = true;
    protected override void OnStop() => needPause = true;
}
