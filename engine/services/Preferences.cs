using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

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
    public static void DeleteAll() => DeleteAll(static _ => true);
    public static void DeleteAll(Predicate<string> isMeant) => File.Clear(isMeant);

    /// <summary>False while what changes can't be kept: the disk is full, or the folder is closed to this program.</summary>
    public static bool AreKept => File.IsKept;

    /// <summary>Writes what has changed now, and waits until it is on the disk.</summary>
    public static void Save() => File.Save();
}

sealed class PreferenceFile
{
    const double Patience = 5;   // seconds until what could not be written is tried again

    static readonly JsonDocumentOptions Edited = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };   // by people

    readonly string path = Path.Combine(Folders.Persistent, "preferences.json");
    readonly SortedDictionary<string, string> values = new(StringComparer.Ordinal);
    readonly bool isReadable = true;
    Task writing = Task.CompletedTask;
    double written;
    bool changed;
    volatile bool failed;

    static PreferenceFile() => AppDomain.CurrentDomain.ProcessExit += static (_, _) => PerWorld<PreferenceFile>.Current.Save();

    public PreferenceFile()
    {
        try
        {
            if (File.Exists(path)) Load();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            isReadable = false;
            Log.Error($"The preferences in {path} can't be read. They stay as they are, and nothing new is kept: {failure.Message}");
        }
        World.Current.Each(FrameMoment.End, SaveSoon);
        World.Renewed += SaveLast;
    }

    /// <summary>Whether all is well with the disk, as far as is known.</summary>
    public bool IsKept => isReadable && !failed;

    public string? Read(string key) => values.GetValueOrDefault(key);

    public void Write(string key, string value)
    {
        if (values.TryGetValue(key, out var old) && old == value) return;
        values[key] = value;
        changed = true;
    }

    public void Delete(string key) => changed |= values.Remove(key);

    public void Clear(Predicate<string> isMeant)
    {
        foreach (var key in values.Keys.Where(key => isMeant(key)).ToArray()) Delete(key);
    }

    public void Save()
    {
        writing.Wait();
        if (!changed && !failed) return;
        changed = false;
        Put(values);
    }

    void SaveSoon()
    {
        if (!writing.IsCompleted || !changed && !(failed && Time.RealNow > written + Patience)) return;
        changed = false;
        written = Time.RealNow;
        Write(new SortedDictionary<string, string>(values, StringComparer.Ordinal));
    }

    void Write(SortedDictionary<string, string> content) => writing = Task.Run(() => Put(content));   // apart, since what it captures costs every call of its method

    void SaveLast()
    {
        World.Renewed -= SaveLast;
        Save();
    }

    void Put(SortedDictionary<string, string> content)
    {
        if (!isReadable) return;
        try
        {
            SafeFile.Write(path, JsonSerializer.SerializeToUtf8Bytes(content, PreferenceStyle.Readable));
            failed = false;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            if (!failed) Log.Error($"The preferences could not be written to {path}. It is tried again until it works: {failure.Message}");
            failed = true;
        }
    }

    void Load()
    {
        try
        {
            using var read = JsonDocument.Parse(File.ReadAllText(path), Edited);
            if (read.RootElement.ValueKind != JsonValueKind.Object) throw new JsonException("There are no values in it.");
            foreach (var value in read.RootElement.EnumerateObject()) values[value.Name] = value.Value.ToString();
        }
        catch (JsonException failure)
        {
            var aside = path + ".broken";
            File.Move(path, aside, overwrite: true);
            Log.Error($"The preferences could not be read and start anew; the old file is now {aside}: {failure.Message}");
        }
    }
}

/// <summary>Stands apart, so that no start waits for it: most only read.</summary>
static class PreferenceStyle
{
    public static readonly JsonSerializerOptions Readable = new() { WriteIndented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, TypeInfoResolver = PreferenceFormat.Default };
}

/// <summary>How preferences are written, worked out when the program is built.</summary>
[JsonSerializable(typeof(SortedDictionary<string, string>))]
sealed partial class PreferenceFormat : JsonSerializerContext;
