/// <summary>The place in the garden where an activity waits for the player.</summary>
public sealed class LogicObjectPrefabIdolActivity : LogicObject
{
    public override void OnClick()
    {
        if (!Object.ActiveSelf) return;
        if (IsChosen)
        {
            OnLongPress();
            return;
        }
        base.OnClick();
        LuaService.Instance.FireEvent("OnIdolActivityClicked");
    }
}
