using coremsg;
using VX.Core.QmCore.Common;

/// <summary>The tutorial of a level. While the board's input is in one of its modes, it decides which presses and swipes count.</summary>
public interface ILevelGuide
{
    /// <summary>The step asks for a press on something whose name holds <see cref="ClickString"/>.</summary>
    bool IsMayClick { get; }
    string ClickString { get; }

    /// <summary>Any press ends the step.</summary>
    bool WaitSkip();
    void SkipComplete();

    bool isSlideMode();
    bool isDoubleMode();

    /// <summary>Whether this cell may be pressed now.</summary>
    bool InputDownEnable(QmVector2 cell);

    /// <summary>Whether the step asks for a swipe this way.</summary>
    bool GuideDir(QMEnumDirection dir);

    /// <summary>A press or a swipe was wrong, and the next one counts as the first.</summary>
    void ClearDoubleClick();

    /// <summary>Uses on the cell what the step gives for it.</summary>
    void ClickUseItem(QmVector2 cell);

    /// <summary>What the step asks for has been done.</summary>
    void SwitchComplete();

    void DisableHint();
}
