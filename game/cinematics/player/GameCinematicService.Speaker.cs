using Engine.Drawing;

// Where whoever speaks is seen: a line often begins with another view, and what points to the speaker has to fit the very first picture.
public sealed partial class GameCinematicService
{
    Transform? speakersHead;
    double looksAgain = double.MaxValue;
    float told;   // where the head was seen

    /// <summary>Tells scripts before the next picture where the head is in it, and then again: the camera may still be on its way.</summary>
    public void LookFor(Transform? head) => (speakersHead, looksAgain, told) = (head, 0, float.NaN);

    /// <summary>By now all have moved, and the camera has cut.</summary>
    protected override void OnLateUpdate()
    {
        const float pause = 0.6f, little = 0.01f;   // seconds, and a part of the picture
        if (Time.Now < looksAgain) return;
        looksAgain = speakersHead.Alive() ? Time.Now + pause : double.MaxValue;
        var place = speakersHead.Alive() && Camera.Main is { } camera ? Across(camera, speakersHead) : -1;
        if (MathF.Abs(place - told) < little) return;
        told = place;
        LuaService.Instance.FireEvent("OnSpeakerSeen", place);
    }

    /// <summary>From 0 at the left to 1; -1 for who isn't seen.</summary>
    static float Across(Camera camera, Transform head) =>
        camera.WorldToView(head.Position) is { X: >= 0 and <= 1, Y: >= 0 and <= 1, Z: > 0 } seen ? seen.X : -1;
}
