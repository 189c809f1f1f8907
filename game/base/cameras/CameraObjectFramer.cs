namespace Vantor;

/// <summary>Places a camera so that a thing fills its view.</summary>
public class CameraObjectFramer : Component
{
    public VirtualCamera? virtualCamera;
    public BoxCollider? targetCollider;

    /// <summary>How much farther away than the thing needs.</summary>
    public float padding = 1.1f;

    float? originalFOV;

    public void FocusOnObject()
    {
        if (virtualCamera.OrNone() is not { } camera || targetCollider.OrNone() is not { } target)
        {
            Log.Warning($"{Object} has no camera, or nothing that it could show");
            return;
        }
        originalFOV ??= World.Cameras.FieldOfView;
        var (bounds, screen) = (target.Bounds, World.Ui.ScreenSize);
        var half = MathF.Tan(camera.FieldOfView * MathF.PI / 360);
        var distance = padding * MathF.Max(bounds.Size.X / 2 / (half * screen.X / screen.Y), bounds.Size.Y / 2 / half);
        camera.Object.Position = bounds.Centre - camera.Object.Forward * distance;
        camera.Object.Rotation = Maths.LookAlong(target.Object.Position - camera.Object.Position);
    }

    /// <summary>The picture is as wide at once as before the first focus, however long the way back takes.</summary>
    public void RestoreOriginalFOV()
    {
        World.Cameras.FieldOfView = originalFOV ?? World.Cameras.FieldOfView;
        originalFOV = null;
    }
}
