/*
 * Describes the dressing side of the game as table rows: clothes, their kinds and looks, what each
 * character wears, the camera views and the dressing scenes of tasks. A row class holds one row,
 * its _Tbl class the list of them, and a Utility class, where there is one, reads that list on
 * first use and finds rows by member number 1. Tables refer to each other by id only, so loading
 * one loads no other, and ClothingConfig and ClothingDefault can name each other. Code that
 * follows an id calls Get on the other table's accessor and must expect null for 0. Rows are
 * shared, lists included, so callers copy before they change anything.
 */
using Engine.Drawing;
using QmCore.Data;
using Wire;

#nullable disable   // a new row has no texts; the build writes them all
#pragma warning disable CS8981   // these names are in the files

namespace tbl;

/// <summary>A thing to wear.</summary>
public sealed class ClothingConfig
{
    [Column(1)] public int id { get; set; }
    /// <summary>
    /// Key of a ClothingType row, not one of its bigType, midType or smallType numbers; those are
    /// reached through that row.
    /// </summary>
    [Column(2), RowOf(typeof(ClothingType))] public int type { get; set; }
    [Column(3)] public string clothingName { get; set; }
    [Column(4), Asset(typeof(Sprite))] public string clothingIcon { get; set; }
    [Column(5), Asset(typeof(SceneObject), byPath: true)] public string prefab { get; set; }
    /// <summary>
    /// Has no RowOf, so the build does not hold it against textureId; whoever changes that list has
    /// to look at this number too.
    /// </summary>
    [Column(6)] public int currTextureIndex { get; set; }   // worn as long as the player has chosen none
    /// <summary>
    /// Without a setter and filled in place, the list is empty rather than null when a row names no
    /// looks. The same goes for the other lists here.
    /// </summary>
    [Column(7), RowOf(typeof(ClothingTexture))] public List<int> textureId { get; } = [];
    [Column(8)] public string animation { get; set; }
    [Column(9)] public string hangPoint { get; set; }   // for things that hang on the character: the point that meets it
    [Column(10), RowOf(typeof(ClothingCamera))] public int cameraType { get; set; }
    [Column(11), RowOf(typeof(ClothingCamera))] public int cameraTypeFree { get; set; }
    [Column(12), RowOf(typeof(ClothingDefault))] public List<int> roleId { get; } = [];
    /// <summary>
    /// This column and the four below name rows of this same table. RowOf asks only that the row
    /// exists, so code that follows them from piece to piece has to stop at one it has already met.
    /// </summary>
    [Column(13), RowOf(typeof(ClothingConfig))] public List<int> suit { get; } = [];
    [Column(14), RowOf(typeof(ClothingConfig))] public List<int> addObj { get; } = [];
    [Column(15), RowOf(typeof(ClothingConfig))] public List<int> openAddObj { get; } = [];
    [Column(16), RowOf(typeof(ClothingConfig))] public List<int> prohibitObj { get; } = [];
    [Column(17), RowOf(typeof(ClothingConfig))] public List<int> addHangObj { get; } = [];
    /// <summary>
    /// Number 18 is left out and the members after it keep their own numbers, because a member is
    /// known by its number and not by its place in the class. As an example, 20 asks for a necklace
    /// 1.2 times as wide, and 0 for no change.
    /// </summary>
    [Column(19)] public int fullness { get; set; }   // of tops: by how many percent a necklace has to be wider to lie on it
    [Column(20)] public bool hasShortHair { get; set; }   // of hair, and of hats, which have hair of their own
}

/// <summary>
/// GameTable expects the rows under tag 6. A table whose file keeps them under tag 1 has to derive
/// from CoreTable instead.
/// </summary>
public sealed class ClothingConfig_Tbl : GameTable<ClothingConfig>;
/// <summary>
/// The file's name is this class's name without "Utility", here ClothingConfig, so renaming the
/// class makes it look for another file. Two rows with one id make loading throw.
/// </summary>
public sealed class ClothingConfigUtility : TableAccessor<ClothingConfigUtility, int, ClothingConfig, ClothingConfig_Tbl>;

/// <summary>A kind of clothes in three levels; 1 is the suit.</summary>
public sealed class ClothingType
{
    [Column(1)] public int id { get; set; }
    /// <summary>
    /// The three levels have no tables of their own: a row carries its big, middle and small type
    /// side by side. Names and icons of a wider level are therefore repeated in the rows below it
    /// and have to be changed in all of them.
    /// </summary>
    [Column(2)] public int bigType { get; set; }   // 1 head, 2 body
    [Column(3)] public string bigTypeName { get; set; }
    [Column(4)] public string bigTypeIcon { get; set; }
    [Column(5)] public int midType { get; set; }
    [Column(6)] public string midTypeName { get; set; }
    [Column(7), Asset(typeof(Sprite))] public string midTypeIcon { get; set; }
    [Column(8)] public int smallType { get; set; }
    [Column(9)] public string smallTypeName { get; set; }
    [Column(10), Asset(typeof(Sprite))] public string smallTypeIcon { get; set; }
    /// <summary>
    /// Goes one way only: if kind 5 names kind 8, row 8 does not name 5 by that. Where both should
    /// exclude each other, both rows need the entry.
    /// </summary>
    [Column(11), RowOf(typeof(ClothingType))] public List<int> opposites { get; } = [];
    [Column(12)] public string IdleAnimation { get; set; }
    [Column(13)] public string handlePoint { get; set; }
    [Column(14), RowOf(typeof(ClothingCamera))] public int cameraType { get; set; }
    [Column(15), RowOf(typeof(ClothingCamera))] public int cameraTypeFree { get; set; }
    [Column(16)] public string ChangeAnimation { get; set; }
}

