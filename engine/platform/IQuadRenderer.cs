namespace Engine.Platform;

/// <summary>The part of a device that draws textures as flat rectangles (quads). Each quad covers those that were drawn before it.</summary>
public interface IQuadRenderer
{
    /// <summary>Creates an empty texture on the graphics card. The caller disposes it.</summary>
    ITexture CreateTexture(int width, int height);

    void Draw(in TexturedQuad quad);

    /// <summary>Limits the following quads to an area of the screen; null removes the limit.</summary>
    void SetClip(Box2? area);
}

/// <summary>A picture that can be drawn. Its colours are premultiplied with alpha, and its first row is the top one.</summary>
public interface ITexture : IDisposable
{
    /// <summary>Replaces a part of the texture, counted from the upper left corner. <paramref name="pixels"/> begins with the first pixel of the part, and
    /// <paramref name="rowBytes"/> is the distance from one row to the next.</summary>
    void UpdatePixels(ReadOnlySpan<byte> pixels, int rowBytes, int x, int y, int width, int height, PixelOrder order = PixelOrder.Rgba);

    /// <summary>Returns a copy of the texture's pixels.</summary>
    Picture ReadPixels();
}

public enum PixelOrder
{
    Rgba,
    Bgra,
}

/// <summary>A rectangle with a texture.</summary>
/// <param name="Area">The rectangle in its own coordinates, y up.</param>
/// <param name="ToScreen">Converts these coordinates to screen pixels, counted from the lower left corner.</param>
/// <param name="Tint">Is multiplied with the texture's colours. An alpha below 1 makes the quad transparent.</param>
/// <param name="TexturePart">The part of the texture that is shown, in its pixels from the upper left corner; null for all of it.</param>
public readonly record struct TexturedQuad(ITexture Texture, Box2 Area, Matrix3x2 ToScreen, Colour Tint, Box2? TexturePart = null)
{
    public TexturedQuad(ITexture texture, Box2 screenArea) : this(texture, screenArea, Matrix3x2.Identity, Colour.White) { }
}
