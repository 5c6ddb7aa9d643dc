namespace Engine.Motion;

/// <summary>Keeps its object on a bone of a skeleton.</summary>
public sealed class BoneFollower : Component
{
    Bone? followed;

    /// <summary>The nearest one above where none is set.</summary>
    [Authored] public Skeleton? Skeleton { get; set; }
    [Authored] public string Bone { get; set; } = "";
    [Authored] public bool FollowsTurn { get; set; } = true;

    /// <summary>Looks for the skeleton and the bone anew.</summary>
    public void Rebind() => followed = null;

    protected override void OnLateUpdate()
    {
        if (!Skeleton.Alive()) Skeleton = Transform.Parent?.Object.GetAbove<Skeleton>();
        if (Skeleton is null) return;
        if (followed is null || !Skeleton.Owns(followed)) followed = Skeleton.Find(Bone);
        if (followed is null) return;
        Transform.Position = Skeleton.PlaceOf(followed);
        if (FollowsTurn) Transform.Rotation = Skeleton.Transform.Rotation * Turns.Euler(0, 0, followed.Angle);
    }
}
