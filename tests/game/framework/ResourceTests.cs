/*
 * Checks how resources are addressed, loaded, copied and cleaned out of memory, and what scripts
 * can reach of the packed files. The address test needs only an initialized ResourceService; the
 * others build content and start the scripts. Clean-ups run over several frames and end with an
 * event to the scripts, which is why those tests step before they read the notes. Content has to
 * be written before Start, because Start builds it.
 */
using System.Text;
using Engine.Content;
using Vxf.IO;
using Xunit;

namespace Tests.Framework;

public class ResourceTests : ScriptTest
{
    /// <summary>
    /// Each type has its own rule. A level path gives its last part if it contains a level folder,
    /// otherwise an empty address without an error. A prefab path must begin with prefab/, or an
    /// error is logged. A cinematic keeps its path and gains ".prefab".
    /// </summary>
    [Theory]
    [InlineData(ResourceType.DataTable, "DataTables/ItemTable", "ItemTable", "")]
    [InlineData(ResourceType.Panel, "Panels/Login", "Login", "")]
    [InlineData(ResourceType.Level, "Art/level/forest/Tree01", "Tree01", "")]
    [InlineData(ResourceType.Level, "levels/Tree01", "", "")]
    [InlineData(ResourceType.Prefab, "prefab/ui/Button", "Button", "")]
    [InlineData(ResourceType.Prefab, "ui/prefab/ui/Button", "", "Prefab: resource path not valid ui/prefab/ui/Button")]
    [InlineData(ResourceType.Cinematic, "chapter1/Seq01", "chapter1/Seq01.prefab", "")]
    [InlineData(ResourceType.Scene, "Hall", "", "[Scene] Scene资源路径格式不对 Hall")]
    [InlineData(ResourceType.TextureRepack, "Items/Coin", "Coin", "")]
    [InlineData(ResourceType.Animation, "AnimationClip/ui/Open", "Open", "")]
    [InlineData(ResourceType.Character, "npc/Mia", "npc/Mia", "")]
    public void Each_type_of_resource_has_its_way_from_path_to_address(ResourceType type, string path, string address, string error)
    {
        ResourceService.Instance.Initialize();
        Assert.Equal(address, ResourceService.Instance.GetResourceLoader(type)!.GetConfigAssetName(path));
        Assert.Equal(error == "" ? [] : new[] { error }, Errors);
    }

    [Fact]
    public void Scripts_still_load_after_all_memory_was_cleaned()
    {
        Write("lua/panels/Late.lua", "return 'late'");
        Start();
        ResourceService.Instance.StartRoutine(ResourceService.Instance.PreloadResources());
        Step(3);
        Heard();
        Run("ResourceServiceExport.GC() ResourceServiceExport.GC()");
        Step(2, 0);
        // Two requests in a row end in a single notice.
        Assert.Equal("NotifyUnloadUnusedAssetsEnd", Heard());
        // The script is first loaded here, after the clean-up, so its source must have outlived
        // it.
        Assert.True(Lua.DoFile("Late.lua"));
        Assert.Empty(Errors);
        Device.TellLowMemory();
        Step(2, 0);
        Assert.Equal("NotifyUnloadUnusedAssetsEnd", Heard());
    }

    [Fact]
    public void A_clean_up_ends_even_when_a_script_fails_on_it()
    {
        Start();
        Run("function FireEvent() error('no') end");
        Lua.ReloadLua();
        // The notice at the end of this clean-up runs into the failing FireEvent.
        ResourceService.Instance.GC();
        Step(2, 0);
        // Restores the noting and empties the notes, so that what is read below comes from the
        // second clean-up. It would be missing if the first had stayed unfinished.
        Run("function FireEvent(name) Note(name) end Heard()");
        Lua.ReloadLua();
        ResourceService.Instance.GC();
        Step(2, 0);
        Assert.Equal("NotifyUnloadUnusedAssetsEnd", Heard());
    }

    [Fact]
    public void Templates_are_copied_and_missing_ones_reported_once()
    {
        Write("templates/effects/Boom.xml", "<Object name=\"Boom\" active=\"false\"/>");
        Start();
        var loader = ResourceService.Instance.GetResourceLoader(ResourceType.Effect)!;
        // A backslash works as a separator, and the copy is active although its template is not.
        var copy = loader.Instantiate(@"Effects\Boom")!;
        Assert.Equal(("Boom(Clone)", true), (copy.Name, copy.ActiveInHierarchy));
        Assert.Null(loader.Load("Effects/Bang"));
        Assert.Null(loader.Load("Effects/Bang", logError: false));
        // One message for two failed loads, since the second asked for silence.
        Assert.Equal(["资源不存在:Effects/Bang，请确认！"], Errors);

        Assert.Same(Assets.Load<SceneObject>("Boom"), ResourceService.Instance.LoadGameObject("Assets/Effects/Boom"));
        // The folder name has to match as a whole; sharing the beginning "Effects" is not enough.
        Assert.False(ResourceService.Instance.GetResourceType("Assets/EffectsX/Boom", out _));
        // A copy that is not of the wanted type gives null, and after the next step it is
        // destroyed.
        Assert.Null(ResourceService.Instance.SafeConvertObject<AudioComponent>(copy));
        Step();
        Assert.False(copy.Alive());
    }

    [Fact]
    public void Scripts_read_the_packed_files_and_nothing_else()
    {
        Directory.CreateDirectory(Path.Combine(Folders.Persistent, "vfs"));
        // The block closes the archive before Start, so the scripts meet a finished file.
        using (var archive = new VirtualFileSystem())
        {
            archive.Open(Path.Combine(Folders.Persistent, "vfs", "data1.bytes"), VirtualFileSystem.FileMode.fileModeEdit);
            archive.Add("./ui/Main.lua", Encoding.UTF8.GetBytes("return 'ü'"), DateTime.UnixEpoch);
        }
        Start();
        // Stored as ./ui/Main.lua and asked for in other case beneath Scripts/. The ü takes two
        // bytes in UTF-8, so the text must come back as it was stored.
        Assert.Equal("return 'ü'", Run<string>("return LuaExport.ReadSysFile('Scripts/UI/Main.lua')"));
        Assert.True(Run<bool>("return LuaExport.FileExists('scripts/ui/main.lua') and not LuaExport.FileExists('scripts/none.lua')"));
        // A path outside gives nil, and writing answers 0 instead of raising an error.
        Assert.True(Run<bool>("return LuaExport.ReadSysFile('/etc/hostname') == nil and LuaExport.WriteSysFile('scripts/new.lua', 'x') == 0"));
        Lua.LuaGetFiles["ui"] = [new DataFile("A", []), new DataFile("B", [])];
        // Two names and an empty table for the unknown folder make "AB0".
        Assert.Equal("AB0", Run<string>("local t = LuaExport.GetSysFiles('ui', '*', true) return t[1] .. t[2] .. #LuaExport.GetSysFiles('none', '', false)"));
    }
}
