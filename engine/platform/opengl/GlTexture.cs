namespace Engine.Platform;

/// <summary>A texture on the graphics card.</summary>
sealed unsafe class GlTexture : ITexture
{
    int framebufferId;

    public int TextureId { get; private set; }
    public bool IsDisposed => TextureId == 0;
    public int Width { get; }
    public int Height { get; }

    public GlTexture(int width, int height)
    {
        Width = width;
        Height = height;
        TextureId = GlObjects.CreateTexture(width, height, Gl.Rgba8, Gl.Rgba, Gl.UnsignedByte);
    }

    /// <summary>The framebuffer that draws 3D models into this texture, created at the first use.</summary>
    public int FramebufferId
    {
        get
        {
            if (framebufferId == 0 && !IsDisposed)
                framebufferId = GlObjects.CreateFramebuffer(TextureId);
            return framebufferId;
        }
    }

    public void UpdatePixels(ReadOnlySpan<byte> pixels, int rowBytes, int x, int y, int width, int height, PixelOrder order)
    {
        if (IsDisposed || width <= 0 || height <= 0)
            return;

        const int BytesPerPixel = 4, DefaultRowLength = 0;
        var format = order == PixelOrder.Bgra ? Gl.Bgra : Gl.Rgba;
        Gl.BindTexture(Gl.Texture2D, TextureId);
        Gl.PixelStore(Gl.UnpackRowLength, rowBytes / BytesPerPixel);
        fixed (byte* start = pixels)
            GlObjects.UpdateTexture(x, y, width, height, format, start);
        Gl.PixelStore(Gl.UnpackRowLength, DefaultRowLength);
    }

    public Picture ReadPixels()
    {
        var picture = new Picture(Width, Height);
        Gl.BindFramebuffer(Gl.Framebuffer, FramebufferId);
        fixed (byte* pixels = picture.Pixels)
            Gl.ReadPixels(0, 0, Width, Height, Gl.Rgba, Gl.UnsignedByte, pixels);
        Gl.BindFramebuffer(Gl.Framebuffer, SceneRenderer.WindowFramebuffer);
        return picture;
    }

    public void Dispose()
    {
        GlObjects.Delete(TextureId, framebufferId);
        TextureId = 0;
        framebufferId = 0;
    }
}
