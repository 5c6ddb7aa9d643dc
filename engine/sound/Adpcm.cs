using System.Buffers.Binary;

namespace Engine.Sound;

/// <summary>IMA ADPCM: four bits a sample tell how far it lies from the one before, in steps that grow and shrink with the sound.</summary>
static class Adpcm
{
    const int Header = 4;     // bytes: the first sample of a block and the step it begins with
    const int Block = 1024;   // bytes of one channel, which can be unpacked by themselves
    const int FramesInBlock = (Block - Header) * 2 + 1;

    static readonly short[] Steps =
    [
        7, 8, 9, 10, 11, 12, 13, 14, 16, 17, 19, 21, 23, 25, 28, 31, 34, 37, 41, 45, 50, 55, 60, 66, 73, 80, 88, 97, 107, 118, 130, 143,
        157, 173, 190, 209, 230, 253, 279, 307, 337, 371, 408, 449, 494, 544, 598, 658, 724, 796, 876, 963, 1060, 1166, 1282, 1411, 1552,
        1707, 1878, 2066, 2272, 2499, 2749, 3024, 3327, 3660, 4026, 4428, 4871, 5358, 5894, 6484, 7132, 7845, 8630, 9493, 10442, 11487,
        12635, 13899, 15289, 16818, 18500, 20350, 22385, 24623, 27086, 29794, 32767,
    ];

    static readonly sbyte[] Growth = [-1, -1, -1, -1, 2, 4, 6, 8];

    /// <summary>How many bytes so many frames take.</summary>
    public static int Length(int frames, int channels) => (frames + FramesInBlock - 1) / FramesInBlock * Block * channels;

    /// <summary>Fills in the samples from one frame on; what the data lacks is silent.</summary>
    public static void Unpack(ReadOnlySpan<byte> data, int first, Span<short> samples, int channels)
    {
        samples.Clear();
        var end = Math.Min(first + samples.Length / channels, data.Length / Block / channels * FramesInBlock);
        for (var start = first / FramesInBlock * FramesInBlock; start < end; start += FramesInBlock)
            for (var channel = 0; channel < channels; channel++)
                Unpack(data.Slice((start / FramesInBlock * channels + channel) * Block, Block), start - first, samples, channel, channels, Math.Min(FramesInBlock, end - start));
    }

    /// <summary>A channel of one block. Each sample needs the one before, so those before the first frame are worked out, too.</summary>
    static void Unpack(ReadOnlySpan<byte> block, int start, Span<short> samples, int channel, int channels, int frames)
    {
        var state = new State(BinaryPrimitives.ReadInt16LittleEndian(block), Math.Min(block[2], (byte)(Steps.Length - 1)));
        for (var i = 0; i < frames; i++)
        {
            if (i > 0) state.Take(block[Header + (i - 1) / 2] >> (i % 2 == 0 ? 4 : 0) & 15);
            if (start + i >= 0) samples[(start + i) * channels + channel] = (short)state.Sample;
        }
    }

    public static byte[] Pack(ReadOnlySpan<short> samples, int channels)
    {
        var frames = samples.Length / channels;
        var data = new byte[Length(frames, channels)];
        for (var channel = 0; channel < channels; channel++)
        {
            var step = 0;
            for (var start = 0; start < frames; start += FramesInBlock)
            {
                var block = data.AsSpan((start / FramesInBlock * channels + channel) * Block, Block);
                var state = new State(samples[start * channels + channel], step);
                BinaryPrimitives.WriteInt16LittleEndian(block, (short)state.Sample);
                block[2] = (byte)step;
                for (var i = 1; i < Math.Min(FramesInBlock, frames - start); i++)
                {
                    var code = state.Nearest(samples[(start + i) * channels + channel]);
                    state.Take(code);
                    block[Header + (i - 1) / 2] |= (byte)(code << (i % 2 == 0 ? 4 : 0));
                }
                step = state.Step;
            }
        }
        return data;
    }

    struct State(int sample, int step)
    {
        public int Sample = sample, Step = step;

        /// <summary>The code's lower three bits count halves, quarters and eighths of the step; the fourth means downwards.</summary>
        public void Take(int code)
        {
            var step = Steps[Step];
            var way = step >> 3;
            if ((code & 4) != 0) way += step;
            if ((code & 2) != 0) way += step >> 1;
            if ((code & 1) != 0) way += step >> 2;
            Sample = Math.Clamp(Sample + ((code & 8) != 0 ? -way : way), short.MinValue, short.MaxValue);
            Step = Math.Clamp(Step + Growth[code & 7], 0, Steps.Length - 1);
        }

        public readonly int Nearest(int wanted)
        {
            var way = wanted - Sample;
            return (way < 0 ? 8 : 0) | Math.Min(Math.Abs(way) * 4 / Steps[Step], 7);
        }
    }
}
