namespace Vantor;

/// <summary>
/// A camera of a gallery room. It looks at the centre of the world even while its room is still scrolling there. On narrow screens it widens its view, so that
/// both sides of the room stay visible.
/// </summary>
sealed class GalleryCamera : VirtualCamera
{
    const float FullViewAspect = 16 / 9f;

    public SceneObject room = null!;

    public override CameraView GetView(float widthToHeight)
    {
        var view = base.GetView(widthToHeight);
        var half = MathF.Tan(view.FieldOfView * MathF.PI / 360) * MathF.Max(1, FullViewAspect / widthToHeight);
        return view with { Position = view.Position - room.Position, FieldOfView = MathF.Atan(half) * 360 / MathF.PI };
    }
}
