namespace Vantor.UI;

/// <summary>Keeps an element of the interface at a position in a 3D room, for example a label at a market stall.</summary>
public sealed class WorldPositionFollower : Component
{
    public SceneObject target = null!;

    /// <summary>The element's offset from the position of <see cref="target"/> on the screen, in units of the layout.</summary>
    public Vector2 screenOffset;

    Vector3 lastScreenPosition;

    // NaN differs from all positions, so the element is placed again in the next frame
    protected override void OnEnabled() => lastScreenPosition = new(float.NaN);

    protected override void OnStep()
    {
        if (target.IsDestroyed)
            return;

        var pixel = World.Cameras.WorldToScreen(target.Position);
        if (pixel == lastScreenPosition)
            return;

        lastScreenPosition = pixel;
        var screen = World.Ui.ScreenSizeInPixels;
        var scale = Object.GetInParents<Canvas>()?.PixelsPerUnit ?? 1;

        // a position beside or behind the camera can have any screen coordinates, so the element is kept just outside the screen
        var isBehindCamera = pixel.Z <= 0;
        var screenPosition = isBehindCamera ? -screen / 2 : Vector2.Clamp(new(pixel.X, pixel.Y), -screen / 2, screen * 1.5f);
        Object.Position = new(screenPosition + screenOffset * scale, 0);
    }
}
