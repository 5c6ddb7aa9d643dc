using Engine.Ui;

/// <summary>Writes the player's name or its first letter on a thing, as somebody once carved it.</summary>
public sealed class CarvedName : Component
{
    /// <summary>What was carved: a text without its "Carved_".</summary>
    [Authored] public string Words { get; set; } = "carved_name";

    protected override void OnEnable() => Get<Text>()?.Content = PlayerController.Instance.PlayerDataService.ReplacePlayerName(Texts.Of("Carved_" + Words));
}
