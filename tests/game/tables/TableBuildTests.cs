/*
 * Runs the content build on small sets of text sources and looks at what comes out: decoded
 * tables, files on disk or the list of mistakes. A test writes its sources, calls Build, and then
 * either compares the mistakes or goes through Read, which insists on a build without any and
 * decodes the table. WriteLevel and SmallPieces supply a board and its pieces for the tests of
 * levels. Where a small set of sources may cause further mistakes, a test looks for its own with
 * Contains instead of Equal.
 */
using ContentBuild;
using Engine.Content;
using QmCore.Data;
using tbl;
using Tests.Engine.Content;
using VX.Core.QmCore.Data;
using Xunit;

namespace Tests.Game.Tables;

/// <summary>From the text that designers write to the rows that the game reads.</summary>
public sealed class TableBuildTests : ContentTest
{
    [Fact]
    public void Rows_are_written_as_lines_blocks_and_what_they_have_in_common()
    {
        // What stands under * is given to the rows below: 4 takes directions 1, 3, while 5
        // replaces them with 2 instead of adding to them. A dash or a missing cell leaves the
        // value empty, so the point "- 7" is 0, 7, 0. The # after a single space stays in the text
        // of row 4, and the one after the wider gap begins the comment.
        Write("tables/AIBehaviour.txt", """
            # What NPCs do.
            id  unit  related_npc_type
            *
                directions  1, 3
            4   -     gareedner # 1   # a comment
                points: x y z
                    1.5  0  -2
                    -    7
            5
                directions  2
            """);
        var rows = Read<AIBehaviour_Tbl>("AIBehaviour").items;
        Assert.Equal([4, 5], rows.Select(static row => row.id));
        Assert.Equal(("gareedner # 1", ""), (rows[0].related_npc_type, rows[1].related_npc_type));
        Assert.Equal([(1.5f, 0, -2), (0, 7, 0)], rows[0].points.Select(static point => (point.x, point.y, point.z)));
        Assert.Equal([[1, 3], [2]], rows.Select(static row => row.directions.ToArray()));
    }

    [Fact]
    public void The_story_sends_nobody_to_where_something_stands()
    {
        // The box has size 1 and scale 2, so it reaches from -1 to 1: the walk starts on free
        // floor at x = 4 and ends at the edge of the box at x = 1. Task 7 is what ties cinematic 5
        // to garden 1; the walk itself doesn't say in which garden it takes place.
        Write("models/box.xml", "<Model><Box size='1' bevel='0.001'/></Model>");
        Write("scenes/gardens/Place.xml", "<Scene><Object name='Floor'><NavSurface map='gardens/Place' size='12, 12'/></Object><Object name='Box' scale='2, 1, 2'><MeshRenderer mesh='box'/></Object></Scene>");
        Write("templates/cinematics/Walk.xml", "<Object><FSequence lasts='2'/><Object><FTimeline/><FNpcMoveEvent lasts='1' startPosition='4, 0, 0' endPosition='1, 0, 0'/></Object></Object>");
        Write("tables/TableGarden.txt", "id staticGardenRes\n1 Place");
        Write("tables/TableCinematicInfo.txt", "id sequence_name\n5 cinematics/Walk");
        Write("tables/TableTask.txt", "id garden_id cinematic\n7 1 5");
        Write("tables/TableEasterEggs.txt", "id garden_id");
        Assert.Contains("Walk.xml(1): Nobody can stand at 1, 0, 0 in Place", Mistakes(Build()));
    }

    [Fact]
    public void A_piece_has_the_traits_that_everybody_asks_for()
    {
        Write("templates/Piece.xml", "<Object/>");
        Write("tables/PieceTable.txt", """
            Id     LowResource
            50106  prefabs/level/item/Piece
                PropHp         2
                PropMove       yes
                PropCrashType  Bomb_V
            """);
        var piece = Read<QmPieceTable>("PieceTable").Data.Single();
        // PropVariable and PropIdleOcc aren't in the text, yet the row has them, so they can be
        // asked for without a null check. PropDrop stays null when it isn't written, so its
        // readers do need one.
        Assert.Equal((2, true, false, QmProperty.QmEnumCrashProp.Bomb_V), (piece.PropHp.IntValue, piece.PropMove.BoolValue, piece.PropVariable.BoolValue, piece.PropCrashType!.CrashTypeValue));
        Assert.Equal((QmProperty.QmEnumProperty.Moveable, QmProperty.ValueType.Int), (piece.PropMove.Property, piece.PropIdleOcc.Type));
        Assert.Null(piece.PropDrop);
        // A missing HighResource is filled from LowResource.
        Assert.Equal(piece.LowResource, piece.HighResource);
    }

