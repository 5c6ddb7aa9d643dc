using System.Security.Cryptography;
using Engine.Content;

/// <summary>Reads what the way to the title needs while the window is still opening.</summary>
public static class TitleAhead
{
    /// <summary>What is needed first comes first.</summary>
    public static void Read()
    {
        Assets.ReadAhead<SceneFile>("Boot");
        _ = Assets.LoadLabel<DataFile>("DataTables");
        _ = Assets.LoadLabel<DataFile>("luaScript");
        Assets.ReadAhead<SceneObject>("Items/Canvas", "panels/Title");
        Assets.ReadAhead<SceneFile>("Hall", "Login");
        Task.Run(static () => SHA256.HashData([]));   // the login needs it, and the system takes long to bring it
    }
}
