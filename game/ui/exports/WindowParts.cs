using System.Runtime.CompilerServices;

/// <summary>How the operations that scripts call find what they work on.</summary>
static class WindowParts
{
    /// <summary>The component on the window's own object; none for an id that isn't registered.</summary>
    public static T? On<T>(uint windowId) where T : class => PanelService.GetWindowComponent<T>(windowId);

    /// <summary>The same where the scripts' author should hear that it is missing.</summary>
    public static T? Expect<T>(uint windowId, [CallerMemberName] string caller = "") where T : class
    {
        var found = On<T>(windowId);
        if (found is null) VXDebug.LogWarning($"{caller}: No {typeof(T).Name} Component is found!!!");
        return found;
    }
}
