namespace Vantor;

/// <summary>Moves a camera so that an object fills its view.</summary>
public class CameraObjectFramer : Component
{
    public VirtualCamera? virtualCamera;
    public BoxCollider? targetCollider;

    /// <summary>The camera's distance, as a multiple of the shortest one at which the whole object is visible.</summary>
    public float padding = 1.1f;

    float? originalFOV;

    /// <summary>Moves the camera back or forth along its direction, until the whole object is visible. Then turns the camera towards the object.</summary>
    public void FocusOnObject()
    {
        var camera = virtualCamera.NullIfDestroyed();
        var target = targetCollider.NullIfDestroyed();
        if (camera is null || target is null)
        {
            Log.Warning($"{Object} has no camera, or nothing that it could show");
            return;
        }

        originalFOV ??= World.Cameras.VerticalFieldOfViewDegrees;
        var bounds = target.WorldBounds;
        var distance = padding * GetShortestDistance(camera, bounds.Size);
        camera.Object.Position = bounds.Centre - camera.Object.Forward * distance;
        camera.Object.Rotation = Maths.DirectionToRotation(target.Object.Position - camera.Object.Position);
    }

    /// <summary>Returns the shortest distance in metres at which an object of this size is completely visible.</summary>
    float GetShortestDistance(VirtualCamera camera, Vector3 size)
    {
        // half of the visible height and width, at a distance of one metre
        var screen = World.Ui.ScreenSizeInPixels;
        var halfVisibleHeight = MathF.Tan(camera.VerticalFieldOfViewDegrees * MathF.PI / 360);
        var halfVisibleWidth = halfVisibleHeight * screen.X / screen.Y;

        return MathF.Max(size.X / 2 / halfVisibleWidth, size.Y / 2 / halfVisibleHeight);
    }

    /// <summary>Restores the field of view that the world's camera had before the first call of FocusOnObject. The change isn't animated.</summary>
    public void RestoreOriginalFOV()
    {
        World.Cameras.VerticalFieldOfViewDegrees = originalFOV ?? World.Cameras.VerticalFieldOfViewDegrees;
        originalFOV = null;
    }
}
