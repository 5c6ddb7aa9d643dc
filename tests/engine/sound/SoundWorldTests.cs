using Engine.Content;
using Engine.Sound;
using QmCore.Data;
using tbl;
using Xunit;

namespace Tests.Engine.Sound;

/// <summary>The game's own sounds, as the build has made them.</summary>
public sealed class SoundWorldTests : WorldTest
{
    [Fact]
    public void Every_sound_that_the_game_asks_for_is_in_the_common_bank()
    {
        SoundEngine.Current.Load(Assets.Load<SoundBank>("banks/Common")!);
        QmTableConst.InitContentLoader();
        var silent = AudioEventBaseUtility.Instance.Data.Values.Where(static row => !SoundEngine.Current.Knows(row.event_name));
        Assert.Empty(silent.Select(static row => $"{row.id} {row.event_name}"));
        Assert.True(AudioEventBaseUtility.Instance.Data.Count > 100);
    }
}
