using Engine.Ui;

/// <summary>Takes the player to another procedure when its button is clicked. The scripts cover the screen first.</summary>
public sealed class ProcedureButton : Component
{
    [Authored(Required = true)] public string Procedure = "";

    protected override void OnCreate() => Get<Button>()!.Clicked += () => LuaService.Instance.FireEvent("OnGoTo", Procedure);
}
