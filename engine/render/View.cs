namespace Engine;

/// <summary>From where and how wide the world is seen.</summary>
/// <param name="Direction">Where the eye looks, of length 1.</param>
/// <param name="FieldOfView">Height of the picture in degrees; 0 for a view without perspective, which is <paramref name="Height"/> units high.</param>
public readonly record struct View(Vector3 Position, Vector3 Direction, float FieldOfView = 35, float Near = 1, float Far = 1000, float Height = 0)
{
    public Vector3 Right => Vector3.Normalize(Vector3.Cross(Direction, MathF.Abs(Direction.Y) > 0.999f ? -Vector3.UnitZ : Vector3.UnitY));
    public Vector3 Up => Vector3.Cross(Right, Direction);

    /// <summary>The same from another place: so far to the right, up, and forward.</summary>
    public View Move(Vector3 by) => by == Vector3.Zero ? this : this with { Position = Position + Right * by.X + Up * by.Y + Direction * by.Z };

    /// <summary>From the world to the picture, whose corners are -1 and 1.</summary>
    public Matrix4x4 ToPicture(float widthToHeight)
    {
        var eye = Matrix4x4.CreateLookAt(Position, Position + Direction, Up);
        return eye * (FieldOfView > 0
            ? Perspective(FieldOfView * MathF.PI / 180, widthToHeight, Near, Far)
            : Flat(Height * widthToHeight, Height, Near, Far));
    }

    // depth runs from -1 to 1, as the graphics card of every system understands it
    static Matrix4x4 Perspective(float angle, float widthToHeight, float near, float far)
    {
        var scale = 1 / MathF.Tan(angle / 2);
        return new Matrix4x4(scale / widthToHeight, 0, 0, 0, 0, scale, 0, 0, 0, 0, (far + near) / (near - far), -1, 0, 0, 2 * far * near / (near - far), 0);
    }

    static Matrix4x4 Flat(float width, float height, float near, float far) =>
        new(2 / width, 0, 0, 0, 0, 2 / height, 0, 0, 0, 0, 2 / (near - far), 0, 0, 0, (far + near) / (near - far), 1);

    /// <summary>Looks at a box from an angle, without perspective, so that it fills the picture.</summary>
    /// <param name="turn">Degrees around it; 0 is its front.</param>
    /// <param name="tilt">Degrees from above the horizon.</param>
    public static View Framing(in Box3 box, float turn, float tilt, float widthToHeight = 1, float margin = 0.04f)
    {
        var (yaw, pitch) = (turn * MathF.PI / 180, tilt * MathF.PI / 180);
        var direction = -new Vector3(MathF.Sin(yaw) * MathF.Cos(pitch), MathF.Sin(pitch), MathF.Cos(yaw) * MathF.Cos(pitch));
        var reach = MathF.Max(0.01f, box.Size.Length());
        var view = new View(box.Centre - direction * reach, direction, 0, 0, reach * 2, 1);
        var (right, up) = (Reach(view.Right, box.Size), Reach(view.Up, box.Size));
        return view with { Height = MathF.Max(up, right / widthToHeight) * (1 + margin * 2) };
    }

    static float Reach(Vector3 axis, Vector3 size) => Vector3.Dot(Vector3.Abs(axis), size);
}
