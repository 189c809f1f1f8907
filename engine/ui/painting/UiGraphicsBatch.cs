using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Consecutive graphics of a layer, which are painted together on one texture.</summary>
sealed class UiGraphicsBatch(PictureCache pictures) : IDisposable
{
    // empty pixels around the graphics, which give a scaled texture clean edges
    const int Border = 1;

    // a rectangle of a single colour that covers more pixels than this is drawn as one stretched pixel
    const float MinStretchedPixels = 256 * 256;

    List<PaintedGraphic> lastEntries = [];
    PaintSurface? surface;
    float pixelsPerUnit;
    bool isOnePixel;

    public List<PaintedGraphic> PaintedGraphics { get; private set; } = [];
    public ITexture? Texture { get; private set; }

    /// <summary>The area that the texture covers in its interface layer, in pixels. The y axis points up.</summary>
    public Box2 CoveredLayerAreaInPixels { get; private set; }

    /// <summary>The size of the painted bitmap in bytes.</summary>
    public long BitmapByteSize => surface is null ? 0 : 4L * surface.Width * surface.Height;

    /// <summary>The area of the layer that the graphics of this batch cover; null if there are none.</summary>
    public Box2? GraphicsBoundsInUiUnits => GetCoveredArea(CollectionsMarshal.AsSpan(PaintedGraphics), null);

    /// <summary>Returns true if the texture already shows the current graphics in this resolution.</summary>
    public bool IsPainted(float pixelsPerUnit) =>
        surface is not null && this.pixelsPerUnit == pixelsPerUnit
        && CollectionsMarshal.AsSpan(PaintedGraphics).SequenceEqual(CollectionsMarshal.AsSpan(lastEntries));

    /// <summary>Paints everything that has changed since the last time.</summary>
    /// <param name="pixelsPerUnit">Pixels per unit of the layer.</param>
    public void Paint(IQuadRenderer device, float pixelsPerUnit)
    {
        var next = CollectionsMarshal.AsSpan(PaintedGraphics);
        var last = CollectionsMarshal.AsSpan(lastEntries);
        var first = 0;
        while (first < next.Length && first < last.Length && next[first] == last[first])
            first++;
        var end = 0;
        while (end < next.Length - first && end < last.Length - first && next[^(end + 1)] == last[^(end + 1)])
            end++;
        var dirty = GetCoveredArea(last[first..^end], GetCoveredArea(next[first..^end], null));
        var all = GetCoveredArea(next, null);
        if (all is not { } covered)
            ReleaseSurface();
        else if (IsOneColour(next) && covered.Width * covered.Height * pixelsPerUnit * pixelsPerUnit > MinStretchedPixels)
        {
            if (!isOnePixel || this.pixelsPerUnit != pixelsPerUnit || next[0].Graphic != last[0].Graphic || next[0].Version != last[0].Version)
                PaintOnePixel(device, covered, pixelsPerUnit);
            CoveredLayerAreaInPixels = ToPixels(covered);
        }
        else if (surface is null || isOnePixel || this.pixelsPerUnit != pixelsPerUnit || !FitsIntoSurface(covered))
        {
            ReleaseSurface();
            this.pixelsPerUnit = pixelsPerUnit;
            CreateSurface(device, covered);
            Repaint(CoveredLayerAreaInPixels);
        }
        else if (dirty is { } region)
            Repaint(ToPixels(region).Intersect(CoveredLayerAreaInPixels));
        (lastEntries, PaintedGraphics) = (PaintedGraphics, lastEntries);
        PaintedGraphics.Clear();
    }

    static bool IsOneColour(ReadOnlySpan<PaintedGraphic> entries) =>
        entries is [{ ToLayer: { M12: 0, M21: 0 }, Graphic: BoxGraphic { IsOneColour: true, ShinePosition: null } }];

    /// <summary>
    /// Paints a rectangle of a single colour as one pixel, which is stretched when it is drawn. This saves memory for large areas, such as the dark one behind
    /// a popup.
    /// </summary>
    void PaintOnePixel(IQuadRenderer device, in Box2 covered, float pixelsPerUnit)
    {
        ReleaseSurface();
        isOnePixel = true;
        this.pixelsPerUnit = pixelsPerUnit;

        // takes the colour from the rectangle's second pixel, because the rectangle may cover its outermost pixels only partly
        CoveredLayerAreaInPixels = Box2.FromSize(ToPixels(covered).Min + Vector2.One, Vector2.One);
        (surface, Texture) = (new PaintSurface(1, 1, pictures), device.CreateTexture(1, 1));
        Repaint(CoveredLayerAreaInPixels);
    }

