using System.Globalization;
using static WindowParts;

// What the interface shows over people in the world.
public static partial class UIWindowExport
{
    const string HeadPoint = "NPCHead";

    /// <summary>Keeps an element with an <see cref="NPCHead"/> over somebody. False when there is no such element or person.</summary>
    /// <param name="friendId">A number as text: scripts can't hold it.</param>
    public static bool SetNPCHead(uint windowId, string friendId, int npcId, string instName)
    {
        if (On<NPCHead>(windowId) is not { } head)
        {
            VXDebug.LogError("SetNPCHead can't find NPCHead " + windowId);
            return false;
        }
        (head.friendId, head.npcId, head.instName) = (ulong.Parse(friendId, CultureInfo.InvariantCulture), npcId, instName);
        if (WorldSurroundings.Current.FindCharacter(instName) is { } person && TransformUtil.FindFirstChild(person, HeadPoint) is { } point) head.refTransform = point;
        if (!head.refTransform.Alive())   // else it stays with whom it was with
        {
            VXDebug.LogError($"SetNPCHead can't find target {friendId} {npcId} {instName}{(Scenes.FindObject("NPC") is null ? " null npc root" : "")}");
            return false;
        }
        head.Follow();
        return true;
    }
}
