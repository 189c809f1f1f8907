namespace Engine;

/// <summary>The position, direction and angle from which the world is seen.</summary>
/// <param name="Direction">The direction of view, with the length 1.</param>
/// <param name="VerticalFieldOfViewDegrees">The vertical field of view in degrees;
/// 0 for a view without perspective, which is <paramref name="Height"/> units high.</param>
public readonly record struct CameraView(Vector3 Position, Vector3 Direction,
    float VerticalFieldOfViewDegrees = 35, float Near = 1, float Far = 1000, float Height = 0)
{
    public Vector3 Right => Vector3.Normalize(Vector3.Cross(Direction, MathF.Abs(Direction.Y) > 0.999f ? -Vector3.UnitZ : Vector3.UnitY));
    public Vector3 Up => Vector3.Cross(Right, Direction);

    /// <summary>Returns the same view from a position that is moved to the right, up, and forward.</summary>
    public CameraView GetMovedView(Vector3 offsetInCameraAxes) =>
        offsetInCameraAxes == Vector3.Zero ? this
        : this with { Position = Position + Right * offsetInCameraAxes.X + Up * offsetInCameraAxes.Y + Direction * offsetInCameraAxes.Z };

    /// <summary>Returns the matrix that projects points of the world onto the picture, whose corners are at -1 and 1.</summary>
    public Matrix4x4 GetViewProjectionMatrix(float aspectRatio)
    {
        var eye = Matrix4x4.CreateLookAt(Position, Position + Direction, Up);
        return eye * (VerticalFieldOfViewDegrees > 0
            ? CreatePerspective(VerticalFieldOfViewDegrees * MathF.PI / 180, aspectRatio, Near, Far)
            : CreateOrthographic(Height * aspectRatio, Height, Near, Far));
    }

    // the resulting depth goes from -1 to 1, as OpenGL expects it
    static Matrix4x4 CreatePerspective(float angle, float aspectRatio, float near, float far)
    {
        var scale = 1 / MathF.Tan(angle / 2);
        return new Matrix4x4(scale / aspectRatio, 0, 0, 0, 0, scale, 0, 0, 0, 0, (far + near) / (near - far), -1, 0, 0, 2 * far * near / (near - far), 0);
    }

    static Matrix4x4 CreateOrthographic(float width, float height, float near, float far) =>
        new(2 / width, 0, 0, 0, 0, 2 / height, 0, 0, 0, 0, 2 / (near - far), 0, 0, 0, (far + near) / (near - far), 1);

    /// <summary>Returns a view without perspective in which a box fills the picture.</summary>
    /// <param name="turnDegrees">Degrees around the box; 0 shows its front.</param>
    /// <param name="tiltDegrees">Degrees above the horizon from which the box is seen.</param>
    public static CameraView CreateForBox(in Box3 box, float turnDegrees, float tiltDegrees, float aspectRatio = 1, float margin = 0.04f)
    {
        var yaw = turnDegrees * MathF.PI / 180;
        var pitch = tiltDegrees * MathF.PI / 180;
        var direction = -new Vector3(MathF.Sin(yaw) * MathF.Cos(pitch), MathF.Sin(pitch), MathF.Cos(yaw) * MathF.Cos(pitch));
        var reach = MathF.Max(0.01f, box.Size.Length());
        var view = new CameraView(box.Centre - direction * reach, direction, 0, 0, reach * 2, 1);
        var right = GetExtent(view.Right, box.Size);
        var up = GetExtent(view.Up, box.Size);
        return view with { Height = MathF.Max(up, right / aspectRatio) * (1 + margin * 2) };
    }

    static float GetExtent(Vector3 axis, Vector3 size) => Vector3.Dot(Vector3.Abs(axis), size);
}
