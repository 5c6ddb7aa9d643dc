using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>A broken piece of a picture.</summary>
sealed class PuzzleDebrisLooks : KindLooks
{
    public override string ShowSkin(string skin)
    {
        if (skin.Length != 6 || !skin.StartsWith("Skin_") || skin[5] is < '1' or > '5') return skin;
        Play(Idle1 + skin[5] - '1');
        return skin[5..];
    }
}

/// <summary>A cell of a picture: empty, or with its piece.</summary>
sealed class PuzzleLooks : KindLooks
{
    [RowOf(typeof(AudioEventBase))] const int WholeAudio = 40293;
    const int CrashOrder = 83;
    const float BurstWait = 0.3f;

    float bursts;   // seconds until the whole picture does

    /// <summary>The picture that the cell belongs to.</summary>
    public int Puzzle_id { get; private set; }

    public override void Begin()
    {
        (Puzzle_id, bursts) = (0, 0);
        view.SetSkin((view.EntityID - QmConfig.Instance.ItemIdConfig.Puzzle_Start + 1).ToString());
        Play(Idle5);
    }

    public override void Place(QmMapInfo map, coremsg.MsgInit level) => Puzzle_id = Math.Max(Number(Details(map, map.Coverings), 0), 0);

    /// <summary>Its piece has come.</summary>
    public void Fill() => Play(Idle4);

    public override float? Crash()
    {
        view.SetSortingOrder(CrashOrder);
        bursts = BurstWait;
        return QmConfig.Instance.CrashConfig.PuzzleAllCrashTick * Time.FixedStep + BurstWait;
    }

    public override void Update()
    {
        if (!RunsOut(ref bursts)) return;
        Play(Blast);
        AudioManager.Instance.PlayAudio(WholeAudio);
    }
}
