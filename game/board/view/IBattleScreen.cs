using System.Numerics;
using Engine.Motion;

/// <summary>What a board uses of the screen around it: its targets, and places that pieces fly to and from. Any place may be missing.</summary>
public interface IBattleScreen
{
    IReadOnlyList<IBattleTarget> Targets { get; }

    /// <summary>The same with what still flies to them.</summary>
    IReadOnlyList<IBattleTarget> CountedTargets => Targets;

    /// <summary>Where targets are sorted above the board.</summary>
    Transform? CenterDummy { get; }
    Transform? StepDummy { get; }
    Transform? RainbowTrans { get; }
    Transform? ReloadCenter { get; }

    /// <summary>Where the coins of a won level are counted, and whether they may fly there yet.</summary>
    Transform? CoinDummy => null;
    bool TakesCoins => true;

    /// <summary>The tools that are shown at work on a cell.</summary>
    Skeleton? Shovel { get; }
    Skeleton? GoldTouch { get; }

    /// <summary>Gifts for so many levels won in a row are about to fly out of the middle of the board.</summary>
    void PlayWinStreak(int levels) { }

    /// <summary>Two rainbows were joined at this place of the world.</summary>
    void PlayDoubleRainbowAnimNew(Vector3 place) { }

    /// <summary>An item clears the row and the column of this place.</summary>
    /// <param name="isNewbie">A lesson lets the player do it.</param>
    void PlayCross(Vector3 place, bool isNewbie) { }

    /// <summary>So much has just been won at this place of the world.</summary>
    void ShowScore(Vector3 place, int number) { }

    /// <summary>No move is left: the board is about to be shuffled.</summary>
    void ShowReloadTip() { }
}

/// <summary>One target of a level and how far it is.</summary>
public interface IBattleTarget
{
    int collectID { get; }
    int count { get; }
    int maxCount { get; }

    /// <summary>Where its pieces land.</summary>
    Transform? CollectDummy => null;
}
