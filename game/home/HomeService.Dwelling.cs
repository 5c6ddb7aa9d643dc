using System.Collections;

// What the player's character does at home by itself.
public sealed partial class HomeService
{
    /// <summary>Something has come to stand in the home: it shows what it can do, and then what had come just before it. The camera comes close, unless the player has furnished and looks at all of it. Their character goes there and likes it, and so do the fans outside.</summary>
    IEnumerator ShowOff(FurnitureInfo piece, FurnitureInfo? before = null)
    {
        const float soon = 0.6f, opening = 0.9f;   // seconds: the camera comes back, and the piece lands; and a panel may open by itself
        yield return Wait.Seconds(soon);
        if (!IsFree || !piece.Obj.Alive() || AgentService.Instance.MainAgent is not { } owner) yield break;
        if (HomeFan.Grant(piece, before))
        {
            owner.Rejoice(2);   // whoever has wished for it comes in and has it for themselves
            yield break;
        }

        if (!AgentService.Instance.IsQuiet)
        {
            Marvel(piece, piece.Obj.Transform.Position, Tried);
            yield return Wait.Seconds(opening);
        }
        if (AgentService.Instance.IsQuiet)   // something hides the room: then the player sees all of it again
        {
            View?.StepBack();
            before = null;
            while (AgentService.Instance.IsQuiet) yield return null;
        }
        if (!IsFree || !piece.Obj.Alive() || !owner.Alive()) yield break;
        yield return LookAt(piece, owner, "Run");   // the player waits for that
        if (IsFree && before is { Obj: var thing } && thing.Alive() && thing.Get<Furniture>() is { } other)
        {
            ComeNear(other, thing.Transform.Position, Shown);
            other.Stir();
        }

        while (IsNear) yield return null;   // those outside are in the picture again
        if (!IsFree || !piece.Obj.Alive()) yield break;
        HomeFan.Admire(piece);
        yield return Wait.Seconds(Read);
    }

    /// <summary>Merging has made something that stands here: the player sees it there.</summary>
    /// <param name="item">What the player asks for; 0 for the last that has been made while the home was on the screen.</param>
    public void ShowMade(int item)
    {
        if (!IsFree || HomeScene.Instance is not { } home) return;
        if ((item == 0 ? home.Made : home.GetFurnitureInfos().Values.LastOrDefault(piece => piece.itemId == item)) is not { } piece) return;
        home.Made = null;
        View?.EndAdmiring();
        StartShow(piece, home);
    }

    /// <summary>One new thing is shown at a time, the latest.</summary>
    void StartShow(FurnitureInfo piece, HomeScene home, FurnitureInfo? before = null)
    {
        joy?.Stop();
        KeepWordsAway();
        show?.Stop();   // the character may have turned to something else meanwhile, and would come back to it
        show = joy = home.StartRoutine(ShowOff(piece, before));
    }

    /// <summary>Whoever is left alone at home goes to this and that and likes it, what has come last before all else.</summary>
    IEnumerator Dwell()
    {
        const float patience = 10;   // seconds
        const int company = 3;       // each third time somebody comes in, too
        for (var turn = 0; ;)
        {
            var before = joy;
            yield return Wait.Seconds(patience);
            if (!IsFree || joy != before || HomeScene.Instance is not { } home || AgentService.Instance.MainAgent is not { } owner || IsWalking(owner) || IsNear && IsRiding(owner)) continue;
            var pieces = home.GetFurnitureInfos().Values.Where(static piece => piece.Obj.Get<Furniture>() is { Answers: true }).OrderByDescending(static piece => piece.itemIndex).ToList();
            if (pieces.Count == 0) continue;
            joy = home.StartRoutine(LookAt(pieces[turn % pieces.Count], owner));
            if (turn++ % company == 1) HomeFan.DropIn(pieces[Random.Shared.Next(pieces.Count)]);
        }
    }

    static IEnumerator LookAt(FurnitureInfo piece, Agent owner, string gait = "Walk")
    {
        if (HomeScene.Instance?.PlaceBeside(piece, owner) is not { } place) yield break;
        owner.MoveInClickFloor(place, gait);
        yield return Enjoy(owner, place, piece);
    }
}
