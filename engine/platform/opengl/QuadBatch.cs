using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Collects quads (flat rectangles with a texture), so that consecutive ones with the same texture are drawn in one call.</summary>
sealed unsafe class QuadBatch
{
    const int MaxQuads = 1024;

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
    GlTexture? texture;
    int quadCount;

    /// <summary>The size of the window's drawn area in pixels. Set it at the start of each frame, because the player can resize the window.</summary>
    public Vector2 ScreenSize { get; set; }

    public QuadBatch()
    {
        screenUniform = shader.GetUniformLocation("screen");
        int array, data, indices;
        Gl.GenVertexArrays(1, &array);
        Gl.GenBuffers(1, &data);
        Gl.GenBuffers(1, &indices);
        vertexArray = array;
        vertexBuffer = data;
        Gl.BindVertexArray(vertexArray);
        Gl.BindBuffer(Gl.ArrayBuffer, vertexBuffer);
        var order = new ushort[MaxQuads * 6];
        for (var quad = 0; quad < MaxQuads; quad++)
            for (var corner = 0; corner < 6; corner++)
                order[quad * 6 + corner] = (ushort)(quad * 4 + (corner < 3 ? corner : (corner - 1) % 4));
        Gl.BindBuffer(Gl.ElementBuffer, indices);
        fixed (ushort* start = order)
            Gl.BufferData(Gl.ElementBuffer, order.Length * 2, start, Gl.StaticDraw);
        for (var (attribute, offset) = (0, 0); attribute < 3; attribute++, offset += 8)
        {
            Gl.EnableVertexAttribute(attribute);
            Gl.VertexAttribute(attribute, attribute == 2 ? 4 : 2, Gl.Float, 0, sizeof(Corner), offset);
        }

        Gl.BindVertexArray(0);
    }

    public void Add(in TexturedQuad quad)
    {
        if (quad.Texture is not GlTexture { TextureId: not 0 } next || quad.Tint.A <= 0)
            return;

        if (next != texture || quadCount == MaxQuads)
            Flush();
        texture = next;
        var size = new Vector2(next.Width, next.Height);
        var (texelMin, texelMax) = quad.TexturePart is { } part ? (part.Min / size, part.Max / size) : (Vector2.Zero, Vector2.One);
        var tint = new Vector4(quad.Tint.R, quad.Tint.G, quad.Tint.B, 1) * quad.Tint.A;
        var low = quad.Area.Min;
        var high = quad.Area.Max;
        var corner = corners.AsSpan(quadCount++ * 4, 4);
        corner[0] = new(Vector2.Transform(low, quad.ToScreen), new(texelMin.X, texelMax.Y), tint);
        corner[1] = new(Vector2.Transform(new Vector2(high.X, low.Y), quad.ToScreen), texelMax, tint);
        corner[2] = new(Vector2.Transform(high, quad.ToScreen), new(texelMax.X, texelMin.Y), tint);
        corner[3] = new(Vector2.Transform(new Vector2(low.X, high.Y), quad.ToScreen), texelMin, tint);
    }

    public void Flush()
    {
        if (quadCount == 0 || texture is null)
            return;

        Gl.UseProgram(shader.ProgramId);
        var screen = new Vector4(2 / ScreenSize.X, 2 / ScreenSize.Y, 0, 0);
        Gl.SetVectors(screenUniform, 1, (float*)&screen);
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
