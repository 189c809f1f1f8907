namespace Engine.Platform;

/// <summary>A compiled program for the graphics card, made of a vertex shader and a fragment shader.</summary>
sealed unsafe class Shader
{
    const string VersionLine = "#version 330 core\n";

    public int ProgramId { get; }

    /// <summary>Compiles a shader program. Throws an exception with the driver's message if that fails.</summary>
    /// <param name="defines">Lines such as "#define WATER", which switch on parts of the source code.</param>
    public Shader(string name, string vertexSource, string fragmentSource, string defines = "")
    {
        ProgramId = Gl.CreateProgram();
        var vertexShader = Compile(name, Gl.VertexShader, VersionLine + defines + vertexSource);
        var fragmentShader = Compile(name, Gl.FragmentShader, VersionLine + defines + fragmentSource);
        Gl.AttachShader(ProgramId, vertexShader);
        Gl.AttachShader(ProgramId, fragmentShader);
        Gl.LinkProgram(ProgramId);

        // the driver deletes them only together with the program
        Gl.DeleteShader(vertexShader);
        Gl.DeleteShader(fragmentShader);

        int isLinked;
        Gl.ProgramStatus(ProgramId, Gl.LinkStatus, &isLinked);
        if (isLinked == 0)
            throw new NotSupportedException($"the graphics driver can't link the shader \"{name}\": {ReadLog(Gl.ProgramLog, ProgramId)}");
    }

    public int GetUniformLocation(string uniform)
    {
        fixed (byte* text = Encoding.ASCII.GetBytes(uniform + '\0'))
            return Gl.UniformLocation(ProgramId, text);
    }

    public static void SetUniform(int location, Vector4 value) => Gl.SetVectors(location, 1, (float*)&value);

    public static void SetUniform(int location, ReadOnlySpan<Vector4> values)
    {
        fixed (Vector4* start = values)
            Gl.SetVectors(location, values.Length, (float*)start);
    }

    public static void SetUniform(int location, Matrix4x4 matrix) => Gl.SetMatrices(location, 1, 0, (float*)&matrix);

    static int Compile(string name, int kind, string source)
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
        int isCompiled;
        Gl.ShaderStatus(shader, Gl.CompileStatus, &isCompiled);
        if (isCompiled == 0)
            throw new NotSupportedException($"the graphics driver can't compile the shader \"{name}\": {ReadLog(Gl.ShaderLog, shader)}");
        return shader;
    }

    /// <summary>Returns the driver's messages about a shader or a program.</summary>
    /// <param name="readFunction">The function of the driver that reads them.</param>
    static string ReadLog(delegate* unmanaged<int, int, int*, byte*, void> readFunction, int id)
    {
        const int MaxLength = 1024;
        var text = stackalloc byte[MaxLength];
        int length;
        readFunction(id, MaxLength, &length, text);
        return Encoding.UTF8.GetString(text, length).Trim();
    }
}
