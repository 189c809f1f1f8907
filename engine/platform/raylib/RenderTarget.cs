namespace Engine.Platform;

/// <summary>A picture with depth that 3D is drawn into, with several samples for each pixel, and the smooth picture made of it.</summary>
sealed unsafe class RenderTarget
{
    int colours, depths, width, height, samples;
    GlTexture? smooth;

    public int Framebuffer { get; private set; }

    public void Begin(int width, int height, int samples)
    {
        if ((width, height, samples) != (this.width, this.height, this.samples))
            Renew(width, height, samples);
        Gl.BindFramebuffer(Gl.Framebuffer, Framebuffer);
        Gl.Viewport(0, 0, width, height);
    }

    /// <summary>Copies the picture to another framebuffer of the same size.</summary>
    public void CopyTo(int framebuffer)
    {
        if (samples > 1)
        {
            // samples are joined in a copy first: drivers refuse to join them into a window whose format differs
            Copy(Framebuffer, smooth!.Framebuffer);
            Copy(smooth.Framebuffer, framebuffer);
        }
        else
        {
            Copy(Framebuffer, framebuffer);
        }
        Gl.BindFramebuffer(Gl.Framebuffer, framebuffer);
    }

    void Copy(int from, int to)
    {
        Gl.BindFramebuffer(Gl.ReadFramebuffer, from);
        Gl.BindFramebuffer(Gl.DrawFramebuffer, to);
        Gl.BlitFramebuffer(0, 0, width, height, 0, 0, width, height, Gl.ColourBit, Gl.Nearest);
    }

    void Renew(int width, int height, int samples)
    {
        Release();
        (this.width, this.height, this.samples) = (width, height, samples);
        int framebuffer, colours, depths;
        Gl.GenFramebuffers(1, &framebuffer);
        Gl.GenRenderbuffers(1, &colours);
        Gl.GenRenderbuffers(1, &depths);
        (Framebuffer, this.colours, this.depths) = (framebuffer, colours, depths);
        Gl.BindFramebuffer(Gl.Framebuffer, framebuffer);
        Attach(colours, Gl.Rgba8, Gl.ColourAttachment);
        Attach(depths, Gl.DepthComponent24, Gl.DepthAttachment);
        if (samples > 1)
            smooth = new GlTexture(width, height);
    }

    void Attach(int buffer, int format, int place)
    {
        Gl.BindRenderbuffer(Gl.Renderbuffer, buffer);
        Gl.RenderbufferStorage(Gl.Renderbuffer, samples > 1 ? samples : 0, format, width, height);
        Gl.FramebufferRenderbuffer(Gl.Framebuffer, place, Gl.Renderbuffer, buffer);
    }

    public void Release()
    {
        var (framebuffer, first, second) = (Framebuffer, colours, depths);
        if (framebuffer == 0)
            return;
        Gl.DeleteFramebuffers(1, &framebuffer);
        Gl.DeleteRenderbuffers(1, &first);
        Gl.DeleteRenderbuffers(1, &second);
        smooth?.Dispose();
        (Framebuffer, smooth) = (0, null);
    }
}
