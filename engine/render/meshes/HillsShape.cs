using System.Numerics;

namespace Engine;

/// <summary>Open land that rises to soft hills; where none stands there is nothing.</summary>
/// <param name="Hills">Middle (x, z), radius and height of each; where they meet they grow together.</param>
/// <param name="Step">From one corner of the land to the next.</param>
readonly record struct HillsShape(Vector4[] Hills, float Step)
{
    // how deep their foot lies below the ground, so that they come out of it in a soft line
    const float Foot = 0.6f;

    public void AddTo(MeshBuilder mesh)
    {
        var (left, right) = (Hills.Min(static hill => hill.X - hill.Z), Hills.Max(static hill => hill.X + hill.Z));
        var (back, front) = (Hills.Min(static hill => hill.Y - hill.Z), Hills.Max(static hill => hill.Y + hill.Z));
        var corners = new Dictionary<(int, int), int>();
        for (var column = (int)MathF.Floor(left / Step); column * Step < right; column++)
            for (var row = (int)MathF.Floor(back / Step); row * Step < front; row++)
            {
                var (a, b, c, d) = (PointAt(column, row), PointAt(column + 1, row), PointAt(column + 1, row + 1), PointAt(column, row + 1));
                if (a.Y + b.Y + c.Y + d.Y > -4 * Foot)
                    mesh.Quad(Corner(mesh, corners, column, row), Corner(mesh, corners, column + 1, row),
                        Corner(mesh, corners, column + 1, row + 1), Corner(mesh, corners, column, row + 1));
            }
    }

    int Corner(MeshBuilder mesh, Dictionary<(int, int), int> corners, int column, int row)
    {
        if (corners.TryGetValue((column, row), out var known))
            return known;
        var (along, across) = (PointAt(column + 1, row) - PointAt(column - 1, row), PointAt(column, row + 1) - PointAt(column, row - 1));
        return corners[(column, row)] = mesh.Add(PointAt(column, row), Vector3.Cross(across, along));
    }

    /// <summary>A corner of the land, moved a little out of its row so that no pattern shows.</summary>
    Vector3 PointAt(int column, int row)
    {
        var (x, z) = ((column + MathF.Sin(column * 3.1f + row * 5.3f) * 0.25f) * Step, (row + MathF.Sin(column * 4.7f - row * 2.9f) * 0.25f) * Step);
        var height = 0f;
        foreach (var hill in Hills)
        {
            var slope = MathF.Max(0, 1 - Vector2.DistanceSquared(new(x, z), new(hill.X, hill.Y)) / (hill.Z * hill.Z));
            height += slope * slope * hill.W;
        }
        return new Vector3(x, height * (1 + MathF.Sin(column * 1.3f + row * 0.9f) * 0.06f) - Foot, z);
    }
}
