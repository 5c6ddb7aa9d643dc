using QmCore.Data;
using tbl;
using static QmCore.Data.QmAnimationStateDefine;

/// <summary>How a kind of board object shows its points and its end. For most kinds that is all; some have looks of their own as well.</summary>
/// <param name="Is">Which objects are of this kind. Only the piece id may decide.</param>
sealed record ShownKind(Func<QMEntityController, bool> Is)
{
    /// <summary>What skins 1, 2, ... play, where points are shown by animations.</summary>
    public State[] Skins { get; init; } = [];

    /// <summary>What all other skins play; null where the skeleton changes its skin.</summary>
    public State? OtherSkin { get; init; }

    /// <summary>What a hit plays that hurts nothing, by points from 1.</summary>
    public State[] FailedHits { get; init; } = [];

    public Ending? Ending { get; init; }

    /// <summary>The sorting order of those that a level begins with; 0 leaves the usual one.</summary>
    public int Order { get; init; }

    public Func<KindLooks>? Looks { get; init; }

    readonly Queue<KindLooks> free = [];

    public KindLooks? TakeLooks() => free.TryDequeue(out var looks) ? looks : Looks?.Invoke();

    public void TakeBack(KindLooks looks) => free.Enqueue(looks);
}

/// <summary>What an object shows when it has lost a point: a row of <see cref="PieceLoss"/>, or what its looks decide.</summary>
readonly record struct Loss(State Animation, int Audio = 0, int Effect = 0, int Order = 1000, float X = 0, float Y = 0);

/// <summary>How an object ends that doesn't simply burst.</summary>
/// <param name="TakesItsTime">It stays until the animation is over, whatever time the core gives.</param>
readonly record struct Ending(
    State Shows, bool TakesItsTime = false, [property: RowOf(typeof(AudioEventBase))] int Audio = 0, [property: RowOf(typeof(QmEffectInfo))] int Effect = 0);
