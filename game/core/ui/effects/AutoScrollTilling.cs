namespace Vantor.Utils;

/// <summary>Moves a repeated picture continuously.</summary>
public class AutoScrollTilling : Component
{
    public Image? rawImage;

    /// <summary>Tiles per second in each direction.</summary>
    public Vector2 speed;

    TileScroller? tiles;
    Vector2 moved;

    protected override void OnStarted()
    {
        if (rawImage is not null)
            tiles = new TileScroller(rawImage);
    }

    protected override void OnStep()
    {
        moved += speed * World.Time.Delta;
        moved = new(moved.X % 1, moved.Y % 1);
        tiles?.MoveTo(moved);
    }
}
