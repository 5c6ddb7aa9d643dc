using Engine.Drawing;
using Engine.Motion;

/// <summary>What the story does to the finished picture of its camera: the main character stays in focus, a house changes in a blur, light flashes.</summary>
/// <remarks>What the player's quality leaves out, the effects beside it know themselves.</remarks>
public sealed class CameraPostEffectProfile : Component
{
    const string ChangeBloom = "ChangeBloom";
    const float BrightestBloom = 10000;

    Bloom? bloom;
    DepthOfField? dof;
    float usualBloom, usualFrom;
    bool isDof;   // the focus follows the main character
    Tween flash;

    /// <summary>How far behind the main character the focus lies.</summary>
    [Authored] public float dofOffset;

    protected override void OnCreate()
    {
        (bloom, dof) = (Get<Bloom>(), Get<DepthOfField>());
        (usualBloom, usualFrom) = (bloom?.Strength ?? 0, bloom?.From ?? 0);
    }

    protected override void OnEnable()
    {
        Listen(true);
        SetFocus(false);
    }

    protected override void OnDisable()
    {
        Listen(false);
        StopBlur(null);
        EndFlash();
    }

    void Listen(bool isOn)
    {
        var events = GameEventManager.Instance;
        events.Listen(isOn, GameEventDefine.ChangeHouseBegain, StartBlur);
        events.Listen(isOn, GameEventDefine.ChangeHouseEnd, StopBlur);
        events.Listen(isOn, GameEventDefine.ChangeDof, HandleDepthOfField);
        events.Listen(isOn, ChangeBloom, Flash);
    }

    protected override void OnLateUpdate()
    {
        if (isDof) dof?.Focus = dofOffset + CameraOcclusionDetection.CameraTargetDistance;
    }

    void HandleDepthOfField(GameEventArgs? args)
    {
        if (args is not GameEventDefine.IntVec2 change) return;
        SetFocus(change.x == 1);
        dof?.Focus = change.y;
    }

    void SetFocus(bool isOn)
    {
        isDof = isOn;
        dof?.Enabled = isOn;
    }

    /// <summary>The blur is only there while it is seen: a camera without such effects draws faster.</summary>
    void StartBlur(GameEventArgs? args) => Object.GetOrAdd<MotionBlur>();

    void StopBlur(GameEventArgs? args) => Get<MotionBlur>()?.DestroyNow();

    void Flash(GameEventArgs? args)
    {
        if (bloom is null || args is not GameEventDefine.FloatArg { value: var seconds }) return;
        flash.Kill();
        flash = Tween.Value(1, BrightestBloom, seconds / 2, Shine).PingPong(2).Of(this).WhenDone(EndFlash);
    }

    /// <summary>Darker and darker things shine, until all is white.</summary>
    void Shine(float times) => (bloom!.Strength, bloom.From) = (usualBloom * MathF.Floor(times), usualFrom / times);

    void EndFlash()
    {
        flash.Kill();
        if (bloom is not null) (bloom.Strength, bloom.From) = (usualBloom, usualFrom);
    }
}

/// <summary>What moves leaves a trail in the picture of its camera.</summary>
public sealed class MotionBlur : Component, IPictureEffect
{
    RenderTexture? before;

    /// <summary>How much of the last picture is still seen a sixtieth of a second later, from 0 to 1.</summary>
    [Authored] public float Strength { get; set; } = 0.8f;

    public void Apply(RenderTexture picture)
    {
        if (before.Alive() && before.Width == picture.Width && before.Height == picture.Height)
        {
            picture.Paint(before, MathF.Pow(Strength, Time.Delta / Time.FixedStep));
        }
        else
        {
            before?.Destroy();
            before = new RenderTexture(picture.Width, picture.Height, nameof(MotionBlur));
        }
        before.Paint(picture);
    }

    protected override void OnDisable() => before?.Destroy();
}
