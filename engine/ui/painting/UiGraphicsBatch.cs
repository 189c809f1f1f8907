using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Consecutive graphics of a layer, which are painted together on one texture.</summary>
sealed class UiGraphicsBatch(PictureCache pictures) : IDisposable
{
    // empty pixels around the graphics, which give a scaled texture clean edges
    const int Border = 1;

    // a rectangle of a single colour that covers more pixels than this is drawn as one stretched pixel
    const float MinStretchedPixels = 256 * 256;

    // a bitmap is replaced by a smaller one when it has this many times the pixels that its graphics need
    const float MaxExcessFactor = 4;

    // graphics that need fewer pixels than this count as if they needed as many, because a smaller bitmap would save little
    const float MinNeededPixels = 64 * 64;

    /// <summary>The graphics that the texture shows now.</summary>
    List<PaintedGraphic> lastGraphics = [];

    /// <summary>The bitmap on which the graphics are painted before they are copied to the texture. Null while there is no texture.</summary>
    PaintSurface? surface;

    /// <summary>The resolution of the current texture.</summary>
    float texturePixelsPerUnit;

    /// <summary>True if the texture is a single pixel, which is stretched to a rectangle of this colour.</summary>
    bool isOnePixel;

    /// <summary>The graphics that the next call of <see cref="Paint"/> will show. The renderer adds them in each frame, and <see cref="Paint"/> empties the
    /// list.</summary>
    public List<PaintedGraphic> Graphics { get; private set; } = [];

    public ITexture? Texture { get; private set; }

    /// <summary>The area that the texture covers in its interface layer, in pixels. The y axis points up.</summary>
    public Box2 CoveredLayerAreaInPixels { get; private set; }

    /// <summary>The size of the painted bitmap in bytes.</summary>
    public long BitmapByteSize => surface is null ? 0 : 4L * surface.Width * surface.Height;

    /// <summary>The area of the layer that the graphics of this batch cover; null if there are none.</summary>
    public Box2? GraphicsBoundsInUiUnits => GetCoveredArea(CollectionsMarshal.AsSpan(Graphics));

    /// <summary>Returns true if the texture already shows the current graphics in this resolution.</summary>
    public bool IsPainted(float pixelsPerUnit) =>
        surface is not null && texturePixelsPerUnit == pixelsPerUnit
        && CollectionsMarshal.AsSpan(Graphics).SequenceEqual(CollectionsMarshal.AsSpan(lastGraphics));

    /// <summary>Paints everything that has changed since the last time.</summary>
    /// <param name="pixelsPerUnit">Pixels per unit of the layer.</param>
    public void Paint(IQuadRenderer device, float pixelsPerUnit)
    {
        if (GraphicsBoundsInUiUnits is { } coveredArea)
            PaintGraphics(device, coveredArea, pixelsPerUnit);
        else
            ReleaseSurface();

        // the two lists are used in turn, so that no frame creates a new one
        (lastGraphics, Graphics) = (Graphics, lastGraphics);
        Graphics.Clear();
    }

    /// <summary>Updates the texture, or creates another one if the current one can't show the graphics.</summary>
    /// <param name="coveredArea">The area of the layer that the graphics cover, in units.</param>
    void PaintGraphics(IQuadRenderer device, in Box2 coveredArea, float pixelsPerUnit)
    {
        if (IsLargeAreaOfOneColour(coveredArea, pixelsPerUnit))
        {
            PaintAsOnePixel(device, coveredArea, pixelsPerUnit);
            return;
        }

        if (!CanReuseTexture(coveredArea, pixelsPerUnit))
        {
            texturePixelsPerUnit = pixelsPerUnit;
            PaintOnNewTexture(device, ToPixels(coveredArea).Grow(Border));
            return;
        }

        if (FindChangedArea() is { } changedArea)
            Repaint(ToPixels(changedArea).Intersect(CoveredLayerAreaInPixels));
    }

