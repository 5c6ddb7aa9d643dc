namespace Vxf.UI.AnimationOrTween;

public enum Direction { Reverse = -1, Toggle, Forward }

/// <summary>What starts a play.</summary>
public enum Trigger
{
    OnClick, OnHover, OnPress, OnHoverTrue, OnHoverFalse, OnPressTrue, OnPressFalse,
    OnActivate, OnActivateTrue, OnActivateFalse, OnDoubleClick, OnSelect, OnSelectTrue, OnSelectFalse,
}

/// <summary>What a play does about an object that is not active.</summary>
public enum EnableCondition { DoNothing, EnableThenPlay, IgnoreDisabledState }

/// <summary>After a play in which direction the object is deactivated.</summary>
public enum DisableCondition { DisableAfterReverse = -1, DoNotDisable, DisableAfterForward }
