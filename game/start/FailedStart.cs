using Engine.Content;

/// <summary>When the game can't start: newer content gives way to the program's own, and if that is at fault, the player is told.</summary>
static class FailedStart
{
    /// <summary>The words stand here, since the content that holds all others may be what is damaged.</summary>
    public static void Answer(string fault)
    {
        if (!ContentUpdates.Blame(fault)) App.GiveUp($"Tansy can't start: something in its files is damaged.\nPlease install it anew: what you have reached stays yours.\n\n({fault})");
    }
}
