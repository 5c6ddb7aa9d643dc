namespace MatchCore;

/// <summary>What a start command says about the play that begins.</summary>
public sealed record StartOrder(int MapId, uint Seed)
{
    public string BattleId { get; init; } = "";

    /// <summary>The level is played with its second scheme of pieces and colours.</summary>
    public bool UseB { get; init; }

    /// <summary>1 novice, 2 usual, 0 not judged yet and so usual, any other expert: which pool of colours the level takes.</summary>
    public int PlayerTag { get; init; } = 2;

    /// <summary>Below 0 the level gets easier, above 0 harder.</summary>
    public int Change { get; init; }

    /// <summary>From time to time some new pieces match what lies where they land.</summary>
    public bool HelpsPlayer { get; init; }

    /// <summary>When the level's progress is below the second number, in per cent of what it should be, the colours come in the shares of danger; below the first in those of the last chance.</summary>
    public IReadOnlyList<int> DropSections { get; init; } = [];

    /// <summary>A weight for each colour.</summary>
    public IReadOnlyList<int> DangerDrops { get; init; } = [];

    /// <inheritdoc cref="DangerDrops"/>
    public IReadOnlyList<int> LastChanceDrops { get; init; } = [];

    /// <summary>Chance in a thousand that a new piece is a line bomb.</summary>
    public int BombChance { get; init; }

    public IReadOnlyList<int> Tools { get; init; } = [];
    public IReadOnlyList<int> Buffs { get; init; } = [];
}
