using Lua;
using QmCore.Data;
using tbl;

/// <summary>Something in the garden that moves when it is tapped, and offers what people can do there. It may have looks as well.</summary>
public sealed class LogicAnimation : LogicObjectPrefabSkin, ILogicObject, IMarkable
{
    PrefabAnimation? ani;

    /// <summary>0 offers nothing.</summary>
    [Authored, RowOf(typeof(OnClickAITable))] public int OnClickAIId;

    [Authored] public string clickAniName = PrefabAnimation.PARAMETER_SELECT;

    public System.Numerics.Vector3 PointPos => pointPos;

    /// <summary>The ground would take back at once what was just offered.</summary>
    public bool KeepsTaps => GardenService.Instance.currentSelectItem == this;

    protected override void OnCreate() => ani = Get<PrefabAnimation>();

    public override void OnClick()
    {
        if (ani is null || AreTapsBlocked || IsChosen) return;
        ani.Play(clickAniName);
        Sound();
        if (GardenService.Instance.currentSelectItem == this || Tasks.IsStoryPlaying || OnClickAITableUtility.Instance.Get(OnClickAIId) is not { } offer) return;

        var (groups, icons) = (new LuaTable(), new LuaTable());
        var any = false;
        for (var i = 0; i < offer.icon.Count && i < offer.aiGroups.Count; i++)
        {
            if (AIGroupUtility.Instance.Get(offer.aiGroups[i]) is not { } group || !GoalEvaluatorSimpleAction.IsMeetTaskConditions(group)) continue;
            groups.Set(i + 1, group.id);
            icons.Set(i + 1, offer.icon[i]);
            any = true;
        }
        if (!any) return;
        GardenService.Instance.currentSelectItem = this;
        LuaService.Instance.FireEvent("OnClickObjectAI", groups, icons, this);
    }

    /// <summary>What is marked shines, and keeps moving a little.</summary>
    public void EffectToggle(float value) => ani?.Play(value < 1 ? PrefabAnimation.PARAMETER_SELECTIDLE : PrefabAnimation.PARAMETER_ENTRY);
}
