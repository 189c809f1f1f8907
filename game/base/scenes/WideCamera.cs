namespace Vantor;

/// <summary>A camera with a field of view that always shows a whole row of objects, even on a narrow screen.</summary>
public sealed class WideCamera : VirtualCamera
{
    /// <summary>The width of the row that is always visible, in metres.</summary>
    public float visibleWidth;

    /// <summary>The distance between the row and the camera, in metres.</summary>
    public float rowDistance = 1;

    public override CameraView GetView(float aspectRatio)
    {
        var view = base.GetView(aspectRatio);
        return view with { FieldOfView = MathF.Max(FieldOfView, 2 * MathF.Atan(visibleWidth / 2 / rowDistance / aspectRatio) * 180 / MathF.PI) };
    }

    public static WideCamera Build(SceneObject room, Vector3 position, Vector3 target, float minVisibleWidth, float fieldOfView = 36) =>
        new SceneObject("camera", room) { LocalPosition = position, LocalRotation = Maths.DirectionToRotation(target - position) }.Add<WideCamera>(camera =>
        {
            (camera.FieldOfView, camera.NearDistance) = (fieldOfView, 0.2f);
            (camera.visibleWidth, camera.rowDistance) = (minVisibleWidth, Vector3.Distance(position, target));
        });
}
