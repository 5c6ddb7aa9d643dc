using System.Numerics;
using Engine.Motion;
using Pb;

/// <summary>The moment in which two copies of a piece of furniture become a finer one: they fly into each other, and it stands out large before it settles.</summary>
static class Union
{
    const float Parting = 0.17f, Meeting = 0.12f, Growing = 0.32f, Admired = 0.4f, Settling = 0.2f;   // seconds
    const float Aside = 105, Large = 2.1f;   // units of the interface, and times

    /// <summary>Seconds until what has been made lies in its cell.</summary>
    public const float Length = Parting + Meeting + Growing + Admired + Settling;

    /// <param name="cell">Has what has been made.</param>
    /// <param name="part">One of the two copies. One lay in the cell.</param>
    /// <param name="from">Where the other comes from.</param>
    /// <param name="wait">Seconds that the finest still stays before it leaves for the home.</param>
    /// <returns>What stands for the cell's own picture until it has settled; none for the finest, which never lies there.</returns>
    public static GridDragItem? Show(GridItem cell, GameCombine part, Vector3 from, float wait)
    {
        var place = cell.Transform.Position;
        var side = from.X < place.X ? -Aside : Aside;
        Throw(part, from, cell.Transform.ToWorld(new Vector3(side, 0, 0)), place);
        Throw(part, place, cell.Transform.ToWorld(new Vector3(-side, 0, 0)), place);
        if (Fly(cell.Content, place) is not { } made) return null;

        var (isFinest, id) = (MergeExport.GetFiner(cell.ItemId) == 0, cell.ItemId);
        cell.item?.HideItem();
        made.rays!.ActiveSelf = true;
        made.Transform.LocalScale = default;
        Tween.Sequence().Of(made.Transform).Wait(Parting + Meeting)
            .Then(() =>
            {
                MergeItemService.Instance.Raise(made.Transform);
                SoundEngineAudioService.Instance.Play("Furniture_Merge");
                cell.Shine(id);
            })
            .Then(Tween.Scale(made.Transform, Large, Growing).With(Ease.OutBack)).Wait(Admired)
            .Then(Tween.Scale(made.Transform, 1, Settling).With(Ease.InOutQuad)).Then(() => made.rays!.ActiveSelf = false).Wait(isFinest ? wait : 0)
            .WhenDone(() =>
            {
                if (isFinest) made.GoHome(id);
                else cell.Settle();
            });
        return isFinest ? null : made;
    }

    /// <summary>A copy swings out to its side, and then into the other one.</summary>
    static void Throw(GameCombine part, Vector3 from, Vector3 aside, Vector3 place)
    {
        if (Fly(part, from) is not { } copy) return;
        Tween.Sequence().Of(copy.Transform)
            .Then(Tween.Move(copy.Transform, aside, Parting).With(Ease.OutCubic))
            .Then(Tween.Move(copy.Transform, place, Meeting).With(Ease.InQuad))
            .WhenDone(copy.Object.DestroyNow);
    }

    static GridDragItem? Fly(GameCombine copy, Vector3 from)
    {
        var flying = GridDragItem.Make(MergeItemService.Instance.Board!.AllGridRoot!.Transform);
        flying?.Show(copy);
        flying?.Transform.Position = from;
        return flying;
    }
}
