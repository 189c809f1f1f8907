namespace Engine;

/// <summary>A ray that starts at a point and goes on for ever.</summary>
/// <param name="Direction">Must have the length 1.</param>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 GetPoint(float distance) => Origin + Direction * distance;

    /// <summary>Converts this ray to the coordinates of an object. Returns null if the matrix turns its direction into a zero vector.</summary>
    /// <param name="localUnitsPerMetre">The length of one metre in the object's coordinates.</param>
    public Ray? ToLocal(in Matrix4x4 worldToLocal, out float localUnitsPerMetre)
    {
        var direction = Vector3.TransformNormal(Direction, worldToLocal);
        localUnitsPerMetre = direction.Length();
        return localUnitsPerMetre == 0 ? null : new Ray(Vector3.Transform(Origin, worldToLocal), direction / localUnitsPerMetre);
    }

    /// <summary>Returns the distance to the horizontal plane at a height, or null if the ray never reaches it.</summary>
    public float? FindDistanceTo(float height)
    {
        var distance = (height - Origin.Y) / Direction.Y;
        return float.IsFinite(distance) && distance >= 0 ? distance : null;
    }

    /// <summary>Returns the distance to an axis-aligned box: 0 if the ray starts inside it, null if
    /// it misses. A box without thickness can be hit too.</summary>
    public float? FindDistanceTo(in Box3 box)
    {
        // the ray is inside the box between these two distances; each axis can reduce this range
        var entry = 0f;
        var exit = float.MaxValue;
        for (var axis = 0; axis < 3; axis++)
        {
            var isParallelToSides = MathF.Abs(Direction[axis]) < 1e-8f;
            if (isParallelToSides)
            {
                var isBesideBox = Origin[axis] < box.Min[axis] || Origin[axis] > box.Max[axis];
                if (isBesideBox)
                    return null;
                continue;
            }

            var distanceToMin = (box.Min[axis] - Origin[axis]) / Direction[axis];
            var distanceToMax = (box.Max[axis] - Origin[axis]) / Direction[axis];
            entry = MathF.Max(entry, MathF.Min(distanceToMin, distanceToMax));
            exit = MathF.Min(exit, MathF.Max(distanceToMin, distanceToMax));
        }

        return entry <= exit ? entry : null;
    }
}
