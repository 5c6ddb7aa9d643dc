using System.Numerics;

// How the camera shows a whole place, such as a room: from afar it looks at the middle, and the nearer it comes, the more at what the player is busy with.
public sealed partial class NewWorldCameraController
{
    const float Edge = 0.1f, AboveBag = 0.26f;   // parts of the screen in which a piece is easily overlooked
    const float Speed = 4;

    /// <summary>The middle of the picture that shows the whole place.</summary>
    [Authored] public Vector3 Middle { get; set; }

    /// <summary>How many units that picture has from left to right; 0 for a place that is too large to be seen whole.</summary>
    [Authored] public float Across { get; set; }

    Vector3 focus;   // what a near camera looks at
    bool isArranged;

    /// <summary>What the player has in hand while they arrange the place. The camera stays where it is as long as this is well in sight.</summary>
    public Vector3? InHand { get; set; }

    /// <summary>Steps back as far as the player may, and leaves the main character alone.</summary>
    public void Oversee() => (isArranged, cur_vertical_move_delta) = (true, 0);

    public void EndOverview() => (isArranged, InHand, cur_vertical_move_delta) = (false, null, 0);

    /// <summary>The height at which the player finds the camera. Where all of a place can be seen, narrow windows need more distance for that.</summary>
    float defaultCameraHeight
    {
        get
        {
            if (isArranged) return row.max_height;
            var angle = float.DegreesToRadians(MathF.Max(AngleAcross, ownAcross) / 2);
            var whole = Across == 0 ? 0 : Across / 2 / MathF.Tan(angle) * MathF.Sin(float.DegreesToRadians(row.vertical_track_degree));
            return MathF.Min(MathF.Max(MathF.Max(row.default_height, whole), row.min_height), row.max_height);
        }
    }

    Vector3 Seen => Across == 0 ? focus : Vector3.Lerp(focus, Middle with { Y = focus.Y }, Math.Clamp((Height - row.default_height) / (row.max_height - row.default_height), 0, 1));

    void KeepInSight(Vector3 thing)
    {
        var at = WorldCamera.WorldToView(thing);
        if (at is { X: < Edge or > 1 - Edge } or { Y: < AboveBag or > 1 - Edge }) focus = Vector3.Lerp(thing with { Y = focus.Y }, focus, MathF.Exp(-Speed * Time.Delta));
    }
}
