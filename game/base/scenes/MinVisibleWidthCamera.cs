namespace Vantor;

/// <summary>A camera with a field of view that always shows a whole row of objects, even on a narrow screen.</summary>
public sealed class MinVisibleWidthCamera : VirtualCamera
{
    /// <summary>The width in metres that is always visible at the distance <see cref="distanceToTarget"/>.</summary>
    public float minWidthAtTarget;

    /// <summary>The distance between the camera and the objects that it shows, in metres.</summary>
    public float distanceToTarget = 1;

    public override CameraView GetView(float aspectRatio)
    {
        // on a narrow screen, the camera must see more of the height to see the whole width
        var requiredDegrees = 2 * MathF.Atan(minWidthAtTarget / 2 / distanceToTarget / aspectRatio) * 180 / MathF.PI;
        return base.GetView(aspectRatio) with { VerticalFieldOfViewDegrees = MathF.Max(VerticalFieldOfViewDegrees, requiredDegrees) };
    }

    /// <summary>Adds a camera that looks from a position to a target.</summary>
    /// <param name="minWidthAtTarget">The width in metres that is always visible at the target.</param>
    /// <param name="fieldOfView">The vertical field of view in degrees. It becomes larger on a narrow screen.</param>
    public static MinVisibleWidthCamera Build(SceneObject parent, Vector3 position, Vector3 target, float minWidthAtTarget, float fieldOfView = 36)
    {
        var cameraObject = new SceneObject("camera", parent) { LocalPosition = position, LocalRotation = Maths.DirectionToRotation(target - position) };
        return cameraObject.Add<MinVisibleWidthCamera>(camera =>
        {
            camera.VerticalFieldOfViewDegrees = fieldOfView;
            camera.NearDistance = 0.2f;
            camera.minWidthAtTarget = minWidthAtTarget;
            camera.distanceToTarget = Vector3.Distance(position, target);
        });
    }
}
