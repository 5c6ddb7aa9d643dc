/*
 * Plays claims on one character through NPCHolders and checks which claim decides what it does,
 * and when it is destroyed. The constructor builds the character Ann with an Agent, under an
 * object called NPC. The theory turns a line of words into steps: Do carries out one step as a
 * call or an event, and after it the character's LaborAIGroup is noted. Claims add up from one
 * step to the next, so the order of the words matters.
 */
using tbl;
using Tests.Engine;
using Xunit;

namespace Tests.Gardens;

/// <summary>Several want the same character.</summary>
public class HolderTests : WorldTest
{
    readonly TableTaskPrefab row = new() { instName = "Ann", prefab = "" };
    readonly SceneObject ann;

    static NPCHolders Holders => NPCHolders.Instance;

    public HolderTests()
    {
        ResourceService.Instance.Initialize();
        QmCore.Data.QmTableConst.InitContentLoader();
        ann = new SceneObject("Ann", new SceneObject("NPC").Transform);
        ann.Add<Agent>();
        Step();
    }

    /// <param name="steps">Claims with the group that they want, claims given up, and what happens.</param>
    /// <param name="expected">What the character does after each; "-" when it is gone.</param>
    [Theory]
    [InlineData("Garden Labor=5 !Labor !Garden", "0 5 0 -")]
    [InlineData("Labor=5 Garden Garden !Garden", "5 0 5 5")]        // who only lives here waits behind all others
    [InlineData("Garden Labor=5 LaborReward=6 done=5 done=6", "0 5 6 6 0")]
    [InlineData("Garden LaborReward=6 Labor=5 !Labor", "0 6 5 0")]
    [InlineData("Garden Labor=5 Start Finish", "0 5 0 5")]
    [InlineData("Garden MoveInCinematic left", "0 0 0")]
    [InlineData("MoveInCinematic left", "0 -")]
    [InlineData("RandomNPC=7 Start Stop done=7", "7 7 7 -")]             // visitors don't belong to the story
    [InlineData("Cinematic RandomNPC=7 leave", "0 7 0")]
    public void The_newest_claim_counts_and_without_any_the_character_goes(string steps, string expected)
    {
        // Select is lazy: the steps run only when string.Join asks for them below, one after
        // another and once. Walking through groups a second time would make the claims again.
        var groups = steps.Split(' ').Select(step =>
        {
            Do(step.Split('='));
            // Destruction is asked about first, so that the Agent is read only from a living
            // character.
            return ann.IsDestroyed ? "-" : $"{ann.Get<Agent>()!.LaborAIGroup}";
        });
        Assert.Equal(expected, string.Join(' ', groups));
        Assert.Empty(Errors);
    }

    void Do(string[] step)
    {
        // A word without a number gets the group 0: "Garden" becomes (Garden, 0) and "Labor=5"
        // becomes (Labor, 5).
        var (what, group) = (step[0], step.Length > 1 ? int.Parse(step[1]) : 0);
        if (what[0] == '!') Holders.Unload("Ann", Enum.Parse<kNPCState>(what[1..]));
        else if (what is "Start" or "Stop" or "Finish") GameEventManager.Instance.RaiseEvent("OnMainCinematic" + what);
        else if (what == "done") GameEventManager.Instance.RaiseEvent(GameEventDefine.OnAIGroupCompleted, new GameEventDefine.AIGroupCompletedEventArgs { npcName = "Ann", aiGroupId = group });
        else if (what == "left") GameEventManager.Instance.RaiseEvent(GameEventDefine.OnNpcLeaveInCinematicCompleted, new GameEventDefine.NpcLeaveInCinematicCompletedEventArgs { npcName = "Ann" });
        else if (what == "leave") GameEventManager.Instance.RaiseEvent(GameEventDefine.LEAVE_GARDEN, new GameEventDefine.LeaveGardenArg());
        else
        {
            var kind = Enum.Parse<kNPCState>(what);
            Holders.OnNPCLoaded(ann, row, kind);
            // The assignment is an argument, so for "Labor=5" LastAIGroup is already 5 when the
            // call begins. A claim with group 0 leaves both alone.
            if (group > 0) Holders.ModifyNPCAIGroup("Ann", kind, ann.Get<Agent>()!.LastAIGroup = group);
        }
    }

    [Theory]
    [InlineData(NPCHolders.kClearNPC.All_LogOut, false)]
    [InlineData(NPCHolders.kClearNPC.All_LeaveGarenWithoutCleanAll, true)]   // the garden comes back
    public void Nobody_stays_when_the_garden_goes(NPCHolders.kClearNPC reason, bool isRemembered)
    {
        Holders.OnNPCLoaded(ann, row, kNPCState.Garden);
        Holders.Clear(reason);
        Assert.Equal((true, isRemembered), (ann.IsDestroyed, Holders.GetStates("Ann") is not null));
    }
}
