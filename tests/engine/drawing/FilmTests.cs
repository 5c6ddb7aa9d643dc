/*
 * Builds a tiny film from an animated SVG and plays it with a FilmPlayer. Make writes and builds
 * the source and gives the loaded film, which a test hands to the player before it calls Play.
 * Time moves on only with Step, while the pictures are made ready beside it, so Wait steps and
 * sleeps by turns until something has happened. The tests look at the end, looping, timing and the
 * colours in turn.
 */
using Engine.Content;
using Engine.Drawing;
using Tests.Engine.Content;
using Xunit;

namespace Tests.Engine.Drawing;

public class FilmTests : ContentTest
{
    /// <summary>A film of four pictures that fades from white to red and back, a tenth of a second each.</summary>
    Film Make()
    {
        // 0.4 seconds at 10 pictures a second make four, with the red at 0, 1, 1 and 0.
        Write("films/Blink.svg", """
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 4" width="8" height="4" data-seconds="0.4" data-rate="10">
              <rect width="8" height="4" fill="#fff"/><rect width="8" height="4" fill="#f00" opacity="{0: 0; 0.1: 1; 0.2: 1; 0.3: 0}"/>
            </svg>
            """);
        Assert.Equal("", Mistakes(Build()));
        return Assets.Load<Film>("Blink")!;
    }

    /// <summary>
    /// Gives false after 20 seconds, so a film that hangs fails the test and does not block it.
    /// </summary>
    static bool Wait(Func<bool> until) => SpinWait.SpinUntil(() =>
    {
        Step();
        Thread.Sleep(1);   // to those who work for it
        return until();
    }, 20000);

    [Fact]
    public void A_film_ends_or_starts_over()
    {
        var player = new SceneObject("Film").Add<FilmPlayer>();
        player.Film = Make();
        // The film comes out one and a half times as large as the SVG says: 8 x 4 becomes 12 x 6.
        Assert.Equal((12, 6, 4, 0.4f), (player.Film.Width, player.Film.Height, player.Film.Frames, player.Film.Length));
        var ended = 0;
        player.Finished += () => ended++;
        player.Play();
        // Play returns before the first picture is ready. After the end the last one stays.
        Assert.Null(player.Picture);
        Assert.True(Wait(() => ended == 1));
        Assert.False(player.IsPlaying);
        Assert.NotNull(player.Picture);
        player.Loops = true;
        player.Play();
        for (var i = 0; i < 100; i++)
        {
            Step();
            Thread.Sleep(1);
        }
        // A film that loops starts over without raising Finished, so the count stays at 1.
        Assert.Equal((1, true), (ended, player.IsPlaying));
    }

    [Fact]
    public void A_film_keeps_time_with_its_words_however_long_frames_take()
    {
        var player = new SceneObject("Film").Add<FilmPlayer>();
        player.Film = Make();
        player.Play();
        Step(2);   // the first picture is there, and three tenths of a second follow
        // Two frames of a quarter second cover more than what is left, so the film has to skip
        // pictures and end with the next frame, not show each in a frame of its own.
        Step(2, seconds: 0.25f);
        Assert.True(player.IsPlaying);
        Step();
        Assert.False(player.IsPlaying);
    }

    [Fact]
    public void What_cannot_move_is_told_with_its_line()
    {
        Write("films/Blink.svg", """
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 4" width="8" height="4" data-seconds="0.4" data-rate="10">
              <rect width="8" height="{0: 4; soon: 2}"/>
            </svg>
            """);
        Assert.StartsWith("films/Blink.svg(2): ", Mistakes(Build()));
    }

    [PictureFact]
    public void A_film_shows_its_pictures_in_turn()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 10, Height: 10));
        var player = new SceneObject("Film").Add<FilmPlayer>();
        player.Film = Make();
        player.Play();
        var seen = new List<bool>();
        Assert.True(Wait(() =>
        {
            // Adds an entry only when the colour changes, so it does not matter how many frames
            // show the same picture. Little green means red, and white, red, white gives false,
            // true, false.
            if (player.Picture is { } picture && picture.Read()[6, 3] is var color && (seen.Count == 0 || seen[^1] != color.G < 0.2f)) seen.Add(color.G < 0.2f);
            return !player.IsPlaying;
        }));
        Assert.Equal([false, true, false], seen);
    }
}
