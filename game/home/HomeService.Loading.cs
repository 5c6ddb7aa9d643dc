/*
 * Brings the player's own home to the screen and takes it away again. Load runs as a routine: it
 * sets Loading, gets the scene, lets furniture and character come side by side, and sets Normal
 * only when both are there and the character is at the door. LoadNpc serves Load and also
 * ReloadNpc, which swaps the character in a home that stays as it is. Unload goes the other way
 * and keeps the layout before the HomeScene it is read from is destroyed.
 */
using System.Collections;
using System.Numerics;
using tbl;

// How the home comes to the screen and leaves it.
public sealed partial class HomeService
{
    const string CameraTemplate = "Prefab/Camera/CS_Home", CameraName = "CS", Props = "HomeDynamic";

    /// <summary>
    /// The way in leads toward lower Z: from 7.6 at the door to 4.2 inside is 3.4 units, and to a
    /// guest's place at 2 it is 5.6.
    /// </summary>
    static readonly Vector3 Door = new(0.0429f, 0.01665f, 7.6f), Inside = new(-0.4f, 0, 4.2f);
    static readonly Vector3 AsGuest = new(-1.8f, 0, 2);   // before the host, who would be hidden otherwise

    SceneObject? CameraObject;

    public IEnumerator Load()
    {
        ProcedureBase.SetProgress(0, isGarden: true);
        (CurrentState, isOtherHome) = (HomeState.Loading, false);
        yield return LoadScene();
        // Needs the loaded scene, because Instance is set only when a HomeScene is created. Both
        // tasks start here and are polled once a frame.
        var furniture = HomeScene.Instance!.InitScene(homeInfo);
        var person = LoadNpc();
        while (!furniture.IsCompleted || !person.IsCompleted) yield return null;

        CameraObject = GardenService.LoadGameObject(ResourceType.Prefab, CameraTemplate, CameraName);
        // Finds the character by its role name and does nothing without it, so LoadNpc must be
        // done.
        SetMainAgentOnDoor();
        ProcedureBase.SetProgress(1, isGarden: true);
        yield return null;
        if (HomeInputManager.Instance?.worldController is { } camera) (camera.CanOperation, camera.IsIncinematic) = (true, false);
        // Comes last: until then IsFree and CanGo are false, so that invitations and shows hold
        // back.
        CurrentState = HomeState.Normal;
    }

    IEnumerator LoadScene()
    {
        // A scene that is already loaded is used again.
        var scene = Scenes.Find(Row.staticHomeRes);
        if (scene is null)
        {
            var load = Scenes.Load(Row.staticHomeRes);
            yield return load;
            scene = load.Result ?? throw new InvalidOperationException($"The home can't be shown without its scene \"{Row.staticHomeRes}\".");
        }
        Scenes.Active = scene;
        foreach (var id in Row.audios) GardenService.AddAudio(scene.Roots[0].Transform, id);
        foreach (var id in Row.dynamics) LoadDynamic(id);
    }

    /// <summary>Things that stand in the home for good.</summary>
    static void LoadDynamic(int id)
    {
        // An unknown id is logged and left out. The common parent is made by the first thing that
        // loads, and later ones find it.
        if (TableTaskPrefabUtility.Instance.Get(id) is not { } row) VXDebug.LogError("tableData is null TableTaskPrefabUtility.Instance.Get:" + id);
        else GardenService.LoadGameObject(ResourceType.DynamicProps, row.prefab, row.instName)?.Transform.SetParent((Scenes.FindObject(Props) ?? new SceneObject(Props)).Transform);
    }

    public IEnumerator Unload()
    {
        VXDebug.Log("Unload home");
        // Must come before the next line: with isOtherHome already false, a host's furniture would
        // be recorded as the player's own.
        KeepLayout();
        (CurrentState, isOtherHome) = (HomeState.None, false);
        CameraObject?.DestroyNow();
        CameraObject = null;
        HomeScene.DestoryInstance();
        AgentService.Instance.EnableUpdate = false;
        yield return null;
    }

    /// <summary>What the player has changed is there when they come back from a visit, and is known to this computer if the server loses it.</summary>
    void KeepLayout()
    {
        if (isOtherHome || HomeScene.Instance is not { } home) return;
        Record.Keep(home.Layout);
    }

    async Task LoadNpc()
    {
        const float brisk = 3.2f;   // units a second: homes are wide
        VXDebug.Log("家园npc 加载 ：" + Row.role_name);
        AgentService.Instance.MainAgentName = "";
        AgentService.Instance.EnableUpdate = true;
        await Bring(Row.role_id, Row.role_name, PlayerController.Instance.PlayerDataService.PlayerName, isVisited: false);
        AgentService.Instance.MainAgentName = Row.role_name;
        AgentService.Instance.MainAgent?.navMeshAgent?.Speed = brisk;
    }

    /// <summary>
    /// Null when nobody was loaded; somebody without an Agent is returned with neither shown name
    /// nor evaluator.
    /// </summary>
    static async Task<SceneObject?> Bring(int character, string name, string shownName, bool isVisited)
    {
        var person = await NPCHolders.Instance.HomeLoadNpc(character, name, isVisited);
        if (person?.Get<Agent>() is not { } agent) return person;
        agent.setName(shownName, isSelf: !isVisited);
        agent.Brain.ChangeEvaluator(new AtHome());
        return person;
    }

    /// <summary>The player's character has other clothes, and is made anew where it stands.</summary>
    public async Task<bool> ReloadNpc()
    {
        if (AgentService.Instance.MainAgent is not { } worn) return false;
        worn.Brain.RemoveAllSubgoals();   // whoever sits stands up
        // Read before the old character is destroyed, as the new one knows nothing of it.
        var (place, way) = (worn.GetWorldPosition(), worn.GetRotation());
        worn.Object.DestroyNow();
        await LoadNpc();
        if (AgentService.Instance.MainAgent is { } dressed)
        {
            dressed.SetWorldPosition(place);
            dressed.SetRotation(way);
        }
        HomeInputManager.Instance?.worldController.ForceResetlookattransform();
        return true;
    }

    /// <summary>The player's character comes in.</summary>
    public void SetMainAgentOnDoor()
    {
        if (AgentService.Instance.GetAgent(Row.role_name) is not { } walker) return;
        walker.Brain.RemoveAllSubgoals();
        // A path left from before would lead the character off from the door.
        walker.navMeshAgent?.ResetPath();
        walker.SetWorldPosition(Door);
        walker.SetDirection(-Vector3.UnitZ);
        HomeInputManager.Instance?.worldController.ResetHomeCamera();
        var spot = isOtherHome ? AsGuest : Inside;
        walker.MoveInClickFloor(HomeScene.Instance?.FreeSpot(spot) ?? spot, "Walk");
    }

    /// <summary>At home one waits for what the player wants to do.</summary>
    sealed class AtHome() : GoalEvaluator(1)
    {
        public override float CalculateDesirability(Agent agent) => CharacterBias;
        /// <summary>
        /// Sets no goal, so that the character stays put until other code sends it somewhere.
        /// </summary>
        public override void SetGoal(Agent agent) { }
        public override void Reset(Agent agent) { }
    }
}
