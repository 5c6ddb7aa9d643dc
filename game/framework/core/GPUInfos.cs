using Engine.Content;

/// <summary>Decides when the program starts how much this device can show: 0 little, 2 all.</summary>
public sealed class GPUInfos : Component
{
    /// <summary>Known devices, a line each: a remark, the name of the graphics device, its tier.</summary>
    [Authored] public DataFile? infosData;

    public static int GPU_LEVEL
    {
        get => PerWorld<Tier>.Current.Level;
        private set => PerWorld<Tier>.Current.Level = value;
    }

    protected override void OnCreate()
    {
        if (Preferences.GetInt(GameQualityLevel.Preference, -1) is var stored and >= 0 and <= 2) GPU_LEVEL = stored;
        else if (infosData is null) VXDebug.LogWarning("GPUInfo infosData is null!!");
        else GPU_LEVEL = Decide(infosData.Text.Split('\n'), Device.GraphicsName, Device.ProcessorFrequency);
    }

    /// <summary>The exact name anywhere in the table counts before a longer one that contains it, and any name before the processor.</summary>
    public static int Decide(string[] lines, string graphics, int megahertz) =>
        Find(lines, known => known == graphics) ?? Find(lines, known => graphics != "" && known.Contains(graphics)) ?? ByProcessor(megahertz);

    static int? Find(string[] lines, Func<string, bool> matches)
    {
        foreach (var line in lines)
        {
            var fields = line.Split(',');
            if (fields.Length > 1 && matches(fields[1])) return int.TryParse(fields.ElementAtOrDefault(2), out var tier) ? tier : 0;
        }
        return null;
    }

    static int ByProcessor(int megahertz)
    {
        VXDebug.LogWarning("GPUInfo miss match");
        return megahertz <= 2300 ? 0 : megahertz <= 2600 ? 1 : 2;
    }

    sealed class Tier
    {
        public int Level = 1;
    }
}
