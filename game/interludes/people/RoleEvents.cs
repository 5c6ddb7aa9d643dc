using System.Numerics;

// The player says who they are.

public sealed class FTaskRoleName : Interlude
{
    protected override bool Ask()
    {
        Scripts.FireEvent("OnOpenRoleName");
        return true;
    }
}

/// <summary>Several characters stand to choose from, each with its own view. All lists have an entry for each of them.</summary>
public sealed class FTaskRoleSelect : Interlude
{
    [Authored] public List<Vector3> cameraPos = [];
    [Authored] public List<Vector3> cameraRot = [];

    /// <summary>Rows of <see cref="tbl.TableTaskPrefab"/>.</summary>
    [Authored(Required = true)] public List<int> npcId = [];
    [Authored] public List<Vector3> npcPos = [];
    [Authored] public List<float> npcRot = [];
    [Authored] public List<string> npcAniName = [];

    protected override void OnInit()
    {
        var all = RoleStage.Current.NpcInfos;
        all.Clear();
        for (var i = 0; i < npcId.Count; i++) all.Add(new NpcInfo(npcId[i], npcPos[i], npcRot[i], npcAniName[i], cameraPos[i], cameraRot[i]));
    }

    protected override bool Ask()
    {
        if (RoleStage.Current.NpcInfos.Count == 0) return false;
        Scripts.FireEvent("OnOpenRoleSelect", 0);
        return true;
    }

    protected override void OnFinish() => RoleStage.Current.Leave();
    protected override void OnStop() => RoleStage.Current.Leave();
}
