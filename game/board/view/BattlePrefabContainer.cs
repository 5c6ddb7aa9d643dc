using System.Collections;

/// <summary>Brings objects into the battle scene that are too heavy to come with the scene itself.</summary>
public sealed class BattlePrefabContainer : Component
{
    const string Template = "Prefab/Game/Container";

    /// <summary>Waits for the template and puts a copy below the object.</summary>
    public IEnumerator Load()
    {
        var load = ResourceService.Instance.GetResourceLoader(ResourceType.Prefab)!.LoadAsync<SceneObject>(Template);
        yield return load;
        load.Result?.Copy(Transform).ActiveSelf = true;
    }
}
