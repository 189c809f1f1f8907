namespace Engine.Platform;

/// <summary>A square of single numbers on the graphics card.</summary>
sealed unsafe class GlField
{
    readonly int framebuffer;

    public int Size { get; }
    public int Texture { get; }

    public GlField(int size)
    {
        Size = size;
        int texture, target;
        Gl.GenTextures(1, &texture);
        Gl.GenFramebuffers(1, &target);
        (Texture, framebuffer) = (texture, target);
        Gl.BindTexture(Gl.Texture2D, texture);
        Gl.TextureImage(Gl.Texture2D, 0, Gl.R16F, size, size, 0, Gl.Red, Gl.Float, null);
        Gl.TextureParameter(Gl.Texture2D, Gl.MinFilter, Gl.Linear);
        Gl.TextureParameter(Gl.Texture2D, Gl.MagFilter, Gl.Linear);
        // outside of it lies open land: the border is 0
        Gl.TextureParameter(Gl.Texture2D, Gl.WrapS, Gl.ClampToBorder);
        Gl.TextureParameter(Gl.Texture2D, Gl.WrapT, Gl.ClampToBorder);
        Gl.BindFramebuffer(Gl.Framebuffer, target);
        Gl.FramebufferTexture(Gl.Framebuffer, Gl.ColourAttachment, Gl.Texture2D, texture, 0);
    }

    public void Begin()
    {
        Gl.BindFramebuffer(Gl.Framebuffer, framebuffer);
        Gl.Viewport(0, 0, Size, Size);
    }

    public void Dispose()
    {
        var (texture, target) = (Texture, framebuffer);
        Gl.DeleteFramebuffers(1, &target);
        Gl.DeleteTextures(1, &texture);
    }
}
