namespace Vantor;

/// <summary>Moves a camera so that an object fills its view.</summary>
public class CameraObjectFramer : Component
{
    public VirtualCamera? virtualCamera;
    public BoxCollider? targetCollider;

    /// <summary>The camera's distance, as a multiple of the shortest one at which the whole object is visible.</summary>
    public float padding = 1.1f;

    float? originalFOV;

    public void FocusOnObject()
    {
        if (virtualCamera.NullIfDestroyed() is not { } camera || targetCollider.NullIfDestroyed() is not { } target)
        {
            Log.Warning($"{Object} has no camera, or nothing that it could show");
            return;
        }

        originalFOV ??= World.Cameras.VerticalFieldOfViewDegrees;
        var bounds = target.WorldBounds;
        var screen = World.Ui.ScreenSizeInPixels;
        var half = MathF.Tan(camera.VerticalFieldOfViewDegrees * MathF.PI / 360);
        var distance = padding * MathF.Max(bounds.Size.X / 2 / (half * screen.X / screen.Y), bounds.Size.Y / 2 / half);
        camera.Object.Position = bounds.Centre - camera.Object.Forward * distance;
        camera.Object.Rotation = Maths.DirectionToRotation(target.Object.Position - camera.Object.Position);
    }

    /// <summary>Restores the field of view that the world's camera had before the first call of FocusOnObject. The change isn't animated.</summary>
    public void RestoreOriginalFOV()
    {
        World.Cameras.VerticalFieldOfViewDegrees = originalFOV ?? World.Cameras.VerticalFieldOfViewDegrees;
        originalFOV = null;
    }
}
