namespace Engine;

/// <summary>Open land that rises to soft hills; where none stands there is nothing.</summary>
/// <param name="Hills">Middle (x, z), radius and height of each; where they meet they grow together.</param>
/// <param name="Step">From one corner of the land to the next.</param>
public readonly record struct HillsShape(Vector4[] Hills, float Step)
{
    // how deep their foot lies below the ground, so that they come out of it in a soft line
    const float Foot = 0.6f;

    /// <param name="numbers">Four for each hill.</param>
    internal HillsShape(IEnumerable<float> numbers, float step) : this([.. numbers.Chunk(4).Select(static hill => new Vector4(hill))], step) { }

    internal void AddTo(MeshBuilder mesh)
    {
        var (left, back) = (First(Hills.Min(static hill => hill.X - hill.Z)), First(Hills.Min(static hill => hill.Y - hill.Z)));
        var (columns, rows) = (First(Hills.Max(static hill => hill.X + hill.Z)) + 3 - left, First(Hills.Max(static hill => hill.Y + hill.Z)) + 3 - back);
        var points = new Vector3[columns, rows];
        for (var column = 0; column < columns; column++)
            for (var row = 0; row < rows; row++)
                points[column, row] = PointAt(left + column, back + row);
        var corners = new int?[columns, rows];
        for (var column = 1; column < columns - 2; column++)
            for (var row = 1; row < rows - 2; row++)
                if (points[column, row].Y + points[column + 1, row].Y + points[column + 1, row + 1].Y + points[column, row + 1].Y > -4 * Foot)
                    mesh.Quad(Corner(column, row), Corner(column + 1, row), Corner(column + 1, row + 1), Corner(column, row + 1));

        int Corner(int column, int row) => corners[column, row] ??= mesh.Add(points[column, row],
            Vector3.Cross(points[column, row + 1] - points[column, row - 1], points[column + 1, row] - points[column - 1, row]));
    }

    /// <summary>The last corner before a place, and one more for the slope there.</summary>
    int First(float place) => (int)MathF.Floor(place / Step) - 1;

    /// <summary>A corner of the land, moved a little out of its row so that no pattern shows.</summary>
    Vector3 PointAt(int column, int row)
    {
        var (x, z) = ((column + MathF.Sin(column * 3.1f + row * 5.3f) * 0.25f) * Step, (row + MathF.Sin(column * 4.7f - row * 2.9f) * 0.25f) * Step);
        return new Vector3(x, HeightAt(x, z), z);
    }

    /// <summary>How high the land is, but for what its faces cut off; below 0 where there is none.</summary>
    public float HeightAt(float x, float z)
    {
        var height = -Foot;
        foreach (var hill in Hills)
        {
            var slope = MathF.Max(0, 1 - Vector2.DistanceSquared(new(x, z), new(hill.X, hill.Y)) / (hill.Z * hill.Z));
            height += slope * slope * hill.W;
        }
        return height;
    }
}
