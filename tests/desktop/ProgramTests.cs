/*
 * Runs the built program as a process of its own, once for each row of arguments, and checks its
 * exit code, that its output holds the expected answer, and that no stack trace shows.
 */
using System.Diagnostics;
using Xunit;

namespace Tests.Desktop;

/// <summary>The program as the person at a terminal sees it.</summary>
public class ProgramTests
{
    [Theory]
    [InlineData("--help", 0, "plays the game")]
    [InlineData("--level 999", 2, "There is no such scene, level or option: --level 999")]
    [InlineData("Gmae", 2, "There is no such scene, level or option: Gmae")]
    [InlineData("--level 1", 1, "No display can be reached")]
    public void It_answers_in_the_terminal(string arguments, int code, string answer)
    {
        var start = new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Tansy"), arguments) { RedirectStandardOutput = true, RedirectStandardError = true };
        // Keeps SDL from reaching a display even on a machine that has one; the last row counts on
        // that.
        start.Environment["SDL_VIDEO_DRIVER"] = "none";
        start.Environment["TANSY_DATA"] = Directory.CreateTempSubdirectory("Tansy").FullName;
        using var program = Process.Start(start)!;
        // Read before waiting: a program that fills a pipe nobody empties doesn't exit.
        var said = program.StandardOutput.ReadToEnd() + program.StandardError.ReadToEnd();
        program.WaitForExit();
        Directory.Delete(start.Environment["TANSY_DATA"]!, recursive: true);
        Assert.Contains(answer, said);
        Assert.DoesNotContain("   at ", said);
        Assert.Equal(code, program.ExitCode);
    }
}
