using SkiaSharp;

namespace Engine.Platform;

/// <summary>A piece of memory that graphics are painted on. Pixels count from the upper left corner.</summary>
sealed class PaintSurface : IDisposable
{
    /// <summary>Pixels from which a part is worth all processors, each of which paints strips of it.</summary>
    const int LargePart = 256 * 256;
    const int StripHeight = 32;

    readonly SKBitmap bitmap;
    readonly SKCanvas direct;
    readonly SkiaPainter painter;

    /// <summary>Takes down what a large part shows, until it is painted.</summary>
    SKPictureRecorder? notes;
    SKRectI part;

    public PaintSurface(int width, int height, PaintedPictures pictures)
    {
        bitmap = new SKBitmap(new SKImageInfo(width, height, SkiaConversions.Pixels, SKAlphaType.Premul));
        direct = new SKCanvas(bitmap);
        painter = new SkiaPainter(direct, pictures);
    }

    SKCanvas Canvas => painter.Canvas;

    public int Width => bitmap.Width;
    public int Height => bitmap.Height;

    /// <summary>Empties a part and paints only there until <see cref="End"/>.</summary>
    public void Begin(int x, int y, int width, int height)
    {
        part = SKRectI.Create(x, y, width, height);
        if (width * height >= LargePart)
        {
            notes = new SKPictureRecorder();
            painter.Canvas = notes.BeginRecording(part);
        }
        Canvas.Save();
        Canvas.ClipRect(part, antialias: false);
        Canvas.Clear();
    }

    public void End()
    {
        Canvas.Restore();
        if (notes is null)
            return;
        using (notes)
        using (var picture = notes.EndRecording())
            Parallel.For(0, (part.Height + StripHeight - 1) / StripHeight, strip =>
            {
                using var own = new SKCanvas(bitmap);
                own.ClipRect(SKRectI.Create(part.Left, part.Top + strip * StripHeight, part.Width, StripHeight), antialias: false);
                own.DrawPicture(picture);
            });
        (notes, painter.Canvas) = (null, direct);
    }

    /// <summary>Paints one graphic.</summary>
    /// <param name="place">From the graphic's coordinates to pixels, y up, the first row of pixels at 0 and further ones below it.</param>
    /// <param name="clip">Where it shows, in the same pixels.</param>
    public void Paint(Graphic graphic, in Matrix3x2 place, Box2? clip)
    {
        Canvas.Save();
        Canvas.Scale(1, -1);
        if (clip is { } shown)
            Canvas.ClipRect(new SKRect(shown.Min.X, shown.Min.Y, shown.Max.X, shown.Max.Y));
        Canvas.Concat(new SKMatrix(place.M11, place.M21, place.M31, place.M12, place.M22, place.M32, 0, 0, 1));
        if (graphic.Material is null && graphic.Light is null)
            graphic.Paint(painter, graphic.Rect.Local);
        else
            PaintChanged(graphic);
        Canvas.Restore();
    }

    void PaintChanged(Graphic graphic)
    {
        // how bright the eye takes each part to be
        using var colours = graphic.Material is { } material ? SkiaConversions.Filter(material.Tint ?? Colour.White, material.Grey, 0.3f, 0.59f, 0.11f) : null;
        using var paint = new SKPaint { ColorFilter = colours };
        Canvas.SaveLayer(paint);
        graphic.Paint(painter, graphic.Rect.Local);
        if (graphic.Light is { } share)
            painter.Light(graphic.Rect.Local, share);
        Canvas.Restore();
    }

    /// <summary>Hands a painted part to the texture that shows this surface.</summary>
    public void Upload(ITexture texture, int x, int y, int width, int height) =>
        texture.Update(bitmap.GetPixelSpan()[(y * bitmap.RowBytes + x * 4)..], bitmap.RowBytes, x, y, width, height);

    public void Dispose()
    {
        direct.Dispose();
        bitmap.Dispose();
    }
}
