namespace Engine;

/// <summary>An axis-aligned box in 3D.</summary>
public readonly record struct Box3(Vector3 Min, Vector3 Max)
{
    /// <summary>A box without any points. A union with it returns the other box.</summary>
    public static readonly Box3 Empty = new(new(float.PositiveInfinity), new(float.NegativeInfinity));

    public const int CornerCount = 8;

    public Vector3 Size => Max - Min;
    public float LongestSide => MathF.Max(Size.X, MathF.Max(Size.Y, Size.Z));
    public Vector3 Centre => (Min + Max) / 2;
    public bool IsEmpty => Max.X < Min.X;

    public static Box3 FromCentre(Vector3 centre, Vector3 size) => new(centre - size / 2, centre + size / 2);

    public Box3 Union(in Box3 other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    public Box3 Include(Vector3 point) => new(Vector3.Min(Min, point), Vector3.Max(Max, point));

    public Box3 Grow(float margin) => new(Min - new Vector3(margin), Max + new Vector3(margin));

    public Vector3 GetClosestPoint(Vector3 point) => Vector3.Min(Vector3.Max(point, Min), Max);

    /// <summary>Returns how long the box is when it is measured along a direction.</summary>
    /// <param name="direction">A vector with the length 1.</param>
    public float GetLengthAlong(Vector3 direction) => Vector3.Dot(Vector3.Abs(direction), Size);

    /// <summary>Returns one of the eight corners.</summary>
    /// <param name="index">A number from 0 to 7. Each of its three bits says for one axis whether the corner is at the maximum.</param>
    public Vector3 GetCorner(int index) => new(
        (index & 1) == 0 ? Min.X : Max.X,
        (index & 2) == 0 ? Min.Y : Max.Y,
        (index & 4) == 0 ? Min.Z : Max.Z);

    /// <summary>Transforms this box by a matrix. Returns the axis-aligned box that encloses the result, which may be rotated.</summary>
    public Box3 Transform(in Matrix4x4 matrix)
    {
        if (IsEmpty)
            return this;

        var centre = Vector3.Transform(Centre, matrix);
        // how far the rotated box extends from its centre along each axis of the result
        var half = Size / 2;
        var extent = new Vector3(
            MathF.Abs(matrix.M11) * half.X + MathF.Abs(matrix.M21) * half.Y + MathF.Abs(matrix.M31) * half.Z,
            MathF.Abs(matrix.M12) * half.X + MathF.Abs(matrix.M22) * half.Y + MathF.Abs(matrix.M32) * half.Z,
            MathF.Abs(matrix.M13) * half.X + MathF.Abs(matrix.M23) * half.Y + MathF.Abs(matrix.M33) * half.Z);
        return new Box3(centre - extent, centre + extent);
    }
}
