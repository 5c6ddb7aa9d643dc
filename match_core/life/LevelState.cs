namespace MatchCore;

/// <summary>The states that the core reports to the game. While it is counting, the board rests after the bonus and the last coins are on their way.</summary>
public enum LevelState { None = 0, Start = 1, Waiting = 2, Playing = 3, Tool = 4, Failed = 5, Shuffling = 6, Won = 7, BonusSpecials = 8, Counting = 9, Over = 10 }
