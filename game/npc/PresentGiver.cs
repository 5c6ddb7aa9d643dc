using System.Numerics;
using Engine.Content;
using Engine.Drawing;

/// <summary>Shows a present over the head of somebody who has one for the player.</summary>
sealed class PresentGiver : Component
{
    const float Above = 0.35f;   // units over where their words hang

    Agent owner = null!;
    PopupChat? chat;
    PresentMark? mark;

    public bool HasPresent => AgentService.Instance.Givers.Contains(owner.npcName);

    protected override void OnAttach() => (owner, chat) = (Get<Agent>()!, Get<PopupChat>());

    protected override void OnLateUpdate()
    {
        var isThere = HasPresent && !AgentService.Instance.IsStoryPlaying && chat is not null && Camera.Main is not null;
        if (isThere) mark ??= Assets.Load<SceneObject>("world/Present")!.Copy(Transform).Get<PresentMark>()!;
        mark?.Object.ActiveSelf = isThere;
        if (!isThere) return;
        mark!.Sign!.ActiveSelf = !chat!.IsTalking;   // their words hang there
        (mark.Transform.Position, mark.Transform.Rotation) = (chat.refPopChatPos + Above * Vector3.UnitY, Camera.Main!.Transform.Rotation);
    }
}

/// <summary>A tap on the present, or anywhere on who has it, asks for it, whatever else lies there.</summary>
public sealed class PresentMark : Component, ISceneButton
{
    /// <summary>What is seen of it.</summary>
    [Authored(Required = true)] public SceneObject? Sign { get; set; }

    protected override void OnEnable() => PopChatTextController.FindFaces += FindFace;

    protected override void OnDisable() => PopChatTextController.FindFaces -= FindFace;

    /// <summary>What others say mustn't hide it.</summary>
    void FindFace(List<SeenFace> faces)
    {
        const float high = 0.6f, radius = 0.5f, weight = 2;   // as of a clock over somebody's work
        if (Sign is { ActiveSelf: true } && Camera.Main is { } camera && camera.WorldToScreen(Transform.Position + high * Vector3.UnitY) is { Z: > 0 } seen)
            faces.Add(new SeenFace(new Vector2(seen.X, seen.Y), radius * Screen.Height / 2 / camera.HalfHeightAt(seen.Z), weight));
    }

    public void OnClick() => Object.GetAbove<Agent>()?.OnTapped();
}
