using VX.Game.Effect;

// What only some kinds have.
public sealed partial class QMEntityController
{
    ShownKind? kind;

    /// <summary>What only this kind has; null where its row says all.</summary>
    public KindLooks? Looks { get; private set; }

    internal Loss? LossAt(int points)
    {
        if (Looks?.LossAt(points) is { } own) return own;
        if (_info is null) return null;
        foreach (var row in _info.Losses)
            if (row.Hp == points) return new Loss(row.Animation, row.Audio, row.Effect, row.Order, row.X, row.Y);
        return null;
    }

    /// <summary>A blast does something to the object as it is now.</summary>
    public bool IsHurtByBlast => _info?.PropExplodeCrash is { BoolValue: true } && Looks?.IsShut != true;

    internal Ending? Ending => Looks?.Ending ?? kind?.Ending;

    void TakeKind()
    {
        kind = PieceKinds.Of(this);
        Looks = kind?.TakeLooks();
        Looks?.view = this;
    }

    void LeaveKind()
    {
        if (Looks is { } looks)
        {
            looks.End();
            kind!.TakeBack(looks);
        }
        (kind, Looks) = (null, null);
    }

    /// <summary>The sorting order that its kind has when a level begins.</summary>
    public void OrderAtStart()
    {
        if (kind?.Order is > 0 and var order) SetSortingOrder(order);
    }

    /// <summary>A hit that hurts nothing. False when the kind has no such thing.</summary>
    public bool ShowFailedHit()
    {
        if (kind is not { FailedHits: { Length: > 0 } shown }) return false;
        if (hp > 0 && hp <= shown.Length) GameHelper.EntityPlayAnimation(this, shown[hp - 1]);
        return true;
    }

    /// <summary>Begins the effect that its kind has at rest with these points, in place of the one before.</summary>
    public void ShowPermanentEffect()
    {
        if (_info is not { Lasting: { Count: > 0 } effects }) return;
        EffectObj = null;
        foreach (var lasting in effects)
            if (lasting.Hp == 0 || lasting.Hp == hp) EffectObj = EffectItem.Play(new EffectParams(lasting.Effect, GameObject, lasting.Order, Controller!));
    }

    /// <summary>The board has appeared (0), or what had to be photographed is free (1).</summary>
    public void Present(int state)
    {
        ShowPermanentEffect();
        Looks?.Present(state);
    }
}
