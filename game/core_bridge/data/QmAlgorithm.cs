using System.Runtime.InteropServices;

namespace VX.Core.QmCore.Common;

/// <summary>Small sums and list work that the board's code shares.</summary>
public static class QmAlgorithm
{
    public const float Tolerance = 1e-6f;

    public static bool FloatEqual(float a, float b) => Math.Abs(a - b) < Tolerance;

    /// <summary>How far a value is on its way from min to max; also below 0 and above 1. A way of no length is at its end.</summary>
    public static float Normalize(float current, float min, float max) =>
        FloatEqual(max - min, 0) ? 1 : (current - min) / (max - min);

    public static string IntList2String(List<int> list) => string.Join(',', list);

    /// <summary>The numbers up to the first part that is none. An apostrophe in front of one, as spreadsheets write it, is dropped.</summary>
    public static List<int> String2IntList(string? text, char separator)
    {
        var list = new List<int>();
        foreach (var part in text?.Split(separator) ?? [])
        {
            if (!int.TryParse(part.StartsWith('\'') ? part[1..] : part, out var number)) break;
            list.Add(number);
        }
        return list;
    }

    /// <summary>Removes what is null or destroyed.</summary>
    public static void RemoveNull<T>(List<T> list) => list.RemoveAll(static entry => entry is null or Living { IsDestroyed: true });

    /// <summary>Cuts the list to a size, or fills it up with copies of an element.</summary>
    public static void Resize<T>(List<T> list, int size, T element)
    {
        var count = list.Count;
        CollectionsMarshal.SetCount(list, size);
        if (size > count) CollectionsMarshal.AsSpan(list)[count..].Fill(element);
    }
}
