// The characters that speak in guides stand on the stage of portraits.
public static partial class OuesideLevelGuideExport
{
    public static void SetGetPicsEnable(bool isShown) => GetPicsService.Instance.SetGetPicsEnable(isShown);

    /// <summary>Nobody speaks any more.</summary>
    public static void DestroyPics() => SetGetPicsEnable(false);

    /// <summary>Whoever comes next is dressed as they are by then.</summary>
    public static void ForgetPics() => GetPicsService.Instance.ClearNameGetTex();
}
