/*
 * Supplies the kinds of animation that DTAnimMgr can play in a group. Four of them only adapt a
 * property of a part (colour, position, angles or scale) to StagedTween by packing it into a
 * Vector4 and naming the tween that moves it. The last one needs no tween: it records its parts
 * when enabled, changes them in Prepare and puts them back in Reset.
 */
using System.Collections;
using System.Numerics;
using Engine.Drawing;
using Engine.Motion;

/// <summary>Lets sprites fade in one after another.</summary>
public sealed class DTAnimFade : StagedTween<SpriteRenderer>
{
    [Authored] public Color endColor = Color.Clear;

    protected override Vector4 Value => endColor.ToVector();
    protected override Vector4 Read(SpriteRenderer part) => part.Color.ToVector();
    protected override void Write(SpriteRenderer part, Vector4 value) => part.Color = ToColor(value);
    protected override Tween Move(SpriteRenderer part, Vector4 to) => Tween.Tint(part, ToColor(to), duration);
    protected override Living Moved(SpriteRenderer part) => part;
    /// <summary>
    /// Hiding switches the renderer alone, so the part's object stays active.
    /// </summary>
    protected override bool IsShown(SpriteRenderer part) => part.Enabled;
    protected override void Show(SpriteRenderer part, bool visible) => part.Enabled = visible;

    static Color ToColor(Vector4 value) => new(value.X, value.Y, value.Z, value.W);
}

/// <summary>Lets parts drop into place.</summary>
public sealed class DTAnimMove : StagedTween<StagePart>
{
    /// <summary>In the world.</summary>
    [Authored] public Vector3 endPosition = new(0, 3, 0);

    protected override Vector4 Value => endPosition.AsVector4();
    protected override Vector4 Read(StagePart part) => part.Transform.LocalPosition.AsVector4();
    protected override void Write(StagePart part, Vector4 value) => part.Transform.LocalPosition = value.AsVector3();
    /// <summary>
    /// Position is handled in two spaces: Read and Write use local values, while Now, Jump and Move
    /// use world ones, as endPosition does. Mixing them would misplace parts whose parent is not at
    /// the origin.
    /// </summary>
    protected override Vector4 Now(StagePart part, Vector4 found) => part.Transform.Position.AsVector4();
    protected override void Jump(StagePart part, Vector4 to) => part.Transform.Position = to.AsVector3();
    protected override Tween Move(StagePart part, Vector4 to) => Tween.Move(part.Transform, to.AsVector3(), duration);
}

/// <summary>Lets parts turn into place.</summary>
public sealed class DTAnimRotate : StagedTween<StagePart>
{
    /// <summary>In degrees.</summary>
    [Authored] public Vector3 endAngle;

    protected override Vector4 Value => endAngle.AsVector4();
    protected override Vector4 Read(StagePart part) => part.Transform.LocalEuler.AsVector4();
    protected override void Write(StagePart part, Vector4 value) => part.Transform.LocalEuler = value.AsVector3();
    protected override Tween Move(StagePart part, Vector4 to) => Tween.Turn(part.Transform, to.AsVector3(), duration);
}

/// <summary>Lets parts grow into place.</summary>
public sealed class DTAnimScale : StagedTween<StagePart>
{
    [Authored] public Vector3 endScale;

    protected override Vector4 Value => endScale.AsVector4();
    /// <summary>
    /// Multiplies instead of adding: a part at scale 2 with an endScale of 1.5 goes to 3, and an
    /// endScale of 1 leaves it as it is.
    /// </summary>
    protected override Vector4 Shifted(Vector4 now) => now * Value;
    protected override Vector4 Read(StagePart part) => part.Transform.LocalScale.AsVector4();
    protected override void Write(StagePart part, Vector4 value) => part.Transform.LocalScale = value.AsVector3();
    /// <summary>
    /// Takes the scale handed in, not the one the part has at this moment.
    /// </summary>
    protected override Vector4 Now(StagePart part, Vector4 found) => found;
    protected override Tween Move(StagePart part, Vector4 to) => Tween.Scale(part.Transform, to.AsVector3(), duration);
}

/// <summary>Puts parts somewhere else at once.</summary>
public sealed class DTAnimSetTransform : DTAnim
{
    readonly List<(Transform Part, Vector3 Position, Vector3 Turn, Vector3 Scale)> parts = [];

    [Authored] public Vector3 position;
    [Authored] public Vector3 rotation;
    [Authored] public Vector3 scale;

    protected override void OnEnable()
    {
        // Without this, enabling again would list each part twice. The recorded local values are
        // what Reset returns to.
        parts.Clear();
        foreach (var part in Target.Object.GetAllBelow<StagePart>()) parts.Add((part.Transform, part.Transform.LocalPosition, part.Transform.LocalEuler, part.Transform.LocalScale));
    }

    public override void Prepare()
    {
        foreach (var (part, _, _, _) in parts)
        {
            // Relative values add to what the part has now, even for scale: 1 and 0.5 give 1.5.
            // Otherwise the zeros of default make the authored values final. A second relative
            // call without Reset shifts the parts again.
            var (wasAt, turn, size) = relative ? (part.LocalPosition, part.LocalEuler, part.LocalScale) : default;
            Put(part, wasAt + position, turn + rotation, size + scale);
        }
    }

    protected override IEnumerator Steps()
    {
        // Prepare has already made the change, so the end is reported at once, without waiting a
        // frame.
        OnComplete();
        yield break;
    }

    public override void Reset()
    {
        // Parts destroyed since they were recorded are skipped.
        foreach (var (part, at, turn, size) in parts)
            if (part.Alive()) Put(part, at, turn, size);
    }

    static void Put(Transform part, Vector3 position, Vector3 turn, Vector3 scale) => (part.LocalPosition, part.LocalEuler, part.LocalScale) = (position, turn, scale);
}
