using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>What the driver makes programs with. It may take seven megabytes, so it leaves once no surface has been new for a while, and comes back with a change of place or the next one.</summary>
sealed class ShaderCompiler(GL gl)
{
    const int Patience = 300;   // frames

    readonly bool canLeave = gl.Context.TryGetProcAddress("glReleaseShaderCompiler", out _);   // older drivers keep it
    bool isThere;
    int usedAt;

    /// <summary>Once a frame.</summary>
    public void Tend()
    {
        if (!canLeave) return;
        if (Time.IsHurried && !isThere) Return();
        else if (!Time.IsHurried && isThere && Time.Frame - usedAt > Patience) Leave();
    }

    public uint Compile(ShaderType stage, string text)
    {
        (isThere, usedAt) = (true, Time.Frame);
        var id = gl.CreateShader(stage);
        gl.ShaderSource(id, text);
        gl.CompileShader(id);
        return id;
    }

    /// <summary>Takes half a frame, which would otherwise come on top of the first frame of the place.</summary>
    void Return() => gl.DeleteShader(Compile(ShaderType.VertexShader, "#version 330 core\nvoid main() {}"));

    void Leave()
    {
        isThere = false;
        gl.ReleaseShaderCompiler();
        FreedMemory.GiveBackAll();
    }
}
