using QmCore.Data;
using tbl;
using VX.Core.QmCore.Common;
using VX.Core.QmCore.Data;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>A broken piece of a picture. It lies in clay until it flies there.</summary>
sealed class PuzzleDebrisLooks : KindLooks
{
    const string InClay = "debris";

    public override string ShowSkin(string skin)
    {
        if (skin.Length != 6 || !skin.StartsWith("Skin_") || skin[5] is < '1' or > '5') return skin;
        Play(Idle1 + skin[5] - '1');
        return InClay;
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
        Play(Idle5);
    }

    public override void Place(QmMapInfo map, coremsg.MsgInit level) => Puzzle_id = Math.Max(Arguments(map, map.Coverings).FirstOrDefault(), 0);

    /// <summary>Each cell shows its part: of three columns and rows, those at the borders, and the middle for all between.</summary>
    public override void Join(QmMapInfo map)
    {
        view.SetSkin($"{view.EntityID - QmConfig.Instance.ItemIdConfig.Puzzle_Start + 1}_{Part(QmVector2.Left, QmVector2.Right)}{Part(QmVector2.Up, QmVector2.Down)}");
        Play(Idle5);
    }

    int Part(QmVector2 before, QmVector2 after) => !IsSame(before) ? 0 : IsSame(after) ? 1 : 2;

    bool IsSame(QmVector2 way) => Map.GetCovering(view.Pos + way)?.Looks is PuzzleLooks other && other.Puzzle_id == Puzzle_id;

    /// <summary>Its piece has come.</summary>
    public void Fill() => Play(Idle4);

    public override float? Crash()
    {
        view.SetSortingOrder(CrashOrder);
        Frames?.PlayCrashAni(Puzzle_id);
        bursts = BurstWait;
        return QmConfig.Instance.CrashConfig.PuzzleAllCrashTick * Time.FixedStep + BurstWait;
    }

    public override void Update()
    {
        if (!RunsOut(ref bursts)) return;
        Play(Blast);
        AudioManager.Instance.PlayAudio(WholeAudio);
        Frames?.CrashEffect(Puzzle_id, Board);
    }

    GridPuzzleRoleGraphic? Frames => Board.GetPuzzleRoot?.Get<GridPuzzleRoleGraphic>();
}
