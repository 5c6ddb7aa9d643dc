using Pb;
using tbl;

// What helps the player for a while.
public sealed partial class PlayerDataService
{
    /// <summary>The buffs that the server knows; they take the place of all that are here.</summary>
    public LoginPull<GamePullBuffRsp> ServerBuffs { get; }

    void OnBuffGetAllRsp(GamePullBuffRsp data)
    {
        Data?.BuffList = [.. data.Buffs.Select(PlayerDataHelper.CreateBuffItemByNetMessage).OfType<BuffCDItem>()];
        Save();
        LuaService.Instance.FireEvent("BUFF_GET_ALL_RSP");
    }

    public List<BuffCDItem> GetBuffList() => Data?.BuffList ?? [];

    /// <summary>One that still acts, or null.</summary>
    public BuffCDItem? GetBuffById(int id)
    {
        foreach (var buff in GetBuffList())
            if (buff.buffID == id && PlayerDataHelper.GetBuffLastedTime(buff) > 0) return buff;
        return null;
    }

    /// <inheritdoc cref="GetBuffById"/>
    public BuffCDItem? GetBuffByType(int type)
    {
        foreach (var buff in GetBuffList())
            if (buff.buffType == type && PlayerDataHelper.GetBuffLastedTime(buff) > 0) return buff;
        return null;
    }

    public void AddBuff(BuffCDItem buff)
    {
        GetBuffList().Add(buff);
        SaveBuffs();
    }

    /// <summary>A buff that acts already is granted again: it lasts longer, if it is of that kind.</summary>
    /// <returns>False when there is none.</returns>
    public bool UpdateBuff(BuffListTable config)
    {
        const int prolongs = 1;
        var buff = config.type == BuffCDItem.EndlessHearts ? GetBuffByType(config.type) : GetBuffById(config.id);
        if (buff is null) return false;
        if (config.addType != prolongs) return true;
        buff.buffID = config.id;
        buff.buffEndTime += (uint)config.time;
        SaveBuffs();
        return true;
    }

    public void RemoveBuff(BuffCDItem buff)
    {
        GetBuffList().Remove(buff);
        SaveBuffs();
    }

    /// <summary>Drops what has ended, which takes the server's time.</summary>
    public void Update()
    {
        if (Data is null) return;   // nobody plays yet
        var (buffs, now) = (GetBuffList(), TimeService.Instance.GetCurrentTimestamp());
        foreach (var buff in buffs)
            if (buff.buffStartTime > now) BeginNow(buff, now);
        if (!TimeService.Instance.HasSyncServerTime()) return;
        var before = buffs.Count;
        for (var i = before - 1; i >= 0; i--)
            if (buffs[i].buffEndTime <= now || buffs[i].buffEndTime <= buffs[i].buffStartTime) buffs.RemoveAt(i);
        if (buffs.Count < before) SaveBuffs();
        Bag.Update();
    }

    /// <summary>The clock was ahead when the player got it: it lasts as long as it should, and not until that day.</summary>
    void BeginNow(BuffCDItem buff, uint now)
    {
        (buff.buffStartTime, buff.buffEndTime) = (now, now + buff.buffEndTime - buff.buffStartTime);
        SaveBuffs();
    }

    void SaveBuffs()
    {
        Save();
        LuaService.Instance.FireEvent(LuaEventDefine.BUFF_UPDATE);
    }
}
