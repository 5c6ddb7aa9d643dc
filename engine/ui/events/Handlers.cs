namespace Engine.Ui;

// A component hears of pointers by carrying these. Each goes to the nearest object, from what was hit upwards, that listens for it,
// and there to every component that does. Enter and exit go to all objects on the way.

public interface IPointerDown { void OnPointerDown(PointerEvent pointer); }

/// <summary>Goes to the object that was pressed, wherever the pointer is now.</summary>
public interface IPointerUp { void OnPointerUp(PointerEvent pointer); }

public interface IPointerEnter { void OnPointerEnter(PointerEvent pointer); }

public interface IPointerExit { void OnPointerExit(PointerEvent pointer); }

/// <summary>Pressed and released on the same object, without a drag that another object took.</summary>
public interface IPointerClick { void OnPointerClick(PointerEvent pointer); }

/// <summary>A press that may become a drag; what glides stops here.</summary>
public interface IDragReady { void OnDragReady(PointerEvent pointer); }

public interface IBeginDrag { void OnBeginDrag(PointerEvent pointer); }

public interface IDrag { void OnDrag(PointerEvent pointer); }

public interface IEndDrag { void OnEndDrag(PointerEvent pointer); }

public interface IScroll { void OnScroll(PointerEvent pointer); }

/// <summary>Can be the current selection, which typing goes to.</summary>
public interface ISelect { void OnSelect(); }

public interface IDeselect { void OnDeselect(); }

/// <summary>Hears keys and typed text while it is selected, and whether Control and Shift were down at that time.</summary>
public interface ITyping { void OnTyping(in InputEvent typed, bool control, bool shift); }
