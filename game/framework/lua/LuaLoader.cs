using Engine.Content;

namespace Vxf;

/// <summary>Finds the source of a script by its file name.</summary>
public static class LuaLoader
{
    /// <summary>Its length, or 0 when there is none.</summary>
    public static int Load(string fileName, out byte[]? buf)
    {
        buf = null;
        try
        {
            buf = (ResourceService.Instance.GetResourceLoader(ResourceType.LuaScript)!.Load(fileName) as DataFile)?.Bytes;
        }
        catch (Exception failure)
        {
            VXDebug.LogException(failure);
        }
        if (buf is null) Log.Error($"can not load lua file {fileName}");
        return buf?.Length ?? 0;
    }
}
