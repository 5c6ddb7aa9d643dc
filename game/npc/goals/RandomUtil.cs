/// <summary>Chances.</summary>
public static class RandomUtil
{
    /// <summary>Draws an item; twice the weight is twice as likely. Where nothing has a weight, all are alike.</summary>
    public static T? GetRandomItem<T>(List<T> items, Func<T, int> weight)
    {
        if (items.Count == 0) return default;
        var total = 0;
        foreach (var item in items) total += weight(item);
        var left = total > 0 ? Random.Shared.Next(1, total + 1) : 0;
        foreach (var item in items)
        {
            if (total < 1) break;
            left -= weight(item);
            if (left <= 0) return item;
        }
        return items[Random.Shared.Next(items.Count)];
    }
}
