using Nrbf;
using tbl;

/// <summary>Data that writes a layout of its own.</summary>
public interface IDataSerialize
{
    void Deserialize(Stream file);
    void Serialize(Stream file);
}

/// <summary>One object a file, in the format of the player's records.</summary>
public static class DataSyncFileSystem
{
    /// <summary>The object in the file; a fresh one when there is no file or nobody can read it.</summary>
    public static T Read<T>(string path) where T : class, new()
    {
        TryRead<T>(path, out var data);
        return data;
    }

    /// <summary>False when there is a file that can't be read: it is kept under another name, and the data is fresh.</summary>
    public static bool TryRead<T>(string path, out T data) where T : class, new()
    {
        try
        {
            data = PlayerFiles.Current.Read(path) is { } content ? FromBytes<T>(content) : new T();
            return true;
        }
        catch (Exception failure)
        {
            VXDebug.LogError($"[DataSyncFileSystem][Read]exception: {failure}[{path}]{typeof(T)}");
            PlayerFiles.SetAside(path);
            data = new T();
            return false;
        }
    }

    /// <summary>Writes the file now and waits for the disk. Records don't: see <see cref="PlayerFiles"/>.</summary>
    public static bool Write<T>(string path, T data) where T : class
    {
        try
        {
            SafeFile.Write(path, ToBytes(data));
            return true;
        }
        catch (Exception failure)
        {
            TellFailure(path, failure);
            return false;
        }
    }

    public static byte[] ToBytes(object data)
    {
        if (data is not IDataSerialize own) return NrbfWriter.Write(data);
        var file = new MemoryStream();
        own.Serialize(file);
        return file.ToArray();
    }

    public static T FromBytes<T>(byte[] content) where T : class, new()
    {
        var data = new T();
        if (data is not IDataSerialize own) return NrbfReader.Read<T>(content);
        own.Deserialize(new MemoryStream(content));
        return data;
    }

    /// <summary>The player hears of it too, where the game is set up so.</summary>
    public static void TellFailure(string path, Exception failure)
    {
        VXDebug.LogError($"[DataSyncFileSystem][Write]exception: {failure}[{path}]");
        if (!Preferences.AreKept || ConstTableUtility.Instance.Get("validationdata_writefail")?.val != "1") return;   // a disk that keeps nothing at all is told of once
        CommonPopupText.Alert(new AlertSystemInfo
        {
            priority = ForceLogOut,
            titleEnum = "ValidationData_WriteFail_Title",
            messageEnum = "ValidationData_WriteFail",
            buttonEnum = "ValidationData_WriteFail_Btn",
        });
    }

    const int ForceLogOut = 99;
}
