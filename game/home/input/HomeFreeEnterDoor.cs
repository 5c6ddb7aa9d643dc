using Engine.Physics;

/// <summary>The way out of the home: who walks there is asked whether they want to visit somebody, or to go home again.</summary>
public sealed class HomeFreeEnterDoor : Component
{
    protected override void OnStart() => Get<Collider>()!.Entered += OnEntered;

    static void OnEntered(Collider who)
    {
        if (HomeService.Instance.CurrentState != HomeService.HomeState.Normal || who.Get<Agent>() is not { } agent || agent != AgentService.Instance.MainAgent) return;
        if (HomeService.Instance.isOtherHome) HomeExport.BackHomeConfirm();
        else HomeExport.FreeEnterConfirm();
    }
}