    [Theory]
    [InlineData("ItemBas", "id\n1", "ItemBas.txt(1): There is no table ItemBas. Did you mean \"ItemBase\"?")]
    [InlineData("ItemBase", "id nam\n1", "ItemBase.txt(1): There is no column nam. Did you mean \"name\"?")]
    [InlineData("AIUnit", "id\n  1\n  1", "AIUnit.txt(3): 1 is already the row of line 2. Each key stands for one row.")]
    [InlineData("AIUnit", "id\n1\n# two\n1", "AIUnit.txt(4): 1 is already the row of line 2. Each key stands for one row.")]
    [InlineData("ItemBase", "id icon item_type\n1 coin 5\n2 heart five", "ItemBase.txt(3): item_type is \"five\" and must be a whole number.")]
    [InlineData("ItemBase", "id\n1\n  item_type 3\n  can_see_in_bag maybe", "ItemBase.txt(4): can_see_in_bag is \"maybe\" and must be yes or no.")]
    [InlineData("ItemBase", "id\n1", "ItemBase.txt(2): item_type is missing.")]
    [InlineData("ItemBase", "id item_type\n1 9", "ItemBase.txt(2): item_type is 9 and must lie between 1 and 8.")]
    [InlineData("ItemBase", "id item_type\n7001 1\n   item_extents 7001", "ItemBase.txt(3): item_extents names 7001, which BuffListTable does not have. Add it there, or name another.")]
    [InlineData("ItemBase", "id item_type icon\n1 5 coin", "ItemBase.txt(2): There is no sprite \"coin\".")]
    [InlineData("ItemBase", "id\n*\n  item_type 5\n  icon coin\n1\n2", "ItemBase.txt(4): There is no sprite \"coin\".")]
    [InlineData("TableGarden", "id staticGardenRes\n1 scenes/Meadow", "TableGarden.txt(2): There is no scene \"scenes/Meadow\".")]
    [InlineData("ShopBase", "id price\n1 -5", "ShopBase.txt(2): price is -5 and must not be below 0.")]
    [InlineData("PieceTable", "Id LowResource\n1 prefabs/level/item/Piece", "PieceTable.txt(2): There is no template \"Piece\".")]
    [InlineData("TableTask", "id prev_task\n1\n2 1;;3;", "TableTask.txt(3): prev_task names 3, which TableTask does not have. Add it there, or name another.")]
    [InlineData("TableTask", "id task_npc_create\n1 0;7:1,2,3", "TableTask.txt(2): task_npc_create names 7, which TableTaskPrefab does not have. Add it there, or name another.")]
    [InlineData("CurveConfigBase", "id type param1\n1 3 0,5", "CurveConfigBase.txt(2): param1 is \"0,5\" and must be a number.")]
    [InlineData("InGameItemBase", "times items\n1 100", "InGameItemBase.txt(2): items names 100, which ItemBase does not have. Add it there, or name another.")]
    [InlineData("TableStore", "id type sort GiftQuality\n1 1 1 -\n2 2 1 -\n3 1 1 -", "TableStore.txt(4): sort is that of a row above, and only one can come first.")]
    [InlineData("TableStore", "id GiftQuality\n1 rank4", "TableStore.txt(2): There is no sprite \"crate_rank4\".")]
    [InlineData("ScheduledAI", "id trigger_condition\n1 */2 8 * * *\n2 */2 8 *", "ScheduledAI.txt(3): trigger_condition must be minute, hour, day, month and weekday, like */15 9-17 * * 1-5.")]
    [InlineData("InGameItemBase", "times\n1\n3", "InGameItemBase.txt(3): times must count from 1 without a gap.")]
    [InlineData("EffectTable", "Id LowResource\n1 x\n  Scale 1\n  MaxOne 1\n  MaxAll 1\n  BindType BindToPosition", "EffectTable.txt(2): LifeTime must be above 0 for an effect bound to a position, else it is gone at once.")]
    [InlineData("EffectTable", "Id LowResource\n1 x\n  MaxOne 1\n  MaxAll 1", "EffectTable.txt(2): Scale is missing.")]
    [InlineData("BombConfig", "Bomb_BB_Merge 3", "BombConfig.txt(0): create_bomb_frame must be above 0.")]
    [InlineData("DialogueGroup", "group_id dialogue_ids\n1 5", "DialogueGroup.txt(2): Line 5 has no words. Add \"Line_5 = Name: Words\" to texts/en.txt.")]
    [InlineData("DropConfig", "AccelerateMin 1\nAccelerateMin 2", "DropConfig.txt(2): AccelerateMin stands here twice.")]
    [InlineData("AIBehaviour", "id\n1\n  points 3", "AIBehaviour.txt(3): points has rows of its own. Write \"points: column column\" and a line for each below.")]
    [InlineData("TableSystemUnlock", "id check_type check_id_list\n1 6 3\n2 2 3", "TableSystemUnlock.txt(2): check_id_list names 3, which PopularityLevel does not have. Add it there, or name another.\ntables/TableSystemUnlock.txt(3): check_id_list names 3, which TableTask does not have. Add it there, or name another.")]
    public void A_mistake_is_told_with_its_place_and_what_to_do(string table, string text, string mistake)
    {
        Write($"tables/{table}.txt", text);
        // Equal also proves that nothing else is reported. The folder is put before the first line
        // only, so a case with two mistakes has to write it before the second itself.
        Assert.Equal("tables/" + mistake, Mistakes(Build()));
    }

