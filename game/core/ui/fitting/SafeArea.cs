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

    /// <summary>Stretches the panel over the whole canvas, except for the unsafe areas at the left and right.</summary>
    void SetSafeAreaSize()
    {
        currentScreenSize = World.Ui.ScreenSizeInPixels;
        var canvas = Object.GetInParents<Canvas>();
        if (canvas is null)
            return;

        var offsets = World.GetSingleton<SafeAreaOffsets>();
        if (!offsets.IsMeasured)
            MeasureOffsets(offsets, canvas.PixelsPerUnit);

        Rect.SetAnchor(AnchorPresets.StretchAll);
        Rect.OffsetMin = offsets.CanvasOffsetFromBottomLeft;
        Rect.OffsetMax = offsets.CanvasOffsetFromTopRight;
    }

    void MeasureOffsets(SafeAreaOffsets offsets, float pixelsPerUnit)
    {
        var wholeScreen = new Box2(Vector2.Zero, currentScreenSize);
        var safeArea = World.Ui.SafeArea ?? wholeScreen;
        offsets.CanvasOffsetFromBottomLeft = new((safeArea.Min.X - wholeScreen.Min.X) / pixelsPerUnit, 0);
        offsets.CanvasOffsetFromTopRight = new((safeArea.Max.X - wholeScreen.Max.X) / pixelsPerUnit, 0);
        offsets.IsMeasured = true;
    }

    /// <summary>Distances that all panels must keep from the edges of the screen. They are measured only once.</summary>
    sealed class SafeAreaOffsets
    {
        public Vector2 CanvasOffsetFromBottomLeft, CanvasOffsetFromTopRight;
        public bool IsMeasured;
    }
}
