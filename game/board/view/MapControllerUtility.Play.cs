using MatchCore;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Common;
using VX.Game.Effect;
using static QmCore.Data.QmPieceInfo;

// What happens on the board while a level is played.
public sealed partial class MapControllerUtility
{
    [RowOf(typeof(AudioEventBase))] const int _minAudioID = 30035, _maxAudioID = 30043;

    readonly List<ISteppedEffect> _rainbowLines = [], _dropHints = [];
    int _curAudioID = _minAudioID;
    float EnableInputNewbieTick;

    public bool InHinting { get; set; }

    /// <summary>Whoever plays asks for moves without wanting to see them.</summary>
    public bool HidesHints { get; set; }

    /// <summary>One frame.</summary>
    public void Update()
    {
        if (EnableInputNewbieTick > 0 && Time.RealNow >= EnableInputNewbieTick)
        {
            EnableInputNewbieTick = 0;
            if (QmInputManager.Instance is { } input) input.DisableNewbie = false;
        }
        _tmpEntities.AddRange(_entities);   // a piece's step may remove any of them
        for (var i = _tmpEntities.Count - 1; i >= 0; i--)
            if (!_tmpEntities[i].IsDisposed()) _tmpEntities[i].Update();
        _tmpEntities.Clear();
        Step(_rainbowLines);
        Step(_dropHints);
        Flights.Update();
    }

    static void Step(List<ISteppedEffect> effects)
    {
        for (var i = effects.Count - 1; i >= 0; i--) effects[i].Update(Time.Delta);   // each may remove itself
    }

    /// <summary>Lets a long press wait for so many seconds from now, unless it does for longer already.</summary>
    public void UpdateEnableInputNewbieTick(float duration) =>
        EnableInputNewbieTick = Math.Max(EnableInputNewbieTick, (float)Time.RealNow + duration);

    /// <summary>Takes back all hints that show.</summary>
    public void ResetHint()
    {
        foreach (var view in _entities)
            if (view.CurrentState == EEntityState.Hint) view.ChangeState(EEntityState.Idle);
        InHinting = false;
    }

    /// <summary>Lets one of the resting pieces play.</summary>
    public void PlayIdleRandAnim()
    {
        var candidates = 0;
        QMEntityController? chosen = null;
        foreach (var view in _entities)
        {
            if (view.CurrentState != EEntityState.Idle || view.GetPieceInfo()?.PropIdleRandomAnim is not { IntValue: > 0 }) continue;
            if (Random.Shared.Next(++candidates) == 0) chosen = view;
        }
        chosen?.playIdleRandAnim = true;
    }

    /// <summary>The sound of a blast; it rises from blast to blast.</summary>
    public void PlayBombResultAudio()
    {
        AudioManager.Instance.PlayAudio(_curAudioID);
        _curAudioID = Math.Min(_curAudioID + 1, _maxAudioID);
    }

    public void CrashDrop(QmVector2 pos) => DropInitializer.CrashDrop(pos);
    public void RollingDrop(QmVector2 pos, int createID) => DropInitializer.RollingDrop(pos, createID);

    public void AddRainbowline(RainbowLineEntity line) => _rainbowLines.Add(line);
    public void RemoveRainbowline(RainbowLineEntity line) => Remove(_rainbowLines, line);
    public void AddDropHint(DropHintEntity hint) => _dropHints.Add(hint);
    public void RemoveDropHint(DropHintEntity hint) => Remove(_dropHints, hint);

    static void Remove(List<ISteppedEffect> effects, ISteppedEffect effect)
    {
        effect.Dispose();
        effects.Remove(effect);
    }

    static void DisposeAll(List<ISteppedEffect> effects)
    {
        foreach (var effect in effects) effect.Dispose();
        effects.Clear();
    }

    /// <summary>What a tap on the cell touches.</summary>
    /// <returns>Whether it answers a tap.</returns>
    public bool ItemTapPos(QmVector2 pos, out QMEntityController? entityController)
    {
        entityController = null;
        foreach (var view in _entities)
            if (IsTouchable(view, pos) && view.EntityID > 0 && view.EnumLayer > (entityController?.EnumLayer ?? QmEnumLayer.LayerInvalid)) entityController = view;
        return entityController is { isCurtain: false, IsPuzzle: false } touched && !(touched.IsCrashCollect && WaitsForDropItems);
    }

    /// <summary>Whether an item can be used on the cell.</summary>
    /// <param name="inside_id">1 the hammer, 2 the cross, 3 the exchange.</param>
    /// <param name="last_pos">The cell that was chosen before.</param>
    public bool InsideItemPos(int inside_id, QmVector2 pos, QmVector2 last_pos) => inside_id switch
    {
        1 => CanHammer(pos),
        2 => true,
        3 => pos != last_pos && GetCovering(pos) is null && GetPiece(pos)?.GetPieceInfo()?.PropMove.BoolValue == true,
        _ => false,
    };

    /// <summary>Whether the blow does anything there: it strikes the covering, what shows below it, or else the floor.</summary>
    bool CanHammer(QmVector2 pos)
    {
        if (GetCovering(pos) is { } covering)
        {
            if (covering.IsHurtByBlast) return true;
            if (covering.GetPieceInfo()?.PropMatchPierce is not { BoolValue: true }) return false;
        }
        if (GetPiece(pos) is { } piece) return piece.IsHurtByBlast && !(piece.IsCrashCollect && WaitsForDropItems);
        return First(pos, QmEnumLayer.LayerFloor, static floor => floor.IsHurtByBlast) is not null;
    }

    static bool IsTouchable(QMEntityController view, QmVector2 pos) =>
        view.EnumLayer is QmEnumLayer.LayerFloor or QmEnumLayer.LayerPiece or QmEnumLayer.LayerCoverings && view.LiesOn(pos);

    static bool WaitsForDropItems
    {
        get
        {
            for (var i = 0; i < Boards.Screen?.Targets.Count; i++)
                if (Boards.Screen.Targets[i] is { collectID: PieceIds.DropItem } target && target.count < target.maxCount) return true;
            return false;
        }
    }
}
