using QmCore.Data;

/// <summary>Tells scripts which levels there are.</summary>
public static class LevelsExport
{
    public static bool Has(int number) => MapTableUtility.Instance.Get(number) is not null;
}
