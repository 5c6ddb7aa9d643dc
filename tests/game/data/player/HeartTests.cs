/*
 * Tests how hearts are used, regrown, bought and stored, and which requests each change makes.
 * InitHeartData sets a count and the time since when hearts grow; UpdateHeart turns the time gone
 * by into hearts. Told takes the collected requests and writes them as text, so a second call
 * shows what was asked since the first.
 */
using Pb;
using Xunit;

namespace Tests.Game.Data;

/// <summary>With 360 seconds for a heart and 99 at most.</summary>
public class HeartTests : PlayerTest
{
    /// <summary>The requests as text, with the hearts that each carries; times count from the given one.</summary>
    string Told(uint from) => string.Join(", ", Asked.Take().Select(request => request switch
    {
        GameStartRecoverReq start => $"grows since {start.TimeSec - from}",
        GameFinishRecoverReq done => $"{done.Cnt} more",
        _ => request.ToString(),
    } + $" ({request.BaseInfo!.UserData.Stamina})"));

    /// <summary>
    /// 90 hearts and 1000 seconds give 1000 / 360 = 2 hearts with 280 seconds over, so the start
    /// moves on by 720 and 80 seconds remain. At 99 growth stops and nothing remains, however much
    /// time has passed.
    /// </summary>
    [Theory]
    [InlineData(90, 1000, 92, 80, "grows since 720 (92), 2 more (92)")]
    [InlineData(97, 1079, 99, 0, "2 more (99)")]
    [InlineData(50, 359, 50, 1, "")]
    [InlineData(99, 1000, 99, 0, "")]
    [InlineData(5, -100, 5, 360, "")]   // a clock that was set back
    [InlineData(0, 1_000_000, 99, 0, "99 more (99)")]
    public void Hearts_grow_back(int before, int seconds, int after, int toNext, string told)
    {
        var start = (uint)(Now - seconds);
        Hearts.InitHeartData(before, start);
        var hearts = Hearts.UpdateHeart();
        Assert.Equal((after, toNext), (hearts.Count, hearts.SecondsToNext));
        Assert.Equal(told, Told(start));
        // Time already turned into hearts must not count twice, nor be told twice.
        Hearts.UpdateHeart();
        Assert.Equal("", Told(start));
    }

    [Fact]
    public void A_heart_lost_while_the_clock_was_years_ahead_grows_back_all_the_same()
    {
        Hearts.InitHeartData(5, Now + 100_000_000);
        // A start in the future is replaced by the present, so a full 360 seconds remain. Nineteen
        // frames of 19 seconds make the 361 that follow.
        Assert.Equal(360, Hearts.RecoverHeart());
        Pass(361, frame: 19);
        Assert.Equal(6, Hearts.UpdateHeart().Count);
    }

    [Fact]
    public void The_first_heart_that_is_missing_starts_the_clock()
    {
        Hearts.InitHeartData(99, 0);
        var start = Now;
        Hearts.UseHeart(1);
        Hearts.UseHeart(1);
        // The second heart used neither restarts the clock nor makes a request. Negative amounts
        // below change nothing, and SetHeart keeps the count between 0 and 99.
        Assert.Equal("grows since 0 (98)", Told(start));
        Hearts.UseHeart(-1);
        Hearts.AddHeart(-1);
        Assert.Equal(97, Hearts.Heart);
        Hearts.SetHeart(-5);
        Assert.Equal(0, Hearts.Heart);
        Hearts.SetHeart(150);
        Assert.Equal((99, 0), (Hearts.Heart, Hearts.RecoverHeart()));
        Assert.Equal("", Told(start));
    }

    [Fact]
    public void All_missing_hearts_are_bought_at_once()
    {
        Player.AddMoney(1000, default);
        Hearts.InitHeartData(3, Now);
        Hearts.RequestFillUpHeart(2, 900);
        Assert.Equal((3, 1000), (Hearts.Heart, Player.Money));
        Hearts.RequestFillUpHeart(1, 900);
        // The hearts are full after the call before, so this one must not take another 900.
        Hearts.RequestFillUpHeart(1, 900);
        Assert.Equal((99, 100), (Hearts.Heart, Player.Money));
    }

    [Fact]
    public void Hearts_lie_in_eight_bytes()
    {
        Hearts.InitHeartData(5, 256);
        Pass(0.5);
        // Two four-byte numbers with the low byte first: 5 hearts, then the start 256 as 00010000.
        Assert.Equal("0500000000010000", Convert.ToHexString(File.ReadAllBytes(Root + "PlayerHeart.dat")));
        ComeBack();
        Assert.Equal(5, Hearts.Heart);
    }

    /// <summary>A screen may ask for hearts before and after a player is here.</summary>
    [Fact]
    public void Nobodys_hearts_don_t_grow()
    {
        Hearts.InitHeartData(5, Now - 1000);
        Sync.Logout();
        Errors.Clear();
        // The 1000 seconds would be worth two hearts, but without a player the count stays and no
        // request is made.
        Assert.Equal(5, Hearts.UpdateHeart().Count);
        Assert.Empty(Asked.Take());
        Assert.Empty(Errors);
    }
}
