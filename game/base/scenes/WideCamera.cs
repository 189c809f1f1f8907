namespace Vantor;

/// <summary>A camera that shows a row from end to end, also on a narrow screen.</summary>
public sealed class WideCamera : VirtualCamera
{
    /// <summary>The width that is always visible at a certain distance from the camera, and that distance. Both in metres.</summary>
    public float width, distance = 1;

    public override View GetView(float widthToHeight)
    {
        var view = base.GetView(widthToHeight);
        return view with { FieldOfView = MathF.Max(FieldOfView, 2 * MathF.Atan(width / 2 / distance / widthToHeight) * 180 / MathF.PI) };
    }

    public static WideCamera Build(SceneObject room, Vector3 from, Vector3 at, float width, float fieldOfView = 36) =>
        new SceneObject("camera", room) { LocalPosition = from, LocalRotation = Maths.LookAlong(at - from) }.Add<WideCamera>(camera =>
        {
            (camera.FieldOfView, camera.Near) = (fieldOfView, 0.2f);
            (camera.width, camera.distance) = (width, Vector3.Distance(from, at));
        });
}
