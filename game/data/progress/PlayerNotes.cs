public sealed class PlayerNotesData
{
    public Dictionary<string, string> notes = [];
}

public sealed class PlayerNotesClientData(kDataLogicTag tag) : DataLogic<PlayerNotesData>(tag);

/// <summary>What the game remembers of a player's habits: what they have looked at, chosen and been told. What concerns the computer lies in the preferences.</summary>
public static class PlayerNotesExport
{
    static PlayerNotesClientData Record => DataSyncController.Instance.GetLogicData<PlayerNotesClientData>();

    public static string Get(string key, string otherwise) => Record.Data.notes.GetValueOrDefault(key, otherwise);

    public static void Set(string key, string value)
    {
        Record.Data.notes[key] = value;
        Record.Save();
    }
}
