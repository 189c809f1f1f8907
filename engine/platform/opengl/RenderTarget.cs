namespace Engine.Platform;

/// <summary>A framebuffer for 3D drawing. With several samples per pixel, the edges of objects become smooth.</summary>
sealed unsafe class RenderTarget
{
    int drawnFramebuffer, colourBuffer, depthBuffer, width, height, samples;

    /// <summary>The finished picture. With a single sample per pixel, it is drawn directly into this texture.</summary>
    GlTexture? pictureTexture;

    bool HasSeveralSamples => samples > 1;

    /// <summary>Makes the following draw calls write into this framebuffer. If its size or number of samples changes, it is created again.</summary>
    /// <param name="samples">Samples for each pixel.</param>
    public void BeginDrawing(int width, int height, int samples)
    {
        if (width != this.width || height != this.height || samples != this.samples)
            Recreate(width, height, samples);

        Gl.BindFramebuffer(Gl.Framebuffer, drawnFramebuffer);
        Gl.Viewport(0, 0, width, height);
    }

    public int Width => width;
    public int Height => height;

    /// <summary>Copies the picture to another framebuffer, scaled to its size.</summary>
    public void CopyTo(int targetFramebuffer, int targetWidth, int targetHeight)
    {
        var pictureFramebuffer = pictureTexture!.FramebufferId;

        // merges the samples of each pixel into one colour; some drivers can't do this while copying to the window
        if (HasSeveralSamples)
            CopyFramebuffer(drawnFramebuffer, pictureFramebuffer, width, height);

        CopyFramebuffer(pictureFramebuffer, targetFramebuffer, targetWidth, targetHeight);
        Gl.BindFramebuffer(Gl.Framebuffer, targetFramebuffer);
    }

    /// <summary>The texture that contains the picture. If each pixel has several samples, the texture is only up to date after <see cref="CopyTo"/>, which
    /// merges them.</summary>
    public int TextureId => pictureTexture?.TextureId ?? 0;

    void CopyFramebuffer(int sourceFramebuffer, int targetFramebuffer, int targetWidth, int targetHeight)
    {
        var isSameSize = targetWidth == width && targetHeight == height;
        Gl.BindFramebuffer(Gl.ReadFramebuffer, sourceFramebuffer);
        Gl.BindFramebuffer(Gl.DrawFramebuffer, targetFramebuffer);
        Gl.BlitFramebuffer(0, 0, width, height, 0, 0, targetWidth, targetHeight, Gl.ColourBit, isSameSize ? Gl.Nearest : Gl.Linear);
    }

    void Recreate(int width, int height, int samples)
    {
        Release();
        this.width = width;
        this.height = height;
        this.samples = samples;
        pictureTexture = new GlTexture(width, height);
        depthBuffer = CreateRenderbuffer();

        if (HasSeveralSamples)
        {
            drawnFramebuffer = CreateFramebuffer();
            colourBuffer = CreateRenderbuffer();
            Gl.BindFramebuffer(Gl.Framebuffer, drawnFramebuffer);
            Attach(colourBuffer, Gl.Rgba8, Gl.ColourAttachment);
        }
        else
        {
            drawnFramebuffer = pictureTexture.FramebufferId;
            Gl.BindFramebuffer(Gl.Framebuffer, drawnFramebuffer);
        }

        Attach(depthBuffer, Gl.DepthComponent24, Gl.DepthAttachment);
    }

    static int CreateFramebuffer()
    {
        int framebuffer;
        Gl.GenFramebuffers(1, &framebuffer);
        return framebuffer;
    }

    static int CreateRenderbuffer()
    {
        int buffer;
        Gl.GenRenderbuffers(1, &buffer);
        return buffer;
    }

    /// <summary>Reserves memory for a buffer, and lets the bound framebuffer use it for its colours or depths.</summary>
    void Attach(int buffer, int format, int attachment)
    {
        // OpenGL expects 0 if a pixel has a single sample
        var samplesPerPixel = HasSeveralSamples ? samples : 0;
        Gl.BindRenderbuffer(Gl.Renderbuffer, buffer);
        Gl.RenderbufferStorage(Gl.Renderbuffer, samplesPerPixel, format, width, height);
        Gl.FramebufferRenderbuffer(Gl.Framebuffer, attachment, Gl.Renderbuffer, buffer);
    }

    public void Release()
    {
        if (drawnFramebuffer == 0)
            return;

        // with a single sample, the framebuffer belongs to the texture, and is deleted with it
        if (HasSeveralSamples)
        {
            DeleteFramebuffer(drawnFramebuffer);
            DeleteRenderbuffer(colourBuffer);
        }

        DeleteRenderbuffer(depthBuffer);
        pictureTexture?.Dispose();
        pictureTexture = null;
        drawnFramebuffer = 0;
    }

    static void DeleteFramebuffer(int framebuffer) => Gl.DeleteFramebuffers(1, &framebuffer);

    static void DeleteRenderbuffer(int buffer) => Gl.DeleteRenderbuffers(1, &buffer);
}
