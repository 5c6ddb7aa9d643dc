namespace VX.Core.QmCore.Enum;

/// <summary>A direction on the board. Other than the QMEnumDirection of the core's messages: never cast one into the other.</summary>
public enum QmDirection { None, Up, Down, Left, Right }
