namespace VX.Game.Sky;

/// <summary>What the player has chosen for the picture of the world.</summary>
public sealed class ProjectSetData
{
    public Dictionary<string, string> datas = [];

    /// <summary>-1 until it was chosen.</summary>
    public int fogToogle = -1;
}

public sealed class ProjectSetClientData(kDataLogicTag tag) : DataLogic<ProjectSetData>(tag);

/// <summary>Keeps whether the player wants fog, for players who have a record of it.</summary>
public sealed class GameProjectSetService : Singleton<GameProjectSetService>
{
    ProjectSetClientData? projectSetData;

    protected override void OnInit() => projectSetData = DataSyncController.Instance.GetLogicData(kDataLogicTag.Sky) as ProjectSetClientData;

    public void SetProjectSetFogData(int fogToogle)
    {
        if (projectSetData is null) VXDebug.LogWarning("The choice of fog can't be kept: there is no record for it.");
        else projectSetData.Data.fogToogle = fogToogle;
    }
}
