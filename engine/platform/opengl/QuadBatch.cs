using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Collects quads (flat rectangles with a texture), so that consecutive ones with the same texture are drawn in one call.</summary>
sealed unsafe class QuadBatch
{
    const int MaxQuads = 1024;

    /// <summary>The corners of the collected quads. Each quad has four: lower left, lower right, upper right, upper left.</summary>
    readonly Corner[] corners = new Corner[MaxQuads * 4];
    readonly Shader shader = new("quads", """
        layout(location = 0) in vec2 position;
        layout(location = 1) in vec2 texel;
        layout(location = 2) in vec4 tint;
        uniform vec4 screen;
        out vec2 at;
        out vec4 colour;
        void main() {
            at = texel;
            colour = tint;
            gl_Position = vec4(position * screen.xy - 1.0, 0.0, 1.0);
        }
        """, """
        in vec2 at;
        in vec4 colour;
        uniform sampler2D picture;
        out vec4 result;
        void main() { result = texture(picture, at) * colour; }
        """);
    readonly int screenUniform, vertexArray, vertexBuffer;

    /// <summary>The texture of all collected quads; null if there are none.</summary>
    GlTexture? texture;
    int quadCount;

    /// <summary>The size of the window's drawn area in pixels. Set it at the start of each frame, because the player can resize the window.</summary>
    public Vector2 ScreenSize { get; set; }

    public QuadBatch()
    {
        screenUniform = shader.GetUniformLocation("screen");
        int array, vertices, indices;
        Gl.GenVertexArrays(1, &array);
        Gl.GenBuffers(1, &vertices);
        Gl.GenBuffers(1, &indices);
        vertexArray = array;
        vertexBuffer = vertices;

        Gl.BindVertexArray(vertexArray);
        Gl.BindBuffer(Gl.ArrayBuffer, vertexBuffer);
        // the shader's inputs position, texel and tint
        AddAttribute(0, componentCount: 2, offset: 0);
        AddAttribute(1, componentCount: 2, offset: 2 * sizeof(float));
        AddAttribute(2, componentCount: 4, offset: 4 * sizeof(float));
        Gl.BindBuffer(Gl.ElementBuffer, indices);
        UploadIndices();
        Gl.BindVertexArray(0);
    }

    /// <summary>Tells the graphics card where an input of the shader begins in a <see cref="Corner"/>, and how many numbers it has.</summary>
    static void AddAttribute(int location, int componentCount, int offset)
    {
        Gl.EnableVertexAttribute(location);
        Gl.VertexAttribute(location, componentCount, Gl.Float, 0, sizeof(Corner), offset);
    }

    /// <summary>Fills the index buffer, which says from which corners the two triangles of each quad are drawn.</summary>
    static void UploadIndices()
    {
        ReadOnlySpan<int> trianglesOfQuad = [0, 1, 2, 2, 3, 0];
        var indices = new ushort[MaxQuads * 6];
        for (var quad = 0; quad < MaxQuads; quad++)
            for (var index = 0; index < 6; index++)
                indices[quad * 6 + index] = (ushort)(quad * 4 + trianglesOfQuad[index]);

        fixed (ushort* start = indices)
            Gl.BufferData(Gl.ElementBuffer, indices.Length * sizeof(ushort), start, Gl.StaticDraw);
    }

    /// <summary>Adds a quad. It is drawn later, when the batch is full, when a quad with another texture follows, or by <see cref="Flush"/>.</summary>
    public void Add(in TexturedQuad quad)
    {
        if (quad.Texture is not GlTexture { IsDisposed: false } quadTexture)
            return;
        if (quad.Tint.A <= 0)
            return;

        if (quadTexture != texture || quadCount == MaxQuads)
            Flush();
        texture = quadTexture;
        SetCorners(corners.AsSpan(quadCount * 4, 4), quad, new(quadTexture.Width, quadTexture.Height));
        quadCount++;
    }

    static void SetCorners(Span<Corner> corners, in TexturedQuad quad, Vector2 textureSize)
    {
        // positions in the texture go from 0 to 1, and count from its top
        var texelMin = Vector2.Zero;
        var texelMax = Vector2.One;
        if (quad.TexturePart is { } part)
        {
            texelMin = part.Min / textureSize;
            texelMax = part.Max / textureSize;
        }

        // the colours of a texture are premultiplied with alpha, so the tint must be too
        var tint = new Vector4(quad.Tint.R, quad.Tint.G, quad.Tint.B, 1) * quad.Tint.A;
        var low = quad.Area.Min;
        var high = quad.Area.Max;
        corners[0] = new(Vector2.Transform(low, quad.ToScreen), new(texelMin.X, texelMax.Y), tint);
        corners[1] = new(Vector2.Transform(new Vector2(high.X, low.Y), quad.ToScreen), texelMax, tint);
        corners[2] = new(Vector2.Transform(high, quad.ToScreen), new(texelMax.X, texelMin.Y), tint);
        corners[3] = new(Vector2.Transform(new Vector2(low.X, high.Y), quad.ToScreen), texelMin, tint);
    }

    /// <summary>Draws the collected quads, and empties the batch.</summary>
    public void Flush()
    {
        if (quadCount == 0 || texture is null)
            return;

        Gl.UseProgram(shader.ProgramId);
        Shader.SetUniform(screenUniform, new Vector4(2 / ScreenSize.X, 2 / ScreenSize.Y, 0, 0));
        Gl.Disable(Gl.DepthTest);
        Gl.Disable(Gl.CullFace);
        Gl.Enable(Gl.Blend);
        Gl.BlendFunction(Gl.One, Gl.OneMinusSourceAlpha);
        Gl.ActiveTexture(Gl.Texture0);
        Gl.BindTexture(Gl.Texture2D, texture.TextureId);

        Gl.BindVertexArray(vertexArray);
        Gl.BindBuffer(Gl.ArrayBuffer, vertexBuffer);
        fixed (Corner* start = corners)
            Gl.BufferData(Gl.ArrayBuffer, quadCount * 4 * sizeof(Corner), start, Gl.StreamDraw);
        Gl.DrawElements(Gl.Triangles, quadCount * 6, Gl.UnsignedShort, 0);
        Gl.BindVertexArray(0);

        quadCount = 0;
        texture = null;
    }

    [StructLayout(LayoutKind.Sequential)]
    record struct Corner(Vector2 Position, Vector2 Texel, Vector4 Tint);
}
