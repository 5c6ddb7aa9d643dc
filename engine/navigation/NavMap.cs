namespace Engine.Navigation;

/// <summary>What the content build has found out about the ground of a scene: a grid of heights and kinds of ground.</summary>
public sealed class NavMap;
