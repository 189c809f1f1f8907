namespace Vantor;

/// <summary>
/// A camera of a gallery room. It doesn't move with its room when the rooms scroll sideways. On narrow screens it widens its view, so that both sides of the
/// room stay visible.
/// </summary>
sealed class GalleryCamera : VirtualCamera
{
    const float FullViewAspect = 16 / 9f;

    public SceneObject room = null!;

    public override CameraView GetView(float aspectRatio)
    {
        var view = base.GetView(aspectRatio);
        var half = MathF.Tan(view.VerticalFieldOfViewDegrees * MathF.PI / 360) * MathF.Max(1, FullViewAspect / aspectRatio);
        return view with { Position = view.Position - room.Position, VerticalFieldOfViewDegrees = MathF.Atan(half) * 360 / MathF.PI };
    }
}
