/*
 * Writes a Shaken beat for each piece and covering next to a cell that a fire passes, so it needs
 * a trace. Rings are walked outwards from distance 0, and the distance goes into the beat, from
 * which the show later works out when the shaking is seen.
 */
namespace MatchCore;

/// <summary>What stands beside a blast trembles. That changes nothing on the board: it is taken down for the eye alone.</summary>
public sealed partial class Resolver
{
    readonly bool[] trembles;

    void NoteTremors()
    {
        Array.Clear(trembles);
        foreach (ref readonly var fire in fires.AsSpan(0, fireCount))
        {
            if (fire.Blast is Blast.Colour or Blast.Everything) continue;
            for (var distance = 0; distance <= fire.Reach; distance++)
            {
                foreach (var cell in ring.AsSpan(0, FindRing(fire, distance, ring)))
                {
                    foreach (var side in Sides) Shake(layout.Next(cell, side), cell, fire.Beat, distance);
                }
            }
        }
    }

    void Shake(int cell, int blast, int beat, int distance)
    {
        // The first fire and distance to reach a cell claim it, so a piece between two blasts
        // shakes once.
        if (cell == Layout.Nowhere || trembles[cell] || !board.Pieces[cell].Exists) return;
        trembles[cell] = true;
        trace!.Add(BeatKind.Shaken, board.Pieces[cell].Id, cell, blast, beat, distance);
        if (board.Coverings[cell].Exists) trace.Add(BeatKind.Shaken, board.Coverings[cell].Id, cell, blast, beat, distance);
    }
}
