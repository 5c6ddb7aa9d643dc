namespace Engine.Sound;

/// <summary>The samples of a long sound, which stay in its file: the memory holds only what is just heard.</summary>
sealed class FiledSamples
{
    readonly Stream file;
    readonly long start, end;
    readonly int channels, block;
    byte[] piece = [];

    /// <param name="file">Lies where the samples begin.</param>
    /// <param name="length">In bytes.</param>
    public FiledSamples(Stream file, int length, int channels, int block)
    {
        (this.file, start, end, this.channels, this.block) = (file, file.Position, file.Position + length, channels, block);
        file.CopyTo(Stream.Null);   // the system keeps it at hand, so that the mixing thread hardly ever waits for the disk
    }

    public void Read(int first, Span<short> into)
    {
        var perBlock = Adpcm.FramesIn(block, channels);
        var (from, to) = (first / perBlock, (first + into.Length / channels - 1) / perBlock + 1);
        if (piece.Length < (to - from) * block) piece = new byte[(to - from) * block];
        file.Position = start + (long)from * block;
        var wanted = (int)Math.Clamp(end - file.Position, 0, (to - from) * block);
        var read = 0;
        try
        {
            read = file.ReadAtLeast(piece.AsSpan(0, wanted), wanted, throwOnEndOfStream: false);
        }
        catch (IOException)
        {
            // A moment of silence: the sounds go on.
        }
        Adpcm.Unpack(piece.AsSpan(0, read), first - from * perBlock, into, channels, block);
    }
}
