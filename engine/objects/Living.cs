using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>Whatever can be destroyed while others still hold it: scene objects, components, textures, meshes.</summary>
/// <remarks>
/// A destroyed thing stays readable as a plain object. Ask <see cref="Life.Alive"/> before using something that may be gone,
/// or write <c>thing.OrNone()?.Act()</c>. Comparing with null only tells whether a reference was ever set.
/// </remarks>
public abstract class Living
{
    public string Name { get; set; } = "";

    public bool IsDestroyed { get; private protected set; }

    public override string ToString() => $"{Name} ({GetType().Name})";
}

/// <summary>The one way to tell what lives from what is destroyed or was never there.</summary>
public static class Life
{
    public static bool Alive([NotNullWhen(true)] this Living? thing) => thing is { IsDestroyed: false };

    /// <summary>The thing itself while it lives, else null.</summary>
    public static T? OrNone<T>(this T? thing) where T : Living => thing.Alive() ? thing : null;
}
