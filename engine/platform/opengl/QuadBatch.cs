using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Collects quads (flat rectangles with a texture), so that consecutive ones with the same texture are drawn in one call.</summary>
sealed unsafe class QuadBatch
{
    const int MaxQuads = 1024, CornersPerQuad = 4, IndicesPerQuad = 6;

    /// <summary>The corners of the collected quads. Each quad has four: lower left, lower right, upper right, upper left.</summary>
    readonly Corner[] corners = new Corner[MaxQuads * CornersPerQuad];
    readonly Shader shader = new("quads", """
        layout(location = 0) in vec2 position;
        layout(location = 1) in vec2 texel;
        layout(location = 2) in vec4 tint;
        uniform vec4 pixelSize;
        out vec2 at;
        out vec4 colour;
        void main() {
            at = texel;
            colour = tint;
            gl_Position = vec4(position * pixelSize.xy - 1.0, 0.0, 1.0);
        }
        """, """
        in vec2 at;
        in vec4 colour;
        uniform sampler2D picture;
        out vec4 result;
        void main() { result = texture(picture, at) * colour; }
        """);
    readonly int pixelSizeUniform, vertexArray, vertexBuffer;

    /// <summary>The texture of all collected quads; null if there are none.</summary>
    GlTexture? texture;
    int quadCount;

    /// <summary>The size of the window's drawn area in pixels. Set it at the start of each frame, because the player can resize the window.</summary>
    public Vector2 ScreenSize { get; set; }

    public QuadBatch()
    {
        pixelSizeUniform = shader.GetUniformLocation("pixelSize");
        vertexArray = GlObjects.CreateVertexArray();
        vertexBuffer = GlObjects.CreateBuffer();
        var indexBuffer = GlObjects.CreateBuffer();

        // the vertex array remembers everything that is set while it is bound
        Gl.BindVertexArray(vertexArray);
        Gl.BindBuffer(Gl.ArrayBuffer, vertexBuffer);
        // the shader's inputs position, texel and tint
        AddShaderInput(0, componentCount: 2, offset: 0);
        AddShaderInput(1, componentCount: 2, offset: 2 * sizeof(float));
        AddShaderInput(2, componentCount: 4, offset: 4 * sizeof(float));
        Gl.BindBuffer(Gl.ElementBuffer, indexBuffer);
        UploadIndices();
        Gl.BindVertexArray(0);
    }

    /// <summary>Tells the graphics card where an input of the shader begins in a <see cref="Corner"/>, and how many numbers it has.</summary>
    static void AddShaderInput(int input, int componentCount, int offset)
    {
        Gl.EnableVertexAttribute(input);
        GlObjects.SetShaderInput(input, componentCount, Gl.Float, stride: sizeof(Corner), offset);
    }

    /// <summary>Fills the index buffer, which says from which corners the two triangles of each quad are drawn.</summary>
    static void UploadIndices()
    {
        ReadOnlySpan<int> trianglesOfQuad = [0, 1, 2, 2, 3, 0];
        var indices = new ushort[MaxQuads * IndicesPerQuad];
        for (var quad = 0; quad < MaxQuads; quad++)
            for (var index = 0; index < IndicesPerQuad; index++)
                indices[quad * IndicesPerQuad + index] = (ushort)(quad * CornersPerQuad + trianglesOfQuad[index]);

        fixed (ushort* start = indices)
            Gl.BufferData(Gl.ElementBuffer, indices.Length * sizeof(ushort), start, Gl.StaticDraw);
    }

    /// <summary>Adds a quad. It is drawn later, when the batch is full, when a quad with another texture follows, or by
    /// <see cref="DrawCollectedQuads"/>.</summary>
    public void Add(in TexturedQuad quad)
    {
        if (quad.Texture is not GlTexture { IsDisposed: false } quadTexture)
            return;
        if (quad.Tint.A <= 0)
            return;

        if (quadTexture != texture || quadCount == MaxQuads)
            DrawCollectedQuads();
        texture = quadTexture;
        SetCorners(corners.AsSpan(quadCount * CornersPerQuad, CornersPerQuad), quad, new(quadTexture.Width, quadTexture.Height));
        quadCount++;
    }

    static void SetCorners(Span<Corner> corners, in TexturedQuad quad, Vector2 textureSize)
    {
        var (left, bottom) = (quad.Area.Min.X, quad.Area.Min.Y);
        var (right, top) = (quad.Area.Max.X, quad.Area.Max.Y);

        // positions in the texture go from 0 to 1, and count from its upper left corner
        var upperLeftTexel = Vector2.Zero;
        var lowerRightTexel = Vector2.One;
        if (quad.TexturePart is { } part)
        {
            upperLeftTexel = part.Min / textureSize;
            lowerRightTexel = part.Max / textureSize;
        }

        var lowerLeftTexel = new Vector2(upperLeftTexel.X, lowerRightTexel.Y);
        var upperRightTexel = new Vector2(lowerRightTexel.X, upperLeftTexel.Y);

        // the colours of a texture are premultiplied with alpha, so the tint must be too
        var tint = new Vector4(quad.Tint.R, quad.Tint.G, quad.Tint.B, 1) * quad.Tint.A;
        corners[0] = new(Vector2.Transform(new(left, bottom), quad.ToScreen), lowerLeftTexel, tint);
        corners[1] = new(Vector2.Transform(new(right, bottom), quad.ToScreen), lowerRightTexel, tint);
        corners[2] = new(Vector2.Transform(new(right, top), quad.ToScreen), upperRightTexel, tint);
        corners[3] = new(Vector2.Transform(new(left, top), quad.ToScreen), upperLeftTexel, tint);
    }

    /// <summary>Draws the collected quads, and empties the batch.</summary>
    public void DrawCollectedQuads()
    {
        if (quadCount == 0 || texture is null)
            return;

        // the size of a pixel in OpenGL's coordinates, which go from -1 to 1 across the screen
        var pixelSize = new Vector2(2 / ScreenSize.X, 2 / ScreenSize.Y);
        Gl.UseProgram(shader.ProgramId);
        Shader.SetUniform(pixelSizeUniform, new Vector4(pixelSize, 0, 0));
        Gl.Disable(Gl.DepthTest);
        Gl.Disable(Gl.CullFace);
        Gl.Enable(Gl.Blend);
        Gl.BlendFunction(Gl.One, Gl.OneMinusSourceAlpha);
        Gl.ActiveTexture(Gl.Texture0);
        Gl.BindTexture(Gl.Texture2D, texture.TextureId);

        Gl.BindVertexArray(vertexArray);
        Gl.BindBuffer(Gl.ArrayBuffer, vertexBuffer);
        fixed (Corner* start = corners)
            Gl.BufferData(Gl.ArrayBuffer, quadCount * CornersPerQuad * sizeof(Corner), start, Gl.StreamDraw);
        Gl.DrawElements(Gl.Triangles, quadCount * IndicesPerQuad, Gl.UnsignedShort, 0);
        Gl.BindVertexArray(0);

        quadCount = 0;
        texture = null;
    }

    [StructLayout(LayoutKind.Sequential)]
    record struct Corner(Vector2 Position, Vector2 Texel, Vector4 Tint);
}
