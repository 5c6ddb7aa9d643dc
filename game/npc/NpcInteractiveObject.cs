/// <summary>Says of something in a garden what people can do with it, and where they stand for that. Carried along; nothing reads it.</summary>
public sealed class NpcInteractiveObject : Component
{
    public enum InteractiveNpcType { Person = 1 }

    public enum InteractiveObjectType { Chair = 1, Flower = 2 }

    [Authored] public InteractiveNpcType npcType = InteractiveNpcType.Person;
    [Authored] public InteractiveObjectType objectType = InteractiveObjectType.Chair;
    [Authored] public List<InteractiveObjectConfig> surroundingTiles = [];
}
