namespace Vantor;

/// <summary>The camera behind the pawnshop's counter. In a window that is taller than wide, it looks down from above, so that the shop fills the picture, and
/// not the front of the counter.</summary>
public sealed class PawnshopCamera : VirtualCamera
{
    static readonly Viewpoint wideViewpoint = new(Position: new(0, 2.2f, 6.6f), Target: new(0, 1.2f, 0.2f), FieldOfViewDegrees: 34);
    static readonly Viewpoint tallViewpoint = new(Position: new(0, 7.4f, 9.6f), Target: new(0, 1.9f, 0), FieldOfViewDegrees: 37);

    public static PawnshopCamera Build(SceneObject room) => new SceneObject("camera", room).Add<PawnshopCamera>(static camera =>
    {
        camera.NearDistance = 0.2f;
        camera.Object.LocalPosition = wideViewpoint.Position;
    });

    /// <summary>Returns the view for a window. It differs between a wide and a tall one.</summary>
    public override CameraView GetView(float aspectRatio)
    {
        var isWindowTall = aspectRatio < 1;
        var viewpoint = isWindowTall ? tallViewpoint : wideViewpoint;

        // when the player scrolls the row of slots, the row moves the camera's object sideways
        return base.GetView(aspectRatio) with
        {
            Position = viewpoint.Position with { X = Object.Position.X },
            Direction = Vector3.Normalize(viewpoint.Target - viewpoint.Position),
            VerticalFieldOfViewDegrees = viewpoint.FieldOfViewDegrees,
        };
    }

    readonly record struct Viewpoint(Vector3 Position, Vector3 Target, float FieldOfViewDegrees);
}
