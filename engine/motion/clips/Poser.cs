namespace Engine.Motion;

/// <summary>Poses an object and what lies below it by clips. Each clip's members are looked up at its first pose.</summary>
/// <param name="isOverlay">It works on top of another poser: what it lets go returns to the other's pose, not to that of the start.</param>
sealed class Poser(Component player, bool isOverlay = false)
{
    readonly Dictionary<(string Path, string Member), ClipTarget?> known = [];
    readonly List<ClipTarget> targets = [];
    readonly Dictionary<Clip, ClipTarget?[]> bound = [];
    int pose;

    /// <summary>Makes the pose of now the one that a fade leaves.</summary>
    public void Freeze()
    {
        foreach (var target in targets) target.Freeze();
    }

    public void Prepare(Clip clip) => Targets(clip);

    public void Pose(Clip clip, float time)
    {
        var row = Targets(clip);
        for (var i = 0; i < row.Length; i++) row[i]?.Write(clip.Tracks[i], time, 1);
    }

    /// <summary>A pose between the frozen one and the clip's; members that the clip leaves out return to where they were at the start.</summary>
    public void Fade(Clip clip, float time, float part)
    {
        pose++;
        var row = Targets(clip);
        for (var i = 0; i < row.Length; i++)
        {
            if (row[i] is not { } target) continue;
            target.Write(clip.Tracks[i], time, part);
            target.Pose = pose;
        }
        foreach (var target in targets)
            if (target.Pose != pose) target.Return(part, isOverlay);
    }

    ClipTarget?[] Targets(Clip clip) => bound.TryGetValue(clip, out var row) ? row : Bind(clip);

    ClipTarget?[] Bind(Clip clip) => bound[clip] = [.. clip.Tracks.Select(track => Find(clip, track))];

    ClipTarget? Find(Clip clip, ClipTrack track)
    {
        if (known.TryGetValue((track.Path, track.Member), out var target)) return target;
        try
        {
            target = ClipTarget.Find(player.Transform, track);
            targets.Add(target);
        }
        catch (FormatException wrong)
        {
            Log.Error($"The clip \"{clip.Name}\" can't pose {player}: {wrong.Message}.");
        }
        return known[(track.Path, track.Member)] = target;
    }
}
