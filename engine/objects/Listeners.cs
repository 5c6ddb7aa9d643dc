/*
 * Calls each listener of a delegate in its own try block, because a plain invocation would end at
 * the first exception. The source only goes to the log, to show whose event failed.
 */
namespace Engine;

/// <summary>Raises events such that a listener that fails is logged and does not stop the others.</summary>
public static class Listeners
{
    public static void Tell(this Action? listeners, Living? source = null)
    {
        // A null delegate, meaning nobody listens, enumerates as empty, so callers need no null
        // check.
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener();
            }
            catch (Exception failure)
            {
                Log.Exception(failure, source);
            }
        }
    }

    public static void Tell<T>(this Action<T>? listeners, Living? source, T value)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(value);
            }
            catch (Exception failure)
            {
                Log.Exception(failure, source);
            }
        }
    }
}