public sealed class ClothingType_Tbl : GameTable<ClothingType>;
public sealed class ClothingTypeUtility : TableAccessor<ClothingTypeUtility, int, ClothingType, ClothingType_Tbl>;

/// <summary>A look that a thing to wear can take.</summary>
public sealed class ClothingTexture
{
    [Column(1)] public int id { get; set; }
    [Column(2), Asset(typeof(Sprite), byPath: true)] public string path { get; set; }
    [Column(3), Asset(typeof(Sprite), byPath: true)] public string maskPath { get; set; }
    [Column(4), Asset(typeof(Sprite), byPath: true)] public string otherPath { get; set; }
    /// <summary>
    /// Read by position, so check Count first: the list is empty when the row gives no colour. [1,
    /// 0.5, 0, 1] is red 1, green 0.5, blue 0 and a 1.
    /// </summary>
    [Column(5)] public List<float> addColor { get; } = [];   // r, g, b, a
    [Column(6)] public List<float> offset { get; } = [];   // x, y
    [Column(7)] public List<float> rotScale { get; } = [];   // turn, scale x, scale y
    [Column(8)] public List<float> HSV { get; } = [];   // hue, saturation, value
    [Column(9)] public int type { get; set; }
    /// <summary>
    /// Whole colours nested in the row, with no id and no table of their own, unlike addColor,
    /// which is one colour as bare numbers.
    /// </summary>
    [Column(10)] public List<color> colors { get; } = [];
    [Column(11), Asset(typeof(Sprite))] public string icon { get; set; }
}

public sealed class ClothingTexture_Tbl : GameTable<ClothingTexture>;
public sealed class ClothingTextureUtility : TableAccessor<ClothingTextureUtility, int, ClothingTexture, ClothingTexture_Tbl>;

/// <summary>A colour, each part from 0 to 1.</summary>
public sealed class color
{
    [Column(1)] public float r { get; set; }
    [Column(2)] public float g { get; set; }
    [Column(3)] public float b { get; set; }
    /// <summary>
    /// Stays 0 when the row leaves it out, like the other parts, so a colour given only as r, g and
    /// b has an a of 0.
    /// </summary>
    [Column(4)] public float a { get; set; }
}

/// <summary>What a character wears, by place on the body; 0 = nothing.</summary>
public sealed class ClothingDefault
{
    [Column(1)] public int id { get; set; }
    /// <summary>
    /// A number although its name sounds like yes or no, so code has to compare it and cannot use
    /// it as a bool.
    /// </summary>
    [Column(2)] public int isSelectRole { get; set; }
    /// <summary>
    /// Points into this same table; 0 or below means that no other row is named.
    /// </summary>
    [Column(3), RowOf(typeof(ClothingDefault))] public int replace_id { get; set; }
    [Column(4), Asset(typeof(Sprite))] public string role_icon { get; set; }
    [Column(5), Asset(typeof(Sprite))] public string role_portrait { get; set; }
    /// <summary>
    /// From here to glass each column holds one piece for one place. RowOf asks only for an
    /// existing ClothingConfig row, so whoever fills the table has to see to it that the piece
    /// belongs to the place.
    /// </summary>
    [Column(6), RowOf(typeof(ClothingConfig))] public int head { get; set; }
    [Column(7), RowOf(typeof(ClothingConfig))] public int topBody { get; set; }
    [Column(8), RowOf(typeof(ClothingConfig))] public int bottomBody { get; set; }
    [Column(9), RowOf(typeof(ClothingConfig))] public int hand { get; set; }
    [Column(10), RowOf(typeof(ClothingConfig))] public int feet { get; set; }
    [Column(11), RowOf(typeof(ClothingConfig))] public int ornament { get; set; }
    [Column(12), RowOf(typeof(ClothingConfig))] public int hair { get; set; }
    [Column(13), RowOf(typeof(ClothingConfig))] public int face { get; set; }
    [Column(14), RowOf(typeof(ClothingConfig))] public int eyebrow { get; set; }
    [Column(15), RowOf(typeof(ClothingConfig))] public int eye { get; set; }
    [Column(16), RowOf(typeof(ClothingConfig))] public int eyeGlass { get; set; }
    [Column(17), RowOf(typeof(ClothingConfig))] public int eyeShadow { get; set; }
    [Column(18), RowOf(typeof(ClothingConfig))] public int blusher { get; set; }
    [Column(19), RowOf(typeof(ClothingConfig))] public int lipstick { get; set; }
    [Column(20), RowOf(typeof(ClothingConfig))] public int earRings { get; set; }
    [Column(21), RowOf(typeof(ClothingConfig))] public int necklace { get; set; }
    [Column(22), RowOf(typeof(ClothingConfig))] public int backpack { get; set; }
    [Column(23), RowOf(typeof(ClothingConfig))] public int glass { get; set; }
    [Column(24)] public string faceName { get; set; }
    [Column(25)] public string eyeBrowName { get; set; }
    /// <summary>
    /// A key of the same table as ClothingTask.taskId, so a dressing scene's character and this row
    /// can be matched by that number.
    /// </summary>
    [Column(26), RowOf(typeof(TableTaskPrefab))] public int skeletalID { get; set; }
    [Column(27)] public List<float> scale { get; } = [];
    /// <summary>
    /// Bare ids without a place; what kind of piece each one is follows only from the type of its
    /// ClothingConfig row.
    /// </summary>
    [Column(28), RowOf(typeof(ClothingConfig))] public List<int> defaultClothingIds { get; } = [];
}

