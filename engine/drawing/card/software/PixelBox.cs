using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>A rectangle of a picture's pixels, to draw only in it or only around it (scissor).</summary>
readonly record struct PixelBox(int Left, int Bottom, int Right, int Top)
{
    /// <summary>The rectangle itself, and the four sides around it.</summary>
    public const int Parts = 5;

    /// <summary>The rectangle as far as it lies on the picture; one without pixels leaves all of the picture to the sides.</summary>
    public static PixelBox On(RenderTexture picture, Vector2 min, Vector2 max)
    {
        var (left, right) = ((int)Math.Clamp(min.X, 0, picture.Width), (int)Math.Clamp(max.X, 0, picture.Width));
        var (bottom, top) = ((int)Math.Clamp(min.Y, 0, picture.Height), (int)Math.Clamp(max.Y, 0, picture.Height));
        return left < right && bottom < top ? new PixelBox(left, bottom, right, top) : default;
    }

    /// <summary>Lets the next draw calls reach only one of the parts, of which the first is the rectangle itself.</summary>
    /// <returns>Whether it has any pixels.</returns>
    public bool Open(GL gl, int part, RenderTexture picture)
    {
        var (fromX, fromY, toX, toY) = part switch
        {
            0 => (Left, Bottom, Right, Top),
            1 => (0, 0, picture.Width, Bottom),
            2 => (0, Top, picture.Width, picture.Height),
            3 => (0, Bottom, Left, Top),
            _ => (Right, Bottom, picture.Width, Top),
        };
        if (fromX >= toX || fromY >= toY) return false;
        gl.Enable(EnableCap.ScissorTest);
        gl.Scissor(fromX, fromY, (uint)(toX - fromX), (uint)(toY - fromY));
        return true;
    }

    /// <summary>Lets them reach the whole picture again.</summary>
    public static void Close(GL gl) => gl.Disable(EnableCap.ScissorTest);
}
