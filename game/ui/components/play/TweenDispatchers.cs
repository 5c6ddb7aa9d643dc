using Vxf.UI;

/// <summary>Tells the scripts when the element's tween has ended.</summary>
public sealed class TweenerDispatcher() : ControlDispatcher<Tweener>("No Tweener Component is found!!!")
{
    protected override void Listen(Tweener tween) => tween.onFinished += () => SendPanelMessage("OnTweenerFinish");
}

/// <summary>Tells the scripts when the last tween of the element's group has ended.</summary>
public sealed class PlayTweenDispatcher() : ControlDispatcher<PlayTween>("No PlayTween Component is found!!!")
{
    protected override void Listen(PlayTween play) => play.onFinished += () => SendPanelMessage("OnPlayTweenFinish");
}
