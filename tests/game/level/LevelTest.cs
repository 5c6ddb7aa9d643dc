using QmCore.Data;
using QmNativeCore;
using QmNativeCore.Data;
using Tests.Game.Data;
using Wire;

namespace Tests.Game.Level;

/// <summary>A test that plays levels in the real game.</summary>
public abstract class LevelTest : GameTest
{
    protected Notebook told = new();

    protected static PlayerController Player => PlayerController.Instance;
    protected static Context Core => NativeCoreImport.Context;
    protected static GameControllerManager Levels => GameControllerManager.Instance;

    /// <summary>From the title to the road, with the game's own server or without any.</summary>
    protected void Enter(bool hasServer = false)
    {
        if (hasServer)
        {
            World.Renew();
            OwnServer.IsWanted = true;
            Begin();
        }
        Person.Click("Play");
        Person.WaitUntil("the player is on the road", () =>
        {
            if (hasServer) Thread.Sleep(5);   // it answers in its own time
            return LevelManager.Instance.currentProcedureName() == "Garden" && !Person.Sees("Cover");
        });
        NetworkTalker.Instance.OfflineQueue = told = new();
        KnowAll();
        Run("ends = 0 require('events').on('OnBattleEnd', function() ends = ends + 1 end)");
    }

    /// <summary>How many levels have ended.</summary>
    protected static int Ends => LuaService.Instance.LuaEnv!.Environment["ends"].Read<int>();

    /// <summary>The program dies: nothing happens that it does when it ends.</summary>
    protected static void Kill()
    {
        PlayerFiles.Current.Save();
        var folder = DataSyncController.LOCAL_DATA_ROOT;
        var left = Directory.GetFiles(folder).ToDictionary(static file => file, File.ReadAllBytes);
        World.Renew();
        foreach (var file in Directory.GetFiles(folder)) File.Delete(file);
        foreach (var (file, content) in left) File.WriteAllBytes(file, content);
    }

    /// <summary>Plays with another level in the place of the game's own.</summary>
    protected static void Change(int level, Action<QmMapInfo> change)
    {
        change(MapTableUtility.Instance.Get(level)!);
        var read = Configure.OnReadFile!;
        Configure.OnReadFile = (string name, out byte[]? data) =>
        {
            if (name != MapTableUtility.Name) return read(name, out data);
            data = Codec.Encode(MapTableUtility.Instance.Table);
            return 0;
        };
        Configure.ReloadAll();
    }
}