    [Fact]
    public void Furniture_and_clothes_can_be_got_by_new_players()
    {
        Write("art/ui/thing.svg", "<svg xmlns='http://www.w3.org/2000/svg' width='4' height='4'/>");
        Write("templates/home/Thing.xml", "<Object/>");
        // The chest 601 gives 9101, and nextLevelId leads from there to 9102 and 9103, so the
        // chairs are fine. The commodity sells group 5 with 9111 and 8001. Group 6 is sold by
        // nothing, which leaves 9121 and 8002 out of reach.
        Write("tables/ItemBase.txt", """
            id    item_type  icon   item_extents  name
            601   6          thing  -             Chest
            9101  7          thing  9101          Chair
            9102  7          thing  9102          Finer chair
            9103  7          thing  9103          Finest chair
            9111  7          thing  9111          Lamp
            9112  7          thing  9112          Finer lamp
            9121  7          thing  9121          Table
            8001  8          thing  -             Hat
            8002  8          thing  -             Coat
            """);
        Write("tables/FreeBuildFurniture.txt", """
            id    furnitureSize  nextLevelId  furnitureAddress
            9101  2*2            9102         home/Thing
            9102  2*2            9103         home/Thing
            9103  2*2            -            home/Thing
            9111  2*2            9112         home/Thing
            9112  2*2            -            home/Thing
            9121  2*2            -            home/Thing
            """);
        Write("tables/TreasureChestDropSubList.txt", "id subId itemId max\n1 601 9101 1");
        Write("tables/TableRewardGroup.txt", "id ItemIds ItemCounts\n5 9111,8001 1,1\n6 9121,8002 1,1");
        Write("tables/TableCommodity.txt", "id reward_id\n1 5");
        // Cuts each mistake down to the id and name between the phrase and the first full stop. A
        // mistake of another kind doesn't have the phrase, keeps its own beginning and so still
        // breaks the comparison.
        Assert.Equal(["9112, Finer lamp", "9121, Table", "8002, Coat"],   // of the lamp there is only one, and nothing gives group 6 any more
            Mistakes(Build()).Split('\n').Select(static mistake => mistake.Split("No new player can get ")[^1].Split('.')[0]));
    }

