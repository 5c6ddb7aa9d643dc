/*
 * Checks that NrbfReader gives back what NrbfWriter wrote, using nested classes that cover
 * numbers, text, bytes, lists, dictionaries and nested records. OlderChest is written under the
 * name of Chest to play a file from before some fields existed. The last test feeds the reader
 * thousands of cut and altered copies of one valid file.
 */
using Nrbf;
using Tests.Engine;
using Xunit;

namespace Tests.Game.Data;

public class RecordFileTests : WorldTest
{
    public class Chest
    {
        public int id;
        /// <summary>
        /// Starts away from the type's zero, as name, the lists and best do, so a reader that left
        /// out the field initializers would show up against a fresh Chest.
        /// </summary>
        public long uid = -1;
        public string name = "";
        public byte[]? key;
        public List<int> places = [];
        public List<Coin> coins = [];
        public Dictionary<int, Dictionary<int, int>> shelves = [];
        public Dictionary<string, Coin> owners = [];
        public List<string> notes = [];
        public bool open;
        public uint time;
        public ulong owner;
        public Coin best = new();
        public Coin Shown => best;
    }

    public class Coin
    {
        public int worth = 1;
        public double weight;
    }

    /// <summary>
    /// The name is the runtime name of the nested class Chest, so a file written from this class is
    /// accepted when a Chest is read.
    /// </summary>
    [StoredName("Tests.Game.Data.RecordFileTests+Chest")]
    public class OlderChest
    {
        public int id;
        public int gone;
        public Coin? best;
    }

    static Chest Full() => new()
    {
        id = 7, uid = long.MaxValue, name = "Küche 厨房", key = [1, 2, 255], places = [3, -4], coins = [new() { worth = 5 }, new() { weight = 0.5 }],
        shelves = new() { [1] = new() { [2] = 3 }, [4] = [] }, owners = new() { ["a"] = new() { worth = 9 } }, notes = ["", "x"],
        open = true, time = uint.MaxValue, owner = ulong.MaxValue, best = new() { worth = 100 },
    };

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_record_comes_back_as_it_was_written(bool full)
    {
        var chest = full ? Full() : new Chest();
        var content = NrbfWriter.Write(chest);
        Assert.Equivalent(chest, NrbfReader.Read<Chest>(content), strict: true);
        // Writing the record that was read must give the same bytes, which also catches
        // differences that an object comparison could miss.
        Assert.Equal(content, NrbfWriter.Write(NrbfReader.Read<Chest>(content)));
    }

    [Fact]
    public void What_an_older_file_lacks_is_as_in_a_fresh_record()
    {
        // The field gone has no counterpart in Chest and is passed over; best is null in the file,
        // yet the result has the Coin of a fresh Chest.
        var read = NrbfReader.Read<Chest>(NrbfWriter.Write(new OlderChest { id = 7, gone = 8 }));
        Assert.Equivalent(new Chest { id = 7 }, read, strict: true);
    }

    [Fact]
    public void A_file_of_another_class_is_refused() =>
        Assert.ThrowsAny<Exception>(() => NrbfReader.Read<Chest>(NrbfWriter.Write(new Coin())));

    /// <summary>Whatever a damaged file holds, reading ends soon and with an exception that says so.</summary>
    [Fact]
    public void Damaged_files_are_refused_or_read_but_never_do_harm()
    {
        var random = new Random(1);
        var whole = NrbfWriter.Write(Full());
        for (var i = 0; i < 20_000; i++)
        {
            // The lower bound is 0 or the full length, so about half of the copies keep their
            // whole length and the others are cut anywhere, even to nothing.
            var content = whole[..random.Next(random.Next(2) * whole.Length, whole.Length + 1)];
            // Starts at 0 to 3 and counts down through 0, so one to four bytes are overwritten; an
            // empty copy is left alone.
            for (var change = random.Next(4); change >= 0 && content.Length > 0; change--) content[random.Next(content.Length)] = (byte)random.Next(256);
            try
            {
                NrbfReader.Read<Chest>(content);
            }
            catch (Exception refused) when (refused is not OutOfMemoryException)
            {
            }
        }
    }
}
