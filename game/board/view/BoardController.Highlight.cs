using VX.Core.QmCore.Common;
using VX.Core.QmCore.Data;

// While an item waits for its cell, everything that it can't be used on is dimmed.
public abstract partial class BoardController
{
    QmVector2[]? highlight;   // the cells that stay bright; null when the highlight is over
    float dimmed;   // 0 to 1

    public void OnOperateMap(QmVector2[]? list, int itemId) => highlight = list ?? highlight;

    public void ClearOperate() => highlight = null;

    void Fade()
    {
        var target = highlight is null ? 0 : 1;
        if (dimmed == target) return;
        var config = QmConfig.Instance.GameConstConfig;
        var seconds = target == 1 ? config.UIOpFadeInTime : config.UIOpFadeOutTime;
        var step = seconds > 0 ? Time.Delta / seconds : 1;
        dimmed = target == 1 ? Math.Min(dimmed + step, 1) : Math.Max(dimmed - step, 0);

        BG0?.Alpha = float.Lerp(1, config.UIOpFadeAlpah, dimmed);
        var dark = new Color(config.EntityOpFadePlusR, config.EntityOpFadePlusG, config.EntityOpFadePlusB);
        foreach (var view in Map.Entities) view.SetColor(IsBright(view) ? view.Color : Color.Lerp(view.Color, dark, dimmed));
    }

    bool IsBright(QMEntityController view) => highlight is not null && Array.IndexOf(highlight, view.Pos) >= 0;
}
