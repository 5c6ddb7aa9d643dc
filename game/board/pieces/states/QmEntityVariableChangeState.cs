/// <summary>The object has become another kind; it looks like that when the state ends.</summary>
public sealed class QmEntityVariableChangeState : MomentaryState
{
    public override void OnLeave()
    {
        if (MapControllerUtility.GetPieceInfo(controller.variableTypeId) is { } row) controller.SetSkin(row.Skin);
    }
}
