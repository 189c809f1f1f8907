using SkiaSharp;

namespace Engine.Platform;

/// <summary>A piece of memory that graphics are painted on. Pixels count from the upper left corner.</summary>
sealed class PaintSurface : IDisposable
{
    readonly SKBitmap bitmap;
    readonly SKCanvas canvas;
    readonly SkiaPainter painter;

    readonly PaintedPictures pictures;

    public PaintSurface(int width, int height, PaintedPictures pictures)
    {
        this.pictures = pictures;
        bitmap = new SKBitmap(new SKImageInfo(width, height, SkiaConversions.Pixels, SKAlphaType.Premul));
        canvas = new SKCanvas(bitmap);
        painter = new SkiaPainter(canvas, pictures);
    }

    public int Width => bitmap.Width;
    public int Height => bitmap.Height;

    /// <summary>Empties a part and paints only there until <see cref="End"/>.</summary>
    public void Begin(int x, int y, int width, int height)
    {
        canvas.Save();
        canvas.ClipRect(new SKRect(x, y, x + width, y + height), antialias: false);
        canvas.Clear();
    }

    public void End() => canvas.Restore();

    /// <summary>Paints one graphic.</summary>
    /// <param name="place">From the graphic's coordinates to pixels, y up, the first row of pixels at 0 and further ones below it.</param>
    /// <param name="clip">Where it shows, in the same pixels.</param>
    public void Paint(Graphic graphic, in Matrix3x2 place, Box2? clip)
    {
        canvas.Save();
        canvas.Scale(1, -1);
        if (clip is { } shown)
            canvas.ClipRect(new SKRect(shown.Min.X, shown.Min.Y, shown.Max.X, shown.Max.Y));
        canvas.Concat(new SKMatrix(place.M11, place.M21, place.M31, place.M12, place.M22, place.M32, 0, 0, 1));
        if (graphic.Material is null && graphic.Light is null)
            graphic.Paint(painter, graphic.Rect.Local);
        else
            PaintChanged(graphic);
        canvas.Restore();
    }

    void PaintChanged(Graphic graphic)
    {
        // how bright the eye takes each part to be
        using var colours = graphic.Material is { } material ? SkiaConversions.Filter(material.Tint ?? Colour.White, material.Grey, 0.3f, 0.59f, 0.11f) : null;
        using var paint = new SKPaint { ColorFilter = colours };
        canvas.SaveLayer(paint);
        graphic.Paint(painter, graphic.Rect.Local);
        if (graphic.Light is { } share)
            painter.Light(graphic.Rect.Local, share);
        canvas.Restore();
    }

    /// <summary>Hands a painted part to the texture that shows this surface.</summary>
    public void Upload(ITexture texture, int x, int y, int width, int height) =>
        texture.Update(bitmap.GetPixelSpan()[(y * bitmap.RowBytes + x * 4)..], bitmap.RowBytes, x, y, width, height);

    public void Dispose()
    {
        canvas.Dispose();
        bitmap.Dispose();
    }
}
