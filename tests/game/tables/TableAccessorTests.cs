/*
 * Checks how table files become rows and keys. A test puts bytes into Files under a table's name,
 * the accessor asks TableTest's loader for them, and the assertions look at Table, Data, Get and
 * the helpers above them. Reads keeps the paths asked for, so one read can be told from two, and
 * Errors keeps what was logged. Files must be filled before the table is first touched, for it is
 * read then and kept until Load or World.Renew.
 */
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data.TableHelper;
using Wire;
using Xunit;

namespace Tests.Game.Tables;

public sealed class TableAccessorTests : TableTest
{
    static ConstTableUtility Constants => ConstTableUtility.Instance;

    /// <summary>
    /// The bytes are protobuf. 32 is field 6 with a length, and 0E says that 14 bytes follow: 2 + 8
    /// for the id, 2 + 2 for the value. The third case adds an empty field 19, 9A0100, so its
    /// length is 3 more, 11 in hex.
    /// </summary>
    [Theory]
    [InlineData("320E 0A08 \"StarFans\" 1202 \"50\"", "StarFans=50")]
    [InlineData("0802 320E 0A08 \"StarFans\" 1202 \"50\"", "StarFans=50")]         // a check sum changes nothing
    [InlineData("3211 0A08 \"StarFans\" 1202 \"50\" 9A0100", "StarFans=50")]       // nor does a column of a later version
    [InlineData("120E 0A08 \"StarFans\" 1202 \"50\"", "")]                         // rows of another field are none
    [InlineData("", "")]
    public void A_table_is_read_from_its_bytes(string bytes, string rows)
    {
        Files["ConstTable"] = Bytes(bytes);
        Assert.Equal(rows, string.Join(' ', Constants.Data.Values.Select(static row => $"{row.id}={row.val}")));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_table_is_read_once_and_answers_by_key_in_the_order_of_the_file()
    {
        Files["AudioEventBase"] = Table(7, 3, 5);
        Assert.Empty(Reads);
        // This first Get reads the file. The miss for 4 and the looks at Data and Table must not
        // read it again, hence the single path in Reads.
        Assert.Equal(5, AudioEventBaseUtility.Instance.Get(5)!.id);
        Assert.Null(AudioEventBaseUtility.Instance.Get(4));
        Assert.Equal([7, 3, 5], AudioEventBaseUtility.Instance.Data.Keys);
        Assert.Same(AudioEventBaseUtility.Instance.Table.items[0], AudioEventBaseUtility.Instance.Get(7));
        Assert.Equal(["DataTables/AudioEventBase"], Reads);

        // Get answers from the keys built at the first read, so an empty Table takes nothing away
        // from it.
        AudioEventBaseUtility.Instance.Table = new();
        Assert.NotNull(AudioEventBaseUtility.Instance.Get(7));

        Files["AudioEventBase"] = Table(4);
        AudioEventBaseUtility.Instance.Load();
        Assert.Equal([4], AudioEventBaseUtility.Instance.Data.Keys);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Reading_all_tables_at_once_serves_the_world_that_asks()
    {
        // Counts the classes that derive directly from TableAccessor<,,,>, so a new table is
        // expected here without a change to the test.
        var count = typeof(QmTableLoader).Assembly.GetTypes().Count(static type => type.BaseType is { IsGenericType: true } basis && basis.GetGenericTypeDefinition() == typeof(TableAccessor<,,,>));
        QmTableConst.InitLoader(path =>
        {
            Reads.Add(path);
            return [];
        });
        QmTableLoader.Load();
        World.Renew();
        QmTableLoader.Load();
        Assert.Empty(Constants.Data);
        // One read for each table in each of the two worlds. Looking at Constants just before must
        // not add another.
        Assert.Equal(2 * count, Reads.Count);
    }

    [Fact]
    public void A_second_row_with_a_key_fails_once_and_hides_what_follows()
    {
        // The keys 7 and 3 go in, the second 7 throws, and 5 is never reached. Later calls answer
        // from these two keys without throwing, while Table holds all four rows.
        Files["AudioEventBase"] = Table(7, 3, 7, 5);
        Assert.Throws<ArgumentException>(() => AudioEventBaseUtility.Instance.Get(3));
        Assert.Equal([7, 3], AudioEventBaseUtility.Instance.Data.Keys);
        Assert.Null(AudioEventBaseUtility.Instance.Get(5));
        Assert.Equal(4, AudioEventBaseUtility.Instance.Table.items.Count);
    }

    /// <summary>
    /// Without bytes the loader throws, as the file is missing. 320E 0A promises 14 bytes and
    /// brings one, so decoding fails.
    /// </summary>
    [Theory]
    [InlineData(null, "TableCons, Load Failed : System.IO.FileNotFoundException")]
    [InlineData("320E 0A", "Deserialize Failed : Table[ConstTable], Exception[System.IO.InvalidDataException")]
    public void A_table_that_cannot_be_read_is_logged_and_empty(string? bytes, string error)
    {
        if (bytes is not null) Files["ConstTable"] = Bytes(bytes);
        Assert.Null(Constants.Get("StarFans"));
        Assert.Empty(Constants.Data);
        Assert.Empty(Constants.Table.items);
        // Get, Data and Table were all asked, yet one message came: a failed read isn't repeated.
        Assert.StartsWith(error, Assert.Single(Errors));
    }

    [Fact]
    public void Negative_numbers_are_short_in_design_tables_and_long_in_core_tables()
    {
        // In zigzag -1 becomes 1, one byte after the tag 08. The rest is cut off, since more
        // fields may follow.
        Assert.Equal("0801", Convert.ToHexString(Codec.Encode(new PlayerHeartBuy { id = -1 }))[..4]);
        // Without zigzag -1 takes the full ten bytes of a 64-bit varint, nine FF and a 01.
        Assert.Equal("08FFFFFFFFFFFFFFFFFF01", Convert.ToHexString(Codec.Encode(new QmTrainInfo { Id = -1 })));
    }

    [Fact]
    public void A_level_that_says_nothing_of_bosses_has_the_usual_damages()
    {
        var level = Codec.Decode<QmMapInfo>([]);
        Assert.Equal((10, 20, 5), (level.BossBomb1Damage, level.BossDoubleRainbowDamage, level.BossRoadObjDamage));
        // Zero isn't the default here, so it must be written; left out, it would come back as 10.
        level.BossBomb1Damage = 0;
        Assert.Equal(0, Codec.Decode<QmMapInfo>(Codec.Encode(level)).BossBomb1Damage);
    }

    [Theory]
    [InlineData("1 3 3", 2)]
    [InlineData("3 1", 1)]
    [InlineData("1 3 2", null)]
    [InlineData("", null)]
    public void A_dish_is_found_by_its_ingredients_and_its_recipe_stays_as_it_was(string chosen, int? dish)
    {
        var recipes = new TableFoodRecipe_Tbl();
        // Recipes 1 and 3 have the same food in another order, so "3 1" fits both and the first
        // row wins. "1 3 3" needs the second 3 and fits recipe 2.
        foreach (var (id, food) in new (int, int[])[] { (1, [3, 1]), (2, [3, 1, 3]), (3, [1, 3]) })
        {
            var recipe = new TableFoodRecipe { id = id, name = "" };
            recipe.food_list.AddRange(food);
            recipes.items.Add(recipe);
        }
        Files["TableFoodRecipe"] = Codec.Encode(recipes);

        var found = TableFoodRecipeUtility.Instance.Find(chosen.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(int.Parse));
        Assert.Equal(dish, found?.id);
        // A search that sorted the row's own list would leave 1, 3, 3 here.
        Assert.Equal([3, 1, 3], TableFoodRecipeUtility.Instance.Get(2)!.food_list);
    }

    [Fact]
    public void Boosters_are_offered_in_the_order_of_the_item_table()
    {
        var items = new ItemBase_Tbl();
        // 8 stands before 6, so a result sorted by id would be noticed. 7 has no row and therefore
        // is no buff.
        foreach (var (id, type) in new[] { (8, 3), (100, 2), (6, 3), (102, 2), (9001, 1) }) items.items.Add(new ItemBase { id = id, item_type = type });
        Files["ItemBase"] = Codec.Encode(items);

        Assert.Equal([8, 6], ItemTableHelper.GetConsumeItems());
        Assert.Equal([100, 102], ItemTableHelper.GetInGameComsumeItems());
        Assert.Equal((true, false, false), (ItemTableHelper.IsBuffID(9001), ItemTableHelper.IsBuffID(6), ItemTableHelper.IsBuffID(7)));
    }

    [Fact]
    public void The_first_row_for_a_state_counts()
    {
        var apple = new QmAnimationStateGroup { Type = "Apple" };
        apple.Items.Add(new() { State = QmAnimationStateDefine.State.Idle, Animation = "a" });
        apple.Items.Add(new() { State = QmAnimationStateDefine.State.Idle, Animation = "b" });
        var table = new QmAnimationStateTable();
        table.Data.Add(apple);
        Files["AnimationStateTable"] = Codec.Encode(table);

        QmAnimationStateTableHelper.Init();
        QmAnimationStateTableHelper.Init();
        Assert.Equal("a", QmAnimationStateTableHelper.GetAnimationInfoByState("Apple", 1)!.Animation);
        Assert.Null(QmAnimationStateTableHelper.GetAnimationInfoByState("apple", 1));
        Assert.Null(QmAnimationStateTableHelper.GetAnimationInfoByState("Apple", 5));
    }

    static byte[] Table(params int[] ids)
    {
        var table = new AudioEventBase_Tbl();
        table.items.AddRange(ids.Select(static id => new AudioEventBase { id = id }));
        return Codec.Encode(table);
    }
}
