using Lua;

/// <summary>Hearts for scripts.</summary>
public static class PlayerHeartExport
{
    static PlayerHeartService Service => PlayerHeartService.Instance;

    /// <summary>How many a level takes.</summary>
    public static int HeartConsumePerMatch() => Service.HeartConsumePerMatch;
    public static int GetHeart() => Service.Heart;
    public static int GetHeartMaxCount() => Service.HeartMaxCount;

    /// <summary>Whether levels take none for now.</summary>
    public static bool IsInfinityHeart() => PlayerController.Instance.HasInfinityHeartBuff();

    /// <summary>Buys all that are missing.</summary>
    /// <param name="type">1 = for coins.</param>
    /// <param name="count">The price. Look first whether the player has as much.</param>
    public static void RequestFillUpHeart(int type, int count) => Service.RequestFillUpHeart(type, count);

    /// <summary>Adds the hearts that have grown and tells how they stand: heart, heart_max_count, timeRecoverNext, isInfinity, infinityTime. Ask once a second.</summary>
    public static void UpdateHeart(LuaTable newtable) => Tell(newtable, Service.UpdateHeart());

    /// <summary>The same of the hearts that the collecting event shows.</summary>
    public static void UpdateLastHeart(LuaTable newtable) => Tell(newtable, Service.LastHeartData.Update());

    static void Tell(LuaTable table, Hearts hearts)
    {
        table.Set("heart", hearts.Count);
        table.Set("heart_max_count", hearts.Most);
        table.Set("timeRecoverNext", hearts.SecondsToNext);
        table.Set("isInfinity", hearts.AreEndless);
        table.Set("infinityTime", hearts.EndlessSeconds);
    }

    /// <summary>For developers.</summary>
    public static void AddHeart(int value) => Service.GM_Add_Heart(value);

    /// <inheritdoc cref="AddHeart"/>
    public static void GmInfinityHeart(bool isInfinity) => Service.GmInfinityHeart(isInfinity);
}
