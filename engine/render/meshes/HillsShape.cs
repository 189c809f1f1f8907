namespace Engine;

/// <summary>Land with soft hills. Where there is no hill, there is no surface.</summary>
/// <param name="Hills">The centre (x, z), the radius and the height of each hill. Hills that overlap grow together.</param>
/// <param name="GridStep">The distance between neighbouring points of the grid from which the surface is made.</param>
public readonly record struct HillsShape(Vector4[] Hills, float GridStep)
{
    // how far below the ground the hills begin, so that they rise from it in a soft line
    const float FootDepth = 0.6f;

    /// <summary>Creates hills from a list with four numbers for each.</summary>
    internal HillsShape(IEnumerable<float> numbers, float step) : this([.. numbers.Chunk(4).Select(static hill => new Vector4(hill))], step) { }

    internal void AddTo(MeshBuilder mesh)
    {
        var left = GetFirstIndex(Hills.Min(static hill => hill.X - hill.Z));
        var back = GetFirstIndex(Hills.Min(static hill => hill.Y - hill.Z));
        var columns = GetFirstIndex(Hills.Max(static hill => hill.X + hill.Z)) + 3 - left;
        var rows = GetFirstIndex(Hills.Max(static hill => hill.Y + hill.Z)) + 3 - back;
        var points = new Vector3[columns, rows];
        for (var column = 0; column < columns; column++)
            for (var row = 0; row < rows; row++)
                points[column, row] = GetPoint(left + column, back + row);
        var corners = new int?[columns, rows];
        for (var column = 1; column < columns - 2; column++)
            for (var row = 1; row < rows - 2; row++)
                if (points[column, row].Y + points[column + 1, row].Y + points[column + 1, row + 1].Y + points[column, row + 1].Y > -4 * FootDepth)
                    mesh.AddQuad(Corner(column, row), Corner(column + 1, row), Corner(column + 1, row + 1), Corner(column, row + 1));

        int Corner(int column, int row) => corners[column, row] ??= mesh.AddVertex(points[column, row],
            Vector3.Cross(points[column, row + 1] - points[column, row - 1], points[column + 1, row] - points[column - 1, row]));
    }

    /// <summary>Returns the index of the second grid column or row before a position. The surface begins at the first one, but the slope there also depends on
    /// the second.</summary>
    int GetFirstIndex(float position) => (int)MathF.Floor(position / GridStep) - 1;

    /// <summary>Returns a corner of the surface. It is moved a little out of its row, so that no pattern is visible.</summary>
    Vector3 GetPoint(int column, int row)
    {
        var x = (column + MathF.Sin(column * 3.1f + row * 5.3f) * 0.25f) * GridStep;
        var z = (row + MathF.Sin(column * 4.7f - row * 2.9f) * 0.25f) * GridStep;
        return new Vector3(x, GetHeight(x, z), z);
    }

    /// <summary>Returns the exact height of the land at a position. The faces of the mesh only approximate it. It is negative where there is no
    /// hill.</summary>
    public float GetHeight(float x, float z)
    {
        var height = -FootDepth;
        foreach (var hill in Hills)
        {
            var slope = MathF.Max(0, 1 - Vector2.DistanceSquared(new(x, z), new(hill.X, hill.Y)) / (hill.Z * hill.Z));
            height += slope * slope * hill.W;
        }

        return height;
    }
}
