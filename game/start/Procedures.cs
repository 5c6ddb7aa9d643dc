/// <summary>The places that the game can be in. A new one is a line here.</summary>
public static class Procedures
{
    public static void Register()
    {
        foreach (var procedure in new ProcedureBase[] { new ProcedureLogin(), new ProcedureGarden(), new ProcedureBattle(), new ProcedureGuide(), new ProcedureHome() })
            LevelManager.Instance.Register(procedure);
    }
}
