namespace Protocol;

/// <summary>
/// Bytes on their way to or from a socket, first in, first out. They lie in chunks that are used again, so steady traffic
/// allocates none.
/// </summary>
public sealed class CircularBuffer : Stream
{
    public const int ChunkSize = 8192;

    readonly Queue<byte[]> chunks = [];
    readonly Queue<byte[]> cache = [];
    byte[] last = [];

    public CircularBuffer() => AddLast();

    /// <summary>Where reading goes on in the first chunk.</summary>
    public int FirstIndex { get; set; }

    /// <summary>Where writing goes on in the last chunk.</summary>
    public int LastIndex { get; set; }

    public byte[] First => chunks.Peek();
    public byte[] Last => last;
    public override long Length => (chunks.Count - 1L) * ChunkSize + LastIndex - FirstIndex;

    public void AddLast()
    {
        if (!cache.TryDequeue(out var chunk)) chunk = new byte[ChunkSize];
        chunks.Enqueue(last = chunk);
    }

    public void RemoveFirst()
    {
        cache.Enqueue(chunks.Dequeue());
        if (chunks.Count > 0) return;
        AddLast();
        LastIndex = 0;
    }

    public override void Write(byte[] bytes, int offset, int count) => Write(bytes.AsSpan(offset, count));

    public override void Write(ReadOnlySpan<byte> bytes)
    {
        while (!bytes.IsEmpty)
        {
            if (LastIndex == ChunkSize)
            {
                AddLast();
                LastIndex = 0;
            }
            var part = bytes[..Math.Min(bytes.Length, ChunkSize - LastIndex)];
            part.CopyTo(last.AsSpan(LastIndex));
            LastIndex += part.Length;
            bytes = bytes[part.Length..];
        }
    }

    /// <summary>Moves exactly this many bytes to the end of the stream.</summary>
    public void Read(Stream to, int count)
    {
        if (Length < count) throw new InvalidOperationException($"bufferList length < count, {Length} {count}");
        to.Seek(0, SeekOrigin.End);
        while (count > 0)
        {
            var part = Take(count);
            to.Write(part);
            count -= part.Length;
        }
    }

    /// <summary>Moves up to this many bytes into the array and tells how many.</summary>
    public override int Read(byte[] to, int offset, int count)
    {
        if (to.Length < offset + count) throw new ArgumentException($"bufferList length < coutn, buffer length: {to.Length} {offset} {count}");
        return Read(to.AsSpan(offset, count));
    }

    public override int Read(Span<byte> to)
    {
        var most = (int)Math.Min(to.Length, Length);
        for (var done = 0; done < most;)
        {
            var part = Take(most - done);
            part.CopyTo(to[done..]);
            done += part.Length;
        }
        return most;
    }

    /// <summary>What it gives stays true until the next writing, also where it emptied a chunk.</summary>
    ReadOnlySpan<byte> Take(int most)
    {
        var part = First.AsSpan(FirstIndex, Math.Min(most, ChunkSize - FirstIndex));
        FirstIndex += part.Length;
        if (FirstIndex < ChunkSize) return part;
        FirstIndex = 0;
        RemoveFirst();
        return part;
    }

    public override bool CanRead => true;
    public override bool CanWrite => true;
    public override bool CanSeek => false;
    public override long Position { get => throw new NotSupportedException(); set => throw new NotSupportedException(); }
    public override void Flush() => throw new NotSupportedException();
    public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();
    public override void SetLength(long value) => throw new NotSupportedException();
}
