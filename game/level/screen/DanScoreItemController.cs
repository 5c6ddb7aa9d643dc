using System.Collections;
using Engine.Motion;
using Engine.Ui;

/// <summary>A number that pops up where something was won. It goes with the clip of its object.</summary>
public sealed class DanScoreItemController : Component
{
    Routine? playing;

    [Authored(Required = true)] public Text ticketNum = null!;

    /// <summary>Shows the number at a place in the world; one that is still seen begins anew there.</summary>
    public void SetItemInfo(float pos_x, float pos_y, float pos_z, int num)
    {
        ticketNum.Content = num.ToString();
        Transform.Position = new(pos_x, pos_y, pos_z);
        playing?.Stop();
        playing = StartRoutine(PlayAnim());
    }

    IEnumerator PlayAnim()
    {
        var anim = Get<ClipPlayer>()!;
        anim.Stop();
        anim.Play();
        yield return Wait.Seconds(anim.Current!.Length);
        Object.Destroy();
    }
}
