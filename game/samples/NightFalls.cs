/// <summary>Brings the garden's night, and ends it with the next call.</summary>
public sealed class NightFalls : Component
{
    public void Play() => GardenService.Instance.Night.enable ^= true;
}
