// Players may dress their character where it stands: at home or in a garden.
public sealed partial class HomeService
{
    /// <summary>The player's clothes have come, and the character of the home is to be dressed: where no furniture hides them, for the player wants to see them there afterwards.</summary>
    public static void OpenFreeMakeup()
    {
        if (AgentService.Instance.MainAgent is { } main)
        {
            main.Brain.RemoveAllSubgoals();   // whoever sits gets up
            if (HomeScene.Instance is { } home) main.SetWorldPosition(home.FreeSpot(main.GetWorldPosition()));
        }
        MakeUpService.Instance.OpenFreeMakeup(Row.role_id, HomeInputManager.Instance?.worldController, Row.role_name);
    }

    /// <summary>Gives the place back its camera and its people, the dressed character in its new clothes.</summary>
    public void CloseFreeMakeup()
    {
        var isHome = LevelManager.Instance.IsInHome();
        var camera = isHome ? HomeInputManager.Instance?.worldController : WorldInputManager.Instance?.worldController;
        camera?.Object.ActiveSelf = true;   // before it is told to see again
        GameEventManager.Instance.RaiseEvent(GameEventDefine.RecoverCSCamera);
        NPCHolders.NPCRootState(true);
        _ = isHome ? ReloadNpc() : TaskObjectService.ReloadMainNpcSvn(false, 0);
        if (camera is null || MakeUpService.Instance.MakeupBase is not { } room) return;
        room.SetTranfromForCamera(camera.Transform);
        camera.GlideBack(room.CameraWithCharacterDistance());
    }
}
