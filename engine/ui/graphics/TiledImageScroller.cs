namespace Engine;

/// <summary>Lets a picture of repeated tiles scroll endlessly without painting it again. The picture is one tile larger than the visible area, and jumps back
/// when it has moved by one tile.</summary>
public sealed class TiledImageScroller
{
    readonly AnchoredRect rect;

    /// <summary>How many tiles the picture has in each direction.</summary>
    readonly Vector2 tileCount;

    /// <summary>Prepares an image for scrolling.</summary>
    /// <param name="image">The image. It is resized to fill its parent, which gets a mask. The VisiblePart of the image's style says how many tiles are
    /// visible.</param>
    public TiledImageScroller(Image image)
    {
        rect = image.Rect;
        var part = image.Style.VisiblePart ?? new Box2(Vector2.Zero, Vector2.One);
        tileCount = part.Size + Vector2.One;
        image.Style = image.Style with { FitMode = PictureFit.Stretch, VisiblePart = new Box2(part.Min, part.Max + Vector2.One) };
        rect.FillParent();
        rect.AnchorMax = tileCount / part.Size;
        if (rect.Object.Get<CachedUiLayer>() is null)
            rect.Object.Add<CachedUiLayer>();
        if (rect.Object.Parent is { } parent && parent.Get<ClipMask>() is null)
            parent.Add<ClipMask>();
    }

    /// <summary>Sets how far the picture has moved to the left and down, in tiles.</summary>
    public void ScrollTo(Vector2 offsetInTiles) =>
        rect.AnchoredPosition = (new Vector2(MathF.Floor(offsetInTiles.X), MathF.Floor(offsetInTiles.Y)) - offsetInTiles) * rect.Size / tileCount;
}
