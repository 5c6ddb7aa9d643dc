using Engine.Motion;
using Engine.Ui;
using static GameEventDefine;

// Words for what makes hearts beat: few moves are left, and the level is won.
public sealed partial class BattleUIController
{
    const int FewMoves = 5;

    int movesLeft;
    bool isWon;

    /// <summary>Comes over the board when the level is won, and tells how many moves are to spare.</summary>
    [Authored] public ClipPlayer? WonAnim;
    [Authored] public Text? WonMoves;

    /// <summary>Moves that are bought are no warning, nor are those of a won level, which turn into blasts.</summary>
    void OnSteps(GameEventArgs? argument)
    {
        if (argument is not StepChangedArg { Step: var moves }) return;
        var isFewer = moves < movesLeft;
        movesLeft = moves;
        if (isFewer && !isWon && moves is FewMoves or 1) Praise(Moves("Level_MovesLeft", moves));
    }

    void CelebrateWin()
    {
        isWon = true;
        var isCounted = Boards.Current?.GetMap().MapInfo is { } map && !StepCounter.HasNoEnd(map) && !GameLevelExport.IsGoldLevel(map.Id);
        WonMoves?.Content = isCounted ? Moves("Level_MovesToSpare", movesLeft) : "";
        Restart(WonAnim);
    }

    /// <summary>The text for so many moves: none and a single one have words of their own.</summary>
    static string Moves(string key, int count) => Texts.Of(count < 2 ? $"{key}_{count}" : key).Replace("{count}", count.ToString());
}