    /// <summary>Returns true if the batch only contains an upright rectangle of a single colour, which is so large that
    /// <see cref="PaintAsOnePixel"/> saves much memory.</summary>
    bool IsLargeAreaOfOneColour(in Box2 coveredArea, float pixelsPerUnit)
    {
        var coveredPixels = coveredArea.Width * coveredArea.Height * pixelsPerUnit * pixelsPerUnit;
        return coveredPixels > MinStretchedPixels
            && Graphics is [{ ToLayer: { M12: 0, M21: 0 }, Graphic: BoxGraphic { IsOneColour: true, ShinePosition: null } }];
    }

    /// <summary>Returns true if the current texture has the right resolution, and covers an area without being much larger than necessary.</summary>
    bool CanReuseTexture(in Box2 coveredArea, float pixelsPerUnit) =>
        surface is not null && !isOnePixel && texturePixelsPerUnit == pixelsPerUnit && FitsIntoSurface(coveredArea);

    /// <summary>Replaces the texture by one that covers an area of the layer, and paints all graphics on it.</summary>
    void PaintOnNewTexture(IQuadRenderer device, in Box2 areaInPixels)
    {
        ReleaseSurface();
        CoveredLayerAreaInPixels = areaInPixels;
        surface = new PaintSurface((int)areaInPixels.Width, (int)areaInPixels.Height, pictures);
        Texture = device.CreateTexture(surface.Width, surface.Height);
        Repaint(areaInPixels);
    }

    /// <summary>Returns the area of all graphics that were added, changed or removed since the last time; null if there are none.</summary>
    Box2? FindChangedArea()
    {
        var current = CollectionsMarshal.AsSpan(Graphics);
        var last = CollectionsMarshal.AsSpan(lastGraphics);

        // leaves out the unchanged graphics at the start and at the end of both lists
        var equalAtStart = current.CommonPrefixLength(last);
        current = current[equalAtStart..];
        last = last[equalAtStart..];
        while (!current.IsEmpty && !last.IsEmpty && current[^1] == last[^1])
        {
            current = current[..^1];
            last = last[..^1];
        }

        var areaNow = GetCoveredArea(current);
        var areaBefore = GetCoveredArea(last);
        if (areaNow is null || areaBefore is null)
            return areaNow ?? areaBefore;

        return areaNow.Value.Union(areaBefore.Value);
    }

    /// <summary>Paints a rectangle of a single colour as one pixel, which is stretched when it is drawn. This saves memory for large areas, such as the dark
    /// one behind a popup.</summary>
    void PaintAsOnePixel(IQuadRenderer device, in Box2 coveredArea, float pixelsPerUnit)
    {
        // a rectangle that only moves or changes its size keeps its pixel
        if (!ShowsSameColourAsLastTime(pixelsPerUnit))
        {
            texturePixelsPerUnit = pixelsPerUnit;

            // the rectangle may cover the pixels along its edges only partly, so a pixel beside them is painted
            var cornerPixel = ToPixels(coveredArea).Min;
            var innerPixel = Box2.FromSize(cornerPixel + Vector2.One, size: Vector2.One);
            PaintOnNewTexture(device, innerPixel);
            isOnePixel = true;
        }

        // from now on, the pixel is stretched to the whole rectangle
        CoveredLayerAreaInPixels = ToPixels(coveredArea);
    }

    /// <summary>Returns true if the texture already is a single pixel with the colour of the current rectangle.</summary>
    bool ShowsSameColourAsLastTime(float pixelsPerUnit)
    {
        if (!isOnePixel || texturePixelsPerUnit != pixelsPerUnit)
            return false;
        return Graphics[0].Graphic == lastGraphics[0].Graphic && Graphics[0].Version == lastGraphics[0].Version;
    }

    /// <summary>Returns the smallest rectangle around the visible parts of these graphics; null if nothing of them is visible.</summary>
    static Box2? GetCoveredArea(ReadOnlySpan<PaintedGraphic> graphics)
    {
        Box2? coveredArea = null;
        foreach (ref readonly var graphic in graphics)
        {
            var visibleArea = graphic.Clip is { } clip ? graphic.Bounds.Intersect(clip) : graphic.Bounds;
            if (!visibleArea.IsEmpty)
                coveredArea = coveredArea?.Union(visibleArea) ?? visibleArea;
        }

        return coveredArea;
    }

