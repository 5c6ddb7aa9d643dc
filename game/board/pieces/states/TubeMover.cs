/// <summary>Carries a piece through a tube: it fades out before the one end and in behind the other.</summary>
public sealed class TubeMover(QMEntityController _controller)
{
    public void Reset() => _ = _controller;
}
