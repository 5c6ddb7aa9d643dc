using Engine.Drawing;

namespace Vxf;

/// <summary>The life of a face: it blinks, talks and shows moods, whatever the body does. Clips may drive its moods.</summary>
public sealed class Expression : Component
{
    const float BlinkLength = 0.16f, Quickness = 14;
    const float Sympathy = 0.55f;   // how much of a speaker's sadness listeners show
    static readonly string[] Sounds = ["mouth_A", "mouth_D", "mouth_F"];

    SkinnedMeshRenderer? face;
    float nextBlink, stareLeft, talkLeft, soundLeft;
    int sound;
    readonly float[] mouth = new float[Sounds.Length];
    float joy, brows, eyes, lastJoy;
    Expression? speaker;

    /// <summary>From -1, sad, to 1, happy.</summary>
    public float Joy { get; set; }

    /// <summary>What the face shows of it. At rest it smiles a little, but not at somebody who is sad, unless it has answered them with a smile.</summary>
    public float Mood => Joy == 0 && speaker.OrNone() is { Joy: < 0 and var sadness } ? sadness * Sympathy : Joy;

    /// <summary>From -1, cross, to 1, surprised.</summary>
    public float Brows { get; set; }

    /// <summary>How far the eyes are shut, as in sleep or with laughter.</summary>
    public float Eyes { get; set; }

    /// <summary>It speaks as long as this is set; clips of speaking people set it.</summary>
    public bool Talks { get; set; }

    public bool IsTalking => Talks || talkLeft > 0;

    /// <summary>Moves the mouth as if it spoke for so many seconds; 0 ends it.</summary>
    public void Talk(float seconds) => (talkLeft, speaker) = (seconds, null);

    /// <summary>Is silent, and feels with whoever speaks.</summary>
    public void Listen(Expression? to) => (talkLeft, speaker) = (0, to);

    /// <summary>Keeps the eyes open for so many seconds, for a photograph.</summary>
    public void Stare(float seconds) => stareLeft = seconds;

    /// <summary>Shows at once what the face is on its way to, and doesn't blink: a picture of it stays.</summary>
    public void Settle()
    {
        if (!face.Alive() && (face = FindFace()) is null) return;
        (joy, brows, nextBlink) = (Mood, Brows, Math.Max(nextBlink, 1));
        ShowEyes();
        ShowMood();
    }

    protected override void OnLateUpdate()
    {
        if (Joy > Math.Max(lastJoy, 0)) speaker = null;   // one that fades is left over from before
        lastJoy = Joy;
        if (!face.Alive() && (face = FindFace()) is null) return;
        var way = 1 - MathF.Exp(-Quickness * Time.Delta);
        Blink();
        Speak(way);
        (joy, brows) = (Follow(joy, Mood, way), Follow(brows, Brows, way));
        ShowMood();
    }

    void ShowMood()
    {
        face!.SetShape("xiao", joy);
        face.SetShape("mei_up", Math.Max(brows, 0));
        face.SetShape("mei_down", Math.Max(-brows, 0));
    }

    /// <summary>Whatever else the character has, only its face has shapes.</summary>
    SkinnedMeshRenderer? FindFace() => Object.GetAllBelow<SkinnedMeshRenderer>().Find(static part => part.Mesh?.Skin?.Shapes.Length > 0);

    void Blink()
    {
        nextBlink -= Time.Delta;
        if (nextBlink < 0) nextBlink = 1.5f + Random.Shared.NextSingle() * 4;
        ShowEyes();
        stareLeft -= Time.Delta;
    }

    void ShowEyes()
    {
        eyes = stareLeft > 0 ? 0 : Math.Max(Eyes, nextBlink < BlinkLength ? 1 - MathF.Abs(nextBlink / BlinkLength * 2 - 1) : 0);
        face!.SetShape("biyan", MathF.Round(eyes * 8) / 8);   // the mesh changes only when it is seen
    }

    void Speak(float way)
    {
        talkLeft -= Time.Delta;
        soundLeft -= Time.Delta;
        if (soundLeft < 0) (soundLeft, sound) = (0.07f + Random.Shared.NextSingle() * 0.1f, Random.Shared.Next(Sounds.Length + 1));
        for (var i = 0; i < Sounds.Length; i++)
        {
            mouth[i] = Follow(mouth[i], IsTalking && i == sound ? 1 : 0, way * 1.4f);
            face!.SetShape(Sounds[i], mouth[i]);
        }
    }

    static float Follow(float now, float wanted, float way) => MathF.Abs(wanted - now) < 0.02f ? wanted : now + (wanted - now) * Math.Min(way, 1);
}
