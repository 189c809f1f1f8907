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
        var screenPosition = GetScreenPosition(pixel);
        var pixelsPerUnit = Object.GetInParents<Canvas>()?.PixelsPerUnit ?? 1;
        Object.Position = new(screenPosition + screenOffset * pixelsPerUnit, 0);
    }

    /// <summary>Returns where the target appears on the screen. If it isn't visible, returns a position outside the screen, but not far away from it.</summary>
    Vector2 GetScreenPosition(Vector3 pixel)
    {
        var screen = World.Ui.ScreenSizeInPixels;
        var maxDistance = screen / 2;

        var isBehindCamera = pixel.Z <= 0;
        if (isBehindCamera)
            return -maxDistance;

        return Vector2.Clamp(new(pixel.X, pixel.Y), min: -maxDistance, max: screen + maxDistance);
    }
}
