/*
 * Checks how a character takes a prop into a hand, passes it on, shows it and gives it back. The
 * constructor builds a character with two hands, a manager, and a pot with a grip on a table; the
 * tests then call BeginInteractive with the prop's path and perhaps a hand, and EndInteractive to
 * undo it. What counts is the pot's parent and position, which have to return to the table however
 * the holding ends.
 */
using System.Numerics;
using Engine.Drawing;
using Tests.Engine;
using VX.Scene;
using Xunit;

namespace Tests.Gardens;

/// <summary>People take things and put them back.</summary>
public class PropTests : WorldTest
{
    readonly SceneObject character, table, pot;
    readonly InteractiveAgent agent;

    public PropTests()
    {
        ResourceService.Instance.Initialize();
        QmCore.Data.QmTableConst.InitContentLoader();
        (character, table) = (new SceneObject("Somebody"), new SceneObject("Table"));
        new SceneObject("HandL", character.Transform).Transform.LocalPosition = new(1, 1, 0);
        new SceneObject("HandR", character.Transform).Transform.LocalPosition = new(-1, 1, 0);
        agent = character.Add<InteractiveAgent>();
        new SceneObject("Manager").Add<InteractiveManager>();
        pot = new SceneObject("Pot", table.Transform);
        pot.Transform.LocalPosition = new(3, 0.5f, 0);
        // In a hand, the pot's position is the hand's plus this offset: (1, 1, 0) + (0, 0, 0.2) =
        // (1, 1, 0.2).
        new SceneObject("Grip", pot.Transform).Transform.LocalPosition = new(0, 0, 0.2f);
        pot.Add<InteractiveObj>();
    }

    [Fact]
    public void A_thing_goes_from_hand_to_hand_and_back_to_its_place()
    {
        // Without a hand in the text the pot goes to HandL; the second call names HandR.
        agent.BeginInteractive("props/Pot");
        Assert.Equal(new Vector3(1, 1, 0.2f), pot.Transform.Position);
        agent.BeginInteractive("props/Pot HandR");
        Assert.Equal(new Vector3(-1, 1, 0.2f), pot.Transform.Position);
        agent.EndInteractive();
        // It returns to the place from before the first hand, not to the hand it was in before.
        Assert.Equal((table.Transform, new Vector3(3, 0.5f, 0)), (pot.Transform.Parent, pot.Transform.Position));
        Assert.Equal(new Vector3(0, 0, 0.2f), pot.Transform.Child(0).LocalPosition);
    }

    [Fact]
    public void Who_shows_a_thing_puts_aside_what_they_carry_as_long()
    {
        var hand = character.Transform.Find("HandR")!;
        var (carried, _) = (new SceneObject("CarryR", hand), new SceneObject("ShowR", hand));
        agent.BeginInteractive("props/Pot ShowR");
        // What is carried shrinks almost to nothing instead of being switched off, so the test
        // looks at its scale.
        Assert.True(carried.Transform.LocalScale.X < 0.01f);
        agent.EndInteractive();
        Assert.Equal(Vector3.One, carried.Transform.LocalScale);
    }

    [Fact]
    public void Whoever_leaves_the_garden_leaves_behind_what_he_held()
    {
        var shape = new SceneObject("Shape", pot.Transform).Add<MeshRenderer>();
        agent.BeginInteractive("props/Pot");
        // The pot lies below the character's hand at this moment and would be destroyed with it,
        // unless it is given back to the table first.
        character.DestroyNow();
        Assert.Equal((table.Transform, true, true), (pot.Transform.Parent, pot.ActiveInHierarchy, shape.IsRunning));
    }

    [Fact]
    public void What_is_not_there_is_brought()
    {
        // With no pot in the scene, a copy has to be made from the template, hence the name with
        // "(Clone)".
        pot.DestroyNow();
        agent.BeginInteractive("props/Pot");
        var brought = character.Transform.Find("HandL")!.Child(0);
        Assert.Equal("Pot(Clone)", brought.Object.Name);
        agent.EndInteractive();
        Step(2);
        Assert.True(brought.Object.IsDestroyed);   // its row says that it goes at once
        Assert.Empty(Errors);
    }
}
