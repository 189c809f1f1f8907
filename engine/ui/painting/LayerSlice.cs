using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Consecutive graphics of a layer, which are painted together on one texture.</summary>
sealed class LayerSlice(PictureCache pictures) : IDisposable
{
    // empty pixels around the graphics, which give a scaled texture clean edges
    const int Border = 1;

    // from this number of pixels, a box of a single colour is drawn as one stretched pixel
    const float MinStretchedPixels = 256 * 256;

    List<Entry> painted = [];
    PaintSurface? surface;
    float density;
    bool isOnePixel;

    public List<Entry> Entries { get; private set; } = [];
    public ITexture? Texture { get; private set; }

    /// <summary>The area that the texture covers, in pixels of the layer, y up.</summary>
    public Box2 Area { get; private set; }

    /// <summary>The size of the painted bitmap in bytes.</summary>
    public long Size => surface is null ? 0 : 4L * surface.Width * surface.Height;

    /// <summary>The area of the layer that the graphics of this slice cover; null if there are none.</summary>
    public Box2? Covered => Cover(CollectionsMarshal.AsSpan(Entries), null);

    /// <summary>Returns true if nothing has changed since this slice was last painted.</summary>
    public bool IsPainted(float pixelsPerUnit) =>
        surface is not null && density == pixelsPerUnit && CollectionsMarshal.AsSpan(Entries).SequenceEqual(CollectionsMarshal.AsSpan(painted));

    /// <summary>Paints everything that has changed since the last time.</summary>
    /// <param name="pixelsPerUnit">Pixels per unit of the layer.</param>
    public void Paint(IQuadRenderer device, float pixelsPerUnit)
    {
        var next = CollectionsMarshal.AsSpan(Entries);
        var last = CollectionsMarshal.AsSpan(painted);
        var first = 0;
        while (first < next.Length && first < last.Length && next[first] == last[first])
            first++;
        var end = 0;
        while (end < next.Length - first && end < last.Length - first && next[^(end + 1)] == last[^(end + 1)])
            end++;
        var dirty = Cover(last[first..^end], Cover(next[first..^end], null));
        var all = Cover(next, null);
        if (all is not { } covered)
            Clear();
        else if (IsOneColour(next) && covered.Width * covered.Height * pixelsPerUnit * pixelsPerUnit > MinStretchedPixels)
        {
            if (!isOnePixel || density != pixelsPerUnit || next[0].Graphic != last[0].Graphic || next[0].Version != last[0].Version)
                PaintOnePixel(device, covered, pixelsPerUnit);
            Area = ToPixels(covered);
        }
        else if (surface is null || isOnePixel || density != pixelsPerUnit || !Holds(covered))
        {
            Clear();
            density = pixelsPerUnit;
            Grow(device, covered);
            Repaint(Area);
        }
        else if (dirty is { } region)
            Repaint(ToPixels(region).Intersect(Area));
        (painted, Entries) = (Entries, painted);
        Entries.Clear();
    }

    static bool IsOneColour(ReadOnlySpan<Entry> entries) =>
        entries is [{ Place: { M12: 0, M21: 0 }, Graphic: BoxGraphic { IsOneColour: true, ShinePosition: null } }];

    /// <summary>Paints a box of a single colour as one pixel, which is stretched when it is drawn. This saves
    /// memory for large areas, such as the dark one behind a popup.</summary>
    void PaintOnePixel(IQuadRenderer device, in Box2 covered, float pixelsPerUnit)
    {
        Clear();
        (isOnePixel, density) = (true, pixelsPerUnit);
        // uses the second pixel of the box, because the box may cover only a part of its outermost pixels
        Area = Box2.FromSize(ToPixels(covered).Min + Vector2.One, Vector2.One);
        (surface, Texture) = (new PaintSurface(1, 1, pictures), device.CreateTexture(1, 1));
        Repaint(Area);
    }

    static Box2? Cover(ReadOnlySpan<Entry> entries, Box2? covered)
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
        new(MathF.Floor(box.Min.X * density), MathF.Floor(box.Min.Y * density)),
        new(MathF.Ceiling(box.Max.X * density), MathF.Ceiling(box.Max.Y * density)));

    bool Holds(in Box2 covered)
    {
        var needed = ToPixels(covered).Size;
        var isInside = ToPixels(covered) is var box && box.Min.X >= Area.Min.X && box.Min.Y >= Area.Min.Y && box.Max.X <= Area.Max.X && box.Max.Y <= Area.Max.Y;
        return isInside && Area.Width * Area.Height < 4 * MathF.Max(needed.X * needed.Y, 64 * 64);
    }

    void Grow(IQuadRenderer device, in Box2 covered)
    {
        Area = ToPixels(covered).Grow(Border);
        surface = new PaintSurface((int)Area.Width, (int)Area.Height, pictures);
        Texture = device.CreateTexture(surface.Width, surface.Height);
    }

    void Repaint(in Box2 region)
    {
        if (region.IsEmpty)
            return;
        var (x, y) = ((int)(region.Min.X - Area.Min.X), (int)(Area.Max.Y - region.Max.Y));
        surface!.Begin(x, y, (int)region.Width, (int)region.Height);
        foreach (ref readonly var entry in CollectionsMarshal.AsSpan(Entries))
            if (entry.Graphic is Image { Picture: { } picture } && ToPixels(entry.Bounds).Overlaps(region))
                pictures.Enqueue(picture);
        pictures.ConvertQueued();
        // pixels count from the upper left corner of the surface
        var corner = new Vector2(Area.Min.X, Area.Max.Y);
        foreach (ref readonly var entry in CollectionsMarshal.AsSpan(Entries))
        {
            var bounds = ToPixels(entry.Bounds);
            if (!bounds.Overlaps(region))
                continue;
            var toSurface = entry.Place * Matrix3x2.CreateScale(density) * Matrix3x2.CreateTranslation(-corner);
            surface.Paint(entry.Graphic, toSurface, entry.Clip is { } clip ? new Box2(clip.Min * density - corner, clip.Max * density - corner) : null);
        }
        surface.End();
        surface.Upload(Texture!, x, y, (int)region.Width, (int)region.Height);
    }

    void Clear()
    {
        surface?.Dispose();
        Texture?.Dispose();
        (surface, Texture, isOnePixel) = (null, null, false);
    }

    public void Dispose()
    {
        Clear();
        painted.Clear();
    }

    /// <summary>A graphic as it was painted. If one of these values has changed, it must be painted again.</summary>
    /// <param name="Place">The matrix from the graphic to its layer.</param>
    /// <param name="Bounds">The area that it covers in its layer, including shadows.</param>
    internal readonly record struct Entry(Graphic Graphic, int Version, Matrix3x2 Place, Vector2 Size, Box2 Bounds, Box2? Clip);
}
