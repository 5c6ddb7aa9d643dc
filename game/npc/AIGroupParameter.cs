using System.Numerics;

/// <summary>A place where a character can do something with an object, and where it looks there.</summary>
public sealed record InteractiveObjectConfig(Vector3 position, AgentDirectionType directionType);

/// <summary>Places for one run of a group, in place of those of the table. None comes twice in a row.</summary>
public sealed class AIGroupParameter(List<InteractiveObjectConfig> objectConfigs)
{
    InteractiveObjectConfig? currentObjectConfig;

    public Vector3 GetNextPosition()
    {
        if (objectConfigs.Count == 0)
        {
            VXDebug.LogError("[AIGroupParameter] GetNextPosition: no config found");
            return Vector3.Zero;
        }
        var last = objectConfigs.Count > 1 && currentObjectConfig is not null ? objectConfigs.IndexOf(currentObjectConfig) : -1;
        var next = Random.Shared.Next(last < 0 ? objectConfigs.Count : objectConfigs.Count - 1);
        currentObjectConfig = objectConfigs[last >= 0 && next >= last ? next + 1 : next];
        return currentObjectConfig.position;
    }

    public AgentDirectionType GetNextDirection()
    {
        if (currentObjectConfig is null) VXDebug.LogError("[AIGroupParameter] GetNextDirection: current tile config is null");
        return currentObjectConfig?.directionType ?? AgentDirectionType.None;
    }
}
