using System.Numerics;

/// <summary>Planes out of the middle of another spread and grow before they fly.</summary>
sealed class PlaneLooks : KindLooks
{
    static readonly Vector3 SmallAtFirst = new(0.5f, 0.5f, 1);

    Vector3 start, end;
    float spreadTime, spread;   // seconds that it takes, and has taken

    public override void Begin() => (spreadTime, spread) = (0, 0);

    public void Spread(Vector3 way, float seconds) => (start, end, spreadTime, spread) = (view.PositionV3, view.PositionV3 + way, seconds, 0);

    public override void Update()
    {
        if (spreadTime <= 0) return;
        spread += Time.Delta;
        var part = Math.Min(spread / spreadTime, 1);
        view.PositionV3 = Vector3.Lerp(start, end, part);
        view.Transform?.LocalScale = Vector3.Lerp(SmallAtFirst, Vector3.One, part);
        if (part < 1) return;
        spreadTime = 0;
        view.ChangeState(EEntityState.Rocket);
    }

    public override void End() => view.Transform?.LocalScale = Vector3.One;
}
