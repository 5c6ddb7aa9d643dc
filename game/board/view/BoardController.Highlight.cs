using VX.Core.QmCore.Common;
using VX.Core.QmCore.Data;

// While an item waits for its cell, everything that it can't be used on is dimmed.
public abstract partial class BoardController
{
    QmVector2[] brightCells = [];
    bool isDimmed;
    float fadeLeft;   // seconds; 0 when all have the brightness that they should have

    public void OnOperateMap(QmVector2[]? list, int itemId)
    {
        if (list is null) return;
        (brightCells, isDimmed) = (list, true);
        BeginFade(QmConfig.Instance.GameConstConfig.UIOpFadeInTime);
    }

    public void ClearOperate()
    {
        if (!isDimmed) return;
        isDimmed = false;
        BeginFade(QmConfig.Instance.GameConstConfig.UIOpFadeOutTime);
    }

    void BeginFade(float seconds) => fadeLeft = Math.Max(seconds, Time.FixedStep);   // a fade of no time still happens

    /// <summary>Each thing goes from the brightness that it has, so that one highlight may follow another at any time.</summary>
    void Fade()
    {
        if (fadeLeft <= 0) return;
        var part = Math.Min(Time.Delta / fadeLeft, 1);
        fadeLeft = part < 1 ? fadeLeft - Time.Delta : 0;

        var config = QmConfig.Instance.GameConstConfig;
        BG0?.Alpha = float.Lerp(BG0.Alpha, isDimmed ? config.UIOpFadeAlpah : 1, part);
        var dark = new Color(config.EntityOpFadePlusR, config.EntityOpFadePlusG, config.EntityOpFadePlusB);
        foreach (var view in Map.Entities)
            if (view.Graphic is { } graphic) view.SetColor(Color.Lerp(graphic.Color, isDimmed && !IsBright(view) ? dark : view.Color, part));
    }

    void EndHighlight()
    {
        (isDimmed, fadeLeft) = (false, 0);
        BG0?.Alpha = 1;
    }

    bool IsBright(QMEntityController view) => Array.IndexOf(brightCells, view.Pos) >= 0;
}
