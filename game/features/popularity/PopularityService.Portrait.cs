using Engine.Ui;
using tbl;

// The portrait of who lives in the player's home.
public sealed partial class PopularityService
{
    const string objPath = "Prefab/MakeUp/MakeUpObjectForPopularity";

    PopularityMakeupBase? popularityMakeupBase;

    /// <summary>Draws the character of the player's home, as it is dressed, into an image.</summary>
    public void InitMakeUpBase(RawImage image)
    {
        if (!popularityMakeupBase.Alive())
        {
            if (ResourceService.Instance.GetResourceLoader(ResourceType.Prefab)?.Instantiate(objPath) is not { } made) return;
            made.Transform.SetParent(Transform);
            popularityMakeupBase = made.GetOrAdd<PopularityMakeupBase>();
        }
        if (TableHomeUtility.Instance.Get(HomeService.GetHomeId()) is { } home) _ = popularityMakeupBase.InitCharacterData(home.role_id, image);
        else VXDebug.LogError("HomeConfig is null id = " + HomeService.GetHomeId());
    }

    public void RelasePopularityMakeupBase()
    {
        popularityMakeupBase.OrNone()?.Object.DestroyNow();
        popularityMakeupBase = null;
    }
}
