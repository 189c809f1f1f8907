namespace Vantor.Utils;

/// <summary>Moves a repeated picture continuously.</summary>
public class AutoScrollTilling : Component
{
    public Image? rawImage;

    /// <summary>Tiles per second in each direction.</summary>
    public Vector2 speed;

    TiledImageScroller? tiles;
    Vector2 tileOffset;

    protected override void OnStarted()
    {
        if (rawImage is not null)
            tiles = new TiledImageScroller(rawImage);
    }

    protected override void OnStep()
    {
        tileOffset += speed * World.Time.DeltaSeconds;
        tileOffset = new(tileOffset.X % 1, tileOffset.Y % 1);
        tiles?.ScrollTo(tileOffset);
    }
}
