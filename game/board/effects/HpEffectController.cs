/// <summary>Shows one object for each number of hit points.</summary>
public sealed class HpEffectController : Component
{
    /// <summary>For 1, 2, 3 ... hit points; more than there are objects show none.</summary>
    [Authored] public List<SceneObject> HpEffect { get; set; } = [];

    public QMEntityController? EntityController;

    int LastHpEffect = -1;

    public void UpdateHpEffect(int hp)
    {
        var wanted = Math.Max(hp, 1) - 1;
        if (wanted == LastHpEffect) return;
        LastHpEffect = wanted;
        for (var i = 0; i < HpEffect.Count; i++) HpEffect[i].OrNone()?.ActiveSelf = i == wanted;
    }

    protected override void OnStart()
    {
        LastHpEffect = -1;
        UpdateHpEffect(EntityController?.Hp ?? 1);
    }
}
