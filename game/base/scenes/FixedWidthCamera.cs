namespace Vantor;

/// <summary>A camera with a field of view that always shows a whole row of objects, even on a narrow screen.</summary>
public sealed class FixedWidthCamera : VirtualCamera
{
    /// <summary>The width of the row that is always visible, in metres.</summary>
    public float minVisibleWidth;

    /// <summary>The distance between the row and the camera, in metres.</summary>
    public float distanceToTarget = 1;

    public override CameraView GetView(float aspectRatio)
    {
        var view = base.GetView(aspectRatio);
        return view with { FieldOfView = MathF.Max(FieldOfView, 2 * MathF.Atan(minVisibleWidth / 2 / distanceToTarget / aspectRatio) * 180 / MathF.PI) };
    }

    public static FixedWidthCamera Build(SceneObject room, Vector3 position, Vector3 target, float minVisibleWidth, float fieldOfView = 36) =>
        new SceneObject("camera", room) { LocalPosition = position, LocalRotation = Maths.DirectionToRotation(target - position) }
            .Add<FixedWidthCamera>(camera =>
            {
                (camera.FieldOfView, camera.NearDistance) = (fieldOfView, 0.2f);
                (camera.minVisibleWidth, camera.distanceToTarget) = (minVisibleWidth, Vector3.Distance(position, target));
            });
}
