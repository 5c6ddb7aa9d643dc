using System.Numerics;
using tbl;

/// <summary>Brings characters into the garden and takes them away when nobody claims them any more.</summary>
/// <remarks>
/// A character can be wanted by several at once: by the garden, a task, a job, a scene. The newest claim decides what it does; when
/// that is given up, the one before it counts again. All stand below the object "NPC" of the garden's scene.
/// </remarks>
public sealed partial class NPCHolders : TSingleton<NPCHolders>, IGardenPart
{
    const string RootName = "NPC";

    readonly OrderedDictionary<string, LoadNPCStates> loadNPCInfos = [];
    readonly Dictionary<string, Task<SceneObject?>> loading = [];

    public enum kClearNPC { All_LogOut, All_LoadGarden, All_LeaveGarenCleanAll, All_LeaveGarenWithoutCleanAll }

    static Transform? Root => Scenes.FindObject(RootName)?.Transform;

    /// <summary>Developers can do without characters.</summary>
    public static bool NeedLoadNPC() => !App.IsDevelopment || Preferences.GetInt("SwitchLoadNPC") != 1;

    /// <summary>The name under which a row's character or thing stands in the scene.</summary>
    public static string GetRealPrefabName(TableTaskPrefab table)
    {
        if (table.instName is { Length: > 0 } name) return name;
        var path = table.prefab.Replace('\\', '/').TrimEnd('/');
        return path[(path.LastIndexOf('/') + 1)..];
    }

    static string NameOf(TableTaskPrefab table, string? customized) => string.IsNullOrEmpty(customized) ? GetRealPrefabName(table) : customized;

    /// <summary>The character, made unless it is there. Claim it then with <see cref="OnNPCLoaded"/>.</summary>
    public Task<SceneObject?> Load(TableTaskPrefab table, string? customizedPrefabName = null)
    {
        var name = NameOf(table, customizedPrefabName);
        if (!NeedLoadNPC() || Root is null) return Task.FromResult<SceneObject?>(null);
        if (loadNPCInfos.GetValueOrDefault(name)?.target is { } there) return Task.FromResult<SceneObject?>(there);
        if (loading.TryGetValue(name, out var coming)) return coming;   // two askers get one character
        coming = LoadNPCResource(table, name);
        if (!coming.IsCompleted) loading[name] = coming;   // only until then: it would hold the character after it has gone
        return coming;
    }

    async Task<SceneObject?> LoadNPCResource(TableTaskPrefab table, string name)
    {
        var (place, made) = (Root, (SceneObject?)null);
        try
        {
            made = await Make(table);
        }
        catch (Exception failure)
        {
            Log.Exception(failure);   // all others still come
        }
        finally
        {
            loading.Remove(name);
        }
        if (made is not null) return OnNPCResourceLoad(made, name, place);
        VXDebug.LogError("[NPCHolders][LoadNPCResource]加载NPC资源失败" + table.prefab);
        return null;
    }

    /// <summary>Somebody in a home, whom nobody else claims.</summary>
    /// <param name="isVisited">Dressed as the player who is visited.</param>
    public async Task<SceneObject?> HomeLoadNpc(int npc_id, string realPrefabName, bool isVisited)
    {
        var (wardrobe, place) = (MakeUpService.Instance, Root);
        var made = await (isVisited ? wardrobe.GetMakeUpCharacter(npc_id, false, wardrobe.FreeEnterClothing, wardrobe.FreeEnterTexture) : wardrobe.GetMakeUpCharacter(npc_id));
        return OnNPCResourceLoad(made, realPrefabName, place);
    }

    /// <summary>Lets somebody into the place; nobody comes when the player has left it meanwhile.</summary>
    static SceneObject? OnNPCResourceLoad(SceneObject made, string name, Transform? place)
    {
        if (Root is not { } root || root != place)
        {
            made.DestroyNow();
            return null;
        }
        GameObjectUtility.SetLayerRecursively(made, LayerUtil.NPC);
        made.Transform.SetParent(root);
        made.Name = name;
        if (made.Get<Agent>() is not { } agent) return made;
        agent.npcName = name;
        AgentService.Instance.AddAgent(agent);
        return made;
    }

