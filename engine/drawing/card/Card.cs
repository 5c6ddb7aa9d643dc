using System.Collections.Concurrent;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>The graphics card: what lies on it, and the parts that draw with it.</summary>
sealed class Card
{
    /// <summary>Null until a host has opened one, and where there is none.</summary>
    public static Card? Current { get; set; }

    /// <summary>No host has brought one, so nothing needs to be kept for it.</summary>
    public static bool IsMissing { get; set; } = true;

    readonly ConcurrentQueue<CardThing> dropped = new();

    public Card(GL gl)
    {
        Gl = gl;
        Device.GraphicsName = gl.GetStringS(StringName.Renderer) ?? "";
        Textures = new CardTextures(this);
        Targets = new CardTargets(this);
        Compiler = new ShaderCompiler(gl);
        Painter = new Painter(this);
    }

    public GL Gl { get; }
    public CardTextures Textures { get; }
    public CardTargets Targets { get; }
    public ShaderCompiler Compiler { get; }
    public Painter Painter { get; }

    /// <summary>What all that lies on it takes of its memory, in bytes.</summary>
    public long Memory { get; set; }

    public void Drop(CardThing thing) => dropped.Enqueue(thing);

    /// <summary>Frees what nothing refers to any more.</summary>
    public void Sweep()
    {
        while (dropped.TryDequeue(out var thing)) thing.Leave();
    }
}

/// <summary>Something that lies on the graphics card for an object of the program, and leaves soon after that object.</summary>
abstract class CardThing(Card card)
{
    public readonly Card Card = card;
    bool isGone;

    /// <summary>In bytes.</summary>
    public long Size
    {
        get;
        set
        {
            Card.Memory += value - field;
            field = value;
        }
    }

    ~CardThing() => Card.Drop(this);

    public void Release()
    {
        GC.SuppressFinalize(this);
        Card.Drop(this);
    }

    /// <summary>Only once: what belongs to another thing may be dropped by both.</summary>
    public void Leave()
    {
        if (isGone) return;
        isGone = true;
        Free(Card.Gl);
        Size = 0;
    }

    public abstract void Free(GL gl);
}
