using System.Numerics;
using Engine.Drawing;

/// <summary>Shows the cells of a sheet in turn on a mesh, or pictures in turn on a sprite.</summary>
/// <remarks>The sheet is read row by row from the top left. It is the picture of the mesh's material.</remarks>
public sealed class AnimateTiledTexture : Component
{
    int _index, end;
    double nextAt;
    Renderer? _renderer;
    Action? completed;

    [Authored] public int Columns = 2;
    [Authored] public int Rows = 2;

    /// <summary>The first cell.</summary>
    [Authored] public int BeginIndex;

    /// <summary>The cell before which it starts over; 0 is the end of the sheet.</summary>
    [Authored] public int EndIndex;

    /// <summary>Shows a smaller part of each cell: divided by this, and less the buffer.</summary>
    [Authored] public Vector2 Scale = Vector2.One;
    [Authored] public Vector2 Buffer;
    [Authored] public Vector2 Offset;

    [Authored] public float FramesPerSecond = 10;

    /// <summary>1 is as authored.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Ends after all pictures, or after the whole sheet and its first row once more.</summary>
    [Authored] public bool PlayOnce;
    [Authored] public bool DisableUponCompletion;
    [Authored] public bool EnableEvents;
    [Authored] public bool PlayOnEnable = true;

    /// <summary>Others with the same material don't move along.</summary>
    [Authored] public bool NewMaterialInstance;

    /// <summary>Shows the pictures in place of a sheet.</summary>
    [Authored] public bool UseImageSequence;
    [Authored] public List<Sprite> ImageSequences = [];

    /// <summary>How much of the sheet shows at a time.</summary>
    Vector2 TextureSize => Cell / Scale - Buffer;
    Vector2 Cell => new(1f / Columns, 1f / Rows);

    public void RegisterCallback(Action callback)
    {
        if (EnableEvents) completed += callback;
        else VXDebug.LogWarning("AnimateTiledTexture: You are attempting to register a callback but the events of this object are not enabled!");
    }

    public void UnRegisterCallback(Action callback)
    {
        if (EnableEvents) completed -= callback;
        else VXDebug.LogWarning("AnimateTiledTexture: You are attempting to un-register a callback but the events of this object are not enabled!");
    }

    public void ChangeMaterial(Material material, bool newInstance)
    {
        if (_renderer is not MeshRenderer mesh) return;
        mesh.Material = newInstance ? material.Copy() : material;
        mesh.Material.SetScale(TextureSize);
    }

    protected override void OnCreate()
    {
        _renderer = Get<Renderer>();
        if (_renderer is MeshRenderer mesh) ChangeMaterial(mesh.Material, NewMaterialInstance);
    }

    protected override void OnEnable()
    {
        if (PlayOnEnable) Play();
    }

    protected override void OnDisable() => end = 0;

    /// <summary>Plays from the first cell or picture.</summary>
    public void Play()
    {
        end = 0;
        if (Fault() is { } fault)
        {
            VXDebug.LogError("Animate Tiled Texture : " + fault);
            return;
        }
        var count = UseImageSequence ? ImageSequences.Count : Columns * Rows;
        if (UseImageSequence || BeginIndex < 0 || BeginIndex >= count) BeginIndex = 0;
        _index = BeginIndex;
        end = !UseImageSequence && EndIndex >= 1 && EndIndex <= count ? EndIndex : count;
        nextAt = 0;
        _renderer?.Enabled = true;
    }

    string? Fault() =>
        !UseImageSequence ? Columns < 1 || Rows < 1 ? $"Columns[{Columns}] / Rows[{Rows}] Cannot Less Than One" : null
        : ImageSequences.Count == 0 ? "ImageSequences.Length Cannot Less Than One"
        : _renderer is not SpriteRenderer ? "ImageSequences Only Support Sprite Renderer"
        : null;

    protected override void OnUpdate()
    {
        if (end == 0 || Time.Now < nextAt) return;
        nextAt = Time.Now + 1 / (FramesPerSecond * Speed);
        if (_index >= end)
        {
            _index = BeginIndex;
            if (PlayOnce && (UseImageSequence || end == Columns))
            {
                Finish();
                return;
            }
            if (PlayOnce) end = Columns;
        }
        Show(_index++);
    }

    void Finish()
    {
        end = 0;
        if (DisableUponCompletion) _renderer?.Enabled = false;
        completed.Tell(this);
    }

    void Show(int frame)
    {
        if (_renderer is SpriteRenderer picture && UseImageSequence) picture.Sprite = ImageSequences[frame];
        if (_renderer is not MeshRenderer mesh) return;
        var (row, column) = Math.DivRem(frame, Columns);
        mesh.Material.SetOffset(Offset + new Vector2(column, Rows - 1 - row) * Cell + (Cell - TextureSize) / 2);
    }
}
