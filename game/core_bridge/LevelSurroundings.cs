using coremsg;
using Lua;

namespace QmNativeCore;

/// <summary>
/// What the bridge asks of, and tells, the game around the board. These answers fit an ordinary level of a player without a
/// history; the game sets <see cref="Current"/> to its own.
/// </summary>
public class LevelSurroundings
{
    public static LevelSurroundings Current { get; set; } = new();

    static LevelSurroundings() => World.Renewed += static () => Current = new LevelSurroundings();

    public virtual QmEnumLevelType LevelType => QmEnumLevelType.LevelType_Main;

    /// <summary>The level that is played now or next; 0 when nobody has chosen one.</summary>
    public virtual int Level { get; set; }

    /// <summary>How well the player plays: 1 weak, 2 normal, 3 strong.</summary>
    public virtual int PlayerTag => 2;

    public virtual bool OpensSpecialDrop => false;

    public virtual bool OpensDynamicDrop(int mapId) => false;

    /// <summary>What speaks for an easier level, all 0 unless it adapts itself: gold not spent, failures, time away.</summary>
    public virtual (float Gold, float Failures, float TimeAway) Setbacks(int mapId) => default;

    /// <summary>The level's drop values as its row has them: 2, 6 and 6. Null when it has none.</summary>
    public virtual (List<float> Sections, List<float> Danger, List<float> Agonal)? DynamicDrop(int mapId) => null;

    /// <summary>A level begins, for a player of this tag.</summary>
    public virtual void OnStart(int mapId, int playerTag) { }

    /// <summary>The board stands on the screen. Play begins with the event "Game_Start".</summary>
    public virtual void OnBoardShown() => GameEventManager.Instance.RaiseEvent(GameEventDefine.GAME_READY);

    /// <summary>How many of an item for use within levels the player has.</summary>
    public virtual int CountOfItem(int item) => 1;

    /// <summary>The item costs nothing in this level.</summary>
    public virtual bool IsItemFree(int item) => false;

    /// <summary>The player uses one.</summary>
    public virtual void TakeItem(int item) => GameEventManager.Instance.RaiseEvent(
        GameEventDefine.GAME_ITEM_NUM_CHANGED_EVENT, new GameEventDefine.ItemNumChangeArg { Count = CountOfItem(item), type = item + 3, change_type = 2 });

    /// <summary>The level has ended before that item came to use.</summary>
    public virtual void ReturnItem(int item) { }

    /// <summary>The levels won in a row.</summary>
    public virtual int WinStreak => 0;

    /// <summary>The gifts for winning in a row are about to come.</summary>
    public virtual void ShowWinEffect() { }

    /// <summary>Moves until the chosen boosters come; below 1 when none are to come.</summary>
    public virtual int OutsideItemStepDelay { get; set; }

    /// <summary>The chosen boosters are on the board: play goes on, with the gifts for winning in a row if there are any.</summary>
    public virtual void OnBoostersPlaced() { }

    /// <summary>The gifts are on the board: play goes on.</summary>
    public virtual void OnGiftsPlaced() { }

    /// <summary>Adds to a level's result, as scripts get it, how the player has fared before.</summary>
    public virtual void Complete(LuaTable result) { }

    /// <summary>Notes for the statistics what the player did in the current level.</summary>
    public virtual void Report(string what) { }
}
