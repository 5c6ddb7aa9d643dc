using Engine.Ui;

/// <summary>Writes the player's name on a thing of the garden, as somebody once carved it.</summary>
public sealed class CarvedName : Component
{
    const string Words = "Carved_carved_name";

    protected override void OnEnable() => Get<Text>()?.Content = PlayerController.Instance.PlayerDataService.ReplacePlayerName(Texts.Of(Words));
}
