using System.Numerics;

namespace Engine.Ui;

/// <summary>Plays with its object's scale, and always brings back the one that it remembers.</summary>
public interface IScaleKeeper
{
    float RestingScale { get; set; }

    /// <summary>Gives something another size that lasts: whoever keeps its scale learns of it.</summary>
    static void Resize(Transform thing, Vector3 scale)
    {
        thing.Object.Get<IScaleKeeper>()?.RestingScale = scale.X;
        thing.LocalScale = scale;
    }
}
