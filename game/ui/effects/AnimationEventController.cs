/// <summary>Answers what the animations of a board object tell.</summary>
public sealed class AnimationEventController(QMEntityController entity)
{
    public QMEntityController Entity => entity;

    public void Init() { }
    public void Release() { }
    public void ResetDieEffect() { }
    public void PlayDieEffect() { }
}
