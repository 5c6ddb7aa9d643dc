using QmCore.Data;
using tbl;

/// <summary>What a guest does at somebody's home to find what is worth a touch: no two hosts have the same, and each has several.</summary>
/// <param name="Words">The text that tells the guest what to do. Others begin with its key: "_Done" for what comes of it, "_Plan" for what the host promises and invites to, "_Touched" for what they say to each mark in turn, where it isn't about the things, "_Slips_2" for what they say when one gets away that takes two more taps, "_Again" for what they say to one whose turn hasn't come, or where nothing was, before all is played once more, "_Early" for the same where the guest has erred already, and "_Tasted" for what the guest says to a soup.</param>
/// <param name="Marks">What takes turns above the things; like all of these, a template in effects/.</param>
/// <param name="Burst">What flies up from a thing that was touched, and from all at the end.</param>
/// <param name="Sound">The event that is heard when a mark appears.</param>
public sealed record Pastime(string Words, string[] Marks, string Burst, string Sound)
{
    /// <summary>There is one mark at a time, which runs from thing to thing until it is caught. The last one slips out of the guest's hands first.</summary>
    public bool IsRunning { get; init; }

    /// <summary>What runs flies like this, in one bow, and sits half behind things. There it sings, so that the guest finds it again.</summary>
    public string? Flight { get; init; }

    /// <summary>What runs isn't seen on its way: it is gone here, and looks out from behind a thing over there.</summary>
    public bool IsPeeping { get; init; }

    /// <summary>What runs floats up from a thing, and bursts there unless it was caught.</summary>
    public bool IsRising { get; init; }

    /// <summary>Marks sit half behind things. They go when the guest walks or touches something else, and come back when nobody stirs.</summary>
    public bool IsShy { get; init; }

    /// <summary>Marks come slowly, one after the other, and want to be touched in the same order.</summary>
    public bool IsInTurn { get; init; }

    /// <summary>Each mark is seen for a moment, one after the other, and the guest remembers where that was.</summary>
    public bool IsBrief { get; init; }

    /// <summary>That order changes from the left to the right and back, until it ends in the middle.</summary>
    public bool HasSides { get; init; }

    /// <summary>Nothing is seen of the marks: the host says how near the guest is to one.</summary>
    public bool IsHidden { get; init; }

    /// <summary>What was touched flies into this template, which stands in the place of the piece that the host is fondest of. At the end it is served, and what the guest has won comes from there, too.</summary>
    public string? Pot { get; init; }

    /// <summary>What was touched flies into this piece, or what merging has made of it, and stays there for all to see.</summary>
    public int Tub { get; init; }

    /// <summary>What the guest does. Two of a kind feel like the same game, whatever the marks are.</summary>
    public string Kind => IsHidden ? "Seek" : IsPeeping ? "Peep" : IsRising ? "Burst" : IsRunning ? "Catch" : IsInTurn ? "Repeat" : IsBrief ? "Remember" : IsShy ? "Wait" : "Tap";

    public bool IsGathered => Pot is not null || Tub != 0;

    /// <summary>With a number the event of a part of a tune, which the next thing plays in place of its own sound. At the end all of it is heard, and everybody dances.</summary>
    public string? Tune { get; init; }

    [RowOf(typeof(ItemBase))] const int DuckBath = 9141;

    static readonly Pastime Stars = new("Home_Sights_Stars", ["home/Glint"], "home/Stars", "Pop");

    /// <summary>Who comes again finds another one, until they begin anew.</summary>
    static readonly Dictionary<string, Pastime[]> OfHosts = new()
    {
        ["Rowan"] =
        [
            new("Home_Sights_Owls", ["home/GlintOwl"], "home/Leaves", "Pop") { IsHidden = true },
            new("Home_Sights_Choir", ["home/GlintBird"], "home/Birds", "Pop") { Tune = "Choir", IsInTurn = true },
            new("Home_Sights_Bird", ["home/GlintSinger"], "home/Birds", "Bird") { IsRunning = true, Flight = "home/BirdFlight" },
            new("Home_Sights_Nests", ["home/GlintBird"], "home/Birds", "Bird") { IsBrief = true },
            new("Home_Sights_Forest", ["home/GlintSquirrel", "home/GlintOwl", "home/GlintFrog"], "home/Leaves", "Pop") { IsRunning = true, IsPeeping = true },
        ],
        ["Iris"] =
        [
            new("Home_Sights_Tune", ["home/GlintNote"], "home/Notes", "Pop") { Tune = "Song", IsInTurn = true },
            new("Home_Sights_Lost", ["home/GlintNote"], "home/Notes", "Pop") { IsHidden = true, Tune = "Waltz" },
            new("Home_Sights_March", ["home/GlintNote"], "home/Stars", "Pop") { Tune = "March", IsInTurn = true, HasSides = true },
            new("Home_Sights_Lullaby", ["home/GlintSnore"], "home/Notes", "Pop") { Tune = "Cradle", IsBrief = true },
            new("Home_Sights_Chase", ["home/GlintNote"], "home/Notes", "Whoosh") { Tune = "Waltz", IsRunning = true },
        ],
        ["Olive"] =
        [
            new("Home_Sights_Carrots", ["home/GlintCarrotRunner"], "home/Steam", "Whoosh") { Pot = "props/Soup_Carrot", IsRunning = true, IsRising = true },
            new("Home_Sights_Soup", ["home/GlintPumpkin", "home/GlintCarrot", "home/GlintMint"], "home/Steam", "Pop") { Pot = "props/Soup", IsBrief = true },
            new("Home_Sights_Pumpkins", ["home/GlintPumpkin"], "home/Steam", "Pop") { IsHidden = true, Pot = "props/Soup" },
            new("Home_Sights_Ducks", ["home/GlintDuck"], "home/Drops", "Duck") { Tub = DuckBath, IsRunning = true },
            new("Home_Sights_Honey", ["home/GlintHoney"], "home/Steam", "Pop") { Pot = "props/Soup_Honey", IsInTurn = true },
        ],
        ["Hazel"] =
        [
            new("Home_Sights_Quiet", ["home/GlintButterfly"], "home/Butterflies", "Chime") { IsShy = true },
            new("Home_Sights_Bubbles", ["home/GlintBubble"], "home/Bubbles", "Bubbles") { IsRunning = true, IsRising = true },
            new("Home_Sights_Guests", ["home/GlintMouse", "home/GlintHedgehog", "home/GlintMole"], "home/Hearts", "Pop") { IsRunning = true, IsPeeping = true },
            new("Home_Sights_Mice", ["home/GlintMouse"], "home/Hearts", "Pop") { IsHidden = true },
            new("Home_Sights_Hum", ["home/GlintButterfly", "home/GlintNote"], "home/Butterflies", "Chime") { Tune = "Cradle", IsInTurn = true },
        ],
    };

    /// <summary>Whom only the server knows has stars.</summary>
    /// <param name="plan">A number from 0 on; the last one is followed by the first.</param>
    public static Pastime Of(string host, int plan) => OfHosts.TryGetValue(host, out var all) ? all[plan % all.Length] : Stars;

    /// <summary>The plans that a host has besides this one, the next one first.</summary>
    public static IEnumerable<int> After(string host, int plan) => Enumerable.Range(plan + 1, OfHosts.TryGetValue(host, out var all) ? all.Length - 1 : 1);
}