    static Box2? GetCoveredArea(ReadOnlySpan<PaintedGraphic> entries, Box2? covered)
    {
        foreach (ref readonly var entry in entries)
        {
            var bounds = entry.Clip is { } clip ? entry.Bounds.Intersect(clip) : entry.Bounds;
            if (!bounds.IsEmpty)
                covered = covered?.Union(bounds) ?? bounds;
        }

        return covered;
    }

    Box2 ToPixels(in Box2 box) => new(
        new(MathF.Floor(box.Min.X * pixelsPerUnit), MathF.Floor(box.Min.Y * pixelsPerUnit)),
        new(MathF.Ceiling(box.Max.X * pixelsPerUnit), MathF.Ceiling(box.Max.Y * pixelsPerUnit)));

    bool FitsIntoSurface(in Box2 covered)
    {
        var needed = ToPixels(covered).Size;
        var isInside = ToPixels(covered) is var box && box.Min.X >= CoveredLayerAreaInPixels.Min.X
            && box.Min.Y >= CoveredLayerAreaInPixels.Min.Y && box.Max.X <= CoveredLayerAreaInPixels.Max.X && box.Max.Y <= CoveredLayerAreaInPixels.Max.Y;
        return isInside && CoveredLayerAreaInPixels.Width * CoveredLayerAreaInPixels.Height < 4 * MathF.Max(needed.X * needed.Y, 64 * 64);
    }

    void CreateSurface(IQuadRenderer device, in Box2 covered)
    {
        CoveredLayerAreaInPixels = ToPixels(covered).Grow(Border);
        surface = new PaintSurface((int)CoveredLayerAreaInPixels.Width, (int)CoveredLayerAreaInPixels.Height, pictures);
        Texture = device.CreateTexture(surface.Width, surface.Height);
    }

    void Repaint(in Box2 region)
    {
        if (region.IsEmpty)
            return;

        var x = (int)(region.Min.X - CoveredLayerAreaInPixels.Min.X);
        var y = (int)(CoveredLayerAreaInPixels.Max.Y - region.Max.Y);
        surface!.BeginPainting(x, y, (int)region.Width, (int)region.Height);
        foreach (ref readonly var entry in CollectionsMarshal.AsSpan(PaintedGraphics))
            if (entry.Graphic is Image { Picture: { } picture } && ToPixels(entry.Bounds).Overlaps(region))
                pictures.EnqueueForConversion(picture);
        pictures.ConvertQueuedPictures();

        // pixels count from the upper left corner of the surface
        var corner = new Vector2(CoveredLayerAreaInPixels.Min.X, CoveredLayerAreaInPixels.Max.Y);
        foreach (ref readonly var entry in CollectionsMarshal.AsSpan(PaintedGraphics))
        {
            var bounds = ToPixels(entry.Bounds);
            if (!bounds.Overlaps(region))
                continue;
            var toSurface = entry.ToLayer * Matrix3x2.CreateScale(pixelsPerUnit) * Matrix3x2.CreateTranslation(-corner);
            surface.Paint(entry.Graphic, toSurface,
                entry.Clip is { } clip ? new Box2(clip.Min * pixelsPerUnit - corner, clip.Max * pixelsPerUnit - corner) : null);
        }

        surface.EndPainting();
        surface.Upload(Texture!, x, y, (int)region.Width, (int)region.Height);
    }

    void ReleaseSurface()
    {
        surface?.Dispose();
        Texture?.Dispose();
        surface = null;
        Texture = null;
        isOnePixel = false;
    }

    public void Dispose()
    {
        ReleaseSurface();
        lastEntries.Clear();
    }

    /// <summary>The values with which a graphic was painted. If one of them has changed, the graphic must be painted again.</summary>
    /// <param name="ToLayer">The matrix from the graphic to its layer.</param>
    /// <param name="Bounds">The area that it covers in its layer, including shadows.</param>
    internal readonly record struct PaintedGraphic(Graphic Graphic, int Version, Matrix3x2 ToLayer, Vector2 Size, Box2 Bounds, Box2? Clip);
}
