namespace Engine;

/// <summary>A half-line.</summary>
/// <param name="Direction">Of length 1.</param>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;

    /// <summary>The same ray in the coordinates of an object; null when that has no size.</summary>
    /// <param name="length">How long a metre of this ray is there.</param>
    public Ray? Into(in Matrix4x4 fromWorld, out float length)
    {
        var direction = Vector3.TransformNormal(Direction, fromWorld);
        length = direction.Length();
        return length == 0 ? null : new Ray(Vector3.Transform(Origin, fromWorld), direction / length);
    }

    /// <summary>How far away it meets the level plane at a height; null when it never does.</summary>
    public float? Meet(float height)
    {
        var distance = (height - Origin.Y) / Direction.Y;
        return float.IsFinite(distance) && distance >= 0 ? distance : null;
    }

    /// <summary>How far away it meets an upright box, 0 from inside; null when it misses. A flat box can be hit too.</summary>
    public float? Meet(in Box3 box)
    {
        var (near, far) = (0f, float.MaxValue);
        for (var axis = 0; axis < 3; axis++)
        {
            if (MathF.Abs(Direction[axis]) < 1e-8f)
            {
                if (Origin[axis] < box.Min[axis] || Origin[axis] > box.Max[axis])
                    return null;
                continue;
            }
            var (first, second) = ((box.Min[axis] - Origin[axis]) / Direction[axis], (box.Max[axis] - Origin[axis]) / Direction[axis]);
            near = MathF.Max(near, MathF.Min(first, second));
            far = MathF.Min(far, MathF.Max(first, second));
        }
        return near <= far ? near : null;
    }
}
