namespace Vantor.UI;

/// <summary>Moves a control up while the game's window is taller than wide, because there is no space beside other controls then.</summary>
public sealed class TallWindowLift : Component
{
    /// <summary>How far the control moves up, in units of the layout.</summary>
    public float height;

    bool isLifted;

    protected override void OnCreated() => FitToWindow();

    protected override void OnStep() => FitToWindow();

    void FitToWindow()
    {
        var window = World.Ui.ScreenSizeInPixels;
        var mustBeLifted = window.Y > window.X;
        if (mustBeLifted == isLifted)
            return;

        isLifted = mustBeLifted;
        Rect.AnchoredPosition += new Vector2(0, isLifted ? height : -height);
    }
}
