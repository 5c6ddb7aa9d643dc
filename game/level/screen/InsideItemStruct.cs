using Engine.Motion;
using Engine.Ui;
using tbl;

/// <summary>How an item shows in the bar.</summary>
public enum InsideItemShow
{
    /// <summary>The player has not come so far.</summary>
    UnLock,
    Idle,

    /// <summary>It waits for its cell on the board.</summary>
    Select,

    /// <summary>None is left: more can be bought.</summary>
    WaitAdd,

    /// <summary>It is free in this level.</summary>
    Infinite,
}

/// <summary>The button of an item for use within levels.</summary>
public sealed class InsideItemStruct : Component
{
    const int FirstItem = 100, Missing = 4, ChosenOrder = 452;   // above the shade that lies over all but the board
    const string Soon = "Coming soon";
    const int LevelsToGrow = 10, Grown = 6;   // what is to come grows in a pot: its pictures

    /// <summary>1 removes a piece, 2 a row and a column, 3 exchanges two pieces, 4 nobody has yet.</summary>
    [Authored(Required = true)] public int id;

    /// <summary>The row of the table of unlocks that says what opens it.</summary>
    [Authored] public int lock_id;

    /// <summary>What is offered when none is left.</summary>
    [Authored] public int commodity_id;

    [Authored(Required = true)] public Button Inside = null!;
    [Authored(Required = true)] public Image Icon = null!;
    [Authored(Required = true)] public Text Num = null!;
    [Authored(Required = true)] public SceneObject NumIcon = null!, EndlessIcon = null!, Addicon = null!, Lock = null!, LockHint_1 = null!, Effect = null!;

    /// <summary>Tells when the item comes. It goes by itself.</summary>
    [Authored(Required = true)] public ClipPlayer LockHint = null!;
    [Authored(Required = true)] public Text LockText = null!, LockHintText = null!;

    public InsideItemShow InsideItem { get; private set; }

    bool isUseful;

    /// <summary>The level gives it without limit.</summary>
    public bool infinite { get; private set; }

    public ItemBase? Item => id < Missing ? ItemBaseUtility.Instance.Get(FirstItem - 1 + id) : null;

    /// <summary>A level begins.</summary>
    /// <param name="opensAt">The number of the level that opens the item; empty for one that is open.</param>
    public void Begin(bool isOpen, string opensAt, bool isFree, int count)
    {
        infinite = isFree;
        Call(false);
        if (Item is { } item) UIImageExport.SetImageName2(Icon, item.icon, false);
        else UIImageExport.SetImageName2(Lock.Get<Image>()!, "soon_" + Math.Clamp(GameLevelExport.GetReachedIndex() / LevelsToGrow, 1, Grown), false);
        LockText.Content = id == Missing ? Soon : "Level " + opensAt;
        LockHintText.Content = id == Missing ? Soon : "Unlock at level " + opensAt;
        if (isOpen) Show(count);
        else Show(InsideItemShow.UnLock);
    }

    /// <summary>Lets a light run over the button if the player has the item.</summary>
    public void Call(bool isUseful)
    {
        this.isUseful = isUseful;
        Glint();
    }

    void Glint()
    {
        var calls = isUseful && InsideItem is (InsideItemShow.Idle or InsideItemShow.Infinite);
        if (calls || Inside.Get<UIGlint>() is not null) Inside.Object.GetOrAdd<UIGlint>().Enabled = calls;
    }

    /// <summary>So many are left.</summary>
    public void Show(int count)
    {
        Num.Content = count.ToString();
        Show(infinite ? InsideItemShow.Infinite : count > 0 ? InsideItemShow.Idle : InsideItemShow.WaitAdd);
    }

    public void Show(InsideItemShow look)
    {
        InsideItem = look;
        var isLocked = look == InsideItemShow.UnLock;
        Lock.ActiveSelf = LockHint_1.ActiveSelf = isLocked;
        Icon.Grey = isLocked ? 1 : 0;
        NumIcon.ActiveSelf = look == InsideItemShow.Idle;
        EndlessIcon.ActiveSelf = look == InsideItemShow.Infinite;
        Addicon.ActiveSelf = look == InsideItemShow.WaitAdd;
        Effect.ActiveSelf = look == InsideItemShow.Select;
        if (Get<Canvas>() is { } canvas) (canvas.OverridesSorting, canvas.SortingOrder) = (look == InsideItemShow.Select, ChosenOrder);
        Glint();
    }

    public void ShowHint(bool isShown)
    {
        LockHint.Stop();
        if (isShown) LockHint.Play();
        else LockHint.Sample();
    }
}
