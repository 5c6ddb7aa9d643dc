using Engine.Content;

namespace Engine;

/// <summary>A scene on its way into the world: its file and all that it refers to are loaded, then it begins when it may.</summary>
public sealed class SceneLoad : Operation<Scene?>
{
    const float Loaded = 0.9f;
    readonly Operation<SceneFile?> file;

    internal SceneLoad(string name, bool additive)
    {
        file = Assets.LoadAsync<SceneFile>(name);
        _ = Run(name, additive);
    }

    /// <summary>While false, a scene that is loaded waits at a progress of 0.9.</summary>
    public bool AllowActivation { get; set; } = true;

    public override float Progress => IsDone ? 1 : file.Progress * Loaded;

    async Task Run(string name, bool additive)
    {
        try
        {
            var loaded = await file;
            do await Frames.Next;   // whoever asked for the scene can still hold it back
            while (!AllowActivation);
            if (loaded is null)
            {
                Log.Error($"There is no scene \"{name}\". Scenes lie in content/scenes.");
                Finish(null);
                return;
            }
            var objects = loaded.Make();
            if (!Assets.Steady) await Frames.Next;   // they begin in a frame of their own
            Finish(Scenes.Begin(loaded.Name, objects, additive));
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
            Finish(null);
        }
    }
}
