using QmCore.Data;

namespace VX.Core.QmCore.Data.TableHelper;

/// <summary>Finds what an object of a group shows in a state, with two look-ups.</summary>
public static class QmAnimationStateTableHelper
{
    static readonly Dictionary<string, Dictionary<int, QmAnimationState>> index = [];

    public static void Init()
    {
        index.Clear();
        Load();
        VXDebug.Log("animation state inited");
    }

    /// <summary>Where a group has several rows for a state, the first one counts.</summary>
    public static void Load()
    {
        index.Clear();
        foreach (var group in AnimationStateTableUtility.Instance.Table.Data)
        {
            var states = new Dictionary<int, QmAnimationState>();
            foreach (var row in group.Items) states.TryAdd((int)row.State, row);
            index.Add(group.Type, states);
        }
    }

    /// <summary>The row for a state of a group, or null.</summary>
    public static QmAnimationState? GetAnimationInfoByState(string type, int state) =>
        index.TryGetValue(type, out var states) && states.TryGetValue(state, out var row) ? row : null;
}
