using System.Numerics;

// What older scenes carry, and what does nothing any more. These kinds are known so that such scenes still play.

/// <summary>The colours of a garden's picture are those of its scene.</summary>
public sealed class FColorGradingEvent : FEvent;

/// <summary>An <see cref="FSetTransformEvent"/> puts things somewhere.</summary>
public sealed class FSetIsoObjectPositionEvent : FEvent
{
    [Authored] public Vector3 Position { get; set; }
}

/// <summary>Animators move whether a camera sees them or not.</summary>
public sealed class FSetAnimatorCullingModeEvent : FEvent;

/// <summary>New players get their present outside the story.</summary>
public sealed class FNewUserGiftEvent : FEvent
{
    protected override void OnTrigger(float time) => VXDebug.Log("[FNewUserGiftEvent][OnTrigger]剧情中不再触发新手礼包");
}

/// <summary>What characters wear is up to their outfits. Whoever makes the scene hears that it changes nothing.</summary>
public sealed class FChangeNPCMaterialsEvent : FEvent
{
    [Authored] public int npcId;

    protected override void OnTrigger(float time) => CommonPopupText.DebugAlert("FChangeNPCMaterials OnTrigger no skin " + npcId);
}
