/// <summary>What a scene of the story is played for.</summary>
public enum kCinematic { None = 1, Task, FirstTaskOfGarden, IdolActivity, AiBehavior }

/// <summary>Plays the scenes of the story. One of them can be the main one: it takes all characters, and whoever else wants to act waits for its end.</summary>
public sealed partial class GameCinematicService : Singleton<GameCinematicService>
{
    public const int INVALID_ID = -1;

    readonly OrderedDictionary<int, FSequence> mPlayingMap = [];
    readonly List<FSequence> mFollowingMainMap = [];
    MainCinematicInfo? mMainCinematic;
    Action? mMainCinematicFinishCallback;
    Transform mSequenceRoot = null!;
    int baseId;   // never used twice, so that nobody stops another's scene

    /// <summary>A scene has come to its end, the main one or another. The tasks see whether one of them is done.</summary>
    public event Action<kCinematic>? SceneFinished;

    sealed record MainCinematicInfo(kCinematic type, int cinematicTableId, FSequence sequence);

    public int MainCinematicId => mMainCinematic?.sequence.ID ?? INVALID_ID;
    public int MainCinematicTableId => mMainCinematic?.cinematicTableId ?? INVALID_ID;
    public bool IsPlayingMainSequence() => mMainCinematic is not null;

    protected override void OnInit()
    {
        mSequenceRoot = new SceneObject("__Sequences__", Transform).Transform;
        GameEventManager.Instance.RegisterEvent(GameEventDefine.ON_LOGOUT, OnLeave);
        GameEventManager.Instance.RegisterEvent(GameEventDefine.LEAVE_GARDEN, OnLeave);
        AgentService.Instance.SequenceLoader = Load;
    }

    protected override void OnRelease()
    {
        GameEventManager.Instance.UnregisterEvent(GameEventDefine.ON_LOGOUT, OnLeave);
        GameEventManager.Instance.UnregisterEvent(GameEventDefine.LEAVE_GARDEN, OnLeave);
    }

    public FSequence? Find(int id) => mPlayingMap.GetValueOrDefault(id).OrNone();

    public bool IsStopped(int id) => Find(id) is null;

    /// <summary>Starts a scene; tells its number, or -1 when it can't be played now.</summary>
    /// <param name="cinematicTableId">What scripts know it by.</param>
    /// <param name="followingMain">It moves with the main scene.</param>
    public int Play(int cinematicTableId, string sequencePath, bool mainCinematic, kCinematic cinematicPurpose, bool followingMain = false)
    {
        WorldInputManager.Instance?.RecordWorldCameraPosition();
        if (mainCinematic && mMainCinematic is { } running)
        {
            VXDebug.LogErrorFormat("当前的剧情未结束就尝试播放Sequence[{0}]，上个剧情[{1}]", sequencePath, running.sequence.Path);
            return INVALID_ID;
        }
        if (mainCinematic) StopOthers();
        if (mPlayingMap.Values.Any(playing => playing.Path == sequencePath) || Load(sequencePath) is not { } sequence) return INVALID_ID;

        sequence.ID = ++baseId;
        sequence.OnFinishedCallback += OnSequenceFinished;
        sequence.OnPausedCallback += OnSequencePaused;
        mPlayingMap[sequence.ID] = sequence;
        if (mainCinematic) BeginMain(new MainCinematicInfo(cinematicPurpose, cinematicTableId, sequence));
        else if (followingMain && mMainCinematic is { } main)
        {
            sequence.IsFollowing = true;
            main.sequence.OnCurrentTimeCallback += sequence.UpdateFollowing;
            mFollowingMainMap.Add(sequence);
        }
        sequence.Play();
        return sequence.ID;
    }

    FSequence? Load(string sequencePath)
    {
        if (ResourceService.Instance.GetResourceLoader(ResourceType.Cinematic)?.Load<SceneObject>(sequencePath) is not { } template)
        {
            VXDebug.LogErrorFormat("不存在Sequence:{0},请确认！", sequencePath);
            return null;
        }
        var made = template.Copy(mSequenceRoot);
        if (made.Get<FSequence>() is { } sequence)
        {
            (sequence.Path, sequence.PlayOnStart) = (sequencePath, false);
            return sequence;
        }
        made.DestroyNow();
        VXDebug.LogErrorFormat("Sequence:{0}中不存在FSequence组件，请确认！", sequencePath);
        return null;
    }

