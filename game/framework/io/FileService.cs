/*
 * Mounts the archive "data1.bytes" when the service starts and answers lookups through one
 * UnionFileSystem, which it closes on release. Further archives or native folders can be mounted
 * later and are then asked first.
 */
namespace Vxf.IO;

/// <summary>The files that scripts can reach: those of the packed archive, under "scripts/".</summary>
public sealed class FileService : Singleton<FileService>
{
    UnionFileSystem mSystem = new();

    public static UnionFileSystem? System => Instance?.mSystem;

    public static string RootPath => Folders.Persistent;

    /// <summary>
    /// A request for "scripts/a.lua" reaches the archive as "./a.lua".
    /// </summary>
    protected override void OnInit() => MountVirtual("data1.bytes", "scripts/", "./");

    protected override void OnRelease() => mSystem.Close();

    public void MountVirtual(string vfsFile, string srcPath, string dstPath)
    {
        var path = Path.Combine(RootPath, "vfs", vfsFile);
        // Only logs: opening for reading creates no file, so Open fails below and nothing is
        // mounted.
        if (!File.Exists(path)) VXDebug.LogError("vfs file not exit " + path);
        var archive = new VirtualFileSystem();
        if (archive.Open(path, VirtualFileSystem.FileMode.fileModeRead)) mSystem.Mount(archive, srcPath, dstPath, writable: false);
        else VXDebug.LogError("can not open file " + path);
    }

    public void MountNative(string srcPath, string dstPath, bool writable) => mSystem.Mount(new NativeFileSystem(), srcPath, dstPath, writable);
}
