namespace Vantor;

/// <summary>
/// Scales a layer of the interface with the height of the screen. It thus keeps its size relative to the 3D room behind it, also on a narrow screen, where the
/// rest of the interface becomes small.
/// </summary>
public sealed class RoomSizedLayer : Component
{
    /// <summary>The height of the screen for which layouts are made, in units of the interface.</summary>
    const float UsualScreenHeight = 720;

    /// <summary>The largest scale that the layer can have.</summary>
    public float maxScale = float.MaxValue;

    protected override void OnEnabled() => UpdateScale();

    protected override void OnStep() => UpdateScale();

    void UpdateScale()
    {
        var parent = Object.Parent!;
        var pixelsPerUnit = parent.WorldScale.X;
        var screenHeight = World.Ui.ScreenSizeInPixels.Y / pixelsPerUnit;
        var scale = Math.Clamp(screenHeight / UsualScreenHeight, 1, maxScale);
        if (Object.LocalScale.X != scale)
            Object.LocalScale = new(scale);

        // the layer must still fill its parent, so the larger its scale is, the smaller is its size before scaling
        Object.Rect!.Size = parent.Rect!.Size / scale;
    }
}
