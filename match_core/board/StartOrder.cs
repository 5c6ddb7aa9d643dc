namespace MatchCore;

/// <summary>What a start command says about the play that begins.</summary>
public sealed record StartOrder(int MapId, uint Seed)
{
    public string BattleId { get; init; } = "";

    /// <summary>The level is played with its second scheme of pieces and colours.</summary>
    public bool UseB { get; init; }

    /// <summary>1 novice, 2 usual, 0 not judged yet and so usual, any other expert: which pool of colours the level takes.</summary>
    public int PlayerTag { get; init; } = 2;

    /// <summary>Chance in a thousand that a new piece is a line bomb.</summary>
    public int BombChance { get; init; }

    public IReadOnlyList<int> Tools { get; init; } = [];
    public IReadOnlyList<int> Buffs { get; init; } = [];
}
