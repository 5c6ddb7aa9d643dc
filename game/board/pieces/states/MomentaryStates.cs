/// <summary>A state that ends with the next frame.</summary>
public abstract class MomentaryState : QmEntityState
{
    public override void Update() => controller.ChangeState(EEntityState.Idle);
}

/// <summary>The object breaks towards another cell.</summary>
public sealed class QmEntityBreakState : MomentaryState;

/// <summary>A flower bed has got something.</summary>
public sealed class QmEntityParterreState : MomentaryState;

/// <summary>The board has appeared, and a big obstacle shows itself.</summary>
public sealed class QmEntityGameStartState : MomentaryState;

/// <summary>The object has been hit by a scent.</summary>
public sealed class QmEntityVanillaHitState : MomentaryState;

/// <summary>The object lets one frame pass.</summary>
public sealed class QmEntityWaitState : MomentaryState;

/// <summary>The player has tapped the piece, and it answers to the end. Quick taps go through its sounds.</summary>
public sealed class QmEntityClickState : MomentaryState
{
    const float INTERVAL_LIMIT_TIME = 3;   // after so many seconds it begins with the first sound again

    public override void OnEnter()
    {
        if (controller.GetPieceInfo()?.ClickAudio is not { Count: > 0 } sounds) return;
        var now = (float)Time.Now;
        var isQuick = now - controller.ClickLastTick <= INTERVAL_LIMIT_TIME;
        var index = isQuick ? Math.Clamp(controller.ClickNextIndex, 0, sounds.Count - 1) : 0;
        (controller.ClickNextIndex, controller.ClickLastTick) = ((index + 1) % sounds.Count, now);
        AudioManager.Instance.PlayAudio(sounds[index]);
    }

    public override void Update()
    {
        if (controller.Graphic?.Playing() is not { Loop: false, IsOver: false }) base.Update();
    }
}
