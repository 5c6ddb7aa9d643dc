/// <summary>What the world knows of those who live in it.</summary>
public class NpcSurroundings : WorldSurroundings
{
    public override Transform? MainCharacter => AgentService.Instance.MainAgent?.Transform;
}
