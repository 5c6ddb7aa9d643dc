// The characters that speak in guides stand on the stage of portraits.
public static partial class OuesideLevelGuideExport
{
    public static void SetGetPicsEnable(bool isShown) => GetPicsService.Instance.SetGetPicsEnable(isShown);

    /// <summary>Nobody speaks any more.</summary>
    public static void DestroyPics() => SetGetPicsEnable(false);

    /// <summary>Lets everybody of a group on the stage do the same.</summary>
    /// <param name="id">A row of <see cref="tbl.TableTaskPrefab"/>.</param>
    /// <param name="state">One of their animator.</param>
    public static void AllDo(int id, string state) => GetPicsService.Instance.AllDo(id, state);

    /// <summary>Whoever comes next is dressed as they are by then.</summary>
    public static void ForgetPics() => GetPicsService.Instance.ClearNameGetTex();
}
