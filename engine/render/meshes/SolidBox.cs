namespace Engine;

/// <summary>The space that a box fills. Triangles that lie completely inside can't be seen and are left out of the mesh.</summary>
/// <param name="FirstIndex">The index at which the box's own triangles begin in the mesh. They end before <paramref name="EndIndex"/>.</param>
readonly record struct SolidBox(BoxShape Box, Matrix4x4 MeshToBox, Box3 Bounds, int FirstIndex, int EndIndex)
{
    const float Tolerance = 0.002f;

    public bool Contains(Vector3 point)
    {
        if (Vector3.Max(Vector3.Min(point, Bounds.Max), Bounds.Min) is var nearest && Vector3.DistanceSquared(nearest, point) > Tolerance * Tolerance)
            return false;

        var at = Vector3.Transform(point, MeshToBox);
        var height = at.Y / Box.Size.Y;
        return at.Y >= -Tolerance && at.Y <= Box.Size.Y + Tolerance
            && MathF.Abs(at.X - Box.Lean.X * height) <= Box.Size.X / 2 * Maths.Lerp(1, Box.Taper.X, height) + Tolerance
            && MathF.Abs(at.Z - Box.Lean.Y * height) <= Box.Size.Z / 2 * Maths.Lerp(1, Box.Taper.Y, height) + Tolerance;
    }
}
