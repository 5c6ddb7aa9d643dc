using System.Numerics;
using Engine.Drawing;
using Engine.Effects;
using Engine.Ui;

/// <summary>The player signs with a finger. When the name stands there, it becomes a picture, which scripts then let glide to its place.</summary>
/// <remarks>
/// Seen in screen pixels, the strokes' box says how much smaller the picture has to become. Scripts hear of it: "SignatureComSignEffect" where
/// a stroke begins, "SignatureComStartOperation" with the first, "SignatureComSkipTween" with the picture, and "SignatureComDefaultEffect"
/// when nobody has signed.
/// </remarks>
public sealed class SignatureCom : Component, IBeginDrag, IDrag, IEndDrag, IRestsWithPanel
{
    const string CameraTemplate = "Prefab/Camera/Signature_Camera";
    const float LeastExtent = 1;   // pixels; a dot has none

    Camera? rtCamera;
    RenderTexture? renderTexture;
    Vector2 low, high;
    int cur_line_index;
    float not_operation_time, show_panel_time;
    bool is_init, isDrag, is_skip, first_operation;

    /// <summary>Where one can write.</summary>
    [Authored(Required = true)] public RectTransform signature_rect = null!;

    /// <summary>Shows the picture, as large as the screen.</summary>
    [Authored(Required = true)] public RawImage signature = null!;

    /// <summary>Where the picture belongs, and how much room it has there.</summary>
    [Authored(Required = true)] public Transform check_pos = null!;
    [Authored] public Vector2 check_rect = new(300, 120);

    /// <summary>The pen, and what shines where a stroke begins.</summary>
    [Authored(Required = true)] public SceneObject sign = null!;
    [Authored] public SceneObject? signEffect;
    [Authored] public SceneObject? hint;
    [Authored(Required = true)] public SceneObject skip_btn = null!;

    /// <summary>A line for each stroke; the last one takes all that follow.</summary>
    [Authored(Required = true)] public List<LineRenderer> lineRenderers = [];
    [Authored(Required = true)] public SceneObject line_root = null!;

    /// <summary>In world units.</summary>
    [Authored] public float line_width = 0.05f;

    /// <summary>Seconds without a stroke until the player can do without signing, and from the first stroke until it is done.</summary>
    [Authored] public float need_skip_time = 3;
    [Authored] public float signature_time = 3;

    /// <summary>Begins anew, still deaf to fingers.</summary>
    public void OpenPanel()
    {
        if (ResourceService.Instance.GetResourceLoader(ResourceType.Prefab)?.Instantiate(CameraTemplate)?.Get<Camera>() is not { } camera) return;
        Close();
        rtCamera = camera;
        camera.Enabled = false;
        renderTexture = camera.Target = new RenderTexture((int)Screen.Size.X, (int)Screen.Size.Y, "Signature");
        foreach (var line in lineRenderers)
        {
            line.Points.Clear();
            (line.InWorld, line.Width) = (true, line_width);
        }
        foreach (var hidden in (SceneObject?[])[skip_btn, hint, sign, signature.Object]) hidden?.ActiveSelf = false;
        line_root.ActiveSelf = true;
        GameObjectUtility.SetLayerRecursively(line_root, LayerUtil.UI);
        WorldInputManager.Instance?.worldController.CanOperation = false;
    }

    /// <param name="seconds">From the first stroke until it is done; 0 for the usual.</param>
    public void InitComplete(float seconds = 0)
    {
        if (seconds > 0) signature_time = seconds;
        is_init = true;
    }

    public void StartOpperation() => is_init = true;

    protected override void OnDisable()
    {
        Close();
        WorldInputManager.Instance?.worldController.CanOperation = true;
    }

    void Close()
    {
        renderTexture?.Destroy();
        rtCamera.OrNone()?.Object.DestroyNow();
        (renderTexture, rtCamera) = (null, null);
        (is_init, isDrag, is_skip, first_operation) = (false, false, false, false);
        (cur_line_index, not_operation_time, show_panel_time) = (0, 0, 0);
    }

