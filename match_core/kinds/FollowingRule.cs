namespace MatchCore;

/// <summary>What also does something after each move.</summary>
public abstract class FollowingRule : KindRule
{
    /// <summary>The player's move has been played out and the board rests. True when this changes it. Asked before <see cref="KindRule.Open"/>, and never after an item.</summary>
    internal abstract bool AfterMove(Resolver play);
}
