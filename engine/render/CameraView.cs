namespace Engine;

/// <summary>The position, direction and angle from which the world is seen.</summary>
/// <param name="Direction">The direction of view, with the length 1.</param>
/// <param name="VerticalFieldOfViewDegrees">The vertical field of view in degrees;
/// 0 for a view without perspective, which is <paramref name="Height"/> units high.</param>
public readonly record struct CameraView(Vector3 Position, Vector3 Direction,
    float VerticalFieldOfViewDegrees = 35, float Near = 1, float Far = 1000, float Height = 0)
{
    internal bool HasPerspective => VerticalFieldOfViewDegrees > 0;

    public Vector3 Right => Vector3.Normalize(Vector3.Cross(Direction, LooksStraightUpOrDown ? -Vector3.UnitZ : Vector3.UnitY));
    public Vector3 Up => Vector3.Cross(Right, Direction);

    bool LooksStraightUpOrDown => MathF.Abs(Direction.Y) > 0.999f;

    /// <summary>Half the height that is visible one metre in front of a camera with perspective.</summary>
    internal float HalfHeightAtOneMetre => MathF.Tan(VerticalFieldOfViewDegrees * MathF.PI / 360);

    /// <summary>Returns the same view from a position that is moved to the right, up, and forward.</summary>
    public CameraView GetMovedView(Vector3 offsetInCameraAxes)
    {
        if (offsetInCameraAxes == Vector3.Zero)
            return this;

        var movedPosition = Position + Right * offsetInCameraAxes.X + Up * offsetInCameraAxes.Y + Direction * offsetInCameraAxes.Z;
        return this with { Position = movedPosition };
    }

    /// <summary>Returns the matrix that projects points of the world onto the picture, whose corners are at -1 and 1.</summary>
    public Matrix4x4 GetViewProjectionMatrix(float aspectRatio)
    {
        var worldToCamera = Matrix4x4.CreateLookAt(Position, Position + Direction, Up);
        var cameraToPicture = HasPerspective
            ? CreatePerspective(VerticalFieldOfViewDegrees * MathF.PI / 180, aspectRatio, Near, Far)
            : CreateOrthographic(Height * aspectRatio, Height, Near, Far);
        return worldToCamera * cameraToPicture;
    }

    // in the pictures of both methods below, the depth goes from -1 to 1, as OpenGL expects it

    static Matrix4x4 CreatePerspective(float verticalFieldOfView, float aspectRatio, float near, float far)
    {
        var scale = 1 / MathF.Tan(verticalFieldOfView / 2);
        return new Matrix4x4(
            scale / aspectRatio, 0, 0, 0,
            0, scale, 0, 0,
            0, 0, (far + near) / (near - far), -1,
            0, 0, 2 * far * near / (near - far), 0);
    }

    static Matrix4x4 CreateOrthographic(float width, float height, float near, float far) => new(
        2 / width, 0, 0, 0,
        0, 2 / height, 0, 0,
        0, 0, 2 / (near - far), 0,
        0, 0, (far + near) / (near - far), 1);

    /// <summary>Returns a view without perspective in which a box fills the picture.</summary>
    /// <param name="turnDegrees">Degrees around the box; 0 shows its front.</param>
    /// <param name="tiltDegrees">Degrees above the horizon from which the box is seen.</param>
    /// <param name="margin">The margin on each side, as a fraction of the box's size in the picture.</param>
    public static CameraView CreateForBox(in Box3 box, float turnDegrees, float tiltDegrees, float aspectRatio = 1, float margin = 0.04f)
    {
        var turn = turnDegrees * MathF.PI / 180;
        var tilt = tiltDegrees * MathF.PI / 180;
        var towardsViewer = new Vector3(MathF.Sin(turn) * MathF.Cos(tilt), MathF.Sin(tilt), MathF.Cos(turn) * MathF.Cos(tilt));
        var direction = -towardsViewer;

        // the box lies between the nearest and the farthest visible point, however it is turned
        var distance = MathF.Max(0.01f, box.Size.Length());
        var view = new CameraView(box.Centre - direction * distance, direction, VerticalFieldOfViewDegrees: 0, Near: 0, Far: distance * 2);

        var visibleWidth = box.GetLengthAlong(view.Right);
        var visibleHeight = box.GetLengthAlong(view.Up);
        var requiredHeight = MathF.Max(visibleHeight, visibleWidth / aspectRatio);
        return view with { Height = requiredHeight * (1 + margin * 2) };
    }
}
