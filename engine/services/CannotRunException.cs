namespace Engine;

/// <summary>The program can't run on this machine. The message is all that the person at the terminal needs.</summary>
public sealed class CannotRunException(string message) : Exception(message);
