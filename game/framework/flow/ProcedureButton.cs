using Engine.Ui;

/// <summary>Takes the player to another procedure when its button is clicked.</summary>
public sealed class ProcedureButton : Component
{
    [Authored(Required = true)] public string Procedure = "";

    protected override void OnCreate() => Get<Button>()!.Clicked += () => LevelManager.Instance.LoadLevel(Procedure);
}
