/// <summary>How the world is set up. No player has such a record yet.</summary>
public sealed class ProjectSetData
{
    public Dictionary<string, string> datas = [];
    public int fogToogle = -1;
}

public sealed class ProjectSetClientData(kDataLogicTag tag) : DataLogic<ProjectSetData>(tag);
