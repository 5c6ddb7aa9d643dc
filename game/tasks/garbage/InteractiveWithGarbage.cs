using System.Numerics;
using Engine.Drawing;

/// <summary>Something in the garden that the player wipes away during a scene of the story.</summary>
public sealed class InteractiveWithGarbage : Component
{
    /// <summary>Tells the thing whose name follows what becomes of it, by an <see cref="GameEventDefine.IntArg"/>: 0 the cleaning begins, 1 it is gone.</summary>
    public const string GarbagePre = "Garbage";

    const string _CloseEffectColor = "_CloseEffectColor";

    string eventName = "";
    List<MeshRenderer> showRenders = [];
    int curState = -1;

    /// <summary>Where the player has to wipe; here unless set.</summary>
    [Authored] public Transform? showPos;

    /// <summary>The animation with which it goes.</summary>
    [Authored] public string hideAnimation = "Idle00_to_Idle01";

    /// <summary>How large the place to wipe is, in interface units.</summary>
    [Authored] public Vector2 areaSize = new(100);

    public Vector3 getPos() => (showPos.OrNone() ?? Transform).Position;

    protected override void OnCreate()
    {
        eventName = Object.Name.Replace("(Clone)", "");
        showRenders = Object.GetAllBelow<MeshRenderer>();
    }

    protected override void OnEnable() => GameEventManager.Instance.RegisterEvent(GarbagePre + eventName, HandleInterractiveEvent);

    protected override void OnDisable() => GameEventManager.Instance.UnregisterEvent(GarbagePre + eventName, HandleInterractiveEvent);

    void HandleInterractiveEvent(GameEventArgs? arg)
    {
        if (arg is not GameEventDefine.IntArg { value: var state } || state == curState) return;
        var isFirst = curState < 0;
        curState = state;
        foreach (var shown in showRenders)
        {
            if (!shown.Alive()) break;
            if (isFirst) shown.Material = shown.Material.Copy();   // others may be made of the same
            shown.Material.Set(_CloseEffectColor, state);
        }
        if (state != 1) return;
        if (Get<PrefabAnimation>() is { } moves) moves.Play(hideAnimation);
        else Object.DestroyNow();
    }
}
