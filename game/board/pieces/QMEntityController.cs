using System.Numerics;
using QmCore.Data;
using VX.Core.QmCore.Common;
using VX.Core.QmNativeImport.ProtoPool;
using VX.Game.Effect;
using static EEntityState;

/// <summary>Shows one object of the board: a piece, an obstacle, a floor, a covering. Its state machine does all that moves.</summary>
/// <remarks>
/// A plain object that is used for one board object after another. Whoever starts a state first sets the fields that this state
/// reads, then calls <see cref="ChangeState"/>. The fields all begin anew with each board object.
/// </remarks>
public sealed partial class QMEntityController
{
    QmEntityStateMatchine? _stateController;
    QmPieceInfo? _info;
    SceneObject? _gameObject;
    Transform? _transform;
    int hp;
    bool _removing, _bDispose = true;

    /// <summary>The board. It is set before <see cref="Init"/>.</summary>
    public IMapController? Controller;

    /// <summary>The core's number for the object; -1 for a free view.</summary>
    public int InstanceID { get; private set; } = -1;

    /// <summary>The piece kind: the row of the piece table.</summary>
    public int EntityID { get; private set; }

    /// <summary>How often the view was bound to an object: tells whoever waited whether it still shows the same one.</summary>
    public int Binding { get; private set; }

    public QmPieceInfo? GetPieceInfo() => _info;
    public QmPieceInfo? GetStaticData() => _info;

    public SceneObject? GameObject => _gameObject;
    public Transform? Transform => _transform;

    /// <summary>The view is free and shows nothing.</summary>
    public bool IsDisposed() => _bDispose;

    /// <summary>The cell that the object stands on; of several the lower right one.</summary>
    public QmVector2 Pos { get; set; } = QmVector2.Invalid;

    /// <summary>How many cells the object takes, to the left and up.</summary>
    int Width => _info?.PieceType switch
    {
        QmPieceInfo.QmPieceType.TypeBigObstacle2x2 or QmPieceInfo.QmPieceType.TypeRoulette2x2 => 2,
        QmPieceInfo.QmPieceType.TypeBigObstacle3x3 => 3,
        _ => 1,
    };

    /// <summary>The object lies on the cell, perhaps among others.</summary>
    public bool LiesOn(QmVector2 cell) => cell.X <= Pos.X && cell.X > Pos.X - Width && cell.Y <= Pos.Y && cell.Y > Pos.Y - Width;

    /// <summary>The place in the world. Setting it keeps the depth.</summary>
    public Vector3 PositionV3
    {
        get => _transform?.Position ?? default;
        set
        {
            if (_transform is not null) _transform.Position = value with { Z = _transform.Position.Z };
        }
    }

    public int Hp
    {
        get => hp;
        set
        {
            if (hp == value) return;
            hp = value;
            hpEffectController?.UpdateHpEffect(hp);
            if (CurrentState is EEntityState.Hp or Parterre or Idle) CurrentStateInstance?.OnHpChanged();
        }
    }

    public EEntityState CurrentState => _stateController?.CurrentState ?? None;
    public QmEntityState? CurrentStateInstance => _stateController?.CurrentStateInstance;

    /// <param name="force">Enter the state anew if it is the current one.</param>
    public void ChangeState(EEntityState state, bool force = false) => _stateController?.SetCurrentState(state, force);

    /// <summary>Leaves even the states that collect, which hold a piece against all other changes.</summary>
    public void ChangeStateForce(EEntityState state) => _stateController?.SetCurrentStateForce(state);

    /// <summary>Binds the free view to an object of the board.</summary>
    public void Init(int instanceId, QmPieceInfo? staticData, SceneObject? targetObj, int baseOrder)
    {
        if (!_bDispose) VXDebug.LogError("Use An Entity Controller Not Recycled");
        _bDispose = false;
        Binding++;
        InstanceID = instanceId;
        if (staticData is null) return;
        (_info, _gameObject, Skin) = (staticData, targetObj, staticData.Skin);
        if (targetObj is null) return;

        EntityID = staticData.Id;
        EnumLayer = staticData.Layer;
        CollectId = staticData.PropCollectId.IntValue;
        RenderOrder = staticData.RenderOrderChange == QmPieceInfo.RenderOrderType.TypeLayer ? GetRenderOrder(EnumLayer) : GetRenderOrder(staticData.RenderOrderChange);
        Hp = staticData.PropHp.IntValue;
        InitSelf(baseOrder);
        VX.Game.CoreMsgcalHandler.CoreMsgHpHandler.ChangeIcon(this, hp);
    }

    void InitSelf(int baseOrder)
    {
        TakeKind();
        BindParts();
        Looks?.Begin();
        this.baseOrder = baseOrder;
        SetSortingOrder(RenderOrder);
        (Event ??= new AnimationEventController(this)).Init();
        _stateController ??= new QmEntityStateMatchine(this);
        TubeMove ??= new TubeMover(this);
        hpEffectController = _transform!.Object.GetBelow<HpEffectController>(inactiveToo: true);
        if (hpEffectController is not null)
        {
            hpEffectController.EntityController = this;
            hpEffectController.UpdateHpEffect(hp);
        }
        ChangeState(Idle);
    }

    /// <summary>One frame.</summary>
    public void Update()
    {
        _stateController?.Step();
        if (!_bDispose) Looks?.Update();
    }

    /// <summary>Takes the object off the board; the view is free afterwards.</summary>
    public void Remove()
    {
        if (_removing || _bDispose) return;
        _removing = true;
        if (EnumLayer == QmPieceInfo.QmEnumLayer.LayerCoverings && !isCurtain) CrashEndCallBack();   // a curtain does it while it opens
        Controller?.RemoveEntity(this);
        _removing = false;
    }

    /// <summary>What covered the cells is gone: what waited below it shows itself.</summary>
    public void CrashEndCallBack()
    {
        for (var part = 0; part < Width * Width; part++) Controller?.GetUtility().GetPiece(new QmVector2(Pos.X - part % Width, Pos.Y - part / Width))?.Looks?.Uncover();
    }

    /// <summary>Frees the view.</summary>
    /// <returns>The scene object that it was bound to, for its pool; null when it was free already.</returns>
    public SceneObject? Recycle()
    {
        if (_bDispose) return null;
        _bDispose = true;
        EffectObj = null;
        if (_gameObject is not null) VXEffectManager.Instance.RemoveHolder(_gameObject);
        Event?.Release();
        _stateController?.Leave();
        TubeMove?.Reset();
        LeaveKind();
        ReleaseParts();
        var used = _gameObject;
        ResetVars();
        if (QmProtoPoolService.IsCreated) QmProtoPoolService.Instance.Recycle(QmEnumProto.EntityController, this);
        return used;
    }

    void ResetVars()
    {
        (_info, _gameObject, _transform, Controller) = (null, null, null, null);
        (InstanceID, EntityID, hp) = (-1, 0, 0);
        Pos = QmVector2.Invalid;
        ResetFields();
        ResetLooks();
    }
}
