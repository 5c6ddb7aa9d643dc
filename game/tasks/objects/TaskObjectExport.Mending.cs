using Engine.Drawing;

// What single stars have mended in the garden, and what the home's fame has brought there: that counts as task 0, with its levels as stars.
public static partial class TaskObjectExport
{
    const string Mended = "Mended_";   // begins the names of the player's notes on that

    /// <summary>Shows it, for tasks that are done or under way, and for those to come.</summary>
    public static void ShowMended()
    {
        foreach (var place in Scenes.FindAll<MendedPlace>())
            place.Show(TaskService.Instance.taskInfos.tasks.GetValueOrDefault(place.Task) is { IsComplete: true } or { IsUnderWay: true } || place.Star <= CountMended(place.Task));
        BakedShadows.RenewAll();
    }

    /// <summary>The task begins: whatever its stars haven't mended yet would be in the way of its scene.</summary>
    static void FinishMending(int task)
    {
        foreach (var place in Scenes.FindAll<MendedPlace>())
            if (place.Task == task) place.Show(true);
    }

    /// <summary>How many stars have mended something for a task before the player's eyes.</summary>
    public static int CountMended(int task) => int.Parse(PlayerNotesExport.Get(Mended + task, "0"));

    /// <summary>The last level of fame, up to this one, that brings something to this garden which the player hasn't seen yet; 0 for none.</summary>
    public static int FindFamed(int level)
    {
        var known = CountMended(0);
        return Scenes.FindAll<MendedPlace>().Where(place => place.Task == 0 && place.Star > known && place.Star <= level).Select(static place => place.Star).DefaultIfEmpty().Max();
    }

    /// <summary>A star is about to mend something: nobody stands before it when the player comes, who mustn't see this.</summary>
    public static void MakeRoomToMend(int task, int star)
    {
        if (FindMended(task, star) is { } place) StandingRoom.Make([], place.Top);
    }

    /// <summary>The camera comes close to what a star mends, for so many seconds, unless the player moves it. The main character goes if it stands before that.</summary>
    public static void FaceMended(int task, int star, float seconds)
    {
        if (FindMended(task, star) is not { } place) return;
        StandingRoom.GiveWay(place.Top);
        if (WorldInputManager.Instance?.worldController is not { } view) return;
        view.Show(place.Seen, seconds);
    }

    /// <summary>A star mends something before the player's eyes, for good. What was to come before is there, too.</summary>
    public static void Mend(int task, int star)
    {
        foreach (var place in Scenes.FindAll<MendedPlace>())
            if (place.Task == task && place.Star <= star) place.Mend();
        PlayerNotesExport.Set(Mended + task, star.ToString());
    }

    static MendedPlace? FindMended(int task, int star) => Scenes.FindAll<MendedPlace>().Find(place => place.Task == task && place.Star == star);
}
