using Engine.Ui;
using Vxf.UI.AnimationOrTween;

namespace Vxf.UI;

/// <summary>Plays the tweens of an object that belong to one group, and tells when the last of them has ended.</summary>
public sealed class PlayTween : Component, IPointerDown
{
    readonly List<Tweener> mTweens = [], mActive = [];

    /// <summary>Whose end is being told.</summary>
    public static PlayTween? current { get; private set; }

    /// <summary>Whose tweens are played; its own object where none is set.</summary>
    [Authored] public SceneObject? tweenTarget;
    [Authored] public int tweenGroup;

    /// <summary>A press or its own appearance starts the play; all others leave it to the scripts.</summary>
    [Authored] public Trigger trigger;
    [Authored] public Direction playDirection = Direction.Forward;
    [Authored] public bool resetOnPlay;
    [Authored] public bool resetIfDisabled;
    [Authored] public EnableCondition ifDisabledOnPlay;
    [Authored] public DisableCondition disableWhenFinished;

    /// <summary>Also plays the tweens of what lies below the target.</summary>
    [Authored] public bool includeChildren;

    public Action? onFinished;

    SceneObject Target => tweenTarget ?? Object;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (trigger == Trigger.OnClick) Play(true);
    }

    protected override void OnEnable()
    {
        if (trigger == Trigger.OnActivateTrue) Play(true);
    }

    public void Play(bool forward)
    {
        WaitForNone();   // or a tween that still runs would be counted twice
        if (!UITools.GetActive(Target))
        {
            if (ifDisabledOnPlay != EnableCondition.EnableThenPlay) return;
            UITools.SetActive(Target, true);
        }

        mTweens.Clear();
        if (includeChildren) Target.GetAllBelow(mTweens);
        else Target.GetAll(mTweens);
        if (mTweens.Count == 0 && disableWhenFinished != DisableCondition.DoNotDisable) UITools.SetActive(Target, false);

        foreach (var tween in mTweens)
        {
            if (tween.tweenGroup != tweenGroup) continue;
            mActive.Add(tween);
            tween.onFinished += OnFinished;
        }
        for (var i = 0; i < mTweens.Count; i++)   // some end at once
            if (mTweens[i].tweenGroup == tweenGroup) Start(mTweens[i], forward == (playDirection != Direction.Reverse));
    }

    void Start(Tweener tween, bool forward)
    {
        if (playDirection == Direction.Toggle)
        {
            tween.Toggle();
            return;
        }
        if (resetOnPlay || resetIfDisabled && !tween.Enabled) tween.ResetToBeginning();
        tween.Play(forward);
    }

    void OnFinished()
    {
        Drop(Tweener.current!);
        if (mActive.Count == 0) TellFinished();
    }

    void TellFinished()
    {
        var outer = current;
        current = this;
        onFinished.Tell(this);
        current = outer;
    }

    void Drop(Tweener tween)
    {
        tween.onFinished -= OnFinished;
        mActive.Remove(tween);
    }

    void WaitForNone()
    {
        while (mActive.Count > 0) Drop(mActive[^1]);
    }

    protected override void OnUpdate()
    {
        PassOverHidden();
        DisableWhenFinished();
    }

    /// <summary>A tween that is hidden or switched off on its way has no end: the group ends without it.</summary>
    void PassOverHidden()
    {
        if (mActive.Count == 0) return;
        for (var i = mActive.Count - 1; i >= 0; i--)
            if (!mActive[i].IsRunning) Drop(mActive[i]);
        if (mActive.Count == 0) TellFinished();
    }

    /// <summary>Deactivates the target once the whole group has ended in the direction that asks for it.</summary>
    void DisableWhenFinished()
    {
        if (disableWhenFinished == DisableCondition.DoNotDisable || mTweens.Count == 0) return;
        var isWanted = true;
        foreach (var tween in mTweens)
        {
            if (tween.tweenGroup != tweenGroup) continue;
            if (tween.Enabled) return;
            isWanted &= (int)tween.direction == (int)disableWhenFinished;
        }
        WaitForNone();
        mTweens.Clear();
        if (isWanted) UITools.SetActive(Target, false);
    }

    /// <summary>The seconds of the longest tween that was played last, whatever its group.</summary>
    public float GetDuration()
    {
        if (mTweens.Count == 0) VXDebug.LogError("[PlayTween][GetDuration]no tweens " + Object.Name);
        var longest = 0f;
        foreach (var tween in mTweens) longest = MathF.Max(longest, tween.duration);
        return longest;
    }

    public void SetDuration(float duration)
    {
        foreach (var tween in mTweens) tween.duration = duration;
    }
}
