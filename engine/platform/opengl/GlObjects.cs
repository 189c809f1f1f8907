namespace Engine.Platform;

/// <summary>Functions that create, describe and delete the objects of OpenGL, such as buffers and textures.</summary>
static unsafe class GlObjects
{
    /// <summary>The number of a texture's original size. Higher numbers would stand for smaller copies of it.</summary>
    const int FullSizeLevel = 0;

    public static int CreateVertexArray()
    {
        int array;
        Gl.GenVertexArrays(1, &array);
        return array;
    }

    public static int CreateBuffer()
    {
        int buffer;
        Gl.GenBuffers(1, &buffer);
        return buffer;
    }

    /// <summary>Tells the graphics card where the bound buffer contains an input of the shader.</summary>
    /// <param name="componentCount">How many numbers the input consists of.</param>
    /// <param name="stride">The bytes from one value of the input to the next.</param>
    /// <param name="offset">The bytes before the first value.</param>
    /// <param name="isNormalized">True if the shader gets whole numbers as fractions of the largest one.</param>
    public static void SetShaderInput(int input, int componentCount, int type, int stride, int offset, bool isNormalized = false) =>
        Gl.VertexAttribute(input, componentCount, type, (byte)(isNormalized ? 1 : 0), stride, offset);

    /// <summary>Creates an empty texture and returns its id.</summary>
    /// <param name="internalFormat">How the graphics card stores a pixel.</param>
    /// <param name="format">The colour components that are uploaded for each pixel; <paramref name="type"/> is the type of their numbers.</param>
    /// <param name="wrap">What a shader reads outside the texture.</param>
    public static int CreateTexture(int width, int height, int internalFormat, int format, int type, int filter = Gl.Linear, int wrap = Gl.ClampToEdge)
    {
        const int Border = 0;
        int texture;
        Gl.GenTextures(1, &texture);
        Gl.BindTexture(Gl.Texture2D, texture);
        Gl.TextureImage(Gl.Texture2D, FullSizeLevel, internalFormat, width, height, Border, format, type, null);
        Gl.TextureParameter(Gl.Texture2D, Gl.MinFilter, filter);
        Gl.TextureParameter(Gl.Texture2D, Gl.MagFilter, filter);
        Gl.TextureParameter(Gl.Texture2D, Gl.WrapS, wrap);
        Gl.TextureParameter(Gl.Texture2D, Gl.WrapT, wrap);
        return texture;
    }

    /// <summary>Replaces a part of the texture that is bound now.</summary>
    /// <param name="pixels">The new pixels, with one byte for each colour component.</param>
    public static void UpdateTexture(int x, int y, int width, int height, int format, byte* pixels) =>
        Gl.TextureSubImage(Gl.Texture2D, FullSizeLevel, x, y, width, height, format, Gl.UnsignedByte, pixels);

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
