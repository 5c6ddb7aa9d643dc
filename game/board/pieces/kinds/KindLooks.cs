using coremsg;
using QmCore.Data;
using VX.Core.QmCore;
using static QmCore.Data.QmAnimationStateDefine;

/// <summary>What a kind of board object has beyond what all have: what events tell it, and looks that follow.</summary>
/// <remarks>The next object of the same kind gets them when this one is gone; <see cref="Begin"/> takes all fields back to their first values.</remarks>
public abstract class KindLooks
{
    /// <summary>The view of the object.</summary>
    protected internal QMEntityController view = null!;

    /// <summary>The view shows another object from now on. Its cell is not known yet.</summary>
    public virtual void Begin() { }

    /// <summary>The level begins, and the object stands on its cell.</summary>
    public virtual void Place(QmMapInfo map, MsgInit level) { }

    /// <summary>All objects of the level are there.</summary>
    public virtual void Join(QmMapInfo map) { }

    /// <summary>The board has appeared (0), or what had to be photographed is free (1).</summary>
    public virtual void Present(int state) { }

    /// <summary>Every frame.</summary>
    public virtual void Update() { }

    /// <summary>All of the object has got another sorting order.</summary>
    public virtual void Order() { }

    /// <summary>The view lets go of the object.</summary>
    public virtual void End() { }

    /// <summary>The core tells points. True when that has been shown, and the view does nothing of its own.</summary>
    public virtual bool TakePoints(MsgHp data) => false;

    /// <summary>The object is destroyed and shows it in its own way.</summary>
    /// <returns>Seconds until it is gone; null leaves it to the rows of the kind.</returns>
    public virtual float? Crash() => null;

    /// <summary>The object leaves its cell for its target.</summary>
    public virtual void SetOff() { }

    /// <summary>The object is closed now: a blast that would hurt its kind does nothing.</summary>
    public virtual bool IsShut => false;

    /// <summary>What covered the object is gone.</summary>
    public virtual void Uncover() { }

    /// <summary>Shows what the object does at rest. False leaves it to its points.</summary>
    public virtual bool Rest() => false;

    /// <summary>Shows a skin in its own way, and says which one the skeleton takes; empty for none.</summary>
    public virtual string ShowSkin(string skin) => skin;

    /// <summary>In place of the kind's.</summary>
    internal virtual State[]? Skins => null;

    /// <summary>In place of the kind's; null leaves it to those.</summary>
    internal virtual Loss? LossAt(int hp) => null;

    /// <summary>In place of the kind's.</summary>
    internal virtual Ending? Ending => null;

    protected IMapController Board => view.Controller!;
    protected MapControllerUtility Map => view.Controller!.GetMap();

    protected float Play(State state) => GameHelper.EntityPlayAnimation(view, state);

    /// <summary>Whether something lies over the object.</summary>
    protected bool IsCovered => Map.GetCovering(view.Pos) is not null;

    protected static bool RunsOut(ref float delay)
    {
        if (delay <= 0) return false;
        delay -= Time.Delta;
        return delay <= 0;
    }

    /// <summary>The numbers that the map gives the object on its cell: "50411:50001,8,1,4" names its kind and four more.</summary>
    protected int[] Arguments(QmMapInfo map, List<string> entries) => MatchCore.Level.ArgumentsOf(QmMap.EntryAt(map, entries, view.Pos));
}
