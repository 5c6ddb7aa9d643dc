using System.Numerics;

/// <summary>Remembers where its character was in each garden, for the next time.</summary>
public sealed class PositionHistory : Component
{
    const string PrefsKey_AgentLastPositionX = "agent_last_position_x", PrefsKey_AgentLastPositionY = "agent_last_position_y", PrefsKey_AgentLastPositionZ = "agent_last_position_z";
    const int FirstGarden = 1;   // its keys had no garden in them at first

    int garden;   // whoever takes the character away may have chosen the next garden already

    protected override void OnCreate() => garden = GardenService.Instance.CurrentSelectedGardenId;

    string NpcName => Get<Agent>()?.npcName.ToLowerInvariant() ?? "";

    /// <summary>Who is taken away in a scene of the story doesn't stand where he wants to be, and guests lose this before they get a name.</summary>
    protected override void OnDestroy()
    {
        if (NpcName != "" && AgentService.IsCreated && !AgentService.Instance.IsStoryPlaying) SavePosition();
    }

    public void SavePosition()
    {
        if (!ShouldSavePosition()) return;
        var (key, place) = ($"{NpcName}_garden_{garden}_", Transform.Position);
        Preferences.SetFloat(key + PrefsKey_AgentLastPositionX, place.X);
        Preferences.SetFloat(key + PrefsKey_AgentLastPositionY, place.Y);
        Preferences.SetFloat(key + PrefsKey_AgentLastPositionZ, place.Z);
    }

    public bool GetSavedPosition(out Vector3 savedPosition)
    {
        savedPosition = default;
        return ShouldSavePosition() && (TryRead($"{NpcName}_garden_{garden}_", out savedPosition) || garden == FirstGarden && TryRead(NpcName + "_", out savedPosition));
    }

    bool ShouldSavePosition()
    {
        if (NpcName == "") VXDebug.LogError("[PositionHistory] npc name not set");
        return NpcName != "" && garden > 0 && !WorldSurroundings.Current.View.IsHome;
    }

    static bool TryRead(string key, out Vector3 place)
    {
        place = new Vector3(Preferences.GetFloat(key + PrefsKey_AgentLastPositionX), Preferences.GetFloat(key + PrefsKey_AgentLastPositionY), Preferences.GetFloat(key + PrefsKey_AgentLastPositionZ));
        return Preferences.Has(key + PrefsKey_AgentLastPositionX) && Preferences.Has(key + PrefsKey_AgentLastPositionY) && Preferences.Has(key + PrefsKey_AgentLastPositionZ);
    }
}
