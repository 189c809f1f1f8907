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
        var view = base.GetView(aspectRatio);
        return view with
        {
            VerticalFieldOfViewDegrees = MathF.Max(VerticalFieldOfViewDegrees,
                2 * MathF.Atan(minWidthAtTarget / 2 / distanceToTarget / aspectRatio) * 180 / MathF.PI),
        };
    }

    public static MinVisibleWidthCamera Build(SceneObject parent, Vector3 position, Vector3 target, float minWidthAtTarget, float fieldOfView = 36) =>
        new SceneObject("camera", parent) { LocalPosition = position, LocalRotation = Maths.DirectionToRotation(target - position) }
            .Add<MinVisibleWidthCamera>(camera =>
            {
                camera.VerticalFieldOfViewDegrees = fieldOfView;
                camera.NearDistance = 0.2f;
                (camera.minWidthAtTarget, camera.distanceToTarget) = (minWidthAtTarget, Vector3.Distance(position, target));
            });
}
