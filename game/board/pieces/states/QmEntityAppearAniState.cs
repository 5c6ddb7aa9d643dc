/// <summary>What covered a cat house is gone, and the cat looks out.</summary>
public sealed class QmEntityAppearAniState : QmEntityState
{
    float _total_time;

    public override void OnEnter() => _total_time = (controller.Looks as CatHouseLooks)?.Appear() ?? 0;

    public override void Update()
    {
        _total_time -= Time.Delta;
        if (_total_time <= 0) controller.ChangeState(EEntityState.Idle);
    }
}
