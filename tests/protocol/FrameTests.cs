/*
 * Pins down the framing of messages: the bytes of a packed frame, how PacketParser cuts a stream
 * into frames again, and what is refused for its length or content. Most tests pack with
 * NetProtocalHelper, put the length in front with Framed, write the bytes to a CircularBuffer and
 * let the parser take them out. The last one skips the prefix and the buffer and hands damaged
 * messages straight to Deserialize.
 */
using Pb;
using Protocol;
using Xunit;

namespace Tests.Protocols;

public class FrameTests
{
    /// <summary>
    /// Spaces part the fields: length, id, four zero bytes, player, error code, body. The length
    /// counts its own two bytes: 2 + 18 of header + 5 of body = 25 = 0019 for the heartbeat.
    /// </summary>
    public static TheoryData<string, string, MemoryStream> Frames => new()
    {
        { "a heartbeat", "0019 9C43 00000000 00000000075BCD15 00000000 08959AEF3A", NetProtocalHelper.Pack(40003, 123456789, new GameHeartBeatReq { Uid = 123456789 }) },
        { "a logon", "001E 7531 00000000 0000000000000000 00000000 0A0464657631 1803 2001", NetProtocalHelper.Pack(30001, 0, new WorldLogonReq { DeviceUuid = "dev1", PlateType = 3, GameId = 1 }) },
        { "a refusal", "0014 9C42 00000000 0000000000000000 00009C43", NetProtocalHelper.Pack(40002, 0, null, errorCode: 40003) },
    };

    [Theory]
    [MemberData(nameof(Frames))]
    public void A_frame_has_the_bytes_that_servers_know(string what, string expected, MemoryStream packed) =>
        Assert.Equal((what, expected.Replace(" ", "")), (what, Convert.ToHexString(Framed(packed))));

    [Theory]
    [InlineData(int.MaxValue)]
    [InlineData(1)]
    [InlineData(8192)]
    public void Frames_come_out_whole_and_in_order_however_the_network_cuts_them(int piece)
    {
        // Each frame carries its position as error code, which shows loss and disorder. Number 201
        // has a text of 9000 bytes, so even pieces of 8192 cannot hold it whole.
        var sent = Enumerable.Range(0, 411).Select(static i => i == 200 ? NetProtocalHelper.Pack(41001, 0, new GameOfflineCommRsp { Syncid = i }, i)
            : i == 201 ? NetProtocalHelper.Pack(30002, 0, new WorldLogonRsp { Token = new('t', 9000) }, i) : NetProtocalHelper.Pack(40004, 0, null, i));
        var bytes = sent.SelectMany(Framed).ToArray();

        var (received, got) = (new CircularBuffer(), new List<ReturnMsg>());
        var parser = new PacketParser(received);
        // The Min turns int.MaxValue into a single piece with all the bytes.
        foreach (var part in bytes.Chunk(Math.Min(piece, bytes.Length)))
        {
            // One piece may complete many frames or none, so the parser is asked until it has no
            // more.
            received.Write(part);
            while (parser.Parse()) got.Add(NetProtocalHelper.Deserialize(parser.MemoryStream));
        }

        Assert.Equal(Enumerable.Range(0, 411), got.Select(static message => message.ErrorCode));
        Assert.Equal(9000, ((WorldLogonRsp)got[201].MsgData!).Token.Length);
        Assert.Equal(0, received.Length);
    }

    [Fact]
    public void A_frame_too_short_for_its_header_costs_only_itself()
    {
        var received = new CircularBuffer();
        var parser = new PacketParser(received);
        // The length 10 leaves eight bytes after the prefix, fewer than the 18 of a header. The
        // parser still passes them on, and only Deserialize objects, so the stream stays in step
        // for the next frame.
        received.Write([0, 10, 1, 2, 3, 4, 5, 6, 7, 8, .. Framed(NetProtocalHelper.Pack(40004, 0, null, 7))]);

        Assert.True(parser.Parse());
        Assert.Throws<ArgumentException>(() => NetProtocalHelper.Deserialize(parser.MemoryStream));
        Assert.True(parser.Parse());
        Assert.Equal(7, NetProtocalHelper.Deserialize(parser.MemoryStream).ErrorCode);
    }

    /// <summary>
    /// 1 is less than the prefix itself takes, and 0x8000 is 32768, one above the longest frame.
    /// </summary>
    [Theory]
    [InlineData(0x0001)]
    [InlineData(0x8000)]
    [InlineData(0xFFFF)]
    public void A_length_that_no_frame_has_ends_the_connection(int length)
    {
        var received = new CircularBuffer();
        received.Write([(byte)(length >> 8), (byte)length, .. new byte[18]]);
        Assert.Throws<InvalidDataException>(() => new PacketParser(received).Parse());
    }

    [Fact]
    public void Nothing_longer_than_a_frame_can_be_is_sent()
    {
        // 2 of prefix + 18 of header + 1 of field tag + 3 of text length + 32743 = 32767.
        Assert.Equal(32767, Framed(NetProtocalHelper.Pack(30002, 0, new WorldLogonRsp { Token = new('t', 32743) })).Length);
        Assert.Throws<InvalidDataException>(() => Framed(NetProtocalHelper.Pack(30002, 0, new WorldLogonRsp { Token = new('t', 32744) })));
    }

    [Fact]
    public void Whatever_arrives_is_a_message_or_refused()
    {
        // A fixed seed repeats the same damage in each run, so a failure can be found again.
        var random = new Random(1);
        var seeds = NetProtobuffProtocalAdapter.ScMap.Keys.Select(static id => NetProtocalHelper.Pack(id, 5, null).ToArray()).Append(
            NetProtocalHelper.Pack(40018, 5, new GameGetBagItemInfoRsp { Items = { new ItemInfo { Itemid = 3, Itemnum = -1 }, new ItemInfo { Guuid = long.MaxValue } } }).ToArray()).ToArray();
        for (var i = 0; i < 50_000; i++)
        {
            var bytes = seeds[random.Next(seeds.Length)].Concat(new byte[random.Next(20)]).ToArray();
            // An index equal to the length wraps to 0, so changes strike the bytes after the
            // header or the first byte of the id, and the rest of the header stays as it was.
            for (var changes = random.Next(1, 12); changes > 0; changes--) bytes[random.Next(NetProtocalHelper.HeaderSize, bytes.Length + 1) % bytes.Length] = (byte)random.Next();
            var frame = PacketParser.GetStream(bytes.Length);
            frame.Write(bytes);
            // InvalidDataException is the one accepted refusal; anything else thrown fails the
            // test.
            try { NetProtocalHelper.Deserialize(frame); }
            catch (InvalidDataException) { }
        }
    }

    static byte[] Framed(MemoryStream packed)
    {
        // Pack leaves the length out, so it is put in front here, high byte first.
        var prefix = new byte[2];
        prefix.WriteUShortTo(0, NetProtocalHelper.Prefix(packed));
        return [.. prefix, .. packed.ToArray()];
    }
}
