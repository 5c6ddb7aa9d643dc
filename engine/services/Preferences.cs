using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Engine;

/// <summary>Small values that last from run to run, kept in a readable file in the persistent folder.</summary>
/// <remarks>Changes are written by themselves, soon after the frame that made them.</remarks>
public static class Preferences
{
    static PreferenceFile File => PerWorld<PreferenceFile>.Current;

    public static int GetInt(string key, int fallback = 0) =>
        int.TryParse(File.Read(key), CultureInfo.InvariantCulture, out var value) ? value : fallback;

    public static float GetFloat(string key, float fallback = 0) =>
        float.TryParse(File.Read(key), CultureInfo.InvariantCulture, out var value) ? value : fallback;

    public static string GetString(string key, string fallback = "") => File.Read(key) ?? fallback;

    public static void SetInt(string key, int value) => File.Write(key, value.ToString(CultureInfo.InvariantCulture));
    public static void SetFloat(string key, float value) => File.Write(key, value.ToString(CultureInfo.InvariantCulture));
    public static void SetString(string key, string value) => File.Write(key, value);

    public static bool Has(string key) => File.Read(key) is not null;
    public static void Delete(string key) => File.Delete(key);
    public static void DeleteAll() => File.Clear();

    /// <summary>Writes what has changed now, and waits until it is on the disk.</summary>
    public static void Save() => File.Save();
}

sealed class PreferenceFile
{
    static readonly JsonSerializerOptions Readable = new() { WriteIndented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    readonly string path = Path.Combine(Folders.Persistent, "preferences.json");
    readonly SortedDictionary<string, string> values;
    Task writing = Task.CompletedTask;
    bool changed;

    static PreferenceFile() => AppDomain.CurrentDomain.ProcessExit += static (_, _) => PerWorld<PreferenceFile>.Current.Save();

    public PreferenceFile()
    {
        values = Load();
        World.Current.Each(FrameMoment.End, SaveSoon);
        World.Renewed += SaveLast;
    }

    public string? Read(string key) => values.GetValueOrDefault(key);

    public void Write(string key, string value)
    {
        if (values.TryGetValue(key, out var old) && old == value) return;
        values[key] = value;
        changed = true;
    }

    public void Delete(string key) => changed |= values.Remove(key);

    public void Clear()
    {
        changed |= values.Count > 0;
        values.Clear();
    }

    public void Save()
    {
        writing.Wait();
        if (!changed) return;
        changed = false;
        Put(Content());
    }

    void SaveSoon()
    {
        if (!changed || !writing.IsCompleted) return;
        changed = false;
        Write(Content());
    }

    void Write(byte[] content) => writing = Task.Run(() => Put(content));   // apart, since what it captures costs every call of its method

    void SaveLast()
    {
        World.Renewed -= SaveLast;
        Save();
    }

    /// <summary>What could not be written stays in memory and goes out with the next change.</summary>
    void Put(byte[] content)
    {
        try
        {
            SafeFile.Write(path, content);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The preferences could not be written to {path}: {failure.Message}");
        }
    }

    byte[] Content() => JsonSerializer.SerializeToUtf8Bytes(values, Readable);

    SortedDictionary<string, string> Load()
    {
        try
        {
            if (!File.Exists(path)) return new(StringComparer.Ordinal);
            var read = JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(path));
            return new(read ?? throw new JsonException("There are no values in it."), StringComparer.Ordinal);
        }
        catch (JsonException failure)
        {
            var aside = path + ".broken";
            File.Move(path, aside, overwrite: true);
            Log.Error($"The preferences could not be read and start anew; the old file is now {aside}: {failure.Message}");
        }
        return new(StringComparer.Ordinal);
    }
}
