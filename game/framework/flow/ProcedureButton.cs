using Engine.Ui;

/// <summary>Takes the player to another procedure when its button is clicked. The scripts cover the screen first.</summary>
public sealed class ProcedureButton : Component
{
    const float DoubleClick = 0.5f;

    double lastClick = double.NegativeInfinity;

    [Authored(Required = true)] public string Procedure = "";

    protected override void OnCreate() => Get<Button>()!.Clicked += Go;

    /// <summary>Quick clicks count once: in slow frames the second comes before a question can stand in its way.</summary>
    void Go()
    {
        if (Time.RealNow - lastClick < DoubleClick) return;
        lastClick = Time.RealNow;
        LuaService.Instance.FireEvent("OnGoTo", Procedure);
    }
}
