namespace Vantor.Utils;

/// <summary>Changes the size and position of an element on narrow screens.</summary>
public class ElementResolutionFitter : Component
{
    public AnchoredRect element = null!;

    // added to size and position if the screen's aspect ratio is at most aspectRationTarget
    public float width, height, posX, posY;
    public float aspectRationTarget = 1.8f;

    // added to size and position instead of width, height, posX and posY if the screen's aspect ratio is at most minAspectRation
    public float minWidth, minHeight, minPosX, minPosY;
    public float minAspectRation = 1.5f;

    protected override void OnCreated()
    {
        var screen = World.Ui.ScreenSizeInPixels;
        var aspect = screen.X / screen.Y;
        if (aspect <= minAspectRation)
            AdjustElement(new(minWidth, minHeight), new(minPosX, minPosY, 0));
        else if (aspect <= aspectRationTarget)
            AdjustElement(new(width, height), new(posX, posY, 0));
    }

    void AdjustElement(Vector2 size, Vector3 offset)
    {
        element.SizeDelta += size;
        element.Object.LocalPosition += offset;
    }
}