    [Fact]
    public void An_effect_is_the_one_of_its_folder()
    {
        // Both templates are called Bee. The path effects/Bee is the end of far/effects/Bee and
        // picks that one; old/effects/Bee is the end of neither, and the answer is then the one in
        // people. Sharing a name must not even cause a warning.
        Write("templates/people/Bee.xml", "<Object name='Hair'/>");
        Write("templates/far/effects/Bee.xml", "<Object name='Insect'/>");
        Write("tables/CommonEffectConfig.txt", "id res_path\n1 effects/Bee");
        var build = Build();
        Assert.Equal("", Mistakes(build));
        Assert.Empty(build.Warnings);
        ResourceService.Instance.Initialize();
        Assert.Equal("Insect", ResourceService.Instance.LoadGameObject("effects/Bee")!.Name);
        Assert.Equal("Hair", ResourceService.Instance.LoadGameObject("old/effects/Bee")!.Name);
    }

    [Theory]
    [InlineData("reed", "idle", "PieceTable.txt(2): The skeleton Rig has no Skin \"reed\". Did you mean \"red\"?")]
    [InlineData("red", "idlee", "AnimationStateTable.txt(4): The skeleton Rig has no Animation \"idlee\". Did you mean \"idle\"?")]
    [InlineData("red", "idle", null)]
    public void A_piece_can_be_seen(string skin, string animation, string? mistake)
    {
        // The build has to follow the piece to its skeleton: from LowResource to Piece, through
        // Use to Rigged, and there to the Skeleton of an inner object. Only then can it compare
        // Skin with the skins of Rig, and the animations listed for the type Item with those of
        // Rig.
        Write("skeletons/Rig.xml", "<Skeleton><Bone Name='root'/><Skin Name='red'/><Animation Name='idle' Length='1'/></Skeleton>");
        Write("templates/pieces/Rigged.xml", "<Object><Object><Skeleton data='Rig'/></Object></Object>");
        Write("templates/pieces/Piece.xml", "<Use template='Rigged'/>");
        Write("tables/PieceTable.txt", $"Id Skin ItemType LowResource\n1 {skin} Item prefabs/level/item/Piece");
        Write("tables/AnimationStateTable.txt", $"Type\nItem\n  Items: State Animation\n    Idle {animation}");
        Assert.Equal(mistake is null ? "" : "tables/" + mistake, Mistakes(Build()));
    }

    [Fact]
    public void What_is_dyed_comes_in_a_look()
    {
        // The dye is in the model and the missing textureId in the table, so the mistake shows up
        // only when both are looked at together.
        Write("people/cap.xml", "<Part bone='Head'><Ball size='0.4' dye='Picture'/></Part>");
        Write("tables/ClothingConfig.txt", "id prefab\n1 people/cap");
        Assert.Contains("tables/ClothingConfig.txt(2): people/cap is dyed, so 1 needs a look: name rows of ClothingTexture in textureId.", Mistakes(Build()));
    }

    [Fact]
    public void A_whole_game_has_the_rows_that_its_code_names()
    {
        Write("tables/ConstTable.txt", "id val\nheart_max_cont 5\nBusinessAiNpc 6,3\nmaxScale 1.6");
        Write("tables/AudioEventBase.txt", "id res_type\n30001 1");
        // Steps.Whole asks for the rows that the code names. It isn't among the steps of a plain
        // Build(), or the small sources of the other tests would be full of mistakes.
        var mistakes = Mistakes(Build([.. Steps.All, Steps.Whole])).Split('\n');
        Assert.Contains("tables/ConstTable.txt(0): There must be a constant heart_max_count. Did you mean \"heart_max_cont\"?", mistakes);
        Assert.Contains("tables/ConstTable.txt(3): BusinessAiNpc is \"6,3\" and must be written like 6,3,12.", mistakes);
        Assert.Contains("tables/AudioEventBase.txt(0): There must be a row 20004, which AudioManager.GMAudio names.", mistakes);
        Assert.Contains("tables/AudioEventBase.txt(0): There must be a row 40268, which PieceKinds.All names.", mistakes);
        Assert.DoesNotContain(mistakes, static mistake => mistake.Contains("maxScale") || mistake.Contains("30001"));
    }

    /// <summary>
    /// Rows of nothing but an id. They are appended to SmallPieces, so they take their values from
    /// its last * block.
    /// </summary>
    const string Specials = "\n50101\n50102\n50103\n50104\n50106\n50107\n50109\n50110\n50111\n50112";
    /// <summary>
    /// Two rows are named box. A level tells them apart by number, so "box 2" is the second, 50012.
    /// </summary>
    const string SmallPieces = """
        Id     PropCrashId  PropCollectId  Name
        *
            LowResource  x
            Layer      LayerBoard
        10002
        10003
        *
            LowResource  x
            Layer      LayerPiece
            PropMove   yes
            PropDrop   yes
            PropMatchCrash    yes
            PropExplodeCrash  yes
        50001  50001  50001  red
        50003  50003  50003  blue
        50004  50004  50004  green
        50011  -      50011  box
        50012  -      50011  box
        """ + Specials;

