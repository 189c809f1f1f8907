using System.Numerics;

namespace Engine.Platform;

/// <summary>How far things are from one side, as a texture: the sun's side gives shadows, the sky's gives dark corners.</summary>
sealed unsafe class DepthMap
{
    readonly int framebuffer;

    public int Size { get; }
    public int Texture { get; }

    public DepthMap(int size, bool compares)
    {
        Size = size;
        int texture, target;
        Gl.GenTextures(1, &texture);
        Gl.GenFramebuffers(1, &target);
        (Texture, framebuffer) = (texture, target);
        Gl.BindTexture(Gl.Texture2D, texture);
        Gl.TextureImage(Gl.Texture2D, 0, Gl.DepthComponent16, size, size, 0, Gl.DepthComponent, Gl.UnsignedShort, null);
        Gl.TextureParameter(Gl.Texture2D, Gl.MinFilter, Gl.Linear);
        Gl.TextureParameter(Gl.Texture2D, Gl.MagFilter, Gl.Linear);
        Gl.TextureParameter(Gl.Texture2D, Gl.WrapS, Gl.ClampToBorder);
        Gl.TextureParameter(Gl.Texture2D, Gl.WrapT, Gl.ClampToBorder);
        var border = Vector4.One;
        Gl.TextureParameters(Gl.Texture2D, Gl.BorderColour, (float*)&border);
        if (compares)
            Gl.TextureParameter(Gl.Texture2D, Gl.CompareMode, Gl.CompareToTexture);
        Gl.BindFramebuffer(Gl.Framebuffer, target);
        Gl.FramebufferTexture(Gl.Framebuffer, Gl.DepthAttachment, Gl.Texture2D, texture, 0);
        Gl.DrawBuffer(0);
        Gl.ReadBuffer(0);
    }

    public void Begin()
    {
        Gl.BindFramebuffer(Gl.Framebuffer, framebuffer);
        Gl.Viewport(0, 0, Size, Size);
        Gl.Clear(Gl.DepthBit);
    }

    public void Dispose()
    {
        var (texture, target) = (Texture, framebuffer);
        Gl.DeleteFramebuffers(1, &target);
        Gl.DeleteTextures(1, &texture);
    }
}
