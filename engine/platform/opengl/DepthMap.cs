namespace Engine.Platform;

/// <summary>A texture that stores the distance to the nearest surface, as seen from one direction. The one from the direction of the sun determines the
/// shadows. The one from above determines which corners are darker.</summary>
sealed unsafe class DepthMap
{
    readonly int framebuffer;

    public int Size { get; }
    public int TextureId { get; }

    /// <param name="comparesDepths">True if a shader that reads the texture gets the result of a comparison with a depth, instead of the stored depth.</param>
    public DepthMap(int size, bool comparesDepths)
    {
        Size = size;
        TextureId = GlObjects.CreateTexture(size, size, Gl.DepthComponent16, Gl.DepthComponent, Gl.UnsignedShort, wrap: Gl.ClampToEdge);
        if (comparesDepths)
            Gl.TextureParameter(Gl.Texture2D, Gl.CompareMode, Gl.CompareToTexture);
        framebuffer = GlObjects.CreateFramebuffer(TextureId, Gl.DepthAttachment);

        // this framebuffer has only depths
        const int NoColours = 0;
        Gl.DrawBuffer(NoColours);
        Gl.ReadBuffer(NoColours);
    }

    /// <summary>Clears the texture, and makes the following draw calls write into it.</summary>
    public void ClearAndBeginDrawing()
    {
        Gl.BindFramebuffer(Gl.Framebuffer, framebuffer);
        // also clears the border, on which nothing can be drawn
        Gl.Disable(Gl.ScissorTest);
        Gl.Clear(Gl.DepthBit);
        BeginDrawing();
    }

    /// <summary>Makes the following draw calls write into this texture, without clearing it first.</summary>
    public void BeginDrawing()
    {
        Gl.BindFramebuffer(Gl.Framebuffer, framebuffer);
        Gl.Viewport(0, 0, Size, Size);
        GlObjects.ProtectBorder(Size);
    }

    /// <summary>Copies a part of this map to the same place in another map of the same size.</summary>
    public void CopyTo(DepthMap other, int left, int bottom, int right, int top)
    {
        Gl.BindFramebuffer(Gl.ReadFramebuffer, framebuffer);
        Gl.BindFramebuffer(Gl.DrawFramebuffer, other.framebuffer);
        Gl.Disable(Gl.ScissorTest);
        Gl.BlitFramebuffer(left, bottom, right, top, left, bottom, right, top, Gl.DepthBit, Gl.Nearest);
    }

    public void Dispose() => GlObjects.Delete(TextureId, framebuffer);
}
