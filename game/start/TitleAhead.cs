using Engine.Content;

/// <summary>Reads what the way to the title needs while the window is still opening.</summary>
public static class TitleAhead
{
    static readonly string[] Scenes = ["Boot", "Hall", "Login"], Panels = ["panels/Loading", "panels/Title"], Labels = ["luaScript", "DataTables"];

    public static void Read()
    {
        _ = Assets.LoadAsync<SceneFile>(Scenes);
        _ = Assets.LoadAsync<SceneObject>(Panels);
        foreach (var label in Labels) _ = Assets.LoadLabel<DataFile>(label);
    }
}
