using System.Runtime.InteropServices;
using Engine;
using Engine.Drawing;
using SDL;
using Silk.NET.OpenGL;

namespace Bench;

/// <summary>A graphics card that takes every call and does nothing, so that the time left is the caller's own.</summary>
static unsafe class SilentCard
{
    /// <summary>Calls that answer or that make things; the others only give orders.</summary>
    static readonly string[] Real = ["glGet", "glCreate", "glGen", "glShaderSource", "glCompile", "glAttach", "glLink", "glDelete", "glRelease", "glProgramBinary"];

    public static bool IsUsed { get; private set; }

    /// <summary>Takes the place of the real card until the program ends: it swallows pictures that the real one would lack afterwards.</summary>
    public static void Use()
    {
        Card.Current = new Card(MakeGl());
        IsUsed = true;
        Device.GraphicsName = "Silent card";   // draws as for players' cards, which read several textures in a call
    }

    /// <summary>The game that begins next shows all that it can, as with a good card.</summary>
    public static void UseAtBestQuality()
    {
        Use();
        Preferences.SetInt(GameQualityLevel.Preference, (int)GameQualityLevel.QMQualityLevel.High);
    }

    public static GL MakeGl() => GL.GetApi(static name =>
        Real.Any(name.StartsWith) ? SDL3.SDL_GL_GetProcAddress(name) : (nint)(delegate* unmanaged<void>)&Ignore);

    [UnmanagedCallersOnly]
    static void Ignore() { }
}
