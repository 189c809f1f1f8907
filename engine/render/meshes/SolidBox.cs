namespace Engine;

/// <summary>The space that a box fills. Triangles that lie completely inside can't be seen and are left out of the mesh.</summary>
/// <param name="Bounds">The axis-aligned box around it in the mesh.</param>
/// <param name="FirstIndex">The index at which the box's own triangles begin in the mesh. They end before <paramref name="EndIndex"/>.</param>
readonly record struct SolidBox(BoxShape Box, Matrix4x4 MeshToBox, Box3 Bounds, int FirstIndex, int EndIndex)
{
    const float Tolerance = 0.002f;

    /// <summary>Returns true if a point of the mesh lies inside the box or on its surface.</summary>
    public bool Contains(Vector3 pointInMesh)
    {
        // most points are far away, which is found out quickly
        var closestPoint = Bounds.GetClosestPoint(pointInMesh);
        if (Vector3.DistanceSquared(closestPoint, pointInMesh) > Tolerance * Tolerance)
            return false;

        var point = Vector3.Transform(pointInMesh, MeshToBox);
        if (point.Y < -Tolerance || point.Y > Box.Size.Y + Tolerance)
            return false;

        // the box can be narrower and moved aside at this height
        var heightFraction = point.Y / Box.Size.Y;
        var halfWidth = Box.Size.X / 2 * Maths.Lerp(1, Box.Taper.X, heightFraction);
        var halfDepth = Box.Size.Z / 2 * Maths.Lerp(1, Box.Taper.Y, heightFraction);
        return MathF.Abs(point.X - Box.Lean.X * heightFraction) <= halfWidth + Tolerance
            && MathF.Abs(point.Z - Box.Lean.Y * heightFraction) <= halfDepth + Tolerance;
    }
}
