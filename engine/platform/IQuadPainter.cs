namespace Engine.Platform;

/// <summary>Puts pictures on the screen as flat quads, one over the other in the order of the calls.</summary>
public interface IQuadPainter
{
    /// <summary>An empty picture on the graphics card; the caller disposes it.</summary>
    ITexture CreateTexture(int width, int height);

    void Draw(in Quad quad);

    /// <summary>Later quads show only inside this area of the screen; null shows them whole again.</summary>
    void SetClip(Box2? area);
}

/// <summary>A picture that can be drawn. Its colours are multiplied with their alpha, its first row is the uppermost.</summary>
public interface ITexture : IDisposable
{
    /// <summary>Replaces a part, counted from the upper left corner. <paramref name="pixels"/> starts with the part's first pixel,
    /// <paramref name="rowBytes"/> lie between the starts of two rows.</summary>
    void Update(ReadOnlySpan<byte> pixels, int rowBytes, int x, int y, int width, int height, PixelOrder order = PixelOrder.Rgba);

    /// <summary>What the texture holds now.</summary>
    Picture Read();
}

public enum PixelOrder
{
    Rgba,
    Bgra,
}

/// <summary>A textured rectangle.</summary>
/// <param name="Area">The rectangle in coordinates of its own, y up.</param>
/// <param name="Place">From these coordinates to pixels of the screen, counted from the lower left corner.</param>
/// <param name="Tint">Multiplied with the picture; its alpha fades it.</param>
/// <param name="Part">The part of the texture that is shown, in its pixels from the upper left corner; null shows all.</param>
public readonly record struct Quad(ITexture Texture, Box2 Area, Matrix3x2 Place, Colour Tint, Box2? Part = null)
{
    public Quad(ITexture texture, Box2 area) : this(texture, area, Matrix3x2.Identity, Colour.White) { }
}
