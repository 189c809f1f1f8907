namespace Vantor;

/// <summary>Sees a row in a room from end to end, also on a narrow screen.</summary>
public sealed class WideCamera : VirtualCamera
{
    /// <summary>Metres that are always in view at <see cref="distance"/>.</summary>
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
