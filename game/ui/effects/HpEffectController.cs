/// <summary>Shows one object for each number of hit points.</summary>
public sealed class HpEffectController : Component
{
    public QMEntityController? EntityController;

    public void UpdateHpEffect(int hp) { }
}
