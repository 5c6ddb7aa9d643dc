using System.Collections;
using Engine.Content;
using Engine.Sound;

namespace Vxf;

/// <summary>The game's line to the sound engine: banks by name, events by name, and the volumes that the player has chosen.</summary>
public sealed class SoundEngineAudioService : Singleton<SoundEngineAudioService>
{
    const float VolumnMax = 100;
    const string BankLabel = "SoundEngineBankAsset";

    /// <summary>The player's volumes: where each is kept, and the parameter of the sound engine that follows it.</summary>
    static readonly (string Preference, string Parameter)
        Music = ("Music_Native", "Music"), Sound = ("Sound_Native", "SFX"), Voice = ("Voice_Native", "vo_fader");

    readonly Dictionary<string, SoundBank> SoundBanks = [];

    static SoundEngine Engine => SoundEngine.Current;

    /// <summary>The volumes hold at once; the banks arrive when they are loaded.</summary>
    public void Init()
    {
        VXDebug.Log("Start Init SoundEngine");
        StartRoutine(LoadBanks());
        SetMusicVolume(GetMusicVolume());
        SetSoundVolume(GetSoundVolume());
        SetVoiceVolume(GetVoiceVolume());
    }

    protected override void OnInit()
    {
        App.PauseChanged += Rest;
        App.FocusChanged += RestUnfocused;
    }

    protected override void OnRelease()
    {
        App.PauseChanged -= Rest;
        App.FocusChanged -= RestUnfocused;
        Engine.Clear();
    }

    static void RestUnfocused(bool focused) => Rest(!focused);

    static void Rest(bool rests)
    {
        if (rests) Engine.Suspend();
        else Engine.Wake();
        Engine.Render();
    }

    IEnumerator LoadBanks()
    {
        VXDebug.Log("LoadBankAsset");
        var load = Assets.LoadLabel<SoundBank>(BankLabel);
        yield return load;
        foreach (var bank in load.Result!)
        {
            VXDebug.Log("BankAsset Loaded " + bank.Name);
            SoundBanks[bank.Name] = bank;
        }
        VXDebug.Log("All Bank Asset Loaded");
        LoadAsync("Common");
        LoadAsync("Login");
    }

    /// <summary>A bank that is not there, or not yet, is passed over.</summary>
    public void Load(string bankName)
    {
        if (SoundBanks.TryGetValue(bankName, out var bank)) Engine.Load(bank);
    }

    /// <summary>The same, and notes whether the bank is there.</summary>
    public void LoadAsync(string bankName)
    {
        VXDebug.Log($"SoundEngineAudioService load Bank Async {bankName} contains {SoundBanks.ContainsKey(bankName)}");
        Load(bankName);
    }

    public void Unload(string bankName)
    {
        if (SoundBanks.TryGetValue(bankName, out var bank)) Engine.Unload(bank);
    }

    /// <summary>Plays the event for the whole game.</summary>
    /// <returns>The playing id; 0 when nothing sounds.</returns>
    public uint Play(string eventName) => Play(Object, eventName);

    public uint Play(SceneObject obj, string eventName) => obj.GetOrAdd<SoundEngineAudioHolder>().Play(eventName);

    public void Stop(string eventName) => Engine.Stop(eventName, Object);

    public void Pause(string eventName) => Engine.Pause(eventName, Object);

    public void Resume(string eventName) => Engine.Resume(eventName, Object);

    public float GetMusicVolume() => getNativeVolume(Music.Preference);
    public float GetSoundVolume() => getNativeVolume(Sound.Preference);
    public float GetVoiceVolume() => getNativeVolume(Voice.Preference);

    /// <param name="value">From 0 to 1.</param>
    public void SetMusicVolume(float value) => SetVolume(Music, value);

    /// <inheritdoc cref="SetMusicVolume"/>
    public void SetSoundVolume(float value) => SetVolume(Sound, value);

    /// <inheritdoc cref="SetMusicVolume"/>
    public void SetVoiceVolume(float value) => SetVolume(Voice, value);

    void SetVolume((string Preference, string Parameter) volume, float value)
    {
        setNativeVolume(volume.Preference, value);
        SetGlobalRtpcValue(volume.Parameter, value * VolumnMax);
    }

    public float getNativeVolume(string key) => Preferences.GetFloat(key, 1);

    public void setNativeVolume(string key, float value) => Preferences.SetFloat(key, value);

    /// <param name="value">From 0 to 100.</param>
    public void SetGlobalRtpcValue(string rtpcName, float value) => Engine.SetParameter(rtpcName, value);
}
