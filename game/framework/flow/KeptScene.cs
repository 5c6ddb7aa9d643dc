/// <summary>A scene that its procedure hides when it is left and shows again, as long as nothing else has unloaded it.</summary>
public sealed class KeptScene(string name)
{
    Scene? scene;

    /// <summary>The scene is there, loaded and with living objects; loading another scene alone has unloaded it.</summary>
    public bool IsSetUp => scene is { IsLoaded: true, Roots.Length: > 0 };

    /// <summary>Takes the newest scene of the name as the one that is set up.</summary>
    public void Keep() => scene = Scenes.Find(name);

    public void Forget() => scene = null;

    public void Hide() => scene?.Hide();

    /// <summary>The scene that is shown is the active one: scripts know the place by its name.</summary>
    public void Show()
    {
        if (!IsSetUp) return;
        scene!.Show();
        Scenes.Active = scene;
    }

    /// <summary>Unloads every copy, forgotten ones too.</summary>
    public void Unload()
    {
        while (Scenes.Find(name) is { } copy) Scenes.Unload(copy);
        Forget();
    }
}
