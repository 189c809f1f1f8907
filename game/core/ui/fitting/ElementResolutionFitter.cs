namespace Vantor.Utils;

/// <summary>Gives an element another size and place on narrower screens.</summary>
public class ElementResolutionFitter : Component
{
    public Rect element = null!;

    // what is added on screens up to the target's shape
    public float width, height, posX, posY;
    public float aspectRationTarget = 1.8f;

    // what is added on the narrowest ones
    public float minWidth, minHeight, minPosX, minPosY;
    public float minAspectRation = 1.5f;

    protected override void OnCreated()
    {
        var aspect = World.Ui.ScreenSize.X / World.Ui.ScreenSize.Y;
        if (aspect <= minAspectRation)
            Adjust(new(minWidth, minHeight), new(minPosX, minPosY, 0));
        else if (aspect <= aspectRationTarget)
            Adjust(new(width, height), new(posX, posY, 0));
    }

    void Adjust(Vector2 size, Vector3 way)
    {
        element.SizeDelta += size;
        element.Object.LocalPosition += way;
    }
}
