namespace Vantor.UI;

/// <summary>Moves the pattern of a background continuously.</summary>
public class OffesetBackground : Component
{
    /// <summary>Speed of the background's pattern. At 1, the pattern moves by its own size in one second.</summary>
    public float scrollSpeed;

    public Image bgQuad = null!;

    /// <summary>True to tint the background at the start, with the colour that is stored in <see cref="color"/>.</summary>
    public bool fixedColor;

    public Colour color = Colour.White;

    TiledImageScroller? tiles;

    protected override void OnStarted()
    {
        tiles = new TiledImageScroller(bgQuad);
        if (fixedColor)
            SetColor(color);
    }

    protected override void OnStep() => tiles?.ScrollTo(new Vector2((float)(World.Time.ScaledSeconds * scrollSpeed % 1)));

    public void SetColor(Colour newColor) => bgQuad.Tint = newColor;
}
