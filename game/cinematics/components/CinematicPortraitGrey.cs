using Engine.Motion;

/// <summary>Takes the colour out of a drawn portrait while another character speaks.</summary>
public sealed class CinematicPortraitGrey : Component
{
    const float Greyed = 0.6f;

    public void SetGrey(Transform transGraphic, bool grey)
    {
        if (transGraphic.Get<Skeleton>() is { } figure) figure.Grey = grey ? Greyed : 0;
        else if (grey) VXDebug.LogError($"[CinematicPortraitGrey]{transGraphic.Object.Name}: only drawn figures (Skeleton) can be greyed.");
    }
}
