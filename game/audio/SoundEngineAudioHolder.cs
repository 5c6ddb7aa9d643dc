using Engine.Sound;

namespace Vxf;

/// <summary>Carries the sounds of its object. The first one that plays there brings it.</summary>
/// <remarks>A playing id picks one sound; 0 means all of the event.</remarks>
public sealed class SoundEngineAudioHolder : Component
{
    const string Volume = "SFX";

    static SoundEngine Engine => SoundEngine.Current;

    /// <returns>The playing id; 0 when nothing sounds.</returns>
    public uint Play(string eventName) => Engine.Post(eventName, Object);

    public void Stop(string eventName, uint playingID = 0, int fadeTimeMs = 0) => Engine.Stop(eventName, Object, playingID, Seconds(fadeTimeMs));

    public void Pause(string eventName, uint playingID = 0, int fadeTimeMs = 0) => Engine.Pause(eventName, Object, playingID, Seconds(fadeTimeMs));

    public void Resume(string eventName, uint playingID = 0, int fadeTimeMs = 0) => Engine.Resume(eventName, Object, playingID, Seconds(fadeTimeMs));

    public void SeekByTime(string eventName, int positionMs) => Engine.Seek(eventName, Object, Seconds(positionMs));

    /// <param name="percent">0 is the start, 1 the end.</param>
    public void SeekByPercent(string eventName, float percent) => Engine.SeekPart(eventName, Object, percent);

    /// <param name="volume">From 0 to 100.</param>
    public void SetObjectVolume(float volume) => SetObjectRtpcValue(Volume, volume);

    public void SetObjectRtpcValue(string rtpcName, float value, int duration = 0) =>
        Engine.SetParameter(rtpcName, value, Object, seconds: Seconds(duration));

    /// <inheritdoc cref="SetObjectVolume"/>
    public void SetVolumeByPlayingID(float volume, uint playingID) => SetRtpcValueByPlayingID(Volume, volume, playingID);

    public void SetRtpcValueByPlayingID(string rtpcName, float value, uint playingID, int duration = 0) =>
        Engine.SetParameter(rtpcName, value, id: playingID, seconds: Seconds(duration));

    static float Seconds(int milliseconds) => milliseconds / 1000f;
}
