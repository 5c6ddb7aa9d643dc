using System.Numerics;

/// <summary>Somebody to choose, and how the camera looks at them.</summary>
/// <param name="npcID">A row of <see cref="tbl.TableTaskPrefab"/>.</param>
public readonly record struct NpcInfo(int npcID, Vector3 AniPos, float AniRot, string AniName, Vector3 cameraPos, Vector3 cameraRot);

/// <summary>The characters from whom the player chooses who they are in the story.</summary>
public sealed class RoleStage
{
    readonly List<SceneObject> roleObj = [];
    int curIndex, building;
    int? before;   // who the player was, while the choice is open
    (Vector3 Position, Vector3 Euler)? sceneView;

    public static RoleStage Current => PerWorld<RoleStage>.Current;

    static PlayerDataService Player => PlayerController.Instance.PlayerDataService;

    public List<NpcInfo> NpcInfos { get; } = [];

    /// <summary>Dresses all of them, and hides everybody else. Scripts hear "OnRoleReady" when the first can be seen: until then the stage is empty.</summary>
    public async Task initRole()
    {
        Clear();
        var number = ++building;
        before ??= Player.RealRoleId;
        Player.RealRoleId = 0;   // everybody looks like themselves
        NPCHolders.NPCRootState(false);
        foreach (var candidate in NpcInfos.ToArray())
        {
            var made = await MakeUpService.Instance.GetMakeUpCharacter(candidate.npcID);
            if (number != building)
            {
                made.DestroyNow();   // the player has chosen, or begun anew
                return;
            }
            made.Transform.SetParent(TaskObjectService.Instance?.Transform.Parent);
            (made.Transform.Position, made.Transform.Euler, made.ActiveSelf) = (candidate.AniPos, new Vector3(0, candidate.AniRot, 0), false);
            made.Get<Agent>()?.Enabled = false;
            GameObjectUtility.SetLayerRecursively(made, LayerUtil.NPC);
            roleObj.Add(made);
            if (roleObj.Count - 1 == curIndex) Show(curIndex);
            if (roleObj.Count == 1) LuaService.Instance.FireEvent("OnRoleReady");
        }
    }

    void Clear()
    {
        foreach (var role in roleObj) role.OrNone()?.DestroyNow();
        roleObj.Clear();
    }

    /// <summary>Brings one into view; after the last comes the first.</summary>
    /// <returns>The number of who is shown, from 0.</returns>
    public int SetCameraForIndex(int index)
    {
        if (NpcInfos.Count == 0) return 0;
        curIndex = index < 0 ? NpcInfos.Count - 1 : index >= NpcInfos.Count ? 0 : index;
        if (Eye is { } camera)
        {
            sceneView ??= (camera.Position, camera.Euler);
            (camera.Position, camera.Euler) = (NpcInfos[curIndex].cameraPos, NpcInfos[curIndex].cameraRot);
        }
        Show(curIndex);
        return curIndex;
    }

    public void Show(int index)
    {
        for (var i = 0; i < roleObj.Count; i++) roleObj[i].ActiveSelf = i == index;
        if (index < roleObj.Count) roleObj[index].GetOrAdd<NPCAnimationState>().TriggerAnimation(NpcInfos[index].AniName, false, 1, "", "", 0);
    }

    /// <summary>The one in view is the main character from now on. Scripts hear "OnRoleConfirmed" when they stand there: a scene that went on before would miss them.</summary>
    public async Task Confirm()
    {
        Leave();
        try
        {
            if (NpcInfos.Count == 0) return;
            Player.RealRoleId = NpcInfos[curIndex].npcID;
            MakeUpService.Instance.ResetMakeupData();
            Player.SendOfflineDataForPlayerNameOrSelectRole();
            await TaskObjectService.ReloadMainNpcSvn(true, NpcInfos[0].AniRot);   // the new one has no will of its own while the others have none
            GameCinematicExport.ReAwake();
        }
        finally
        {
            LuaService.Instance.FireEvent("OnRoleConfirmed");
        }
    }

    static Transform? Eye => WorldInputManager.Instance?.worldController.Transform;

    /// <summary>Gives the garden back its people, and the scene its view, at once. Without an answer the player stays who they were.</summary>
    public void Leave()
    {
        if (before is not { } former) return;
        building++;
        before = null;
        Player.RealRoleId = former;
        NPCHolders.NPCRootState(true);
        if (sceneView is { } view && Eye is { } camera) (camera.Position, camera.Euler) = view;
        sceneView = null;
        Clear();
    }
}
