/*
 * Dresses characters by the game's tables and checks the meshes, bones, looks, ownership and saved
 * outfits that result. The usual way is to copy an outfit from MakeUpService, change a part of the
 * copy, build a character from it and compare its Face, the one mesh into which body and clothes
 * are combined. Tests about the player's role or about saving log on first, and the saving one
 * reads in Sync what has been sent. Others step through time to watch animation and gaze.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Lua;
using tbl;
using Tests.Game.Data;
using Xunit;

namespace Tests.Game.Avatar;

/// <summary>The characters of the game, dressed with its real clothes.</summary>
public class DressingTests : SyncTest
{
    /// <summary>
    /// The first four are ids of characters, but Hat is a type of clothing and is compared with
    /// thing.type.
    /// </summary>
    const int Willow = 2001, Tansy = 2004, Rowan = 2006, Dog = 2101, Hat = 111;

    static MakeUpService Clothes => MakeUpService.Instance;

    public DressingTests()
    {
        Assets.Steady = true;
        ResourceService.Instance.Initialize();
    }

    static SkinnedMeshRenderer FaceOf(SceneObject character) => character.Transform.Find("Face")!.Object.Get<SkinnedMeshRenderer>()!;

    static Transform Bone(SceneObject character, string name) => ExtensionTransForm.FindTheChildNode(character.Transform, name)!;

    [Fact]
    public void Every_character_can_be_met_from_far_and_near()
    {
        foreach (var row in TableTaskPrefabUtility.Instance.Data.Values.Where(static row => row.prefab.StartsWith("people/", StringComparison.Ordinal)))
        {
            var (far, near) = (Clothes.GetMakeUpCharacterSyn(row.id), Clothes.GetMakeUpCharacterSyn(row.id, isMakeup: true));
            Assert.Equal((row.instName, row.instName), (far.Name, near.Name));
            // Characters that can't change clothes are only checked by name, as the rest asks for
            // a combined face.
            if (row.canSuit != 1) continue;
            var face = FaceOf(far);
            // The order counts as well as the names, since lists are compared place by place.
            Assert.Equal(UCombineSkinnedMgr.blendshapeNames, face.Mesh!.Skin!.Shapes.Select(static shape => shape.Name));
            Assert.Equal("Bip001 Pelvis", face.RootBone!.Object.Name);
            Assert.True(face.Materials.Distinct().Count() <= 2, $"{row.instName} takes more draw calls than face and clothes need");
            // The near character carries a finer version of its mesh, and that one must have more
            // triangles than the mesh seen from far.
            Assert.True(FaceOf(near).Mesh!.Finer!.Value.Indices.Length > face.Mesh.Indices.Length);
            Step();
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public async Task A_character_wears_what_is_asked_for_and_keeps_its_own_outfit()
    {
        // Works on a copy, so that the character built next without a configuration still wears
        // its own outfit. 0 means that nothing is worn there.
        var bare = Clothes.GetMakeUpDataCopy(Willow);
        (bare.glass, bare.hand, bare.hair) = (0, 0, 0);
        var made = Clothes.GetMakeUpCharacterSyn(Willow, clothingConfig: bare);
        var own = Clothes.GetMakeUpCharacterSyn(Willow);
        Assert.True(FaceOf(made).Mesh!.Indices.Length < FaceOf(own).Mesh!.Indices.Length);
        // Some things aren't combined into the face but hang on a bone with a renderer of their
        // own. The character's own outfit has one on the head, the bare one none.
        Assert.Equal((0, 1), (Bone(made, "Bip001 Head").Children.ToArray().Count(IsHung), Bone(own, "Bip001 Head").Children.ToArray().Count(IsHung)));

        var later = Clothes.GetMakeUpCharacter(Willow);
        // Loading goes on while the game steps, so the test steps for it, 100 times at most.
        for (var i = 0; i < 100 && !later.IsCompleted; i++) Step();
        Assert.Equal(FaceOf(own).Mesh!.Indices.Length, FaceOf(await later).Mesh!.Indices.Length);

        // The mesh is held from before, because it can't be reached through the character once
        // that is destroyed. A combined mesh belongs to its character and must go with it, while
        // the other character keeps all of its meshes.
        var mesh = FaceOf(own).Mesh!;
        own.DestroyNow();
        Assert.True(mesh.IsDestroyed);
        Assert.All(made.GetAllBelow<SkinnedMeshRenderer>(inactiveToo: true), static shown => Assert.True(shown.Mesh.Alive()));   // tools are everybody's

        static bool IsHung(Transform child) => child.Object.Get<SkinnedMeshRenderer>() is not null;
    }

    [Fact]
    public void A_basket_stays_upright_while_somebody_talks_with_their_hands()
    {
        const int basket = 25102;
        var outfit = Clothes.GetMakeUpDataCopy(Tansy);
        MakeUpService.ChangePartReal(basket, outfit);
        var talking = Clothes.GetMakeUpCharacterSyn(Tansy, isMakeup: true, clothingConfig: outfit);
        var carried = Assert.Single(FaceOf(talking).Bones, static bone => bone.Object.Name == "CarryL");
        talking.GetBelow<global::Engine.Motion.Animator>()!.Play("Talk");
        // Both keep the lowest value seen. The Y of an up direction is 1 when upright and 0 when
        // lying on its side.
        var (hand, things) = (1f, 1f);
        for (var time = 0f; time < 3.4f; time += Time.Delta)
        {
            Step();
            (hand, things) = (Math.Min(hand, carried.Parent!.Up.Y), Math.Min(things, carried.Up.Y));
        }
        // The first half shows that the hand really leans, by more than 78 degrees; otherwise an
        // upright basket would prove nothing. The second allows the basket about 25 degrees.
        Assert.True(hand < 0.2f && things > 0.9f, $"The hand leans to {hand}, the basket to {things}");
    }

    /// <summary>
    /// seen is the hair whose mesh is expected below the hat. In the second case it is the id of
    /// the hat itself, put in the place of the hair.
    /// </summary>
    [Theory]
    [InlineData(11006, 11035)]     // short hair
    [InlineData(11016, 11024)]     // long hair
    public void A_hat_has_hair_as_short_as_the_player_and_in_the_same_colour(int hair, int seen)
    {
        const int partyHat = 11024, pink = 1018;
        var (outfit, looks) = (Clothes.GetMakeUpDataCopy(Tansy), new Dictionary<int, int>());
        Clothes.PutOn(hair, outfit, looks, Tansy);
        // looks holds the position in the textureId list of a piece and not the texture's id. The
        // hat has a list of its own, so the same pink may stand at another position there.
        looks[hair] = ClothingConfigUtility.Instance.Get(hair)!.textureId.IndexOf(pink);
        Clothes.PutOn(partyHat, outfit, looks, Tansy);
        Assert.Equal(pink, ClothingConfigUtility.Instance.Get(partyHat)!.textureId[looks[partyHat]]);

        var plain = outfit.GetCopyData();
        (plain.hair, plain.ornament) = (seen, 0);
        // Vertex counts tell which hair was built: the outfit with the hat must have as many as
        // one without ornament that wears the expected hair.
        Assert.Equal(Corners(plain), Corners(outfit));

        static int Corners(ClothingDefault worn) => FaceOf(Clothes.GetMakeUpCharacterSyn(Tansy, clothingConfig: worn)).Mesh!.Vertices.Length;
    }

    [Fact]
    public void The_chosen_look_colours_what_is_worn()
    {
        var looks = Clothes.GetClothingTextureIndexCopy(Tansy);
        var before = FaceOf(Clothes.GetMakeUpCharacterSyn(Tansy)).Mesh!.Vertices;
        // Only the look changes and not the outfit, so the same corners are built in the same
        // order and can be compared in pairs.
        looks[Clothes.GetMakeUpData(Tansy).topBody] = 1;
        var after = FaceOf(Clothes.GetMakeUpCharacterSyn(Tansy, clothingTextureIndex: looks)).Mesh!.Vertices;
        // Colours are chosen by where a corner points in the texture, so another look shows as a
        // different Uv.
        Assert.Contains(before.Zip(after), static corner => corner.First.Uv != corner.Second.Uv);
    }

    [Fact]
    public void Brows_and_the_colour_of_the_eyes_are_seen_on_the_one_mesh()
    {
        var outfit = Clothes.GetMakeUpDataCopy(Tansy);
        outfit.eyebrow = 0;
        var bare = FaceOf(Clothes.GetMakeUpCharacterSyn(Tansy, clothingConfig: outfit)).Mesh!;
        MakeUpService.ChangePartReal(13005, outfit);
        var brows = FaceOf(Clothes.GetMakeUpCharacterSyn(Tansy, clothingConfig: outfit)).Mesh!;
        // Brows are geometry and add triangles. The colour of the eyes, changed next, must leave
        // the triangles as they are and move only the Uv of some corners.
        Assert.True(brows.Indices.Length > bare.Indices.Length);
        MakeUpService.ChangePartReal(14105, outfit);
        var blue = FaceOf(Clothes.GetMakeUpCharacterSyn(Tansy, clothingConfig: outfit)).Mesh!;
        Assert.Equal(brows.Indices, blue.Indices);
        Assert.Contains(brows.Vertices.Zip(blue.Vertices), static corner => corner.First.Uv != corner.Second.Uv);
    }

    /// <summary>The wardrobe would lock it again. Every win is a star, and stars come from nowhere else.</summary>
    [Fact]
    public void What_a_scene_lets_the_player_choose_is_theirs_by_then()
    {
        var story = new TaskInfoAll();
        var scenes = TableTaskUtility.Instance.Data.Values.Where(static task => task.clothingTaskId != 0).ToList();
        // Without this the loop would pass on an empty table.
        Assert.NotEmpty(scenes);
        foreach (var scene in scenes)
        {
            var wins = story.StarsUntil(scene.id);
            // rewardid is a flat list of pairs with the item first: 5, 1, 9, 3 gives the items 5
            // and 9. Only levels up to the number of wins needed for the scene count.
            var given = NormalMapSequenceBaseUtility.Instance.Data.Values.Where(level => level.sequence <= wins).SelectMany(static level => level.rewardid.Chunk(2)).Select(static gift => gift[0]);
            // An item can stand for several clothes, so the items won and those in the first bag
            // are turned into clothing ids before the comparison.
            var owned = given.Concat(TableHomeOfUtility.Instance.Get(1)!.bag).SelectMany(static item => ItemBaseUtility.Instance.Get(item)!.item_extents);
            Assert.Empty(ClothingTaskUtility.Instance.Get(scene.clothingTaskId)!.clothingIds.Except(owned));
        }
    }

    [Fact]
    public void Everything_that_can_be_worn_has_its_picture_finds_its_place_and_can_be_won()
    {
        var given = TableRewardGroupUtility.Instance.Data.Values.SelectMany(static group => group.ItemIds).Concat(TableHomeOfUtility.Instance.Get(1)!.bag);
        var won = given.SelectMany(static item => ItemBaseUtility.Instance.Get(item)!.item_extents).ToHashSet();
        foreach (var thing in ClothingConfigUtility.Instance.Data.Values.ToList())
        {
            Assert.True(Assets.Has<Sprite>(thing.clothingIcon), $"{thing.clothingName} has no picture");
            // Clothes tied to a role need no reward; the others must come from a reward group or
            // the first bag.
            Assert.True(thing.roleId.Count > 0 || won.Contains(thing.id), $"Nothing unlocks {thing.clothingName}");
            Assert.True(thing.roleId.Count > 0 || thing.type != Hat, $"{thing.clothingName} has hair below it that can't suit everybody: make one for each");
            var outfit = Clothes.GetMakeUpDataCopy(Tansy);
            MakeUpService.ChangePartReal(thing.id, outfit);
            // A suit is worn as its parts, so all of these must be in the outfit. A single piece
            // must be there itself.
            Assert.Superset((thing.suit.Count > 0 ? thing.suit : [thing.id]).ToHashSet(), outfit.GetClothListIDs().ToHashSet());
            // Building the character is the test here, since what goes wrong is found in Errors at
            // the end.
            Clothes.GetMakeUpCharacterSyn(Tansy, clothingConfig: outfit).DestroyNow();
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void Saved_outfits_reach_the_server_at_once_or_when_the_task_is_done()
    {
        LogOn();
        Enter();
        var outfit = Clothes.GetMakeUpDataCopy(Tansy);
        outfit.eyeGlass = 14101;
        Clothes.SaveMakeUp(Tansy, outfit, new() { [14101] = 2, [outfit.topBody] = 1 }, Tansy, sendServ: true);
        Assert.Equal((1, 41011), (Sync.GetValidationCount(), Sync.GetFirstValidationCMD()));
        Assert.Equal((2, 1), (Clothes.GetClothingTextureIndex(Tansy)[14101], Clothes.GetClothingTextureIndex(Tansy)[outfit.topBody]));
        // The service must keep an object of its own, or later changes to outfit would alter what
        // has been saved.
        Assert.NotSame(outfit, Clothes.GetMakeUpData(Tansy));

        Clothes.IsFree = false;
        Clothes.SaveMakeUp(Tansy, outfit, [], 0, sendServ: false);
        Clothes.SaveMakeUpForTaskComp();
        Assert.Equal(1, Sync.GetValidationCount());
        // With sendServ false the outfit waits for this event, so the count stays at 1 until now.
        // The second event must send nothing more, which leaves it at 2.
        GameEventManager.Instance.RaiseEvent(GameEventDefine.TaskComplete);
        GameEventManager.Instance.RaiseEvent(GameEventDefine.TaskComplete);
        Assert.Equal(2, Sync.GetValidationCount());
    }

    [Fact]
    public void The_chosen_role_changes_places_with_the_main_character()
    {
        ClothingDefaultUtility.Instance.Get(Rowan)!.replace_id = Willow;
        // Before a role is chosen, each id stands for itself, even with a replace_id in the table.
        Assert.Equal((Tansy, Rowan), (MakeUpService.GetCharacterId(Tansy), MakeUpService.GetCharacterId(Rowan)));
        LogOn();
        PlayerController.Instance.PlayerDataService.RealRoleId = Rowan;
        // The main character becomes Rowan, Rowan becomes the replace_id of his row, and whoever
        // has no part in the exchange stays the same.
        Assert.Equal((Rowan, Willow, Dog), (MakeUpService.GetCharacterId(Tansy), MakeUpService.GetCharacterId(Rowan), MakeUpService.GetCharacterId(Dog)));
    }

    [Theory]
    [InlineData(2004)]
    [InlineData(2021)]
    [InlineData(2022)]
    public void Whoever_the_player_is_owns_what_they_came_in(int role)
    {
        LogOn();
        PlayerController.Instance.PlayerDataService.RealRoleId = role;
        // The outfit is asked for under the main character's id even when another role is played.
        // The clothes must then be those of the role.
        var worn = Clothes.GetMakeUpData(Tansy);
        Assert.Equal(ClothingDefaultUtility.Instance.Get(role)!.hair, worn.hair);
        foreach (var thing in new[] { worn.hair, worn.topBody, worn.bottomBody, worn.feet })
        {
            var owned = new LuaTable();
            // Fills the table with the owned clothes of one type. Exactly one is expected, the
            // piece being worn.
            Clothes.GetClothingConfigsForSmallType(owned, ClothingConfigUtility.Instance.Get(thing)!.type, Tansy);
            Assert.Equal(thing, Assert.Single(owned).Value.Read<LuaTable>()["id"].Read<int>());
        }
    }

    [Fact]
    public void A_bone_that_only_a_part_has_is_added_to_the_body()
    {
        var body = new SceneObject("Body");
        var head = new SceneObject("Bip001 Head", body.Transform);
        var part = new SceneObject("Hat").Add<SkinnedMeshRenderer>();
        // The number after a name is the index of the parent, or -1 for none. Feather stands
        // before its parent Bip001 Head, so the parents can't be expected to come first.
        part.Mesh = new Mesh { Skin = new Skin { Bones = [new("Feather", 1, new(0, 2, 0)), new("Bip001 Head", -1, new(0, 1, 0)), new("Lost", -1, default)], Holds = [], Parts = [0] } };
        part.Materials = [Material.Lit];
        new UCombineSkinnedMgr().CombineObject(body, new SceneObject("Face", body.Transform), [part]);
        // Feather lies at height 2 and its parent at 1, so it hangs 1 above the head.
        Assert.Equal(new Vector3(0, 1, 0), head.Transform.Find("Feather")!.LocalPosition);
        // Lost has neither a parent nor a namesake in the body, so the body itself takes its
        // place. Dropping it would shift the indices of the bones after it.
        Assert.Equal([head.Transform.Find("Feather")!, head.Transform, body.Transform], FaceOf(body).Bones);   // what has no place keeps the order of the others
    }

    [Fact]
    public void Head_and_eyes_follow_whom_they_look_at_and_their_pose_can_be_handed_on()
    {
        var (one, other) = (Clothes.GetMakeUpCharacterSyn(Tansy), Clothes.GetMakeUpCharacterSyn(Rowan));
        other.Transform.Position = new Vector3(3, 0, 3);
        var gaze = one.Get<FakeIKController>()!;
        gaze.lookTarget = Bone(other, "Bip001 Head");
        // The head turns over time, so it gets 60 steps to settle.
        Step(60);
        // Minus Z is the way the head looks, and X is how far that points sideways. The range
        // below is a turn of about 17 to 53 degrees for a level gaze.
        var right = Vector3.Transform(-Vector3.UnitZ, Bone(one, "Bip001 Head").Rotation).X;
        Assert.InRange(right, 0.3f, 0.8f);

        var heir = Clothes.GetMakeUpCharacterSyn(Tansy);
        var saved = gaze.GetBoneRotations();
        heir.Get<FakeIKController>()!.SetBoneRotations(saved);
        Step();
        // A quaternion and its negative are the same rotation, so only the size of the product
        // counts; 1 means equal.
        Assert.Equal(1, MathF.Abs(Quaternion.Dot(saved[0].q, heir.Get<FakeIKController>()!.GetBoneRotations()[0].q)), 0.0001f);
    }

    [Fact]
    public void A_head_that_looks_at_somebody_stays_there_when_another_animation_begins()
    {
        var (one, other) = (Clothes.GetMakeUpCharacterSyn(Tansy), Clothes.GetMakeUpCharacterSyn(Rowan));
        other.Transform.Position = new Vector3(3, 0, 3);
        one.Get<FakeIKController>()!.lookTarget = Bone(other, "Bip001 Head");
        Step(60);
        float Right() => Vector3.Transform(-Vector3.UnitZ, Bone(one, "Bip001 Head").Rotation).X;
        var (before, farthest) = (Right(), 0f);
        one.GetBelow<global::Engine.Motion.Animator>()!.Trigger("Talk");
        for (var i = 0; i < 30; i++)
        {
            Step();
            // Keeps the greatest turn of all 30 steps, so a single step that overshoots is enough
            // to fail.
            farthest = MathF.Max(farthest, Right());
        }
        Assert.InRange(farthest, before - 0.15f, before + 0.15f);
    }

    [Fact]
    public void All_who_look_at_nobody_look_at_the_point_of_the_dressing_room()
    {
        var (early, busy) = (Clothes.GetMakeUpCharacterSyn(Tansy), Clothes.GetMakeUpCharacterSyn(Rowan));
        busy.Get<FakeIKController>()!.lookTarget = early.Transform;
        // Is added after early and busy but before late: it must reach those who are already there
        // without a target, leave busy its own, and be found by whoever comes later.
        var point = new SceneObject("Point").Add<MakeUpLookAtPoint>().Transform;
        var late = Clothes.GetMakeUpCharacterSyn(Tansy);
        Assert.Equal([point, early.Transform, point], new[] { early, busy, late }.Select(static one => one.Get<FakeIKController>()!.lookTarget));
    }

    [Fact]
    public void After_a_suit_the_characters_own_clothes_come_back()
    {
        ClothingConfigUtility.Instance.Data.Add(1, new ClothingConfig { id = 1, type = 1, suit = { 22001, 23001 } });
        var own = ClothingDefaultUtility.Instance.Get(Tansy)!;
        // These are the clothes that come back when a suit is broken up.
        own.defaultClothingIds.AddRange([own.topBody, own.bottomBody]);
        var outfit = own.GetCopyData();
        MakeUpService.ChangePartReal(1, outfit);
        Assert.Equal((22001, 23001), (outfit.topBody, outfit.bottomBody));
        // Unlike ChangePartReal, this takes the character's id, by which it can find their own
        // clothes. A new top ends the suit, so the suit's bottom gives way to the character's own.
        Clothes.ChangePart(22004, outfit, Tansy);
        Assert.Equal((22004, own.bottomBody), (outfit.topBody, outfit.bottomBody));
        // A dress fills the place of the top and leaves that of the bottom at 0.
        Clothes.ChangePart(22101, outfit, Tansy);   // a dress
        Assert.Equal((22101, 0), (outfit.topBody, outfit.bottomBody));
    }

    [Fact]
    public void Make_up_is_painted_on_the_bare_face_each_time()
    {
        var face = FaceOf(Clothes.GetMakeUpCharacterSyn(Tansy)).Get<TextureToRT>()!;
        var bare = face.mainTex;
        Assert.Same(bare, face.outputMat!.Texture("_BaseMap"));
        face.InitFace(new ClothingDefault { lipstick = 15201 });
        var shown = face.outputMat!.Texture("_BaseMap");
        Assert.NotSame(bare, shown);
        // Painting makes a new texture and leaves mainTex bare, so the next make-up doesn't lie on
        // top of the last.
        Assert.Same(bare, face.mainTex);
        // For a change by mask the face keeps what it shows, and the new painting goes to the
        // common mask texture instead.
        face.InitFace(new ClothingDefault(), forChangeMask: true);
        Assert.Same(shown, face.outputMat!.Texture("_BaseMap"));
        Assert.NotNull(Material.Common.Texture("_BaseMap_mask"));
        // The painted texture belongs to the face and must be destroyed with it.
        face.Object.DestroyNow();
        Assert.True(shown!.IsDestroyed);
    }
}
