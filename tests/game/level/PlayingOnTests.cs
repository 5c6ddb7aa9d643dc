using System.Numerics;
using Engine.Drawing;
using QmCore.Data;
using QmNativeCore;
using VX.Core.QmCore.Common;
using Xunit;

namespace Tests.Game.Level;

/// <summary>What the screen of a level does with presses while pieces still fall.</summary>
public class PlayingOnTests : GameTest
{
    static Vector2 PlaceOf(int x, int y) => Camera.Main!.WorldToScreen(VXMapController.Instance!.GetLayoutPosition(new(x, y))).AsVector2();

    static void Play(int number)
    {
        Run($"require('level').play({number})");
        WaitFor("Battle");
        WaitForMove();
    }

    static BattleUIMainPanel Panel => BattleUIMainPanel.Instance!;

    /// <summary>The way of the acorns is shown as soon as the lesson on them is over and the board rests, as at the beginning of every other level with acorns.</summary>
    [Fact]
    public void The_way_of_acorns_is_shown_after_their_lesson()
    {
        Person.Click("Play");
        WaitFor("Garden");
        PlayerController.Instance.CurrentLevel = 19;
        Play(19);
        Person.Wait(0.5f);
        Person.Drag(PlaceOf(4, 2), PlaceOf(4, 1), 0.2f);
        Person.Wait(0.2f);
        WaitForMove();
        var from = Time.Now;
        Person.WaitUntil("the way is shown", static () => QmInputManager.Instance!.DisableNewbie, 10);
        Assert.InRange(Time.Now - from, 0, 1);
    }

    /// <summary>Two taps for an exchange that waits.</summary>
    [Fact]
    public void Both_taps_for_an_exchange_count()
    {
        Person.Click("Play");
        WaitFor("Garden");
        KnowAll();
        PlayerController.Instance.CurrentLevel = 30;
        PlayerController.Instance.AddItemWithResult(102, 2, PlayerDataOpType.GamePlay);
        Play(25);
        Person.Wait(0.6f);
        Move();
        Person.Click("PropGrid/Prop3");
        var map = VXMapController.Instance!.Map;
        var free = Enumerable.Range(0, 81).Select(i => new QmVector2(i % 9, i / 9)).Where(c => map.GetPiece(c) is { CurrentState: EEntityState.Idle } p && map.InsideItemPos(3, c, QmVector2.Invalid)).ToList();
        Assert.True(QmInputManager.Instance!.Mode == QmInputManager.InputMode.Idle && !IsAtRest);
        var (one, two) = (map.GetPiece(free[^1])!, map.GetPiece(free[^2])!);
        Person.Click(PlaceOf(one.Pos.X, one.Pos.Y));
        Person.Click(PlaceOf(two.Pos.X, two.Pos.Y));
        Assert.False(IsAtRest);
        Person.Wait(4);
        WaitForMove();
        Assert.Equal("1", Panel.insideItemStructs[2].Num.Content);
    }

    /// <summary>Who has no hammer presses it by mistake and taps a special: it goes off, as it does without that press.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_item_that_is_out_of_stock_takes_no_taps(bool isPressed)
    {
        Person.Click("Play");
        WaitFor("Garden");
        KnowAll();
        PlayerController.Instance.CurrentLevel = 30;
        Play(25);
        QmRequest.UseOutsideItem(NativeCoreImport.Context, true, true, true);
        Person.Wait(1);
        WaitForMove();
        var map = VXMapController.Instance!.Map;
        Assert.Equal(InsideItemShow.WaitAdd, Panel.insideItemStructs[0].InsideItem);
        Move();
        var steps = PlayerController.Instance.RemainSteps;
        if (isPressed) Person.Click("PropGrid/Prop1");
        var special = Enumerable.Range(0, 81).Select(i => new QmVector2(i % 9, i / 9)).Select(map.GetPiece).First(static p => p is { CurrentState: EEntityState.Idle } && p.GetPieceInfo()?.PieceType == QmPieceInfo.QmPieceType.TypeBoom)!;
        Assert.False(IsAtRest);
        Person.Click(PlaceOf(special.Pos.X, special.Pos.Y));
        Person.Wait(3);
        Assert.Equal(steps - 1, PlayerController.Instance.RemainSteps);
    }

    /// <summary>The rake clears the row and column that were tapped, also on a basket that covers four cells.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_rake_works_where_it_was_tapped(bool waits)
    {
        Person.Click("Play");
        WaitFor("Garden");
        KnowAll();
        PlayerController.Instance.CurrentLevel = 40;
        PlayerController.Instance.AddItemWithResult(101, 2, PlayerDataOpType.GamePlay);
        Play(36);
        Person.Wait(0.6f);
        if (waits) Move();
        Person.Click("PropGrid/Prop2");
        Person.Wait(0.1f);
        Assert.Equal(waits, !IsAtRest);
        Person.Click(PlaceOf(1, 4));
        Person.Wait(4);
        WaitForMove();
        var used = Wire.Codec.Decode<coremsg.CoreMultiMsg>(NativeCoreImport.Context.GetRecordMessage()).msgs.Select(static m => m.body?.inside_item_req).Single(static r => r is not null)!;
        Assert.Equal((1, 4), (used.src_pos!.x, used.src_pos.y));
    }
}
