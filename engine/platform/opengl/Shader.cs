namespace Engine.Platform;

/// <summary>A compiled program for the graphics card, made of a vertex shader and a fragment shader.</summary>
sealed unsafe class Shader
{
    const string VersionLine = "#version 330 core\n";

    public int ProgramId { get; }

    public Shader(string name, string vertexSource, string fragmentSource, string defines = "")
    {
        ProgramId = Gl.CreateProgram();
        var parts = new[] { Compile(name, Gl.VertexShader, VersionLine + defines + vertexSource),
            Compile(name, Gl.FragmentShader, VersionLine + defines + fragmentSource) };
        foreach (var part in parts)
            Gl.AttachShader(ProgramId, part);
        Gl.LinkProgram(ProgramId);
        foreach (var part in parts)
            Gl.DeleteShader(part);
        int works;
        Gl.ProgramStatus(ProgramId, Gl.LinkStatus, &works);
        if (works == 0)
            throw new NotSupportedException($"the graphics driver can't link the shader \"{name}\": {ReadLog(Gl.ProgramLog)}");
    }

    public int GetUniformLocation(string uniform)
    {
        fixed (byte* text = Encoding.ASCII.GetBytes(uniform + '\0'))
            return Gl.UniformLocation(ProgramId, text);
    }

    int Compile(string name, int kind, string source)
    {
        var shader = Gl.CreateShader(kind);
        var bytes = Encoding.ASCII.GetBytes(source);
        fixed (byte* text = bytes)
        {
            var start = text;
            var length = bytes.Length;
            Gl.ShaderSource(shader, 1, &start, &length);
        }
        Gl.CompileShader(shader);
        int works;
        Gl.ShaderStatus(shader, Gl.CompileStatus, &works);
        if (works == 0)
            throw new NotSupportedException($"the graphics driver can't compile the shader \"{name}\": {ReadLog(Gl.ShaderLog, shader)}");
        return shader;
    }

    string ReadLog(delegate* unmanaged<int, int, int*, byte*, void> read, int? shader = null)
    {
        var text = stackalloc byte[1024];
        int length;
        read(shader ?? ProgramId, 1024, &length, text);
        return Encoding.UTF8.GetString(text, length).Trim();
    }
}