    /// <summary>Converts an area of the layer from units to pixels, and enlarges it to whole pixels.</summary>
    Box2 ToPixels(in Box2 area) => new(
        new(MathF.Floor(area.Min.X * texturePixelsPerUnit), MathF.Floor(area.Min.Y * texturePixelsPerUnit)),
        new(MathF.Ceiling(area.Max.X * texturePixelsPerUnit), MathF.Ceiling(area.Max.Y * texturePixelsPerUnit)));

    /// <summary>Returns true if the current bitmap covers an area, and isn't much larger than necessary.</summary>
    bool FitsIntoSurface(in Box2 coveredArea)
    {
        var needed = ToPixels(coveredArea);
        var available = CoveredLayerAreaInPixels;
        var isInside = needed.Min.X >= available.Min.X && needed.Min.Y >= available.Min.Y
            && needed.Max.X <= available.Max.X && needed.Max.Y <= available.Max.Y;
        if (!isInside)
            return false;

        var neededPixels = MathF.Max(needed.Width * needed.Height, MinNeededPixels);
        return available.Width * available.Height < MaxExcessFactor * neededPixels;
    }

    /// <summary>Paints all graphics in an area again, and copies this area to the texture.</summary>
    /// <param name="area">The area in the layer's pixels, y up.</param>
    void Repaint(in Box2 area)
    {
        if (area.IsEmpty)
            return;

        // the surface counts its pixels from its upper left corner
        var surfaceCorner = new Vector2(CoveredLayerAreaInPixels.Min.X, CoveredLayerAreaInPixels.Max.Y);
        var x = (int)(area.Min.X - surfaceCorner.X);
        var y = (int)(surfaceCorner.Y - area.Max.Y);
        var width = (int)area.Width;
        var height = (int)area.Height;

        surface!.BeginPainting(x, y, width, height);
        ConvertPictures(area);
        foreach (ref readonly var graphic in CollectionsMarshal.AsSpan(Graphics))
            if (ToPixels(graphic.Bounds).Overlaps(area))
                PaintGraphic(graphic, surfaceCorner);
        surface.EndPainting();
        surface.Upload(Texture!, x, y, width, height);
    }

    /// <summary>Prepares all pictures in an area for painting. This is faster than preparing each one when it is painted.</summary>
    void ConvertPictures(in Box2 area)
    {
        foreach (ref readonly var graphic in CollectionsMarshal.AsSpan(Graphics))
            if (graphic.Graphic is Image { Picture: { } picture } && ToPixels(graphic.Bounds).Overlaps(area))
                pictures.EnqueueForConversion(picture);
        pictures.ConvertQueuedPictures();
    }

    void PaintGraphic(in PaintedGraphic graphic, Vector2 surfaceCorner)
    {
        var toSurface = graphic.ToLayer * Matrix3x2.CreateScale(texturePixelsPerUnit) * Matrix3x2.CreateTranslation(-surfaceCorner);
        Box2? clipOnSurface = null;
        if (graphic.Clip is { } clip)
            clipOnSurface = new Box2(clip.Min * texturePixelsPerUnit - surfaceCorner, clip.Max * texturePixelsPerUnit - surfaceCorner);
        surface!.Paint(graphic.Graphic, toSurface, clipOnSurface);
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
        lastGraphics.Clear();
    }

    /// <summary>The values with which a graphic is painted. If one of them has changed, the graphic must be painted again.</summary>
    /// <param name="ToLayer">The matrix from the graphic to its layer.</param>
    /// <param name="Bounds">The area that it covers in its layer, including shadows.</param>
    /// <param name="Clip">The area of the layer in which it is visible; null if it isn't cut off.</param>
    internal readonly record struct PaintedGraphic(Graphic Graphic, int Version, Matrix3x2 ToLayer, Vector2 Size, Box2 Bounds, Box2? Clip);
}
