using System.Collections;
using coremsg;
using QmNativeCore;
using QmNativeImport;
using VX.Game;

/// <summary>A board that plays by itself: in its own scene, with a simulation of its own, without the rest of the game.</summary>
public sealed class MapIndividualController : BoardController
{
    Context? _context;
    Routine? start;   // until the player can play

    /// <summary>The one of this world, or null.</summary>
    public static MapIndividualController? Instance => Sole<MapIndividualController>.Instance;

    /// <summary>The level that is played: at first the one chosen on the road of levels, or by the program's argument "--level 7".</summary>
    [Authored] public int MapId { get; set; } = 1;

    /// <summary>Makes the same level fall the same way again; 0 for another way each time.</summary>
    [Authored] public uint RandomSeed { get; set; }

    /// <summary>A record of a match to show instead of a level.</summary>
    [Authored] public string RecordFile { get; set; } = "";

    /// <summary>Boosters that the level begins with.</summary>
    [Authored] public List<int> Items { get; set; } = [];

    /// <summary>Plays the map's second choice of pieces and colours.</summary>
    [Authored] public bool BScheme { get; set; }

    /// <summary>How many of 1000 new pieces are line bombs.</summary>
    [Authored] public int BombProbability { get; set; }

    public override Context Context => _context!;
    internal override int Rank => 2;

    /// <summary>Begins a level, in the place of the one that is played. While one is beginning, this does nothing.</summary>
    public void Play(int mapId)
    {
        if (start is { IsDone: false }) return;
        Finish();
        MapId = mapId;
        LevelSurroundings.Current.Level = mapId;
        start = StartRoutine(Begin());
    }

    protected override void OnCreate()
    {
        BootAlone();
        GameQualityLevel.Instance.SetTargetFrameRate(60);
        _context = new Context();
        base.OnCreate();
        Sole<MapIndividualController>.Instance = this;
    }

    /// <summary>A scene that is opened by itself has not been through the start of the game.</summary>
    static void BootAlone()
    {
        if (ResourceService.Instance.GetResourceLoader(ResourceType.DataTable) is not null) return;
        ResourceService.Instance.Initialize();
        SoundEngineAudioService.Instance.Init();
        NativeCoreImport.Init();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        MapId = Argument("--level") ?? (LevelSurroundings.Current.Level is not 0 and var chosen ? chosen : MapId);
        start = StartRoutine(Begin());
    }

    protected override void OnDisable()
    {
        Finish();
        ResourceManager.Instance.ClearPool();
        base.OnDisable();
    }

    protected override void OnDestroy() => _context?.Dispose();

    IEnumerator Begin()
    {
        if (!ResourceManager.Instance.IsPrecached) yield return ResourceManager.Instance.StartPrecache();
        ResourceManager.Instance.Loading(MapId);
        Context.Start(multithread: false);
        if (RecordFile != "") ReplayService.Instance.PlayRecord(RecordFile, true, Context);
        else QmRequest.StartGame(Context, MapId, RandomSeed != 0 ? RandomSeed : (uint)Random.Shared.Next(1, 10000), Items, "", [], BScheme, BombProbability);
        while (Context.State < (uint)QmEnumLevelStateType.EN_ELST_GAME) yield return null;
    }

    void Finish()
    {
        if (Context.State == 0) return;
        Context.Stop();
        if (RecordFile == "") NativeCoreImport.SaveRecord(Context);
        DestroyLevel();
    }

    static int? Argument(string name)
    {
        var arguments = Environment.GetCommandLineArgs();
        return Array.IndexOf(arguments, name) is >= 0 and var at && int.TryParse(arguments.ElementAtOrDefault(at + 1), out var value) ? value : null;
    }
}
