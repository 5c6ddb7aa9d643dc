using Engine.Motion;
using Engine.Ui;

/// <summary>A number that pops up where something was won. It vanishes with the clip of its object, and may be used again then.</summary>
public sealed class DanScoreItemController : Component
{
    ClipPlayer? anim;

    [Authored(Required = true)] public Text ticketNum = null!;

    /// <summary>Shows the number at a place in the world; one that is still seen begins anew there.</summary>
    public void SetItemInfo(float pos_x, float pos_y, float pos_z, int num)
    {
        ticketNum.Content = num.ToString();
        Transform.Position = new(pos_x, pos_y, pos_z);
        Object.ActiveSelf = true;
        anim ??= Get<ClipPlayer>()!;
        anim.Stop();
        anim.Play();
    }

    protected override void OnLateUpdate()
    {
        if (anim is { IsPlaying: false }) Object.ActiveSelf = false;
    }
}
