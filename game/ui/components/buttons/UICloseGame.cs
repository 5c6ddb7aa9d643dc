using Engine.Ui;

/// <summary>Ends the game when the button on its object is clicked.</summary>
public sealed class UICloseGame : Component
{
    protected override void OnCreate() => Get<Button>()?.Clicked += CloseGame;

    public void CloseGame() => App.Quit();
}
