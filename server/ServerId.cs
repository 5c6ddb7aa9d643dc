using Server.Accounts;

namespace Server;

/// <summary>By its id games know a server again, wherever it moves: what somebody has done there is for it alone.</summary>
static class ServerId
{
    const int Length = 32;

    /// <summary>The id moves with the players. The file beside them is for a database that begins anew, or comes from a copy that has no id yet.</summary>
    public static string Of(Database data, string file)
    {
        var noted = File.Exists(file) ? File.ReadAllText(file).Trim() : "";
        data.Run("INSERT INTO server SELECT $0 WHERE NOT EXISTS (SELECT 1 FROM server)", noted == "" ? Secret.New()[..Length] : noted);
        var id = (string)data.Row("SELECT id FROM server")![0];
        if (id != noted) File.WriteAllText(file, id);
        return id;
    }
}
