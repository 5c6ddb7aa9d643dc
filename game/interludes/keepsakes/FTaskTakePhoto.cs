using System.Numerics;

/// <summary>The player takes a photograph, one of three. Of each person there are three places, turns and poses, one after the other.</summary>
public sealed class FTaskTakePhoto : Interlude
{
    [Authored(Required = true)] public Vector3[] cameraPos = [];
    [Authored(Required = true)] public Vector3[] cameraRot = [];
    [Authored(Required = true)] public string[] iconName = [];

    [Authored] public List<string> npcName = [];
    [Authored] public List<Vector3> npcPos = [];
    [Authored] public List<int> npcRot = [];
    [Authored] public List<string> npcAniName = [];

    /// <summary>The photograph can be shown to others, signed by the studio and the player.</summary>
    [Authored] public bool shareIns;
    [Authored] public string NpcName = "Mirel Studio";
    [Authored] public string PersonalSignature = "";

    NPCAnimationState? _npcAnimationState;

    static PhotoShoot Shoot => PhotoShoot.Current;

    protected override void OnInit()
    {
        _npcAnimationState = Owner?.Object.GetBelow<NPCAnimationState>();
        for (var i = 0; i < 3; i++) Shoot.PhotoCameraInfo[i] = new(cameraPos[i], cameraRot[i]);
        Shoot.NpcInfos.Clear();
        for (var k = 0; k < npcName.Count; k++)
            Shoot.NpcInfos.Add(new(npcName[k], [.. npcPos[(3 * k)..(3 * k + 3)]], [.. npcRot[(3 * k)..(3 * k + 3)].Select(static turn => (float)turn)], [.. npcAniName[(3 * k)..(3 * k + 3)]]));
    }

    protected override bool Ask()
    {
        Shoot.Begin();
        Scripts.FireEvent("OnOpenTakePhotoPanel", iconName[0], iconName[1], iconName[2], shareIns, NpcName, PersonalSignature);
        return true;
    }

    protected override void OnFinish()
    {
        base.OnFinish();
        Shoot.End();
        _npcAnimationState.OrNone()?.TriggerAnimation("Idle", false, 1, "", "", 0);
    }

    protected override void OnStop()
    {
        base.OnStop();
        Shoot.End();
    }
}
