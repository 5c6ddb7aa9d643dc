/// <summary>Requests that never reached the server, and why.</summary>
public sealed class DropOfflineData
{
    public uint occurTime;
    public string msg = "";
    public int type;   // a kResetValidation
    /// <summary>
    /// Never negative when it comes through Add, which turns lower codes into 0.
    /// </summary>
    public int code;
    public int dropMsgCount;
}

/// <summary>The last times that requests were thrown away, oldest first.</summary>
public sealed class DropOfflineDatas
{
    const int Most = 6;

    public List<DropOfflineData> datas = [];

    public void Add(int type, string desc, int serverErrorCode, int validationCount)
    {
        // Room is made before the new entry goes in: with six present, the one at index 0 leaves
        // and the count is six again.
        if (datas.Count >= Most) datas.RemoveAt(0);
        datas.Add(new DropOfflineData
        {
            occurTime = TimeService.Instance.GetCurrentTimestamp(),
            msg = desc,
            type = type,
            code = Math.Max(serverErrorCode, 0),
            dropMsgCount = validationCount,
        });
    }
}

public sealed class DropOfflineClientData(kDataLogicTag tag) : DataLogic<DropOfflineDatas>(tag)
{
    /// <summary>
    /// Saves with each entry, so that the reason is still there after a restart.
    /// </summary>
    public void Add(int type, string desc, int serverErrorCode, int validationCount)
    {
        Data.Add(type, desc, serverErrorCode, validationCount);
        Save();
    }

    public void Clear()
    {
        // Reset has to come before Save, or the old entries would be stored once more.
        Reset();
        Save();
    }
}
