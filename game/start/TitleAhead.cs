using System.Security.Cryptography;
using Engine.Content;

/// <summary>Brings the game to the title while the window is still opening.</summary>
public static class TitleAhead
{
    /// <summary>The colour behind the title, which the window has from the beginning.</summary>
    public static readonly Color Sky = new(0.545f, 0.827f, 0.969f);

    /// <summary>All that the way needs is read side by side: first what takes longest, then what is needed first.</summary>
    public static void Begin()
    {
        Assets.ReadAhead<SceneFile>("Login", "Boot");
        _ = Assets.LoadLabel<DataFile>("DataTables");
        _ = Assets.LoadLabel<DataFile>("luaScript");
        Assets.ReadAhead<SceneObject>("Items/Canvas", "panels/Title");
        Assets.ReadAhead<SceneFile>("Hall");
        Time.IsHurried = true;
        LoadBoot();
        Task.Run(static () => SHA256.HashData([]));   // the login needs it, and the system takes long to bring it
    }

    static async void LoadBoot()
    {
        if (await Scenes.Load("Boot") is null) FailedStart.Answer("scenes/Boot");
    }
}
