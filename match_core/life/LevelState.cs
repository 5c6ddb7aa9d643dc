namespace MatchCore;

/// <summary>The states that the core reports to the game.</summary>
public enum LevelState { None = 0, Start = 1, Waiting = 2, Playing = 3, Tool = 4, Failed = 5, Shuffling = 6, Won = 7, BonusSpecials = 8, BonusSteps = 9, Over = 10 }
