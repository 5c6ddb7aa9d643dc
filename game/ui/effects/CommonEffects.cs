using System.Numerics;
using tbl;
using VX.Game.Effect;

/// <summary>Makes objects of the common effect table. Whoever asks for one shows and destroys it.</summary>
static class CommonEffects
{
    public const int AsChild = 2;
    const int AtPosition = 1, AtPositionWithTurn = 3;

    /// <summary>A copy where the row wants it: at the target's place, or below it. None, with a word in the log, when the template can't be loaded.</summary>
    public static SceneObject? Make(CommonEffectConfig row, Transform target, string complaint = "")
    {
        if (ResourceService.Instance.LoadGameObject(row.res_path) is not { } template)
        {
            VXDebug.LogError($"{complaint}加载 {row.res_path} 失败");
            return null;
        }
        var middle = target is RectTransform element ? new Vector3(element.Middle, 0) : default;
        var made = template.Copy(row.bindtype == AsChild ? target : null);
        if (row.bindtype == AsChild) made.Transform.LocalPosition += middle;
        if (row.bindtype is AtPosition or AtPositionWithTurn) made.Transform.Position = target.ToWorld(middle);
        if (row.bindtype == AtPositionWithTurn) made.Transform.LocalRotation = target.LocalRotation;
        made.Get<EffectComponent>()?.Scale = row.scale;
        return made;
    }
}