    bool IsDeaf => is_skip || !is_init;

    void SetIsDrag(PointerEvent pointer) => isDrag = signature_rect.Contains(pointer.In(signature_rect));

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (IsDeaf) return;
        SetIsDrag(pointer);
        if (!isDrag) return;
        signEffect?.Transform.LocalPosition = new Vector3(pointer.In(Object.Rect), 0);
        LuaService.Instance.FireEvent("SignatureComSignEffect");
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (IsDeaf) return;
        SetIsDrag(pointer);
        if (!isDrag || CameraUtil.uiCamera is not { } eye) return;
        sign.ActiveSelf = true;
        sign.Transform.LocalPosition = new Vector3(pointer.In(Object.Rect), 0);
        lineRenderers[cur_line_index].Points.Add(eye.ScreenToWorld(new Vector3(pointer.Position, 0)) with { Z = Transform.Position.Z });
        (low, high) = first_operation ? (Vector2.Min(low, pointer.Position), Vector2.Max(high, pointer.Position)) : (pointer.Position, pointer.Position);
        if (first_operation) return;
        first_operation = true;
        hint?.ActiveSelf = false;
        LuaService.Instance.FireEvent("SignatureComStartOperation");
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (IsDeaf) return;
        if (lineRenderers[cur_line_index].Points.Count > 0 && cur_line_index < lineRenderers.Count - 1) cur_line_index++;
        isDrag = false;
    }

    protected override void OnUpdate()
    {
        if (IsDeaf) return;
        if (first_operation)
        {
            not_operation_time += Time.Delta;
            if (not_operation_time >= signature_time && !isDrag) SkipBtn();
        }
        else if (!skip_btn.ActiveSelf && (show_panel_time += Time.Delta) >= need_skip_time) skip_btn.ActiveSelf = true;
    }

    /// <summary>It is done, whatever stands there.</summary>
    public void SkipBtn()
    {
        if (is_skip) return;
        is_skip = true;
        foreach (var hidden in (SceneObject?[])[skip_btn, hint, sign]) hidden?.ActiveSelf = false;
        if (!first_operation)
        {
            LuaService.Instance.FireEvent("SignatureComStartOperation");
            LuaService.Instance.FireEvent("SignatureComDefaultEffect");
            return;
        }
        TakePicture();
        GetCurDrawPosition();
    }

    /// <summary>The strokes come to the layer that the camera sees, where nothing else is.</summary>
    void TakePicture()
    {
        if (CameraUtil.uiCamera is not { } eye || rtCamera is null) return;
        (rtCamera.Transform.Position, rtCamera.Transform.Rotation, rtCamera.HalfHeight) = (eye.Transform.Position, eye.Transform.Rotation, eye.HalfHeight);
        GameObjectUtility.SetLayerRecursively(line_root, LayerUtil.UICulling);
        rtCamera.Render();
        signature.Texture = renderTexture;
        signature.Object.ActiveSelf = true;
        line_root.ActiveSelf = false;
    }

    /// <summary>Holds the picture by the middle of what is written, and tells how it gets to its place.</summary>
    void GetCurDrawPosition()
    {
        var middle = (low + high) / 2;
        var place = Object.Rect.FromScreen(middle, CameraUtil.uiCamera);
        signature.Rect.AnchorMin = signature.Rect.AnchorMax = new Vector2(0.5f);   // so that it can glide to a place
        signature.Rect.Size = Object.Rect.Size;
        signature.Rect.Pivot = middle / Screen.Size;
        signature.Transform.LocalPosition = new Vector3(place, 0);
        var extent = Vector2.Max(high - low, new Vector2(LeastExtent)) / Screen.Size * signature.Rect.Size;
        var scale = MathF.Min(1, MathF.Min(check_rect.X / extent.X, check_rect.Y / extent.Y));   // larger, a short name would be a blurred bar
        var goal = check_pos.LocalPosition;
        LuaService.Instance.FireEvent("SignatureComSkipTween", scale, goal.X, goal.Y, goal.Z);
    }
}
