/*
 * Shows the hits on a roulette one after another, then its end. setRouletteHpInfo compares the new
 * points with the stored ones and queues an animation for each colour that lost some; Update plays
 * the next when the last is over. A colour is the same index, 0 to 3, in points, in Colours and in
 * the animation states. Crash drops what still waits and starts the clock of the firework.
 */
using System.Numerics;
using coremsg;
using QmCore.Data;
using tbl;
using VX.Game.Effect;
using static QmCore.Data.QmAnimationStateDefine;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>A roulette has two fields of each colour. When all have been hit it lights up and goes off.</summary>
sealed class RouletteLooks : KindLooks
{
    const int Full = 2;
    [RowOf(typeof(AudioEventBase))] const int HitAudio = 40262, FireworkAudio = 40263;
    [RowOf(typeof(QmEffectInfo))] const int LightEffect = 1152, FireworkEffect = 1117;
    const float FireworkWait = 1, FireworkTime = 0.1f;

    /// <summary>In the order of the colours below; yellow is drawn as pink is called.</summary>
    static readonly string[] Colours = ["Red", "Blue", "Green", "Pink"];

    static readonly Vector3[] Lights =
        [.. from x in new[] { -0.68f, -0.44f, -0.2f, 0.04f } from y in new[] { 0.57f, 0.28f } select new Vector3(x, y, 0)];

    readonly int[] points = new int[4];
    readonly Queue<State> queue = [];
    readonly List<EffectItem> lights = [];
    float showing, firework;   // seconds until a hit has been shown, and until the firework

    public override void Begin()
    {
        Array.Fill(points, Full);
        queue.Clear();
        (showing, firework) = (0, 0);
        Refresh();
    }

    public void setRouletteHpInfo(MsgRouletteHp info)
    {
        Hit(0, info.hp_red);
        Hit(1, info.hp_blue);
        Hit(2, info.hp_green);
        Hit(3, info.hp_yellow);
        if (showing <= 0) ShowNext();
    }

    void Hit(int colour, int left)
    {
        // Each colour has two states in a row, for 0 and 1 left. Blue (1) with 1 left gives
        // Roulette_Red_1 + 3. A fall from 2 to 0 in one message queues only the state for 0.
        if (left < points[colour] && left is 0 or 1) queue.Enqueue(Roulette_Red_1 + 2 * colour + left);
        points[colour] = left;
    }

    void ShowNext()
    {
        if (!queue.TryDequeue(out var state)) return;
        // At least one step, because RunsOut never reports a delay that starts at zero, and Update
        // would not go on to the next hit.
        showing = Math.Max(Play(state), Time.FixedStep);
        AudioManager.Instance.PlayAudio(HitAudio);
    }

    public override void Update()
    {
        if (RunsOut(ref showing))
        {
            // Draws the newest points, even those whose animations still wait.
            Refresh();
            ShowNext();
        }
        if (!RunsOut(ref firework)) return;
        AudioManager.Instance.PlayAudio(FireworkAudio);
        EffectItem.Play(new EffectParams(FireworkEffect, view, new Vector3(-0.3f, 0.3f, 0)));
    }

    /// <summary>A field that was hit is short, the others are long.</summary>
    void Refresh()
    {
        for (var i = 0; i < Colours.Length; i++)
        {
            // With 1 left only the lower field is short, with 0 both are.
            Show(i, "_Up", isHit: points[i] < 1);
            Show(i, "_Down", isHit: points[i] <= 1);
        }
    }

    void Show(int colour, string side, bool isHit)
    {
        Stretch("Long_" + Colours[colour] + side, !isHit);
        Stretch("Short_" + Colours[colour] + side, isHit);
    }

    void Stretch(string name, bool isSeen)
    {
        if (view.Graphic?.Find(name) is { } bone) bone.ScaleBy = isSeen ? Vector2.One : Vector2.Zero;
    }

    public override float? Crash()
    {
        (showing, firework) = (0, FireworkWait);
        // Otherwise a waiting hit could later play over the blast.
        queue.Clear();
        foreach (var place in Lights) lights.Add(EffectItem.Play(new EffectParams(LightEffect, view, place)));
        Play(Blast);
        // The object stays for at least 1.1 seconds, so that the firework at 1 second still gets
        // its Update.
        return Math.Max(view.TickDuration * Time.FixedStep, FireworkWait + FireworkTime);
    }

    public override void End()
    {
        foreach (var light in lights) light.Recycle();
        // These looks serve another object later, which must not recycle the same lights again.
        lights.Clear();
    }
}
