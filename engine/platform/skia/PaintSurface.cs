using SkiaSharp;

namespace Engine.Platform;

/// <summary>A bitmap in memory on which interface graphics are painted. Pixels count from the upper left corner.</summary>
sealed class PaintSurface : IDisposable
{
    /// <summary>An area with at least this many pixels is divided into strips, so that all processor cores paint it together.</summary>
    const int MinParallelPixels = 256 * 256;
    const int StripHeight = 32;

    readonly SKBitmap bitmap;
    readonly SKCanvas bitmapCanvas;
    readonly SkiaPainter painter;

    /// <summary>Records the drawing commands for a large area, so that each processor core can repeat them for a part of this area. Null while a small area is
    /// painted.</summary>
    SKPictureRecorder? recorder;
    SKRectI paintedArea;

    public PaintSurface(int width, int height, PictureCache pictures)
    {
        bitmap = new SKBitmap(new SKImageInfo(width, height, SkiaConversions.PixelFormat, SKAlphaType.Premul));
        bitmapCanvas = new SKCanvas(bitmap);
        painter = new SkiaPainter(bitmapCanvas, pictures);
    }

    SKCanvas Canvas => painter.Canvas;

    public int Width => bitmap.Width;
    public int Height => bitmap.Height;

    /// <summary>Clears a part of the surface, and limits painting to it until <see cref="EndPainting"/>.</summary>
    public void BeginPainting(int x, int y, int width, int height)
    {
        paintedArea = SKRectI.Create(x, y, width, height);
        if (width * height >= MinParallelPixels)
        {
            recorder = new SKPictureRecorder();
            painter.Canvas = recorder.BeginRecording(paintedArea);
        }

        Canvas.Save();
        Canvas.ClipRect(paintedArea, antialias: false);
        Canvas.Clear();
    }

    public void EndPainting()
    {
        Canvas.Restore();
        if (recorder is null)
            return;

        using (recorder)
        using (var picture = recorder.EndRecording())
            Parallel.For(0, (paintedArea.Height + StripHeight - 1) / StripHeight, strip =>
            {
                using var own = new SKCanvas(bitmap);
                own.ClipRect(SKRectI.Create(paintedArea.Left, paintedArea.Top + strip * StripHeight, paintedArea.Width, StripHeight), antialias: false);
                own.DrawPicture(picture);
            });
        recorder = null;
        painter.Canvas = bitmapCanvas;
    }

    /// <summary>Paints one graphic.</summary>
    /// <param name="toPixels">Converts the graphic's coordinates to pixels. Y is 0 at the top of the surface, and negative below.</param>
    /// <param name="clip">The area in which the graphic is visible, in the same pixels; null for all of it.</param>
    public void Paint(Graphic graphic, in Matrix3x2 toPixels, Box2? clip)
    {
        Canvas.Save();
        Canvas.Scale(1, -1);
        if (clip is { } shown)
            Canvas.ClipRect(new SKRect(shown.Min.X, shown.Min.Y, shown.Max.X, shown.Max.Y));
        Canvas.Concat(new SKMatrix(toPixels.M11, toPixels.M21, toPixels.M31, toPixels.M12, toPixels.M22, toPixels.M32, 0, 0, 1));
        if (graphic.ColourEffect is null && graphic.ShinePosition is null)
            graphic.Paint(painter, graphic.Rect.LocalBounds);
        else
            PaintWithEffects(graphic);
        Canvas.Restore();
    }

    void PaintWithEffects(Graphic graphic)
    {
        using var colours = graphic.ColourEffect is { } material
            // 0.3, 0.59 and 0.11 say how bright red, green and blue appear to the eye
            ? SkiaConversions.CreateColourFilter(material.Tint ?? Colour.White, material.Grey, 0.3f, 0.59f, 0.11f) : null;
        using var paint = new SKPaint { ColorFilter = colours };
        Canvas.SaveLayer(paint);
        graphic.Paint(painter, graphic.Rect.LocalBounds);
        if (graphic.ShinePosition is { } position)
            painter.PaintShineEffect(graphic.Rect.LocalBounds, position);
        Canvas.Restore();
    }

    /// <summary>Copies an area of this surface to the same place in a texture.</summary>
    public void Upload(ITexture texture, int x, int y, int width, int height) =>
        texture.UpdatePixels(bitmap.GetPixelSpan()[(y * bitmap.RowBytes + x * 4)..], bitmap.RowBytes, x, y, width, height);

    public void Dispose()
    {
        bitmapCanvas.Dispose();
        bitmap.Dispose();
    }
}
