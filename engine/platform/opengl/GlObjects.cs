namespace Engine.Platform;

/// <summary>Functions that create and delete the textures and framebuffers of OpenGL.</summary>
static unsafe class GlObjects
{
    public static int CreateTexture(int width, int height, int internalFormat, int format, int type, int filter = Gl.Linear, int wrap = Gl.ClampToEdge)
    {
        int texture;
        Gl.GenTextures(1, &texture);
        Gl.BindTexture(Gl.Texture2D, texture);
        Gl.TextureImage(Gl.Texture2D, 0, internalFormat, width, height, 0, format, type, null);
        Gl.TextureParameter(Gl.Texture2D, Gl.MinFilter, filter);
        Gl.TextureParameter(Gl.Texture2D, Gl.MagFilter, filter);
        Gl.TextureParameter(Gl.Texture2D, Gl.WrapS, wrap);
        Gl.TextureParameter(Gl.Texture2D, Gl.WrapT, wrap);
        return texture;
    }

    public static int CreateFramebuffer(int texture, int attachment = Gl.ColourAttachment)
    {
        int framebuffer;
        Gl.GenFramebuffers(1, &framebuffer);
        Gl.BindFramebuffer(Gl.Framebuffer, framebuffer);
        Gl.FramebufferTexture(Gl.Framebuffer, attachment, Gl.Texture2D, texture, 0);
        return framebuffer;
    }

    /// <summary>Prevents drawing on the outermost pixels of a square texture. When a shader reads outside the texture, it gets the value of these
    /// pixels.</summary>
    public static void ProtectBorder(int size)
    {
        Gl.Enable(Gl.ScissorTest);
        Gl.Scissor(1, 1, Math.Max(0, size - 2), Math.Max(0, size - 2));
    }

    public static void Delete(int texture, int framebuffer)
    {
        if (framebuffer != 0)
            Gl.DeleteFramebuffers(1, &framebuffer);
        if (texture != 0)
            Gl.DeleteTextures(1, &texture);
    }
}