public sealed class ClothingDefault_Tbl : GameTable<ClothingDefault>;
public sealed class ClothingDefaultUtility : TableAccessor<ClothingDefaultUtility, int, ClothingDefault, ClothingDefault_Tbl>;

/// <summary>A view in the dressing room.</summary>
public sealed class ClothingCamera
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public List<float> pos { get; } = [];
    [Column(3)] public List<float> rotation { get; } = [];
}

public sealed class ClothingCamera_Tbl : GameTable<ClothingCamera>;
/// <summary>
/// ClothingConfig and ClothingType both name these views, each in cameraType and cameraTypeFree.
/// Before a view is deleted, those four columns have to be cleared of its id, or the build refuses
/// them.
/// </summary>
public sealed class ClothingCameraUtility : TableAccessor<ClothingCameraUtility, int, ClothingCamera, ClothingCamera_Tbl>;

/// <summary>A dressing scene within a task.</summary>
public sealed class ClothingTask
{
    [Column(1)] public int id { get; set; }
    [Column(2), RowOf(typeof(ClothingType))] public int type { get; set; }
    /// <summary>
    /// Despite its name this is a key of TableTaskPrefab, not of TableTask.
    /// </summary>
    [Column(3), RowOf(typeof(TableTaskPrefab))] public int taskId { get; set; }   // the character that is dressed
    [Column(4), RowOf(typeof(ClothingConfig))] public List<int> clothingIds { get; } = [];
    [Column(5)] public string camearaBg { get; set; }
    [Column(6)] public string cameraBgStar { get; set; }
    [Column(7)] public string camearaAnimation { get; set; }
    [Column(8)] public string characterAnimation { get; set; }
    [Column(9)] public int isMakeUp { get; set; }
    [Column(10)] public string otherThings { get; set; }
    [Column(11)] public string otherThingsParent { get; set; }
    [Column(12)] public float otherThingsTime { get; set; }
    [Column(13)] public int otherThingsEffect { get; set; }
    [Column(14)] public List<float> effectPos { get; } = [];
    [Column(15)] public string idle { get; set; }
}

public sealed class ClothingTask_Tbl : GameTable<ClothingTask>;
public sealed class ClothingTaskUtility : TableAccessor<ClothingTaskUtility, int, ClothingTask, ClothingTask_Tbl>;

/// <summary>Carried along; nothing reads it.</summary>
public sealed class DefaultClothing
{
    /// <summary>
    /// The ids in this row carry no RowOf, in contrast to ClothingDefault, so they keep no piece of
    /// clothing from being deleted.
    /// </summary>
    [Column(1)] public int id { get; set; }
    [Column(2)] public int head { get; set; }
    [Column(3)] public int topBody { get; set; }
    [Column(4)] public int bottomBody { get; set; }
    [Column(5)] public int feet { get; set; }
    [Column(6)] public int ornament { get; set; }
    [Column(7)] public int hair { get; set; }
    [Column(8)] public int face { get; set; }
    [Column(9)] public int eyebrow { get; set; }
    [Column(10)] public int eye { get; set; }
    [Column(11)] public int eyeShadow { get; set; }
    [Column(12)] public int blusher { get; set; }
    [Column(13)] public int lipstick { get; set; }
}

/// <summary>
/// There is no accessor for this table. One would have to be called DefaultClothingUtility to find
/// a file named DefaultClothing.
/// </summary>
public sealed class DefaultClothing_Tbl : GameTable<DefaultClothing>;
