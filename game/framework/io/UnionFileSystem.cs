namespace Vxf.IO;

/// <summary>Several file systems as one: each is mounted at a prefix, and of those that match a path the newest is asked first.</summary>
public sealed class UnionFileSystem : FileSystem
{
    readonly List<MountEntry> mMounts = [];

    /// <param name="srcPath">The beginning of the paths that reach the file system.</param>
    /// <param name="dstPath">What stands in its place there.</param>
    public void Mount(FileSystem fs, string srcPath, string dstPath, bool writable) =>
        mMounts.Add(new MountEntry(fs, PathUtil.NormalizePath(srcPath), PathUtil.NormalizePath(dstPath), writable));

    public override StreamReader? OpenReader(string name, OpenFlags flags = OpenFlags.OPEN_DEFAULT_READ) =>
        Matching(name).Select(match => match.Mount.FS.OpenReader(match.Path, flags)).FirstOrDefault(static reader => reader is not null);

    public override StreamWriter? OpenWriter(string name, OpenFlags flags = OpenFlags.OPEN_DEFAULT_WRITE) =>
        Writable(name).Select(match => match.Mount.FS.OpenWriter(match.Path, flags)).FirstOrDefault(static writer => writer is not null);

    public override Result Mkdir(string path) =>
        Writable(path).Any(static match => match.Mount.FS.Mkdir(match.Path) == Result.RESULT_OK) ? Result.RESULT_OK : Result.RESULT_ERROR;

    public override Result Stat(string path, out Entry? entry)
    {
        foreach (var (mount, inside) in Matching(path))
        {
            if (mount.FS.Stat(inside, out entry) != Result.RESULT_OK) continue;
            var seen = entry!.mPath.StartsWith(mount.DstPath, StringComparison.Ordinal) ? mount.SrcPath + entry.mPath[mount.DstPath.Length..] : entry.mPath;
            entry = entry with { mFs = this, mPath = seen };
            return Result.RESULT_OK;
        }
        entry = null;
        return Result.RESULT_ERROR;
    }

    public override void Close()
    {
        foreach (var mount in mMounts) mount.FS.Close();
        mMounts.Clear();
    }

    IEnumerable<(MountEntry Mount, string Path)> Writable(string path) => Matching(path).Where(static match => match.Mount.Writable);

    /// <summary>The mounts for a path, newest first. Scripts ask for these paths, so none may lead out of its mount.</summary>
    IEnumerable<(MountEntry Mount, string Path)> Matching(string request)
    {
        var path = PathUtil.NormalizePath(request);
        while (path.StartsWith("./", StringComparison.Ordinal)) path = path[2..];
        if (Path.IsPathRooted(path) || path.Contains(':') || path.Split('/').Contains("..")) yield break;

        for (var i = mMounts.Count - 1; i >= 0; i--)
            if (path.StartsWith(mMounts[i].SrcPath, StringComparison.Ordinal))
                yield return (mMounts[i], mMounts[i].DstPath + path[mMounts[i].SrcPath.Length..]);
    }

    sealed record MountEntry(FileSystem FS, string SrcPath, string DstPath, bool Writable);
}
