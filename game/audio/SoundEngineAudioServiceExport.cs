/// <summary>Sound for scripts.</summary>
public static class SoundEngineAudioServiceExport
{
    static SoundEngineAudioService Service => SoundEngineAudioService.Instance;

    /// <summary>
    /// A name not yet gathered by the service's bank loading is skipped without being remembered,
    /// so a script that asks too early has to ask again.
    /// </summary>
    public static void Load(string bankName) => Service.Load(bankName);
    public static void Unload(string bankName) => Service.Unload(bankName);

    /// <summary>
    /// Sounds on the service's own object and drops the playing id, so the calls below find it by
    /// event name on that same object.
    /// </summary>
    public static void Play(string eventName) => Service.Play(eventName);
    public static void Stop(string eventName) => Service.Stop(eventName);
    public static void Pause(string eventName) => Service.Pause(eventName);
    public static void Resume(string eventName) => Service.Resume(eventName);

    public static void PlayByID(int id) => AudioManager.Instance.PlayAudio(id);
    public static void StopByID(int id) => AudioManager.Instance.StopAudio(id, null);
    /// <summary>
    /// Takes "1" to "6": "3" stops the Effect sources, other text does nothing. Events of the sound
    /// engine play on.
    /// </summary>
    public static void StopByType(string type) => AudioManager.Instance.StopAudioByType(type);

    /// <summary>
    /// From 0 to 1, saved as given: 0.5 reaches the engine as 50.
    /// </summary>
    public static void SetMusicVolume(float volume) => Service.SetMusicVolume(volume);
    public static float GetMusicVolume() => Service.GetMusicVolume();
    public static void SetSoundVolume(float volume) => Service.SetSoundVolume(volume);
    public static float GetSoundVolume() => Service.GetSoundVolume();
    public static void SetVoiceVolume(float volume) => Service.SetVoiceVolume(volume);
    public static float GetVoiceVolume() => Service.GetVoiceVolume();

    /// <summary>
    /// Passed on unscaled and not saved, unlike the volumes above.
    /// </summary>
    public static void SetGlobalRtpcValue(string rtpcName, float value) => Service.SetGlobalRtpcValue(rtpcName, value);

    /// <param name="id">0 mutes the sound of the test tools, anything else lets it play.</param>
    public static void NotPlayGMAudion(int id) => AudioManager.Instance.NotPlayGMAudion = id == 0;
}
