using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>What covered a cat house is gone, and the cat looks out.</summary>
public sealed class QmEntityAppearAniState : QmEntityState
{
    float _total_time;

    public override void OnEnter() => _total_time = (controller.IsCatHouse || controller.IsCatHouseHasCat) && controller.is_have_cat && controller.Hp is >= 1 and <= 4
        ? GameHelper.EntityPlayAnimation(controller, Cat_Appear_1 + controller.Hp - 1)
        : 0;

    public override void Update()
    {
        _total_time -= Time.Delta;
        if (_total_time <= 0) controller.ChangeState(EEntityState.Idle);
    }
}
