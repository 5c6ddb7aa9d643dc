using System.Buffers;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>What the driver makes programs with. It may take seven megabytes, so it leaves once no surface has been new for a while, and comes back with the next one, which takes half a frame.</summary>
sealed unsafe class ShaderCompiler(GL gl)
{
    const int Patience = 300;   // frames

    /// <summary>The drivers of Mesa, which draw on most computers with Linux.</summary>
    const string Hoarder = "Mesa";

    readonly bool canLeave = gl.Context.TryGetProcAddress("glReleaseShaderCompiler", out _);   // older drivers keep it
    readonly bool leavesTraces = gl.GetStringS(StringName.Version)?.Contains(Hoarder) is true && gl.Context.TryGetProcAddress("glProgramBinary", out _);
    bool isThere;
    int usedAt;

    /// <summary>Once a frame.</summary>
    public void Tend()
    {
        if (!canLeave || !isThere || Time.IsHurried || Time.Frame - usedAt <= Patience) return;
        isThere = false;
        gl.ReleaseShaderCompiler();
        FreedMemory.GiveBackAll();
    }

    public uint Compile(ShaderType stage, string text)
    {
        (isThere, usedAt) = (true, Time.Frame);
        var id = gl.CreateShader(stage);
        gl.ShaderSource(id, text);
        gl.CompileShader(id);
        return id;
    }

    /// <summary>Some drivers keep all that they needed for compiling as long as the program is there: together as much as half of the game's own objects. Read from its finished form, it is made of the least.</summary>
    /// <returns>The same program; its number may be another one.</returns>
    public uint Slim(uint program)
    {
        if (!leavesTraces) return program;
        gl.GetProgram(program, ProgramPropertyARB.ProgramBinaryLength, out var length);
        if (length == 0) return program;
        var finished = ArrayPool<byte>.Shared.Rent(length);
        fixed (byte* bytes = finished)
        {
            gl.GetProgramBinary(program, (uint)length, out var written, out GLEnum format, bytes);
            gl.DeleteProgram(program);
            FreedMemory.GiveBackNow();   // else the new one lies scattered over what the old one has left
            program = gl.CreateProgram();
            gl.ProgramBinary(program, format, bytes, written);
        }
        ArrayPool<byte>.Shared.Return(finished);
        return program;
    }
}
