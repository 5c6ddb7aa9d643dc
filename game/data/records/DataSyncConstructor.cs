/// <summary>The records that every player has, in the order in which they are made, loaded, written and pulled.</summary>
public static class DataSyncConstructor
{
    static readonly (kDataLogicTag Tag, Func<kDataLogicTag, DataLogicBase> Make)[] Records =
    [
    ];

    public static List<DataLogicBase> Init()
    {
        var records = new List<DataLogicBase>(Records.Length);
        foreach (var (tag, make) in Records)
        {
            try
            {
                records.Add(make(tag));
            }
            catch (Exception failure)
            {
                VXDebug.LogError($"[DataSyncConstructor][Init]create instance fails! {tag}: {failure}");
            }
        }
        return records;
    }
}
