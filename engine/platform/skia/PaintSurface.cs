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
            // only records the drawing commands; all processor cores repeat them together at the end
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

        // a small area is already painted
        if (recorder is null)
            return;

        using (recorder)
        using (var recordedCommands = recorder.EndRecording())
            PaintInStrips(recordedCommands);
        recorder = null;
        painter.Canvas = bitmapCanvas;
    }

    /// <summary>Divides the painted area into strips, and lets all processor cores paint them together.</summary>
    void PaintInStrips(SKPicture recordedCommands)
    {
        var stripCount = (paintedArea.Height + StripHeight - 1) / StripHeight;
        Parallel.For(0, stripCount, strip => PaintStrip(strip, recordedCommands));
    }

    /// <summary>Repeats the recorded drawing commands for one strip of the painted area. Several strips are painted at the same time, so each has a canvas of
    /// its own.</summary>
    void PaintStrip(int strip, SKPicture recordedCommands)
    {
        using var canvas = new SKCanvas(bitmap);
        canvas.ClipRect(SKRectI.Create(paintedArea.Left, paintedArea.Top + strip * StripHeight, paintedArea.Width, StripHeight), antialias: false);
        canvas.DrawPicture(recordedCommands);
    }

    /// <summary>Paints one graphic.</summary>
    /// <param name="toPixels">Converts the graphic's coordinates to pixels. Y is 0 at the top of the surface, and negative below.</param>
    /// <param name="clip">The area in which the graphic is visible, in the same pixels; null for all of it.</param>
    public void Paint(Graphic graphic, in Matrix3x2 toPixels, Box2? clip)
    {
        Canvas.Save();
        // y points up in the interface, and down on the canvas
        Canvas.Scale(1, -1);
        if (clip is { } visibleArea)
            Canvas.ClipRect(visibleArea.ToSkia());
        Canvas.Concat(toPixels.ToSkia());

        var hasEffects = graphic.ColourEffect is not null || graphic.ShinePosition is not null;
        if (hasEffects)
            PaintWithEffects(graphic);
        else
            graphic.Paint(painter, graphic.Rect.LocalBounds);
        Canvas.Restore();
    }

    /// <summary>Paints a graphic on a layer of its own. The effects change all colours of this layer.</summary>
    void PaintWithEffects(Graphic graphic)
    {
        using var colourFilter = CreateColourFilter(graphic.ColourEffect);
        using var layerPaint = new SKPaint { ColorFilter = colourFilter };
        Canvas.SaveLayer(layerPaint);
        graphic.Paint(painter, graphic.Rect.LocalBounds);
        if (graphic.ShinePosition is { } position)
            painter.PaintShineEffect(graphic.Rect.LocalBounds, position);
        Canvas.Restore();
    }

    static SKColorFilter? CreateColourFilter(ColourEffect? effect)
    {
        if (effect is null)
            return null;

        // the weights say how bright red, green and blue appear to the eye
        return SkiaConversions.CreateColourFilter(effect.Tint ?? Colour.White, effect.Grey, redWeight: 0.3f, greenWeight: 0.59f, blueWeight: 0.11f);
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
