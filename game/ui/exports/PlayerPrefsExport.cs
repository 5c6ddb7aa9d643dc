/// <summary>Small values that last from run to run. Without a key nothing is found and nothing happens.</summary>
public static class PlayerPrefsExport
{
    public static string? GetString(string? key, string? defaultValue) => key is null ? null : Preferences.Has(key) ? Preferences.GetString(key) : defaultValue;
    public static int GetInt(string? key, int defaultValue) => key is null ? 0 : Preferences.GetInt(key, defaultValue);
    public static bool HasKey(string? key) => key is not null && Preferences.Has(key);

    public static void SetString(string? key, string? value)
    {
        if (key is not null) Preferences.SetString(key, value ?? "");
    }

    public static void SetInt(string? key, int value)
    {
        if (key is not null) Preferences.SetInt(key, value);
    }

    public static void DeleteKey(string? key)
    {
        if (key is not null) Preferences.Delete(key);
    }

    public static void DeleteAll() => Preferences.DeleteAll();
    public static void Save() => Preferences.Save();

    /// <summary>False while what changes can't be written to the disk.</summary>
    public static bool AreKept() => Preferences.AreKept;
}
