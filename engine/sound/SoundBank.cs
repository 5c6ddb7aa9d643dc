using System.Xml.Linq;
using Engine.Content;

namespace Engine.Sound;

/// <summary>Events that are loaded and unloaded together.</summary>
public sealed class SoundBank : Living
{
    public List<SoundEvent> Events { get; init; } = [];

    /// <summary>Each element of the file is an <c>Event</c> whose attributes set the members below.</summary>
    public static SoundBank Read(ContentFile file, XElement root)
    {
        var bank = new SoundBank { Name = file.Name };
        var markup = new MemberMarkup(file);
        foreach (var element in root.Elements())
        {
            var one = new SoundEvent();
            markup.SetAttributes(one, element);
            if (element.Attribute("clips") is null && file.Refer<AudioClip>(element, one.Name) is { } namesake) one.Clips.Add(namesake);
            if (bank.Events.Exists(other => other.Name == one.Name)) throw new ContentException(element, $"The event \"{one.Name}\" stands here twice.");
            bank.Events.Add(one);
        }
        return bank;
    }
}

/// <summary>What sounds when an event is posted.</summary>
public sealed class SoundEvent : IAuthoredValue
{
    [Authored(Required = true)] public string Name { get; set; } = "";

    /// <summary>One of them plays, never the same twice running. Without any, the event plays the clip of its own name.</summary>
    [Authored] public List<AudioClip> Clips { get; set; } = [];

    /// <summary>The global parameter of the same name is the bus's volume.</summary>
    [Authored] public string Bus { get; set; } = "SFX";

    [Authored] public bool Loop { get; set; }
    [Authored] public float Volume { get; set; } = 1;

    /// <summary>By how much of its volume a play may be quieter, 0 to 1.</summary>
    [Authored] public float VolumeSpread { get; set; }

    /// <summary>By how many semitones it is higher than its clips.</summary>
    [Authored] public float Pitch { get; set; }

    /// <summary>By how many semitones a play may be higher or lower.</summary>
    [Authored] public float PitchSpread { get; set; }

    /// <summary>Semitones that it climbs step by step while it is heard again and again, there and back. After a rest it begins anew.</summary>
    [Authored] public List<float> Climb { get; set; } = [];

    /// <summary>How many may sound together; one more ends the oldest.</summary>
    [Authored] public int Voices { get; set; } = 4;

    /// <summary>Seconds in which a further post stays silent.</summary>
    [Authored] public float Cooldown { get; set; }

    /// <summary>Fades out all else on its bus, and goes on when it is posted again.</summary>
    [Authored] public bool Alone { get; set; }

    /// <summary>Begins where it was last left, so that nobody hears one beginning over and over.</summary>
    [Authored] public bool Resumes { get; set; }

    /// <summary>What is left of the music while this sounds: 0.2 for what players have waited for, 1 for everything else.</summary>
    [Authored] public float Music { get; set; } = 1;

    /// <summary>Seconds for coming in and for going out.</summary>
    [Authored] public float Fade { get; set; }

    internal int LastClip = -1;
    internal double SilentUntil;
    internal readonly Dictionary<AudioClip, float> LeftAt = [];   // seconds from the clip's start
    double restsAt;
    int climbed;

    /// <summary>By how many semitones the next play is higher.</summary>
    internal float NextPitch()
    {
        const float rest = 1;   // seconds
        if (Climb.Count < 2) return Pitch;
        climbed = Time.RealNow < restsAt ? (climbed + 1) % (2 * Climb.Count - 2) : 0;
        restsAt = Time.RealNow + rest;
        return Pitch + Climb[Math.Min(climbed, 2 * Climb.Count - 2 - climbed)];
    }

    internal AudioClip NextClip()
    {
        var others = Clips.Count - (LastClip < 0 ? 0 : 1);
        LastClip = others == 0 ? 0 : (LastClip + 1 + Random.Shared.Next(others)) % Clips.Count;
        return Clips[LastClip];
    }
}
