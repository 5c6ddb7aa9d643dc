using QmNativeCore;
using VX.Core.QmCore.Common;
using VX.Core.QmCore.Data;
using VX.Game.Effect;

// Hints: after a while without a move the core is asked for one, and on some levels for the way of the drop items.
public sealed partial class QmInputManager
{
    const int SelectionOrder = 81;

    int hintCount, dropHintCount;
    bool hintEnable, dropHintEnable;
    EffectItem? selectEffect;

    /// <summary>Somebody plays: the wait for a hint begins anew.</summary>
    public event Action? OnHintReset;

    static int HINTDURATION => (int)Config.tick_hint_wait_time is > 0 and var steps ? steps : 200;
    static int DROPHINTDURATION => (int)Config.tick_drop_hint_wait_time is > 0 and var steps ? steps : 180;

    bool HasDropHints => GetMapController()?.GetMap().MapInfo?.DropHint == 1;

    public void PauseHint() => hintEnable = false;

    public void ResumeHint()
    {
        hintEnable = !ISLevelGuide;
        ResetHint();
        GetMapController()?.GetMap().ResetHint();
    }

    public void ResetHint()
    {
        if (hintEnable) hintCount = HINTDURATION;
        OnHintReset?.Invoke();
        if (HasDropHints) ResetDropHint();
    }

    public void ResetTarget() => ResetHint();

    public void PauseDropHint() => dropHintEnable = false;

    public void ResumeDropHint()
    {
        dropHintEnable = !ISLevelGuide;
        ResetDropHint();
    }

    /// <summary>A count of 0 stands for asking at once, and stays.</summary>
    public void ResetDropHint()
    {
        if (dropHintEnable && dropHintCount != 0) dropHintCount = DROPHINTDURATION;
    }

    public void InitDropHint() => dropHintCount = 0;

    void CountDownToHints()
    {
        if (GetMapController() is not { } board) return;
        if (EnableInput && hintEnable && --hintCount == 0) QmRequest.GetSwapList(board.Context);
        if (!dropHintEnable || !HasDropHints || !board.Context.IsStable || --dropHintCount > 0) return;
        QmRequest.GetDropHintList(board.Context);
        (dropHintEnable, dropHintCount) = (false, -10);
    }

    /// <summary>Marks the cell that the player holds.</summary>
    public void SelectItem(QmVector2 cell)
    {
        UnSelectItem();
        if (GetMapController() is { } board && board.GetLayoutBlock(cell) is { } block)
            selectEffect = EffectItem.Play(new EffectParams(QmConfig.Instance.EffectConfig.effect_id_select, block.Object, SelectionOrder, board));
    }

    public void UnSelectItem()
    {
        selectEffect?.Recycle();
        selectEffect = null;
    }
}
