namespace Engine.Platform;

/// <summary>How far things are from one side, as a texture: the sun's side gives shadows, the sky's gives dark corners.</summary>
sealed unsafe class DepthMap
{
    readonly int framebuffer;

    public int Size { get; }
    public int Texture { get; }

    public DepthMap(int size, bool compares)
    {
        Size = size;
        Texture = GlObjects.CreateTexture(size, size, Gl.DepthComponent16, Gl.DepthComponent, Gl.UnsignedShort, wrap: Gl.ClampToEdge);
        if (compares)
            Gl.TextureParameter(Gl.Texture2D, Gl.CompareMode, Gl.CompareToTexture);
        framebuffer = GlObjects.CreateFramebuffer(Texture, Gl.DepthAttachment);
        Gl.DrawBuffer(0);
        Gl.ReadBuffer(0);
    }

    public void Begin()
    {
        Gl.BindFramebuffer(Gl.Framebuffer, framebuffer);
        Gl.Viewport(0, 0, Size, Size);
        Gl.Disable(Gl.ScissorTest);
        Gl.Clear(Gl.DepthBit);
        GlObjects.KeepRim(Size);
    }

    public void Dispose() => GlObjects.Delete(Texture, framebuffer);
}
