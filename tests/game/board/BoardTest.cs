using System.Numerics;
using coremsg;
using Engine.Content;
using Engine.Drawing;
using QmNativeCore;
using Tests.Engine;
using VX.Core.QmCore.Common;
using Wire;
using Xunit;

namespace Tests.Game.Board;

/// <summary>A test on a board of the real game, which plays with its own tables and levels.</summary>
[Collection("World")]
public abstract class BoardTest : WorldTest
{
    protected BoardTest()
    {
        Assets.Steady = NativeCoreImport.ReplaySwitch = true;
    }

    protected static MapIndividualController Board => MapIndividualController.Instance!;
    protected static QmInputManager Hand => QmInputManager.Instance!;

    /// <summary>Opens the scene and plays until the board rests and waits for the player.</summary>
    protected static void Play(int level)
    {
        var load = Scenes.Load("Board");
        while (!load.IsDone) Step();
        Board.RandomSeed = 7;
        WaitForPlay();
        if (level == Board.MapId) return;
        Exchange(level);
        WaitForPlay();
    }

    /// <summary>Another board takes the place of this one, of which no record stays.</summary>
    protected static void Exchange(int level)
    {
        Board.Play(level);
        Directory.Delete(Records, true);
    }

    static string Records => Path.Combine(Folders.Persistent, "Record");

    protected static void WaitForPlay()
    {
        for (var i = 0; i < 600 && !IsReady; i++) Step();
        Assert.True(IsReady, "The level never waits for the player.");
    }

    static bool IsReady => Board.Context is { State: (uint)QmEnumLevelStateType.EN_ELST_GAME, IsStable: true };

    /// <summary>The pointer in the middle of a cell, or so far from it in the world.</summary>
    /// <param name="age">Seconds before the end of the next frame.</param>
    protected static void Point(InputKind kind, int x, int y, float right = 0, float up = 0, float age = 0)
    {
        var place = Board.GetLayoutPosition(new QmVector2(x, y)) + new Vector3(right, up, 0);
        var screen = Camera.Main!.WorldToScreen(place);
        Input.Post(new InputEvent(kind, new Vector2(screen.X, screen.Y), Age: age));
    }

    /// <summary>What the core has been told since the last call.</summary>
    protected List<MsgBody> Commands()
    {
        NativeCoreImport.SaveLocalRecord(Board.Context);
        var file = Assert.Single(Directory.GetFiles(Records));
        var all = Codec.Decode<CoreMultiMsg>(File.ReadAllBytes(file)).msgs;
        File.Delete(file);
        var news = all.Skip(seen).Select(static message => message.body!).ToList();
        seen = all.Count;
        return news;
    }

    int seen;

    public override void Dispose()
    {
        Assets.Steady = NativeCoreImport.ReplaySwitch = false;
        World.Renew();
        base.Dispose();
    }
}
