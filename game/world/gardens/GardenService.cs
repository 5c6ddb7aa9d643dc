using System.Numerics;
using Engine.Drawing;
using tbl;

/// <summary>Knows which garden is on the screen, and brings gardens and takes them away.</summary>
public sealed partial class GardenService : Singleton<GardenService>
{
    /// <summary>Where the player is.</summary>
    public enum kGardenIn { None, MySelf, Friend }

    /// <summary>What happens when the player arrives.</summary>
    public enum kGardenEnterHall { PlayFirstTaskCinematic, PlayGardenTransition, EnterHall }

    public sealed class GardenEnterHall
    {
        public kGardenEnterHall type;
        public int gardenId;
    }

    const int Unknown = int.MaxValue;

    int maxUnlockedGardenId = Unknown;
    int mLastSelectedGardenId;
    kGardenIn mGardenIn;

    /// <summary>The first garden's number.</summary>
    public static int FIRST_GRADEN_ID => int.TryParse(ConstTableUtility.Instance.Get("FIRST_GRADEN_ID")?.val, out var id) ? id : 1;

    /// <summary>Whose garden it is; 0 is the player's own.</summary>
    public ulong currentOwnerId { get; private set; }

    /// <summary>The latest garden that the player has reached.</summary>
    public int MaxUnlockedGardenId
    {
        get => maxUnlockedGardenId == Unknown ? maxUnlockedGardenId = FIRST_GRADEN_ID : maxUnlockedGardenId;
        set => maxUnlockedGardenId = value;
    }

    /// <summary>The garden that is seen or coming.</summary>
    public int CurrentSelectedGardenId { get; set; } = 1;

    public int myLastSelectedGardenId { get; private set; }

    /// <summary>What is to happen when the loading screen has gone.</summary>
    public GardenEnterHall gardenEnterHall { get; } = new();

    /// <summary>The address of the garden's scene.</summary>
    public string CurrentGardenName { get; private set; } = "";

    public GardenNight Night { get; private set; } = null!;

    /// <summary>What won levels gave, item and number in turn, until the player has seen it arrive.</summary>
    public List<int>? LevelReward { get; set; }

    /// <summary>The garden that the player has chosen on the city map; -1 for none.</summary>
    public int MapPointGarden { get; set; } = -1;

    protected override void OnInit()
    {
        SettingExport.Garden = Night = new GardenNight();
        GameEventManager.Instance.RegisterEvent(GameEventDefine.ON_LOGOUT, OnLogout);
    }

    public TableGarden? GetCurrentGardenConfig() => TableGardenUtility.Instance.Get(CurrentSelectedGardenId);

    public void SetGardenInfo(ulong ownerId, int gardenId, int maxGardenId)
    {
        MaxUnlockedGardenId = maxGardenId;
        Select(gardenId);
        currentOwnerId = ownerId;
    }

    /// <summary>Makes one of the player's own gardens the current one.</summary>
    public void Select(int gardenId)
    {
        (currentOwnerId, mLastSelectedGardenId) = (0, CurrentSelectedGardenId);
        CurrentSelectedGardenId = myLastSelectedGardenId = gardenId;
    }

    public void SetGardenIn(kGardenIn where)
    {
        mGardenIn = where;
        LuaService.Instance.FireEvent("OnGardenInRefresh", (int)where);
    }

    public void SetGardenEnterHall(kGardenEnterHall type, int gardenId) => (gardenEnterHall.type, gardenEnterHall.gardenId) = (type, gardenId);

    public void SelectGarden(int gardenId) => SetGardenEnterHall(kGardenEnterHall.EnterHall, gardenId);

    /// <summary>Moves the camera to a place of the garden.</summary>
    public static void SelectArea(float x, float y, float z) => Camera.Main?.Transform.LocalPosition = new Vector3(x, y, z);

    /// <summary>The object of the garden that is marked; marking another one takes the mark from it.</summary>
    public IMarkable? currentSelectItem
    {
        get;
        set
        {
            if (field != value) field?.EffectToggle(1);
            field = value;
            value?.EffectToggle(0);
        }
    }

    /// <summary>Whether something was marked until now.</summary>
    public bool Deselect()
    {
        var wasMarked = currentSelectItem is not null;
        currentSelectItem = null;
        return wasMarked;
    }

    public static bool IsInMyGarden() => true;
}
