namespace Vantor.UI;

/// <summary>Lets a panel in the middle of the screen grow out of the point that the player has tapped, and shrink back to it. Another component changes the
/// panel's scale.</summary>
public sealed class GrowthOrigin : Component
{
    /// <summary>The distance of the tapped point from the middle of the screen, in interface units.</summary>
    Vector2 origin;

    /// <summary>Lets the panel grow out of the point where the pointer is now.</summary>
    public void SetToLastTap()
    {
        var screenCentre = World.Ui.ScreenSizeInPixels / 2;
        var pixelsPerUnit = Object.Parent!.WorldScale.X;
        origin = (World.Input.PointerPosition - screenCentre) / pixelsPerUnit;
        MovePanel();
    }

    protected override void OnLateStep() => MovePanel();

    void MovePanel()
    {
        var growth = MathF.Min(Object.LocalScale.X, 1);
        Rect.AnchoredPosition = origin * (1 - growth);
    }
}
