using System.Numerics;

// How the player moves a piece: it is selected, dragged and turned, and then put down or put back.
public sealed partial class HomeScene
{
    FurnitureInfo? ghost;   // the piece as it was before, with a pale copy in its place
    FurnitureInfo? stackFather;   // what the piece would stand on
    Vector3 totalDelta;
    bool isMoving, isRotating;
    bool isNew;   // the selected piece has just come from the bag: where it landed is no place that it had
    int wishes = 1;   // counts what the player has taken in hand or asked for: only the last of it stays in hand, and 0 is nobody's wish

    public FurnitureInfo? currentSelected { get; private set; }

    /// <summary>The selected piece may be put down where it is.</summary>
    public bool CanPlace { get; private set; }

    /// <summary>A visitor looks, but doesn't touch.</summary>
    static bool IsLocked => HomeService.Instance.isOtherHome;

    /// <summary>Selects a piece, or none. What was selected before is put down first.</summary>
    public Task SetSelected(FurnitureInfo? info) => SetSelected(info, false);

    async Task SetSelected(FurnitureInfo? info, bool hasLanded)
    {
        if (info == currentSelected || (info is not null && IsLocked)) return;
        if (info is not null) wishes++;
        while (currentSelected is not null) await ConfirmChanges();
        if (info is null || !this.Alive() || GetFurnitureInfo(info.Obj) != info) return;   // gone meanwhile
        (currentSelected, CanPlace, isNew) = (info, true, hasLanded);
        info.Obj.Get<Furniture>()?.Lift();
        Marks?.Show(info, true);
        Sound("Furniture_Lift");
        TellSelected();
    }

    void TellSelected() => LuaService.Instance.FireEvent("UI_HOME_ITEM_SELECTED", currentSelected?.Obj);

    static void Sound(string name) => SoundEngineAudioService.Instance.Play(name);

    public void StartMove() => totalDelta = default;

    /// <summary>Moves the selected piece after the finger: by a cell at most in each direction, the rest follows with the next call.</summary>
    public void Move(Vector3 delta)
    {
        if (currentSelected is not { } piece || isConfirming) return;
        totalDelta += delta;
        var (x, y) = (Step(totalDelta.X), Step(totalDelta.Z));
        if (IsOutofBorder(piece.Footprint with { X = piece.TopLeft.X + x })) x = 0;
        if (IsOutofBorder(piece.Footprint with { Y = piece.TopLeft.Y + y })) y = 0;
        if ((x, y) == (0, 0)) return;
        totalDelta -= new Vector3(x, 0, y) * girdsize;
        MoveTo((piece.TopLeft.X + x, piece.TopLeft.Y + y));
    }

    /// <summary>Lets the selected piece hang under a finger: its middle moves to a point, as near as the floor reaches.</summary>
    public void MoveTo(Vector3 worldPos)
    {
        if (currentSelected is not { } piece || isConfirming) return;
        var ((x, y), covers) = (TopLeftAt(worldPos, piece.Size, piece.Degree), piece.Footprint);
        var place = (Math.Clamp(x, 0, Floor.Width - covers.Width), Math.Clamp(y, 0, Floor.Depth - covers.Depth));
        if (place != piece.TopLeft) MoveTo(place);
    }

    void MoveTo((int X, int Y) place)
    {
        CreateFake();
        var piece = currentSelected!;
        piece.TopLeft = place;
        piece.Obj.Transform.SetParent(Transform);
        isMoving = true;
        CanPlace = Fits(piece, out stackFather);
        piece.Obj.Transform.Position = SpotOn(stackFather, piece.Footprint);
        ShowFit();
        Sound("Furniture_Step");
    }

    /// <summary>The finger has let go: the piece takes the rest of its way at once.</summary>
    public void EndMove()
    {
        Vector3 before;
        do
        {
            before = totalDelta;
            Move(default);
        }
        while (totalDelta != before);
    }

    static int Step(float delta) => MathF.Abs(delta) > girdsize ? MathF.Sign(delta) : 0;

    /// <summary>Turns the selected piece by a quarter about its middle, or by two where it would leave the floor.</summary>
    public void RotateFurniture()
    {
        if (currentSelected is not { } piece || isConfirming) return;
        CreateFake();
        piece.Degree = (piece.Degree + 1) % 4;
        var topLeft = TopLeftAt(piece.Obj.Transform.Position, piece.Size, piece.Degree);
        if (IsOutofBorder(Footprint.Of(topLeft, piece.Size, piece.Degree))) piece.Degree = (piece.Degree + 1) % 4;
        else piece.TopLeft = topLeft;
        piece.Obj.Transform.Rotation = Turned(piece.Degree);
        isRotating = true;
        CanPlace = Fits(piece, out stackFather);
        ShowFit();
        Sound("Furniture_Step");
    }

    static Quaternion Turned(int degree) => Turns.Euler(new Vector3(0, degree * 90, 0));

    /// <summary>Shows whether the selected piece may stand where it is now.</summary>
    void ShowFit()
    {
        Marks?.Show(currentSelected!, CanPlace);
        currentSelected!.Obj.Get<Furniture>()?.Fits = CanPlace;
    }

    /// <summary>Remembers where the piece comes from, and leaves a pale copy there.</summary>
    void CreateFake()
    {
        if (ghost is not null) return;
        var piece = currentSelected!;
        var (original, copy) = (piece.Obj.Transform, piece.Obj.Copy(Transform));
        copy.Transform.Position = original.Position;
        copy.Transform.Rotation = original.Rotation;
        copy.Transform.LocalScale = original.WorldScale;   // it may have stood on another one
        if (isNew) copy.ActiveSelf = false;
        else Furniture.MakeGhost(copy);
        ghost = piece.Copy(copy);
    }

    /// <summary>Puts the selected piece back to where it was.</summary>
    public void CancelChanges()
    {
        if (currentSelected is null || isConfirming) return;
        Restore();
        EndEdit();
    }

    void Restore()
    {
        if (ghost is null || currentSelected is not { } piece) return;
        piece.CopyFrom(ghost);
        Stand(piece);
    }

    void EndEdit()
    {
        ghost?.Obj.DestroyNow();
        currentSelected?.Obj.OrNone()?.Get<Furniture>()?.Land();
        Marks?.Hide();
        ghost = currentSelected = stackFather = null;
        isMoving = isRotating = isNew = CanPlace = false;
        MarkGridData();
        TellSelected();
    }

    /// <summary>Puts a piece where its cells are: on the floor, or on the piece that carries it.</summary>
    void Stand(FurnitureInfo piece)
    {
        var father = piece.ParentIndex == piece.itemIndex ? null : furnitureInfos.GetValueOrDefault(piece.ParentIndex);
        if (father is null) piece.ParentId = piece.ParentIndex = FurnitureInfo.None;   // it may have gone meanwhile
        var (thing, name) = (piece.Obj.Transform, piece.Obj.Name.Replace(Son, ""));
        thing.SetParent(father?.Obj.Transform ?? Transform);
        piece.Obj.Name = father is null ? name : Son + name;
        (thing.Position, thing.Rotation) = (SpotOn(father, piece.Footprint), Turned(piece.Degree));
        piece.Obj.Get<Furniture>()?.IsInTheWay = father is null && !piece.Is(kFurnitureTypeFlag.Carpet);
    }
}
