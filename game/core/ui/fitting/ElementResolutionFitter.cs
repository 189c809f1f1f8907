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
        var aspectRatio = screen.X / screen.Y;
        var isVeryNarrow = aspectRatio <= minAspectRation;
        var isNarrow = aspectRatio <= aspectRationTarget;
        if (isVeryNarrow)
            AdjustForVeryNarrowScreen();
        else if (isNarrow)
            AdjustForNarrowScreen();
    }

    void AdjustForVeryNarrowScreen() => AdjustElement(addedSize: new(minWidth, minHeight), offset: new(minPosX, minPosY, 0));

    void AdjustForNarrowScreen() => AdjustElement(addedSize: new(width, height), offset: new(posX, posY, 0));

    void AdjustElement(Vector2 addedSize, Vector3 offset)
    {
        element.SizeDelta += addedSize;
        element.Object.LocalPosition += offset;
    }
}
