namespace VX.Game.Sky;

/// <summary>Remembers whether the player wants haze over what is far away.</summary>
public sealed class GameProjectSetService : Singleton<GameProjectSetService>
{
    ProjectSetClientData? projectSetData;

    protected override void OnInit() => projectSetData = DataSyncController.Instance.GetLogicData<ProjectSetClientData>();

    /// <param name="fogToogle">1 with haze, 0 without.</param>
    public void SetProjectSetFogData(int fogToogle)
    {
        if (projectSetData is null) return;
        projectSetData.Data.fogToogle = fogToogle;
        projectSetData.Save();
    }
}
