/// <summary>The bubble of somebody who thinks. It stays with a node of theirs, and grows with it.</summary>
public sealed class PopChatThink : Component
{
    const float Unit = 0.01f;   // of the world, for one of the interface

    public Transform? transThink;

    protected override void OnLateUpdate()
    {
        if (!transThink.Alive()) return;
        Transform.Position = transThink.Position;
        Transform.LocalScale = transThink.WorldScale * Unit;
    }

    public void Exit() => Object.Destroy();
}
