using Engine.Motion;

/// <summary>Lets a drawn figure look like the character that the player has chosen to be: its skins have their numbers.</summary>
public sealed class PlayersFigure : Component
{
    protected override void OnEnable() => Get<Skeleton>()?.OuterSkin = PlayerController.Instance.PlayerDataService.RealRoleId.ToString();
}
