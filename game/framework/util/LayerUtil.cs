using System.Runtime.CompilerServices;

/// <summary>The layers and tags that cameras, pointers and the interface tell the game's objects apart by.</summary>
public static class LayerUtil
{
    public static readonly int
        Default = Define(0, "Default"),
        UI = Define(5, "UI"),
        UICulling = Define(8, "UICulling"),
        Culling = Define(9, "Culling"),
        NPC = Define(10, "NPC"),
        Night = Define(11, "Night"),
        Dithering = Define(12, "DitherCollider"),
        InRoomItem = Define(13, "InRoomItem"),
        RoomLevel2 = Define(14, "RoomLevel2"),
        Obstacle = Define(16, "Obstacle"),
        UI_3DCharacter = Define(18, "UI_3DCharacter"),
        MakeUp = Define(19, "MakeUp"),
        Furniture = Define(25, "Furniture");

    public const string TagDithering = "Dithering";
    public const string Untagged = Tags.Untagged;
    public const string MainCameraTag = Tags.MainCamera;

    static int Define(int number, string name)
    {
        Layers.Define(number, name);
        return number;
    }

    /// <summary>Content names layers before any code of the game has asked for one.</summary>
#pragma warning disable CA2255   // meant for applications, and the game is one
    [ModuleInitializer]
    internal static void DefineAll() => RuntimeHelpers.RunClassConstructor(typeof(LayerUtil).TypeHandle);
#pragma warning restore CA2255
}
