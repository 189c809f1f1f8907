namespace Engine.Platform;

/// <summary>A texture on the graphics card.</summary>
sealed unsafe class GlTexture : ITexture
{
    int framebuffer;

    public int Id { get; private set; }
    public int Width { get; }
    public int Height { get; }

    public GlTexture(int width, int height)
    {
        (Width, Height) = (width, height);
        int id;
        Gl.GenTextures(1, &id);
        Id = id;
        Gl.BindTexture(Gl.Texture2D, id);
        Gl.TextureImage(Gl.Texture2D, 0, Gl.Rgba8, width, height, 0, Gl.Rgba, Gl.UnsignedByte, null);
        Gl.TextureParameter(Gl.Texture2D, Gl.MinFilter, Gl.Linear);
        Gl.TextureParameter(Gl.Texture2D, Gl.MagFilter, Gl.Linear);
        Gl.TextureParameter(Gl.Texture2D, Gl.WrapS, Gl.ClampToEdge);
        Gl.TextureParameter(Gl.Texture2D, Gl.WrapT, Gl.ClampToEdge);
    }

    /// <summary>What 3D models are drawn into; made when first asked for.</summary>
    public int Framebuffer
    {
        get
        {
            if (framebuffer != 0 || Id == 0)
                return framebuffer;
            int made;
            Gl.GenFramebuffers(1, &made);
            Gl.BindFramebuffer(Gl.Framebuffer, made);
            Gl.FramebufferTexture(Gl.Framebuffer, Gl.ColourAttachment, Gl.Texture2D, Id, 0);
            return framebuffer = made;
        }
    }

    public void Update(ReadOnlySpan<byte> pixels, int rowBytes, int x, int y, int width, int height, PixelOrder order)
    {
        if (Id == 0 || width <= 0 || height <= 0)
            return;
        Gl.BindTexture(Gl.Texture2D, Id);
        Gl.PixelStore(Gl.UnpackRowLength, rowBytes / 4);
        fixed (byte* start = pixels)
            Gl.TextureSubImage(Gl.Texture2D, 0, x, y, width, height, order == PixelOrder.Bgra ? Gl.Bgra : Gl.Rgba, Gl.UnsignedByte, start);
        Gl.PixelStore(Gl.UnpackRowLength, 0);
    }

    public Picture Read()
    {
        var picture = new Picture(Width, Height);
        Gl.BindFramebuffer(Gl.Framebuffer, Framebuffer);
        fixed (byte* pixels = picture.Pixels)
            Gl.ReadPixels(0, 0, Width, Height, Gl.Rgba, Gl.UnsignedByte, pixels);
        Gl.BindFramebuffer(Gl.Framebuffer, 0);
        return picture;
    }

    public void Dispose()
    {
        var (texture, target) = (Id, framebuffer);
        (Id, framebuffer) = (0, 0);
        if (target != 0)
            Gl.DeleteFramebuffers(1, &target);
        if (texture != 0)
            Gl.DeleteTextures(1, &texture);
    }
}
