namespace Vxf.IO;

/// <summary>A set of files that are read, written and asked about by path. Nothing here raises: failures are answers.</summary>
public abstract class FileSystem : IDisposable
{
    public enum Result { RESULT_OK, RESULT_ERROR, RESULT_NOT_IMPLEMENTED }

    [Flags]
    public enum OpenFlags { OPEN_BUFFERED = 1, OPEN_TRUNCATE = 2, OPEN_DEFAULT_READ = OPEN_BUFFERED, OPEN_DEFAULT_WRITE = OPEN_BUFFERED | OPEN_TRUNCATE }

    [Flags]
    public enum FlagValues { F_ISFILE = 1, F_ISDIR = 2, F_ISUNKNOWN = 4 }

    /// <summary>What is known about a file.</summary>
    public sealed record Entry(FileSystem mFs, string mPath, FlagValues mFlags, DateTime mMtime, long mSize);

    public abstract StreamReader? OpenReader(string name, OpenFlags flags = OpenFlags.OPEN_DEFAULT_READ);

    public abstract StreamWriter? OpenWriter(string name, OpenFlags flags = OpenFlags.OPEN_DEFAULT_WRITE);

    public virtual Result Mkdir(string path) => Result.RESULT_NOT_IMPLEMENTED;

    public abstract Result Stat(string path, out Entry? entry);

    public virtual void Close() { }

    public virtual void Dispose()
    {
        Close();
        GC.SuppressFinalize(this);
    }
}

public abstract class StreamReader : IDisposable
{
    /// <summary>The count of bytes read; 0 at the end and after a failure.</summary>
    public abstract int Read(byte[]? buf, int bufOffset, int nbytes);

    /// <summary>The reader itself when it can tell the length.</summary>
    public virtual SeekableStreamReader? IsSeekTellSupported() => null;

    public virtual void Close() { }

    public virtual void Dispose()
    {
        Close();
        GC.SuppressFinalize(this);
    }
}

public abstract class SeekableStreamReader : StreamReader
{
    public abstract long Length { get; }

    public override SeekableStreamReader IsSeekTellSupported() => this;
}

public abstract class StreamWriter : IDisposable
{
    /// <summary>The count of bytes written: all or none.</summary>
    public abstract int Write(byte[] buf, int nbytes);

    public virtual void Close() { }

    public virtual void Dispose()
    {
        Close();
        GC.SuppressFinalize(this);
    }
}
