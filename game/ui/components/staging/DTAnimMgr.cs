/// <summary>Plays the staged animations of a thing in named groups: the children of its child "animations".</summary>
public sealed class DTAnimMgr : Component
{
    /// <summary>What to tell whoever plays a group: when it starts and when all of it has ended, each with the same text.</summary>
    public sealed class AnimParam
    {
        public string param = "";
        public Action<string>? OnStart, OnComplete;
    }

    List<DTAnim> dtAnims = [];

    /// <summary>The group that plays when there is none of the name, or no name; all animations unless set.</summary>
    [Authored] public Transform? defaultAnim;

    public void Play(string name, AnimParam? param)
    {
        param?.OnStart?.Invoke(param.param);
        Reset();
        if (dtAnims.Count == 0) dtAnims = Object.GetAllBelow<DTAnim>(inactiveToo: true);

        var group = (name == "" ? null : Transform.Find("animations/" + name)) ?? defaultAnim.OrNone() ?? Transform;
        var playing = dtAnims.FindAll(member => member.IsRunning && member.Transform != group && member.Transform.IsUnder(group));
        var left = playing.Count;
        if (left == 0) param?.OnComplete?.Invoke(param.param);
        foreach (var member in playing)
            StartRoutine(member._Play(() =>
            {
                if (--left == 0) param?.OnComplete?.Invoke(param.param);
            }));
    }

    /// <summary>Stops everything, and puts all parts back to how they were found.</summary>
    public void Reset()
    {
        StopRoutines();
        foreach (var member in dtAnims)
        {
            member.Stop();
            member.Reset();
        }
    }
}
