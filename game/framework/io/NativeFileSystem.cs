/*
 * Serves the FileSystem calls from the device's disk, with paths used as they are given. Opening
 * goes through SafeFileStream and the rest through SafeStream.Safely, so a failure becomes null,
 * 0, -1 or RESULT_ERROR. Each reader or writer owns its handle until Close.
 */
namespace Vxf.IO;

/// <summary>The device's own files.</summary>
public sealed class NativeFileSystem : FileSystem
{
    public override StreamReader? OpenReader(string name, OpenFlags flags = OpenFlags.OPEN_DEFAULT_READ) =>
        SafeFileStream.OpenRead(name) is { } file ? new NativeStreamReader(file) : null;

    /// <summary>Without <see cref="FileSystem.OpenFlags.OPEN_TRUNCATE"/> writing begins over the old bytes.</summary>
    public override StreamWriter? OpenWriter(string name, OpenFlags flags = OpenFlags.OPEN_DEFAULT_WRITE)
    {
        // Three bytes written over a file of ten leave the last seven as they were, unless
        // OPEN_TRUNCATE empties it first.
        var mode = flags.HasFlag(OpenFlags.OPEN_TRUNCATE) ? FileMode.Create : FileMode.OpenOrCreate;
        return SafeFileStream.Open(name, mode, FileAccess.Write, FileShare.None) is { } file ? new NativeStreamWriter(file) : null;
    }

    /// <summary>
    /// A folder that is already there counts as success.
    /// </summary>
    public override Result Mkdir(string path) => SafeStream.Safely(() => Directory.CreateDirectory(path)) ? Result.RESULT_OK : Result.RESULT_ERROR;

    /// <summary>Only files have an entry.</summary>
    public override Result Stat(string path, out Entry? entry)
    {
        // A missing file and one that can't be examined both end as null.
        entry = SafeStream.Safely(() => new FileInfo(path) is { Exists: true } file
            ? new Entry(this, path, FlagValues.F_ISFILE, file.LastWriteTimeUtc, file.Length)
            : null, null);
        return entry is null ? Result.RESULT_ERROR : Result.RESULT_OK;
    }
}

sealed class NativeStreamReader(SafeStream file) : SeekableStreamReader
{
    SafeStream? mHandle = file;

    public override int Read(byte[]? buf, int bufOffset, int nbytes) => buf is null || mHandle is null ? 0 : mHandle.Read(buf, bufOffset, nbytes);

    /// <summary>
    /// -1 once closed or when the stream can't tell.
    /// </summary>
    public override long Length => mHandle?.Length ?? -1;

    public override void Close()
    {
        mHandle?.Close();
        mHandle = null;
    }
}

sealed class NativeStreamWriter(SafeStream file) : StreamWriter
{
    SafeStream? mHandle = file;

    /// <summary>
    /// The comparison with true also covers a closed writer, whose null result counts as nothing
    /// written.
    /// </summary>
    public override int Write(byte[] buf, int nbytes) => nbytes > 0 && mHandle?.Write(buf, 0, nbytes) == true ? nbytes : 0;

    public override void Close()
    {
        mHandle?.Close();
        mHandle = null;
    }
}
