namespace VX.Game;

/// <summary>What a feature keeps of one thing. A new one has its key and nothing else.</summary>
public interface IInfo
{
    int Key { get; set; }
}

/// <summary>What a feature keeps of many things, in the order in which they were first asked for.</summary>
public abstract class Port<TInfo> where TInfo : class, IInfo, new()
{
    protected abstract List<TInfo> Infos { get; }

    /// <summary>The place in the list, or -1.</summary>
    public int Find(int id)
    {
        for (var i = 0; i < Infos.Count; i++)
            if (Infos[i].Key == id) return i;
        return -1;
    }

    public TInfo Add(int id)
    {
        var info = new TInfo { Key = id };
        Infos.Add(info);
        return info;
    }

    public void Reset() => Infos.Clear();

    protected TInfo? Known(int id) => Find(id) is >= 0 and var at ? Infos[at] : null;

    protected TInfo KnownOrNew(int id) => Known(id) ?? Add(id);
}
