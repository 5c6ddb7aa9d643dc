using Lua;
using Pb;
using Protocol;

/// <summary>Sees to it that what the server gives on request reaches the player once, whatever happens on the way.</summary>
/// <remarks>
/// The server remembers each parcel until the game has confirmed it, which is written to the disk in one frame with the things
/// themselves. So a parcel that was lost because the program died, or because its answer came too late, is still there when the
/// player comes to the next place, and is handed over then.
/// </remarks>
public sealed class DeliveryService : TSingleton<DeliveryService>
{
    bool isDue;      // the player has come to the garden
    bool isAsking;   // and nothing has been confirmed since

    public DeliveryService()
    {
        NetworkTalker.Instance.ListenEvent<GameGetParcelsRsp>((int)MSGID.ScGameGetParcelsRsp, OnParcels, kErrorCodeRoute.Route);
        GameEventManager.Instance.RegisterEvent(GameEventDefine.NOTIFY_SCENE_LOAD_END, OnPlaceEntered);
        new EventListener().ListenEvent(ValidationPush.SYNCEVENT_ValidationEvent, _ => Ask());
    }

    /// <summary>The things are the player's now. To be called in the frame in which they were given, with exactly what the server has sent.</summary>
    public void Confirm(IEnumerable<OffLineBagInfo> things)
    {
        var parcel = new Parcel { Data = { things } };
        if (parcel.Data.Count == 0) return;
        isAsking = false;
        NetworkTalker.Instance.SendOffline((int)MSGID.CsGameParcelTakenReq, new GameParcelTakenReq { Parcel = parcel });
        DataSyncController.Instance.PushValidationDatas();   // the player may want to place furniture right away
    }

    void OnPlaceEntered(GameEventArgs? args)
    {
        isDue |= args is GameEventDefine.NotifySceneLoadArg { SceneName: LevelManager.GardenScene };
        Ask();
    }

    /// <summary>What is still to be told to the server may confirm a parcel that it would otherwise name.</summary>
    void Ask()
    {
        if (!isDue || !Connection.WhetherPlayerConnected || DataSyncController.Instance.AnyValidationData()) return;
        (isDue, isAsking) = (false, true);
        NetworkTalker.Instance.SendReq((int)MSGID.CsGameGetParcelsReq, new GameGetParcelsReq());
    }

    void OnParcels(GameGetParcelsRsp told, int result)
    {
        if (result != 0 || !isAsking || told.Parcels.Count == 0) return;
        foreach (var parcel in told.Parcels)
        {
            foreach (var thing in parcel.Data) StoreService.AwardDistribution(thing.ItemId, thing.ItemNum);
            Confirm(parcel.Data);
        }
        var things = new LuaTable();
        foreach (var thing in told.Parcels.SelectMany(static parcel => parcel.Data))
            if (thing.ItemNum > 0) things[things.ArrayLength + 1] = new LuaTable { ["item_id"] = thing.ItemId, ["count"] = thing.ItemNum };
        LuaService.Instance.FireEvent("OnParcelsArrived", things);
    }
}
