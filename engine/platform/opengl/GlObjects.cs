namespace Engine.Platform;

/// <summary>Functions that create and delete the textures and framebuffers of OpenGL.</summary>
static unsafe class GlObjects
{
    /// <summary>Creates an empty texture and returns its id.</summary>
    /// <param name="internalFormat">How the graphics card stores a pixel.</param>
    /// <param name="format">The colour components that are uploaded for each pixel; <paramref name="type"/> is the type of their numbers.</param>
    /// <param name="wrap">What a shader reads outside the texture.</param>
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

    /// <summary>Creates a framebuffer that draws into a texture, and returns its id.</summary>
    /// <param name="attachment">Says whether the texture receives the colours or the depths of the picture.</param>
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

    /// <summary>Deletes a texture and its framebuffer. An id of 0 stands for none.</summary>
    public static void Delete(int texture, int framebuffer)
    {
        if (framebuffer != 0)
            Gl.DeleteFramebuffers(1, &framebuffer);
        if (texture != 0)
            Gl.DeleteTextures(1, &texture);
    }
}
