/// <summary>Tells the scripts of the back key, and ends the game after a question when they have nothing to go back to.</summary>
public sealed class ExitOnBackButton : Component
{
    /// <summary>Asks whether to leave the game.</summary>
    public const string EventExitOnBackButton = "EventExitOnBackButton";
    public const string EventExitOnBackButtonConfirm = "EventExitOnBackButtonConfirm";
    public const string EventExitOnBackButtonCancel = "EventExitOnBackButtonCancel";

    /// <summary>
    /// Set from the question until the player cancels; meanwhile further requests are dropped.
    /// </summary>
    bool confirmShowing;

    protected override void OnEnable()
    {
        // Every registration here needs its counterpart with the same method in OnDisable, so that
        // a disabled component hears none of these events.
        GameEventManager.Instance.RegisterEvent(EventExitOnBackButton, OnAsked);
        GameEventManager.Instance.RegisterEvent(EventExitOnBackButtonConfirm, OnConfirm);
        GameEventManager.Instance.RegisterEvent(EventExitOnBackButtonCancel, OnCancel);
    }

    protected override void OnDisable()
    {
        GameEventManager.Instance.UnregisterEvent(EventExitOnBackButton, OnAsked);
        GameEventManager.Instance.UnregisterEvent(EventExitOnBackButtonConfirm, OnConfirm);
        GameEventManager.Instance.UnregisterEvent(EventExitOnBackButtonCancel, OnCancel);
    }

    protected override void OnUpdate()
    {
        // One test for both keys, so pressing them in the same frame fires the script event once.
        // Without a LuaService the key does nothing.
        if (Input.Pressed(Key.Escape) || Input.Pressed(Key.Back)) LuaService.Instance?.FireEvent("OnBackButton");
    }

    void OnAsked(GameEventArgs? args)
    {
        if (confirmShowing) return;
        confirmShowing = true;
        // The buttons carry only event names: the answer comes back through GameEventManager to
        // OnConfirm or OnCancel.
        CommonPopupText.Confirm(ConfirmSystemInfo.CreateEnum(
            "ExitGame_Title", "ExitGame_Message", new ButtonInfo(EventExitOnBackButtonConfirm), new ButtonInfo(EventExitOnBackButtonCancel)));
    }

    static void OnConfirm(GameEventArgs? args) => App.Quit();

    /// <summary>
    /// The only place that allows the question again; OnConfirm needs no reset because it quits.
    /// </summary>
    void OnCancel(GameEventArgs? args) => confirmShowing = false;
}
