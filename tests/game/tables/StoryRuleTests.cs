/*
 * Builds a tiny garden story and checks that the build reports names and numbers that lead
 * nowhere. Story holds files that fit together. A test row replaces one piece of text, then the
 * files are written and built, and the build's complaints are compared with the one expected. The
 * first row changes nothing and must bring none.
 */
using Tests.Engine.Content;
using Xunit;

namespace Tests.Game.Tables;

/// <summary>The build finds what a task and its scene name and nobody has.</summary>
public sealed class StoryRuleTests : ContentTest
{
    /// <summary>
    /// The files hang together like this: task 7 names cinematic 9, which is cinematics/Herbs; its
    /// dialogue group 5 holds 51, and Line_51 is spoken by Olive. The skin row gives object 2,
    /// Herbs, the look Box for task 7, and the template has a Config of that name. The scene's last
    /// event is at 3, within the 4 that it lasts. Whoever changes an entry must keep these links,
    /// or the row without a mistake fails.
    /// </summary>
    static readonly (string File, string Text)[] Story =
    [
        ("animators/Person.xml", "<Animator><Trigger Name='Wave'/><Layer><State Name='Idle'/></Layer></Animator>"),
        ("templates/tasks/Herbs.xml", "<Object><PrefabSkinEngine><Configs><Config name='Box' gameObject='Box'/></Configs></PrefabSkinEngine><Object name='Box'/></Object>"),
        ("templates/cinematics/Herbs.xml", """
            <Object><FSequence lasts='4'/>
              <Object><FTimeline owner='NPC/Olive'/><FSetAnimatorTriggerEvent at='1' triggerName='Wave'/></Object>
              <Object><FTimeline/><FShowDialogueGroupEvent at='1' dialogueGroupID='5'/><FNewTaskObjectEvent at='3'/></Object>
            </Object>
            """),
        ("texts/en.txt", "Line_51 = Olive: Soup!"),
        ("tables/DialogueGroup.txt", "group_id dialogue_ids\n5 51"),
        ("tables/TableGarden.txt", "id\n1"),
        ("tables/AIGroup.txt", "id npc\n1 Olive"),
        ("tables/AIAnimation.txt", "id condition_name\n1 Wave"),
        ("tables/TableRegion.txt", "id\n101"),
        ("tables/TableCinematicInfo.txt", "id sequence_name\n9 cinematics/Herbs"),
        ("tables/TableTaskPrefab.txt", "id instName type prefab\n1 Olive - -\n2 Herbs skinEngine tasks/Herbs"),
        ("tables/TableObjectSkin.txt", "ID ObjID ShowOrder TaskID SkinValue\n1 2 1 7 Box"),
        ("tables/TableTask.txt", "id garden_id region cinematic prev_task\n7 1 1 9 -\n8 1 1 9 7"),
    ];

    [Theory]
    [InlineData("", "", "")]
    [InlineData("NPC/Olive", "NPC/Oliv", "templates/cinematics/Herbs.xml(2): Nobody in TableTaskPrefab is called \"Oliv\". Did you mean \"Olive\"?")]
    [InlineData("triggerName='Wave'", "triggerName='Wav'", "templates/cinematics/Herbs.xml(2): No animator has the trigger \"Wav\". Did you mean \"Wave\"?")]
    [InlineData("dialogueGroupID='5'", "dialogueGroupID='60'", "templates/cinematics/Herbs.xml(3): dialogueGroupID names 60, which DialogueGroup does not have. Add it there, or name another.")]
    [InlineData("at='3'", "at='30'", "templates/cinematics/Herbs.xml(3): This never happens: the scene ends at 4.")]
    [InlineData("<FNewTaskObjectEvent at='3'/>", "", "templates/cinematics/Herbs.xml(1): The task 7 brings looks to choose from, and nobody asks the player: end its scene with an FNewTaskObjectEvent, as cinematics/Brook does.")]
    [InlineData("= Olive:", "= Oliver:", "texts/en.txt(1): Nobody in TableTaskPrefab is called \"Oliver\". Did you mean \"Olive\"?")]
    [InlineData("<FTimeline/>", "<FTimeline owner='Herbs/Bax'/>", "templates/cinematics/Herbs.xml(3): Nothing in a garden is called \"Bax\". Did you mean \"Box\"?")]
    [InlineData("npc\n1 Olive", "npc\n1 Olive, Basil", "tables/AIGroup.txt(2): Nobody in TableTaskPrefab is called \"Basil\".")]
    [InlineData("1 Wave", "1 Weave", "tables/AIAnimation.txt(2): No animator has the trigger \"Weave\". Did you mean \"Wave\"?")]
    [InlineData("1 2 1 7 Box", "1 2 1 7 Bux", "tables/TableObjectSkin.txt(2): tasks/Herbs has no look \"Bux\" in a PrefabSkinEngine. Did you mean \"Box\"?")]
    [InlineData("1 2 1 7 Box", "1 2 2 7 Box", "tables/TableObjectSkin.txt(2): The looks of 2 must have the ShowOrder 1 to 1, each once. 1 is worn from the start.")]
    [InlineData("2 Herbs skinEngine", "2 Herbs -", "tables/TableTaskPrefab.txt(3): 2 has looks in TableObjectSkin, so its type is skinEngine.")]
    [InlineData("8 1 1 9 7", "8 1 4 9 7", "tables/TableTask.txt(3): The garden 1 has no region 4: that would be the row 104 of TableRegion.")]
    [InlineData("7 1 1 9 -\n8 1 1 9 7", "6 1 1 9 -\n7 1 1 9 6;8\n8 1 1 9 7\n9 1 1 9 8", "tables/TableTask.txt(3): 7 never opens: it waits for 6;8, and that for 7. In this circle are 7, 8.")]
    [InlineData("<FNewTaskObjectEvent", "<FHideOthersEvent at='1' things='Herbs, Box, Bax'/><FNewTaskObjectEvent", "templates/cinematics/Herbs.xml(3): Nothing in a garden is called \"Bax\". Did you mean \"Box\"?")]
    public void A_task_and_its_scene_name_only_what_there_is(string right, string wrong, string mistake)
    {
        // Replace throws on an empty search text, hence the check. It goes through all the files,
        // so the text must occur only where the mistake belongs.
        foreach (var (file, text) in Story) Write(file, right == "" ? text : text.Replace(right, wrong));
        // The whole report is compared, so a second complaint about the same mistake fails too.
        Assert.Equal(mistake, Mistakes(Build()));
    }
}