    /// <summary>Loads a scene and all that its events need, so that it begins at once later.</summary>
    public bool PreloadAsset(string sequencePath)
    {
        if (Load(sequencePath) is not { } sequence) return false;
        sequence.Preload();
        sequence.Object.DestroyNow();
        return true;
    }

    void BeginMain(MainCinematicInfo main)
    {
        mMainCinematic = main;
        AgentService.Instance.IsStoryPlaying = true;
        Skins.Occasion = AnimEffectData.SelectSkinOccurance.Cinematic;
        WorldInputManager.Instance?.worldController?.WidenForStory();
        LuaService.Instance.FireEvent("OnMainCinematicStart", main.sequence.ID, main.cinematicTableId, (int)main.type);
        GameEventManager.Instance.RaiseEvent("OnMainCinematicStart");
        AgentService.Instance.TakePossessionAllAgents();
    }

    /// <summary>The main scene is over: the world belongs to its people again, also to those who were hidden.</summary>
    void EndMain(string happened, Action<MainCinematicInfo> tellScripts)
    {
        if (mMainCinematic is not { } main) return;
        mMainCinematic = null;
        var restored = WorldSurroundings.Current.Restored;
        AgentService.Instance.IsStoryPlaying = GameCinematicExport.prevent_Recover = false;
        Skins.Occasion = AnimEffectData.SelectSkinOccurance.Garden;
        tellScripts(main);
        AgentService.Instance.ExorciseAllAgents();
        GameEventManager.Instance.RaiseEvent(happened);
        var cast = main.sequence.Alive() ? main.sequence.Cast : [];
        Stop(main.sequence);
        StandingRoom.Make(cast, restored);
    }

    void OnSequenceFinished(FSequence sequence)
    {
        var isMain = sequence.ID == MainCinematicId;
        var purpose = isMain ? mMainCinematic!.type : kCinematic.None;
        if (isMain) EndMain("OnMainCinematicFinish", static main => LuaService.Instance.FireEvent("OnMainCinematicFinish", main.sequence.ID, main.cinematicTableId, (int)main.type));
        else Stop(sequence);
        if (isMain && mMainCinematicFinishCallback is { } callback)
        {
            mMainCinematicFinishCallback = null;
            callback();
        }
        SceneFinished?.Invoke(purpose);
    }

    /// <summary>Does something once when the main scene has ended.</summary>
    public void RegisterMainCinematicFinishCallback(Action callback) => mMainCinematicFinishCallback = callback;

    /// <summary>Ends a scene before its time.</summary>
    /// <param name="taskId">What scripts want to hear with it.</param>
    public void StopSequence(int id, int taskId)
    {
        if (Find(id) is not { } sequence) return;
        if (id == MainCinematicId) EndMain("OnMainCinematicStop", main => LuaService.Instance.FireEvent("OnMainCinematicStop", main.sequence.ID, main.cinematicTableId, taskId, (int)main.type));
        else Stop(sequence);
    }

    public void StopAllSequence()
    {
        StopSequence(MainCinematicId, 0);
        StopOthers();
    }

    void StopOthers()
    {
        foreach (var sequence in mPlayingMap.Values.ToArray()) Stop(sequence);
    }

    void Stop(FSequence sequence)
    {
        mPlayingMap.Remove(sequence.ID);
        mFollowingMainMap.Remove(sequence);
        if (!sequence.Alive()) return;
        sequence.Stop();
        sequence.Object.Destroy();   // it may be in the middle of a step
    }

    /// <summary>What a scene has changed is undone while the world around it stands, and before the next player comes.</summary>
    void OnLeave(GameEventArgs? args)
    {
        StopAllSequence();
        mMainCinematicFinishCallback = null;
    }
}
