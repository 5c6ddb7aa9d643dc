/// <summary>Asks whether to leave the game when the player presses the back key.</summary>
public sealed class ExitOnBackButton : Component
{
    public const string EventExitOnBackButtonConfirm = "EventExitOnBackButtonConfirm";
    public const string EventExitOnBackButtonCancel = "EventExitOnBackButtonCancel";

    bool confirmShowing;

    protected override void OnEnable()
    {
        GameEventManager.Instance.RegisterEvent(EventExitOnBackButtonConfirm, OnConfirm);
        GameEventManager.Instance.RegisterEvent(EventExitOnBackButtonCancel, OnCancel);
    }

    protected override void OnDisable()
    {
        GameEventManager.Instance.UnregisterEvent(EventExitOnBackButtonConfirm, OnConfirm);
        GameEventManager.Instance.UnregisterEvent(EventExitOnBackButtonCancel, OnCancel);
    }

    protected override void OnUpdate()
    {
        if (confirmShowing || !Input.Pressed(Key.Escape) && !Input.Pressed(Key.Back)) return;
        confirmShowing = true;
        CommonPopupText.Confirm(ConfirmSystemInfo.CreateEnum(
            "ExitGame_Title", "ExitGame_Message", new ButtonInfo(EventExitOnBackButtonConfirm), new ButtonInfo(EventExitOnBackButtonCancel)));
    }

    static void OnConfirm(GameEventArgs? args) => App.Quit();

    void OnCancel(GameEventArgs? args) => confirmShowing = false;
}
