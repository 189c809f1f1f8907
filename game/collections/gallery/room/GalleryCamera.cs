namespace Vantor;

/// <summary>Looks at where the current room stands, also while its own room is still on the way there. On a narrow screen it opens wider, so that both sides of the room stay in view.</summary>
sealed class GalleryCamera : VirtualCamera
{
    const float FullWidth = 16 / 9f;

    public SceneObject room = null!;

    public override View GetView(float widthToHeight)
    {
        var view = base.GetView(widthToHeight);
        var half = MathF.Tan(view.FieldOfView * MathF.PI / 360) * MathF.Max(1, FullWidth / widthToHeight);
        return view with { Position = view.Position - room.Position, FieldOfView = MathF.Atan(half) * 360 / MathF.PI };
    }
}
