using System.Numerics;

/// <summary>Remembers where its character was in each garden, for the next time.</summary>
public sealed class PositionHistory : Component
{
    string Key => $"{Object.Name.ToLowerInvariant()}_{GardenService.Instance.CurrentSelectedGardenId}_";

    public void SavePosition()
    {
        var place = Transform.Position;
        Preferences.SetFloat(Key + "x", place.X);
        Preferences.SetFloat(Key + "y", place.Y);
        Preferences.SetFloat(Key + "z", place.Z);
    }

    public bool GetSavedPosition(out Vector3 savedPosition)
    {
        savedPosition = new Vector3(Preferences.GetFloat(Key + "x"), Preferences.GetFloat(Key + "y"), Preferences.GetFloat(Key + "z"));
        return Preferences.Has(Key + "x");
    }
}
