/*
 * Puts the crash messages of the core on the board by changing the state of the pieces they name.
 * Crash plays the sounds, shuffles the starting times and then hands piece after piece to
 * OnStartCrashOne: the crashed ones, then neighbours, then related ones. OnStartCrashOne stores
 * the crash data in the piece before it changes the state, and decides between bursting and flying
 * off. The static dieAudios and animArgs are refilled for each crash, so two crashes must not run
 * at the same time.
 */
using coremsg;
using QmCore.Data;
using QmNativeCore;
using tbl;
using VX.Core.QmCore.Common;
using VX.Game.Effect;
using static coremsg.QmEnumCrashSource;
using static coremsg.QmEnumCrashType;
using static EEntityState;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>Pieces burst, and what stands beside or below them goes with them. Those that a target waits for fly to it instead.</summary>
public static class CoreMsgStartCrashHandler
{
    [RowOf(typeof(AudioEventBase))] const int NORMAL_PIECE_AUDIO_ID = 20004, ELEMENT_MATCH_AUDIO_ID = 20007;
    [RowOf(typeof(AudioEventBase))] const int LineBombAudio = 40114, AreaBombAudio = 40117;
    const int BlastOrder = 81;
    [RowOf(typeof(QmEffectInfo))] const int BlastEffect = 1067;
    const float FlightInterval = 0.1f;

    static readonly List<int> dieAudios = [];
    /// <summary>
    /// Grows when a crash needs more and never shrinks; only the entries up to the count of the
    /// current crash are valid.
    /// </summary>
    static float[] animArgs = new float[100];

    public static void Crash(MsgCrash data, IMapController controller)
    {
        PlayAudio(data, controller);
        var (type, center, time) = (data.crash_type, QmVector2.Convert(data.center!), (int)data.time);
        ShuffleStarts(data.ids.Count);
        for (var i = 0; i < data.ids.Count; i++)
        {
            var id = (int)data.ids[i];
            // The range goes by the numeric order of the enum, so a kind placed between the two
            // bounds would be delayed too. The fourth piece, with i = 3, gets 0.3.
            if (type is >= EN_CT_FOUR_V and <= EN_CT_WINDOW) controller.GetEntity(id)?.colltect_fly_delay = i * FlightInterval;
            OnStartCrashOne(id, type, center, time, controller, animArgs[i], data.crash_source);
        }
        // Neighbours and related pieces get the start 0, and count as EN_CS_AUTO whatever the
        // source of the message is.
        foreach (var id in data.neighbour_ids) OnStartCrashOne((int)id, EN_CT_NEIGHBOUR, center, time, controller, 0, EN_CS_AUTO);
        foreach (var id in data.relate_ids) OnStartCrashOne((int)id, EN_CT_RELATE, center, time, controller, 0, EN_CS_AUTO);
    }

    /// <summary>The pieces of a crash begin one after another, in any order. Only the view draws lots here, never the core.</summary>
    static void ShuffleStarts(int count)
    {
        if (animArgs.Length < count) animArgs = new float[count];
        // Four pieces get 0.25, 0.5, 0.75 and 1; the 1f keeps the division from being cut to whole
        // numbers.
        for (var i = 0; i < count; i++) animArgs[i] = (i + 1f) / count;
        Random.Shared.Shuffle(animArgs.AsSpan(0, count));
    }

    /// <param name="animArg">When the piece begins, as a part of the time that there is for it.</param>
    public static void OnStartCrashOne(int id, QmEnumCrashType type, QmVector2 center, int time, IMapController controller, float animArg, QmEnumCrashSource source)
    {
        // A plane under way keeps its target: the lines below would overwrite the TargetPos and
        // TargetVec2 that it was launched with.
        if (controller.GetEntity(id) is not { } piece || piece.CurrentState == Rocket) return;
        var place = controller.GetLayoutPosition(center);
        (piece.CrashType, piece.CrashSource, piece.Center) = (type, source, center);
        (piece.TargetPos, piece.TargetVec2, piece.TickDuration, piece.AnimArg) = (place, center, time, animArg);
        piece.Direction = GameHelper.ConvertDirection(piece.PositionV3, place);
        piece.ObliqueDirection = GameHelper.ConvertObliqueDirection(piece.PositionV3, place);
        var block = controller.GetLayoutBlock(piece.Pos);

        // A CollectTarget alone does not make a piece fly: the kinds named here burst even with
        // one. The state is written in full because the method Crash hides the imported name.
        if (piece.CollectTarget is null || piece.IsPhonoGraph || piece.IsBigObstacol || piece.IsRoulette || type == EN_CT_RepeatWinItem) piece.ChangeState(EEntityState.Crash);
        else if (piece.CurrentState != SimpleCollect) piece.ChangeState(Collect);
        if (block is not null && IsBlast(type)) EffectItem.Play(new EffectParams(BlastEffect, block.Object, BlastOrder, controller));
    }

    static bool IsBlast(QmEnumCrashType type) =>
        type is EN_CT_BOMB_H or EN_CT_BOMB_V or EN_CT_BOMB_B or EN_CT_BOMB_BB or EN_CT_BOMB_CROSS or EN_CT_AVION or EN_CT_AVIONAVION or EN_CT_ROCKET;

    /// <summary>Each kind of sound once. The matches of a cascade have a rising tone of their own.</summary>
    static void PlayAudio(MsgCrash data, IMapController controller)
    {
        dieAudios.Clear();
        // Normal crashes that come by themselves skip the sounds of their own pieces; related and
        // neighbouring pieces are still noted.
        if (!QmImportLogic.IsNormalCrash(data.crash_type) || data.crash_source != EN_CS_AUTO) Note(data.ids);
        Note(data.relate_ids);
        Note(data.neighbour_ids);
        foreach (var audio in dieAudios)
        {
            // The "or" belongs to the pattern, so the condition after && applies to both sounds.
            if (audio is NORMAL_PIECE_AUDIO_ID or ELEMENT_MATCH_AUDIO_ID && QmImportLogic.IsBombCrash(data.crash_type)) continue;
            if (audio is LineBombAudio or AreaBombAudio && data.crash_type == EN_CT_AVION) continue;
            AudioManager.Instance.PlayAudio(audio);
        }

        void Note(List<uint> ids)
        {
            foreach (var id in ids)
                if (controller.GetEntity((int)id)?.GetPieceInfo() is { } info && !dieAudios.Contains(info.DieAudio)) dieAudios.Add(info.DieAudio);
        }
    }
}

/// <summary>One piece bursts by itself.</summary>
public static class CoreMsgStartPieceCrashHandler
{
    public static void PieceCrash(MsgPieceCrash data, IMapController controller)
    {
        if (controller.GetEntity((int)data.piece_id) is { } piece) piece.ChangeState(piece.CollectTarget is null ? Crash : Collect);
    }
}

/// <summary>Pieces around a blast are shaken.</summary>
public static class CoreMsgHitHandler
{
    public static void Hit(MsgCrash data, IMapController controller)
    {
        var center = QmVector2.Convert(data.center!);
        // The distance is divided by 100: 150 is passed on as 1.5.
        foreach (var id in data.ids)
            QmEntityUtil.Hit(controller.GetEntity((int)id), controller.GetLayoutPosition(center), data.crash_type, center, (int)data.time, data.distance / 100f);
    }
}
