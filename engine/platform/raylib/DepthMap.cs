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
        Gl.Disable(Gl.ScissorTest);
        Gl.Clear(Gl.DepthBit);
        GoOn();
    }

    /// <summary>Draws on over what it holds.</summary>
    public void GoOn()
    {
        Gl.BindFramebuffer(Gl.Framebuffer, framebuffer);
        Gl.Viewport(0, 0, Size, Size);
        GlObjects.KeepRim(Size);
    }

    /// <summary>Copies a part to the same place of another map of this size.</summary>
    public void CopyTo(DepthMap other, int left, int low, int right, int high)
    {
        Gl.BindFramebuffer(Gl.ReadFramebuffer, framebuffer);
        Gl.BindFramebuffer(Gl.DrawFramebuffer, other.framebuffer);
        Gl.Disable(Gl.ScissorTest);
        Gl.BlitFramebuffer(left, low, right, high, left, low, right, high, Gl.DepthBit, Gl.Nearest);
    }

    public void Dispose() => GlObjects.Delete(Texture, framebuffer);
}
