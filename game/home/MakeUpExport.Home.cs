using Lua;

public static partial class MakeUpExport
{
    /// <summary>Closes the room of a player who has dressed as they please.</summary>
    public static void OutMakeupFree()
    {
        HomeService.Instance.CloseFreeMakeup();   // it still needs the room
        Service.OutMakeUp();
    }

    /// <summary>The player's character puts things on wherever it is, without the room.</summary>
    public static void Wear(LuaTable things)
    {
        var who = MakeUpService.GetMainNPCId();
        var (outfit, looks) = Service.GetClothesWith(ListOf(things), who, keepsHat: true);
        Service.SaveMakeUp(who, outfit, looks, who, sendServ: true);
        if (HomeScene.Instance is not null && AgentService.Instance.MainAgent is { } player) Service.Redress(player.Object, who, outfit, looks);
        else _ = TaskObjectService.ReloadMainNpcSvn(false, 0);
    }
}
