using Engine;

/// <summary>Plays on the board that is there, so that pictures show a level in motion.</summary>
sealed class Bot : Component
{
    BoardPlayer? player;

    protected override void OnUpdate()
    {
        if (Boards.Current is not { } board) return;
        (player ??= new BoardPlayer(board)).Act();
    }

    protected override void OnDestroy() => player?.Dispose();
}
