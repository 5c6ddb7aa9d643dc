/*
 * Wraps a Stream so that each operation runs inside Safely, which turns an exception into a
 * fallback value. SafeFileStream opens files the same way and gives null on failure, so callers
 * check results instead of catching.
 */
namespace Vxf.IO;

/// <summary>A stream of the device whose failures are return values.</summary>
public sealed class SafeStream(Stream mStream)
{
    /// <summary>
    /// Keeps reading until n bytes are there; fewer mean the end of the stream, and a failure or a
    /// bad range gives 0.
    /// </summary>
    public int Read(byte[] buf, int off, int n) => Safely(() => mStream.ReadAtLeast(buf.AsSpan(off, n), n, throwOnEndOfStream: false), 0);

    public bool Write(byte[] buf, int off, int n) => Safely(() => mStream.Write(buf, off, n));

    public bool Seek(long offset, SeekOrigin origin = SeekOrigin.Begin) => Safely(() => mStream.Seek(offset, origin));

    public long Length => Safely(() => mStream.Length, -1);

    /// <summary>Cuts the stream where it stands.</summary>
    public bool SetEndOfStream() => Safely(() => mStream.SetLength(mStream.Position));

    public void Close() => Safely(mStream.Dispose);

    internal static bool Safely(Action act) => Safely(() => { act(); return true; }, false);

    /// <summary>
    /// Arguments worked out inside the delegate are covered too.
    /// </summary>
    internal static T Safely<T>(Func<T> act, T otherwise)
    {
        try
        {
            return act();
        }
        catch (Exception)
        {
            return otherwise;
        }
    }
}

public static class SafeFileStream
{
    public static SafeStream? Open(string path, FileMode mode, FileAccess access, FileShare share) =>
        SafeStream.Safely(() => new SafeStream(new FileStream(path, mode, access, share)), null);

    public static SafeStream? OpenRead(string path) => Open(path, FileMode.Open, FileAccess.Read, FileShare.Read);

    /// <summary>
    /// Creates a missing file with length 0, which VirtualFileSystem takes for a new archive.
    /// </summary>
    public static SafeStream? OpenEdit(string path) => Open(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
}
