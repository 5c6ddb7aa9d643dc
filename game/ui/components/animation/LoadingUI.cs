using System.Collections;
using Engine.Motion;

/// <summary>Plays the clip of its object once and then hides it.</summary>
public sealed class LoadingUI : Component
{
    public void PlayAnimation()
    {
        if (Get<ClipPlayer>() is not { States: [var first, ..] } Anim) return;
        Anim.Play();
        StopRoutines();
        StartRoutine(Close(first.Length));
    }

    IEnumerator Close(float after)
    {
        yield return Wait.Seconds(after);
        Object.ActiveSelf = false;
    }
}
