namespace Engine.Ui;

/// <summary>The graphic on its object fills the window and hides all behind its canvas, which isn't drawn until the graphic begins to fade.</summary>
public sealed class Occluder : Component
{
    protected override void OnLateUpdate()
    {
        if (Get<Graphic>() is { IsRunning: true, Alpha: >= 1, Canvas: { } canvas } && CanvasGroup.AlphaAt(Transform) >= 1) canvas.CloseCurtain();
    }
}
