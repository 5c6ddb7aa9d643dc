using System.Numerics;
using Engine.Drawing;

/// <summary>Litter in a garden that the player wipes away.</summary>
public sealed class InteractiveWithGarbage : Component
{
    public const string GarbagePre = "Garbage";

    const string CloseEffectColor = "_CloseEffectColor";

    List<MeshRenderer> showRenders = [];
    string eventName = "";
    int curState = -1;   // then 0 while the player cleans up, and 1 when it is gone

    /// <summary>Where its mark is shown; at its own place without it.</summary>
    [Authored] public Transform? showPos;
    [Authored] public string hideAnimation = "Idle00_to_Idle01";

    /// <summary>The size of its mark, in interface units.</summary>
    [Authored] public Vector2 areaSize = new(100, 100);

    public Vector3 getPos() => (showPos ?? Transform).Position;

    protected override void OnCreate()
    {
        showRenders = Object.GetAllBelow<MeshRenderer>();
        eventName = GarbagePre + Object.Name.Replace("(Clone)", "");
    }

    protected override void OnEnable() => GameEventManager.Instance.RegisterEvent(eventName, HandleInterractiveEvent);

    protected override void OnDisable() => GameEventManager.Instance.UnregisterEvent(eventName, HandleInterractiveEvent);

    /// <param name="isGone">Else the cleaning only begins.</param>
    public static void Tell(string name, bool isGone) => GameEventManager.Instance.RaiseEvent(GarbagePre + name, new GameEventDefine.IntArg { value = isGone ? 1 : 0 });

    void HandleInterractiveEvent(GameEventArgs? args)
    {
        if (args is not GameEventDefine.IntArg { value: var state } || state == curState) return;
        curState = state;
        foreach (var shown in showRenders) shown.Material.Set(CloseEffectColor, state);
        if (state != 1) return;
        if (Get<PrefabAnimation>() is { } animation) animation.Play(hideAnimation);
        else Object.Destroy();
    }
}
