namespace Engine.Platform;

/// <summary>A framebuffer for 3D drawing. With several samples per pixel, the edges of objects become smooth.</summary>
sealed unsafe class RenderTarget
{
    int colourBuffer, depthBuffer, width, height, samples;
    GlTexture? mergedTexture;

    public int FramebufferId { get; private set; }

    public void BeginDrawing(int width, int height, int samples)
    {
        if ((width, height, samples) != (this.width, this.height, this.samples))
            Recreate(width, height, samples);
        Gl.BindFramebuffer(Gl.Framebuffer, FramebufferId);
        Gl.Viewport(0, 0, width, height);
    }

    public int Width => width;
    public int Height => height;

    /// <summary>Copies the picture to another framebuffer, scaled to its size.</summary>
    public void CopyTo(int targetFramebuffer, int targetWidth, int targetHeight)
    {
        // first merges the samples of each pixel into one colour, because some drivers can't do this while copying to the window
        if (samples > 1)
            CopyFramebuffer(FramebufferId, mergedTexture!.FramebufferId, width, height);
        CopyFramebuffer(mergedTexture!.FramebufferId, targetFramebuffer, targetWidth, targetHeight);
        Gl.BindFramebuffer(Gl.Framebuffer, targetFramebuffer);
    }

    /// <summary>The texture that contains the picture. If each pixel has several samples, the texture is only up to date after <see cref="CopyTo"/>, which
    /// merges them.</summary>
    public int TextureId => mergedTexture?.TextureId ?? 0;

    void CopyFramebuffer(int sourceFramebuffer, int targetFramebuffer, int targetWidth, int targetHeight)
    {
        Gl.BindFramebuffer(Gl.ReadFramebuffer, sourceFramebuffer);
        Gl.BindFramebuffer(Gl.DrawFramebuffer, targetFramebuffer);
        Gl.BlitFramebuffer(0, 0, width, height, 0, 0, targetWidth, targetHeight, Gl.ColourBit,
            (targetWidth, targetHeight) == (width, height) ? Gl.Nearest : Gl.Linear);
    }

    void Recreate(int width, int height, int samples)
    {
        Release();
        this.width = width;
        this.height = height;
        this.samples = samples;
        mergedTexture = new GlTexture(width, height);
        int framebuffer, depths;
        Gl.GenRenderbuffers(1, &depths);
        this.depthBuffer = depths;
        if (samples > 1)
        {
            int colours;
            Gl.GenRenderbuffers(1, &colours);
            Gl.GenFramebuffers(1, &framebuffer);
            FramebufferId = framebuffer;
            this.colourBuffer = colours;
            Gl.BindFramebuffer(Gl.Framebuffer, framebuffer);
            Attach(colours, Gl.Rgba8, Gl.ColourAttachment);
        }
        else
        {
            FramebufferId = mergedTexture.FramebufferId;
            Gl.BindFramebuffer(Gl.Framebuffer, FramebufferId);
        }

        Attach(depths, Gl.DepthComponent24, Gl.DepthAttachment);
    }

    void Attach(int buffer, int format, int attachment)
    {
        Gl.BindRenderbuffer(Gl.Renderbuffer, buffer);
        Gl.RenderbufferStorage(Gl.Renderbuffer, samples > 1 ? samples : 0, format, width, height);
        Gl.FramebufferRenderbuffer(Gl.Framebuffer, attachment, Gl.Renderbuffer, buffer);
    }

    public void Release()
    {
        var framebuffer = FramebufferId;
        var first = colourBuffer;
        var second = depthBuffer;
        if (framebuffer == 0)
            return;

        if (samples > 1)
        {
            Gl.DeleteFramebuffers(1, &framebuffer);
            Gl.DeleteRenderbuffers(1, &first);
        }

        Gl.DeleteRenderbuffers(1, &second);
        mergedTexture?.Dispose();
        FramebufferId = 0;
        mergedTexture = null;
    }
}
