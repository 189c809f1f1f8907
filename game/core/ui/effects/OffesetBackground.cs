namespace Vantor.UI;

/// <summary>Lets the pattern of a background drift.</summary>
public class OffesetBackground : Component
{
    /// <summary>Tiles in a second.</summary>
    public float scrollSpeed;

    public Image bgQuad = null!;

    /// <summary>Takes <see cref="color"/> from the start.</summary>
    public bool fixedColor;

    public Colour color = Colour.White;

    TileScroll? tiles;

    protected override void OnStarted()
    {
        tiles = new TileScroll(bgQuad);
        if (fixedColor)
            SetColor(color);
    }

    protected override void OnStep() => tiles?.MoveTo(new Vector2((float)(World.Time.Now * scrollSpeed % 1)));

    public void SetColor(Colour newColor) => bgQuad.Tint = newColor;
}
