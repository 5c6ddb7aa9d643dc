using coremsg;
using QmNativeCore;
using VX.Core.QmCore.Common;
using static GameEventDefine;

// While a tutorial runs, it has a say in every press and swipe.
public sealed partial class QmInputManager
{
    const int FirstItem = 100;   // the row of the first item that is used within levels

    ILevelGuide? levelGuideUtil;

    /// <summary>A tutorial runs. The game gives no hints of its own beside it.</summary>
    public bool ISLevelGuide => Mode is InputMode.LevelGuide or InputMode.LevelGuideInsideItem;

    public void SetLevelUtil(ILevelGuide? guide) => levelGuideUtil = guide ?? levelGuideUtil;

    bool TryGuide(out ILevelGuide guide)
    {
        guide = levelGuideUtil!;
        if (guide is null) VXDebug.LogError("qminputmanger not have levelGuideUtil");
        return guide is not null;
    }

    /// <summary>Whether a press goes on to the board, as it would without a tutorial.</summary>
    bool IsWanted(IMapController board, QmVector2 cell, bool isCell)
    {
        if (!TryGuide(out var guide)) return false;
        if (guide.WaitSkip())
        {
            guide.SkipComplete();
            return false;
        }
        if (Mode == InputMode.LevelGuide && guide is { IsMayClick: true, ClickString: "" })
        {
            guide.SwitchComplete();
            return false;
        }
        if (isCell && guide.InputDownEnable(cell)) return true;
        QmRequest.ButtonClear(board.Context);
        guide.ClearDoubleClick();
        return false;
    }

    /// <summary>A step that asks for a tap is done with the press.</summary>
    void TapAtOnce(IMapController board)
    {
        if (Mode != InputMode.LevelGuide || levelGuideUtil is not { } guide || !guide.isDoubleMode()) return;
        isOpen = false;
        guide.ClickUseItem(startPos);
        QmRequest.ButtonUp(board.Context);
        guide.SwitchComplete();
    }

    /// <summary>The finger may still turn to where it should go.</summary>
    bool IsWantedWay(IMapController board, QMEnumDirection way)
    {
        if (!ISLevelGuide) return true;
        if (!TryGuide(out var guide)) return false;
        if (guide.GuideDir(way)) return true;
        ResetHint();
        guide.ClearDoubleClick();
        return false;
    }

    /// <summary>A step that asks for a swipe is done when that was a move.</summary>
    void OnStep(GameEventArgs? argument)
    {
        if (ISLevelGuide && levelGuideUtil is { } guide && guide.isSlideMode() && argument is StepChangedArg { max_step_add: <= 0 }) guide.SwitchComplete();
    }

    /// <summary>Uses one of the items for a step that asks for it; other items have no such use.</summary>
    public void ForceUseItemById(int id, QmVector2 cell)
    {
        if (GetMapController() is not { } board || id is not (FirstItem or FirstItem + 1)) return;
        QmRequest.UseInsideItem(board.Context, id - FirstItem + 1, cell, QmVector2.Zero);
    }
}
