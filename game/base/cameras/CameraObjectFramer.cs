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

        // RestoreOriginalFOV needs this value later
        originalFOV ??= World.Cameras.VerticalFieldOfViewDegrees;

        var bounds = target.WorldBounds;
        var distance = padding * GetShortestDistance(camera, bounds.Size);
        camera.Object.Position = bounds.Centre - camera.Object.Forward * distance;

        var towardsObject = target.Object.Position - camera.Object.Position;
        camera.Object.Rotation = Maths.DirectionToRotation(towardsObject);
    }

    /// <summary>Returns the shortest distance in metres at which an object of this size is completely visible.</summary>
    float GetShortestDistance(VirtualCamera camera, Vector3 size)
    {
        // half of the height and width that the camera sees at a distance of one metre
        var halfAngleInRadians = camera.VerticalFieldOfViewDegrees * MathF.PI / 360;
        var halfVisibleHeight = MathF.Tan(halfAngleInRadians);
        var screen = World.Ui.ScreenSizeInPixels;
        var halfVisibleWidth = halfVisibleHeight * screen.X / screen.Y;

        var distanceForWidth = size.X / 2 / halfVisibleWidth;
        var distanceForHeight = size.Y / 2 / halfVisibleHeight;
        return MathF.Max(distanceForWidth, distanceForHeight);
    }

    /// <summary>Restores the field of view that the world's camera had before the first call of FocusOnObject. The change isn't animated.</summary>
    public void RestoreOriginalFOV()
    {
        World.Cameras.VerticalFieldOfViewDegrees = originalFOV ?? World.Cameras.VerticalFieldOfViewDegrees;
        originalFOV = null;
    }
}
