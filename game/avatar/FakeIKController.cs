using System.Numerics;
using Engine.Drawing;

namespace Vxf;

/// <summary>Turns head and eyes to what the character looks at, and hands their pose on when the character is built anew.</summary>
public sealed class FakeIKController : Component
{
    const string Head = "Bip001 Head", LeftEye = "Eye_2", RightEye = "Eye_1";

    const float MostGlance = 5.5f;   // further round, eyes leave their place on the face

    /// <summary>Those of all characters, also of who has to look straight ahead or isn't seen.</summary>
    public static List<FakeIKController> All => PerWorld<List<FakeIKController>>.Current;

    List<SaveBoneData>? NeedRotations;
    Quaternion glance = Quaternion.Identity;
    float nextGlance;

    /// <summary>How head and eyes stood in the world.</summary>
    public readonly record struct SaveBoneData(Quaternion q, Quaternion cq);

    /// <summary>What the character looks at; without it the eyes wander a little.</summary>
    [Authored] public Transform? lookTarget { get; set; }

    /// <summary>The head, the left eye and the right eye, as far as the character has them.</summary>
    public List<FakeIKBone> fakeBones { get; } = [];

    protected override void OnCreate()
    {
        foreach (var (name, across, up) in ((string, float, float)[])[(Head, 32, 14), (LeftEye, MostGlance, 4), (RightEye, MostGlance, 4)])
            if (ExtensionTransForm.FindTheChildNode(Transform, name) is { } bone) fakeBones.Add(new FakeIKBone(bone, across, up));
        OnLookAtPointChange(null);
        GameEventManager.Instance.RegisterEventList(GameEventDefine.LookAtPoint, OnLookAtPointChange);
        All.Add(this);
    }

    protected override void OnDestroy()
    {
        GameEventManager.Instance.UnregisterEventList(GameEventDefine.LookAtPoint, OnLookAtPointChange);
        All.Remove(this);
    }

    void OnLookAtPointChange(GameEventArgs? args)
    {
        if (!lookTarget.Alive()) lookTarget = MakeUpLookAtPoint.LookAtPoint;
    }

    public List<SaveBoneData> GetBoneRotations() => fakeBones.ConvertAll(static bone => new SaveBoneData(bone.Bone.Rotation, bone.currentQuaternion));

    /// <summary>Takes over how those of another character stood, now and once more after the next animation.</summary>
    public void SetBoneRotations(List<SaveBoneData> rotations)
    {
        NeedRotations = rotations;
        SetBoneLastValue();
    }

    void SetBoneLastValue()
    {
        for (var i = 0; i < fakeBones.Count && i < NeedRotations!.Count; i++) fakeBones[i].Restore(NeedRotations[i]);
    }

    /// <summary>An animation that begins in this frame fades from how the last one held the head, not from where the head was turned to.</summary>
    protected override void OnUpdate()
    {
        foreach (var bone in fakeBones) bone.GiveBack();
    }

    protected override void OnLateUpdate()
    {
        if (NeedRotations is not null)
        {
            SetBoneLastValue();
            NeedRotations = null;
            return;
        }
        if (lookTarget.Alive())
        {
            foreach (var bone in fakeBones) bone.RotateToTarget(lookTarget.Position);
            return;
        }
        Wander();
        for (var i = 0; i < fakeBones.Count; i++)
        {
            if (i == 0 && Camera.Main is { } eye) fakeBones[i].ShowTo(eye.Transform);
            else fakeBones[i].RotateTo(glance);
        }
    }

    void Wander()
    {
        nextGlance -= Time.Delta;
        if (nextGlance > 0) return;
        nextGlance = 1 + Random.Shared.NextSingle() * 2.5f;
        glance = Random.Shared.Next(2) == 0 ? Quaternion.Identity : Turns.Euler(new Vector3(Random.Shared.NextSingle() * 4 - 2, (Random.Shared.NextSingle() * 2 - 1) * MostGlance, 0));
    }
}

/// <summary>A bone that turns to what is looked at, on top of what animations do to it.</summary>
/// <param name="across">How many degrees it turns to each side.</param>
/// <param name="up">And up or down.</param>
public sealed class FakeIKBone(Transform bone, float across, float up)
{
    const float Speed = 7, Behind = 110;   // who stands further round than that is not looked at
    const float Lean = 0.7f;   // of the angle at which the player looks down
    const float Neck = 17;     // degrees by which necks lean back, which helps faces that look at the player only

    Quaternion animated = bone.LocalRotation, shown = bone.LocalRotation;

    public Transform Bone => bone;

    /// <summary>How far it is turned now.</summary>
    public Quaternion currentQuaternion { get; private set; } = Quaternion.Identity;

    public void RotateToTarget(Vector3 target) => RotateTo(TurnTo(target));

    /// <summary>Gardens are seen from above: a head turns a little to the player and leans away, whichever way the character goes, so that one sees a face and not a hat.</summary>
    public void ShowTo(Transform eye)
    {
        FollowAnimation();
        var toHead = Quaternion.Inverse(bone.Parent!.Rotation * animated);
        var toPlayer = Turns.Apply(toHead, -eye.Forward);
        var far = MathF.Max(new Vector2(toPlayer.X, toPlayer.Z).Length(), 1e-5f);
        var (aside, towards) = (-toPlayer.X / far, MathF.Max(-toPlayer.Z / far, 0));   // from behind there is no nearer side
        var away = Quaternion.CreateFromAxisAngle(Turns.Apply(toHead, eye.Right), Lean * MathF.Asin(Math.Clamp(-eye.Forward.Y, -1, 1)));
        RotateTo(away * Turns.Euler(Neck * (towards - 1), 0, 0) * Turns.Euler(0, across * aside, 0));
    }

    /// <summary>Turns bit by bit to a rotation away from how animations hold it.</summary>
    public void RotateTo(Quaternion wanted)
    {
        FollowAnimation();
        currentQuaternion = Quaternion.Slerp(currentQuaternion, wanted, 1 - MathF.Exp(-Speed * Time.Delta));
        shown = bone.LocalRotation = animated * currentQuaternion;
    }

    internal void GiveBack()
    {
        if (bone.LocalRotation == shown) bone.LocalRotation = animated;
    }

    /// <summary>What the bone was not given here, an animation has set.</summary>
    void FollowAnimation()
    {
        if (bone.LocalRotation != shown) animated = bone.LocalRotation;
    }

    internal void Restore(in FakeIKController.SaveBoneData saved)
    {
        bone.Rotation = saved.q;
        currentQuaternion = saved.cq;
        shown = bone.LocalRotation;
    }

    /// <summary>At rest a bone looks along its own backward axis.</summary>
    Quaternion TurnTo(Vector3 target)
    {
        var way = bone.Parent!.ToLocal(target) - bone.LocalPosition;
        var yaw = MathF.Atan2(-way.X, -way.Z) * 180 / MathF.PI;
        if (MathF.Abs(yaw) > Behind) return Quaternion.Identity;
        var pitch = MathF.Atan2(way.Y, new Vector2(way.X, way.Z).Length()) * 180 / MathF.PI;
        return Turns.Euler(new Vector3(Math.Clamp(pitch, -up, up), Math.Clamp(yaw, -across, across), 0));
    }
}