    static async Task<SceneObject?> Make(TableTaskPrefab table) => table.prefabRes switch
    {
        0 => (await ResourceService.Instance.GetResourceLoader(ResourceType.DynamicProps)!.LoadAsync<SceneObject>(table.prefab))?.Copy(),
        1 => MakeUpService.Instance.Take(table.id, Root!) ?? await MakeUpService.Instance.GetMakeUpCharacter(table.id, isWhole: true),
        _ => null,
    };

    /// <summary>Claims a character that was loaded.</summary>
    public LoadNPCState OnNPCLoaded(SceneObject? target, TableTaskPrefab table, kNPCState type, string? customizedPrefabName = null)
    {
        var name = NameOf(table, customizedPrefabName);
        if (!loadNPCInfos.TryGetValue(name, out var states)) loadNPCInfos[name] = states = new LoadNPCStates(name);
        (states.mTarget, states.table) = (target, table);
        states.WaitingToDelete();
        var claim = states.Get(type);
        if (claim is null) claim = states.Head(type);
        else states.Move(claim, toHead: type != kNPCState.Garden);   // who lives here only counts when nobody else wants him
        Apply(states);
        if (type == kNPCState.Labor) Unload(name, kNPCState.LaborReward);
        if (type == kNPCState.LaborReward) Unload(name, kNPCState.Labor);
        return claim;
    }

    public LoadNPCState OnNPCLoadedGarden(SceneObject? target, TableTaskPrefab table, string ani, Vector3 position)
    {
        var claim = OnNPCLoaded(target, table, kNPCState.Garden);
        (claim.ani, claim.position) = (ani, position);
        return claim;
    }

    /// <summary>A character of a scene leaves it on foot.</summary>
    public void OnNPCLoadedMoveInCinematic(string npcName)
    {
        if (loadNPCInfos.GetValueOrDefault(npcName) is { target: { } target } states) OnNPCLoaded(target, states.table, kNPCState.MoveInCinematic, npcName);
    }

    /// <summary>Gives a claim up. Without any the character goes.</summary>
    public void Unload(string realPrefabName, kNPCState state)
    {
        if (loadNPCInfos.GetValueOrDefault(realPrefabName) is not { } states) return;
        states.Remove(state);
        if (!states.empty)
        {
            Apply(states);
            return;
        }
        loadNPCInfos.Remove(realPrefabName);
        Root?.Find(realPrefabName)?.Object.DestroyNow();
    }

    public LoadNPCStates? GetStates(string realPrefabName) => loadNPCInfos.GetValueOrDefault(realPrefabName);

    public SceneObject? GetTarget(string realPrefabName) => GetStates(realPrefabName)?.target;

    /// <summary>Says what a character does for a claim; below 0 leaves it at what counts now.</summary>
    public void ModifyNPCAIGroup(string realPrefabName, kNPCState type, int aiGroup)
    {
        if (GetStates(realPrefabName) is not { empty: false } states) return;
        if (aiGroup >= 0) states.Get(type)?.aiGroup = aiGroup;
        Apply(states, aiGroup);
    }

    static void Apply(LoadNPCStates states, int aiGroup = -1) => states.target?.Get<Agent>()?.SetLaborAIGroup(aiGroup >= 0 ? aiGroup : states.head?.aiGroup ?? 0);

    /// <summary>A character with a job can be paid for it.</summary>
    public bool CanEnterLaborReward(string realPrefabName) =>
        !LevelManager.Instance.IsInBattle() && GetStates(realPrefabName) is { target: not null, head.state: kNPCState.Labor };

    public static void NPCRootState(bool active) => (Scenes.FindObject(RootName, inactiveToo: true))?.ActiveSelf = active;
}
