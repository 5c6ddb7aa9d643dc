/// <summary>The boards of this world. Whoever has a view or a presenter at hand uses its own <c>Controller</c> instead.</summary>
public static class Boards
{
    internal static List<BoardController> All => PerWorld<List<BoardController>>.Current;

    /// <summary>The screen around the board; null where there is none. The screen sets itself.</summary>
    public static IBattleScreen? Screen
    {
        get => PerWorld<Surroundings>.Current.Screen;
        set => PerWorld<Surroundings>.Current.Screen = value;
    }

    /// <summary>The board that the player plays on, the level's before any other; null where there is none.</summary>
    public static IMapController? Current
    {
        get
        {
            BoardController? first = null;
            foreach (var board in All)
                if (board.Rank < (first?.Rank ?? int.MaxValue)) first = board;
            return first;
        }
    }

    sealed class Surroundings
    {
        public IBattleScreen? Screen;
    }
}
