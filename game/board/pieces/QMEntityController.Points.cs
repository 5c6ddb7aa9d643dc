// What kinds with hit points show.
public sealed partial class QMEntityController
{
    /// <summary>Shows the skin for the points that are left, on kinds that have one for each.</summary>
    public void SetHpSkin()
    {
        if (_info is { PropHp.IntValue: > 0, SkinPrePath: not "" and var prefix } && hp > 0) SetSkin(prefix + hp);
    }
}
