namespace Engine.Platform;

/// <summary>A texture on the graphics card with the heights of a rectangular area. For points outside this area, it gives a height below any water.</summary>
sealed class GlHeightMap
{
    const float OutsideHeight = -2;

    readonly int framebuffer;

    public int PixelsPerSide { get; }
    public int TextureId { get; }

    public GlHeightMap(int pixelsPerSide)
    {
        PixelsPerSide = pixelsPerSide;
        TextureId = GlObjects.CreateTexture(pixelsPerSide, pixelsPerSide, Gl.R16F, Gl.Red, Gl.Float, wrap: Gl.ClampToEdge);
        framebuffer = GlObjects.CreateFramebuffer(TextureId);
    }

    /// <summary>Sets all heights to that of the area outside, and makes the following draw calls write into this texture.</summary>
    public unsafe void ClearAndBeginDrawing()
    {
        Gl.BindFramebuffer(Gl.Framebuffer, framebuffer);
        Gl.Viewport(0, 0, PixelsPerSide, PixelsPerSide);

        // also clears the border, on which nothing can be drawn
        Gl.Disable(Gl.ScissorTest);
        Gl.ClearColour(OutsideHeight, 0, 0, 0);
        Gl.Clear(Gl.ColourBit);
        GlObjects.ProtectBorder(PixelsPerSide);
    }

    public void Dispose() => GlObjects.Delete(TextureId, framebuffer);
}
