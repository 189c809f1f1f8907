namespace Vantor.UI;

/// <summary>Keeps a panel away from notches and rounded corners at the left and right of the screen.</summary>
public class SafeArea : Component
{
    /// <summary>True if the panel's distances from the screen edges are set again when the size of the screen changes.
    /// The distances stay the same, because they are measured only once.</summary>
    public bool canCheckScreenSize;

    Vector2 currentScreenSize;

    public static Vector2 currentSafeAreaOffsetMin => World.Current.GetSingleton<SafeAreaOffsets>().CanvasOffsetFromBottomLeft;

    public static Vector2 currentSafeAreaOffsetMax => World.Current.GetSingleton<SafeAreaOffsets>().CanvasOffsetFromTopRight;

    protected override void OnCreated() => SetSafeAreaSize();

    protected override void OnLateStep()
    {
        if (canCheckScreenSize && currentScreenSize != World.Ui.ScreenSizeInPixels)
            SetSafeAreaSize();
    }

    void SetSafeAreaSize()
    {
        currentScreenSize = World.Ui.ScreenSizeInPixels;
        if (Object.GetInParents<Canvas>() is not { } canvas)
            return;

        Rect.SetAnchor(AnchorPresets.StretchAll);
        var insets = World.GetSingleton<SafeAreaOffsets>();
        if (!insets.IsMeasured)
        {
            insets.IsMeasured = true;
            var safe = World.Ui.SafeArea ?? new Box2(Vector2.Zero, currentScreenSize);
            insets.CanvasOffsetFromBottomLeft = new(safe.Min.X / canvas.PixelsPerUnit, 0);
            insets.CanvasOffsetFromTopRight = new((safe.Max.X - currentScreenSize.X) / canvas.PixelsPerUnit, 0);
        }

        Rect.OffsetMin = insets.CanvasOffsetFromBottomLeft;
        Rect.OffsetMax = insets.CanvasOffsetFromTopRight;
    }

    /// <summary>Distances that all panels must keep from the edges of the screen. They are measured only once.</summary>
    sealed class SafeAreaOffsets
    {
        public Vector2 CanvasOffsetFromBottomLeft, CanvasOffsetFromTopRight;
        public bool IsMeasured;
    }
}
