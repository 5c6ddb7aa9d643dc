using System.Numerics;

/// <summary>Something in the world that a finger can touch. Each kind has its component; the gestures find it beside the collider.</summary>
public interface ILogicObject
{
    /// <summary>Where in the world it was touched.</summary>
    void SetPointPos(Vector3 worldPos);

    /// <summary>A tap on it doesn't also send somebody to the ground below it.</summary>
    bool KeepsTaps => false;

    void OnClick();
    void OnLongPress();
    void OnLongPressComplete();

    /// <summary>It is held for a moment: the finger may still go on to a long press.</summary>
    void OnMidLongPressBegin(Vector3 worldPos);
}

/// <summary>Ground that people walk on.</summary>
public interface IFloor
{
    void OnClick(Vector3 worldPos);
}

/// <summary>Something that floats in the world and takes taps before all else, such as a clock over a task.</summary>
public interface ISceneButton
{
    void OnClick();
}

/// <summary>A character that can be tapped.</summary>
public interface ITappedCharacter
{
    void OnTapped();
}

/// <summary>A thing of the garden that can be marked while the player chooses what happens with it.</summary>
public interface IMarkable
{
    /// <summary>Where it was touched.</summary>
    Vector3 PointPos { get; }

    /// <param name="value">0 marks it, 1 is as usual.</param>
    void EffectToggle(float value);
}
