using System.Runtime.InteropServices;
using Engine.Ui;

/// <summary>Says on the text of its object what happens in its scene, by the names of the events: for samples, and for whoever makes a scene.</summary>
public sealed class EventNames : Component
{
    const float Shortest = 1.2f;   // seconds that even a moment's name can be read

    readonly List<FEvent> events = [];
    readonly List<string> now = [], shown = [];
    FSequence? sequence;

    protected override void OnStart()
    {
        sequence = Object.GetAbove<FSequence>();
        sequence?.Object.GetAllBelow(events, inactiveToo: true);
        events.RemoveAll(happening => happening.At == 0);   // who stands where
    }

    protected override void OnUpdate()
    {
        if (sequence is not { IsStopped: false, CurrentTime: var time }) return;
        now.Clear();
        foreach (var happening in events)
        {
            var name = happening.GetType().Name;
            if (happening.At <= time && time < happening.At + MathF.Max(happening.Lasts, Shortest) && !now.Contains(name)) now.Add(name);
        }
        if (CollectionsMarshal.AsSpan(now).SequenceEqual(CollectionsMarshal.AsSpan(shown))) return;
        shown.Clear();
        shown.AddRange(now);
        Get<Text>()?.Content = string.Join('\n', shown);
    }
}
