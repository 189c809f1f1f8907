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
        // the picture gets one more tile to the right and one above, which come into view when it scrolls
        var visibleTiles = image.Style.VisiblePart ?? new Box2(Vector2.Zero, Vector2.One);
        var allTiles = new Box2(visibleTiles.Min, visibleTiles.Max + Vector2.One);
        tileCount = visibleTiles.Size + Vector2.One;
        image.Style = image.Style with { FitMode = PictureFit.Stretch, VisiblePart = allTiles };

        // for example, if three tiles are visible, the picture with its four tiles is 4/3 as wide as its parent
        var sizeAsFractionOfParent = tileCount / visibleTiles.Size;
        rect = image.Rect;
        rect.FillParent();
        rect.AnchorMax = sizeAsFractionOfParent;

        // a layer of its own is moved without being painted again
        if (image.Object.Get<CachedUiLayer>() is null)
            image.Object.Add<CachedUiLayer>();

        var parent = image.Object.Parent;
        if (parent is not null && parent.Get<ClipMask>() is null)
            parent.Add<ClipMask>();
    }

    /// <summary>Sets how far the picture has moved to the left and down, in tiles.</summary>
    public void ScrollTo(Vector2 offsetInTiles)
    {
        // the picture looks the same after each whole tile, so it only moves by the rest
        var wholeTiles = new Vector2(MathF.Floor(offsetInTiles.X), MathF.Floor(offsetInTiles.Y));
        rect.AnchoredPosition = (wholeTiles - offsetInTiles) * rect.Size / tileCount;
    }
}
