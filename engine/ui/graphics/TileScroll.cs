namespace Engine;

/// <summary>Moves a repeated picture for ever without painting it again: it is one tile larger than its place, and jumps back by a tile.</summary>
public sealed class TileScroll
{
    readonly Rect rect;

    /// <summary>How many tiles the picture holds.</summary>
    readonly Vector2 held;

    /// <param name="image">Lies over its parent, which then cuts it off; its style's part says how many tiles are seen.</param>
    public TileScroll(Image image)
    {
        rect = image.Rect;
        var part = image.Style.Part ?? new Box2(Vector2.Zero, Vector2.One);
        held = part.Size + Vector2.One;
        image.Style = image.Style with { Fits = PictureFit.Stretch, Part = new Box2(part.Min, part.Max + Vector2.One) };
        rect.Stretch();
        rect.AnchorMax = held / part.Size;
        if (rect.Object.Get<Layer>() is null)
            rect.Object.Add<Layer>();
        if (rect.Object.Parent is { } parent && parent.Get<Mask>() is null)
            parent.Add<Mask>();
    }

    /// <summary>How far the picture has moved to the left and down, in tiles.</summary>
    public void MoveTo(Vector2 tiles) =>
        rect.AnchoredPosition = (new Vector2(MathF.Floor(tiles.X), MathF.Floor(tiles.Y)) - tiles) * rect.Size / held;
}