    void WriteLevel(string settings)
    {
        Write("templates/x.xml", "<Object/>");
        Write("tables/PieceTable.txt", SmallPieces);
        Write("art/ui/red.svg", "<svg xmlns='http://www.w3.org/2000/svg' width='4' height='4'/>");
        Write("tables/CollectItemBase.txt", "id ui_skin\n50001 red");
        Write("levels/7.txt", $"""
            steps    30
            colours  red, blue, green
            {settings}

            board
            o o o o o
            o o o o o
            o o 2 o o
            o o o o o
            o o o o o

            legend
            2  box 2
            """);
    }

    [Fact]
    public void A_level_is_a_picture_of_pieces_that_the_table_names()
    {
        WriteLevel("targets  red 9");
        var level = Read<QmMapTable>("MapTable").Data.Single();
        // The file name gives both Id and Name. The 2 is in the third row and third column of a
        // board 5 wide, so its index is 2 * 5 + 2 = 12.
        Assert.Equal((7, "7", 5, 30, "50012", 9), (level.Id, level.Name, level.Column, level.MaxStep, level.Pieces[12], level.Target[0].Count));
        Assert.Contains(50012, level.ResourcePieces);

        File.WriteAllText(Path.Combine(Sources, "tables/PieceTable.txt"), SmallPieces.Replace("50012  -      50011  box", ""));
        Assert.Contains("levels/7.txt(8): 'box 2' is no board object: tables/PieceTable.txt has no such name", Mistakes(Build()));
    }

    /// <summary>
    /// The piece green exists as 50004, but CollectItemBase has just the row 50001, so being in the
    /// piece table isn't enough for a target.
    /// </summary>
    [Theory]
    [InlineData("targets  green 9", "levels/7.txt(3): targets names 50004, which CollectItemBase does not have. Add it there, or name another.")]
    [InlineData("guide  101\ntargets  red 9", "levels/7.txt(3): guide names 101, which TableLevelGuide does not have. Add it there, or name another.")]
    public void What_a_level_names_must_exist(string settings, string mistake)
    {
        WriteLevel(settings);
        Assert.Equal(mistake, Mistakes(Build()));
    }

    [Fact]
    public void A_change_touches_the_table_that_was_changed()
    {
        Write("tables/ConstTable.txt", "id val\na 1");
        Write("tables/BuffListTable.txt", "id\n1");
        Build();
        // A date far back makes a rewritten file stand out, even if both builds run within the
        // same tick of the file system's clock.
        var old = new DateTime(2001, 1, 1);
        foreach (var file in Directory.GetFiles(Path.Combine(Output, "tables"))) File.SetLastWriteTimeUtc(file, old);

        Write("tables/ConstTable.txt", "id val\na 2222");
        Build();
        var touched = Directory.GetFiles(Path.Combine(Output, "tables")).Where(file => File.GetLastWriteTimeUtc(file) > old).Select(Path.GetFileName);
        Assert.Equal(["ConstTable.bytes"], touched);
    }

    [Fact]
    public void All_that_the_game_ships_can_be_read()
    {
        // Reads content that lies three folders above the test's binaries, so it must have been
        // built before.
        Assets.Open(Path.Combine(AppContext.BaseDirectory, "../../../content"));
        QmTableConst.InitContentLoader();
        QmTableLoader.Load();
        Assert.NotNull(QmConfig.Instance);
        // A table that can't be read is logged and left empty instead of throwing, so without this
        // check a broken one would go unnoticed.
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Takes the table's name without folder or ending. It fails on any mistake, so it suits only
    /// sources that build without one.
    /// </summary>
    T Read<T>(string table) where T : class
    {
        Assert.Equal("", Mistakes(Build()));
        return Wire.Codec.Decode<T>(Assets.Load<DataFile>(table)!.Bytes);
    }
}
