using Engine.Motion;

namespace Vxf;

/// <summary>Gives a drawn figure the head of the player's character, as it is dressed now. The looks have the names that <see cref="PlayersPortrait"/> lists.</summary>
public sealed class PlayersFigure : Component, IRestsWithPanel
{
    protected override async void OnEnable()
    {
        if (Get<Skeleton>() is not { } figure) return;
        figure.OwnLooks = PlayersPortrait.Latest;   // new clothes follow in a moment
        await PlayersPortrait.Renew();
        if (figure.Alive()) figure.OwnLooks = PlayersPortrait.Latest;
    }
}
