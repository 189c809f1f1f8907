namespace Engine;

/// <summary>Land with soft hills. Where there is no hill, there is no surface.</summary>
/// <param name="Hills">The centre (x, z), the radius and the height of each hill. Hills that overlap grow together.</param>
/// <param name="GridStep">The distance between neighbouring points of the grid from which the surface is made.</param>
public readonly record struct HillsShape(Vector4[] Hills, float GridStep)
{
    // how far below the ground the hills begin, so that they rise from it in a soft line
    const float FootDepth = 0.6f;

    /// <summary>Creates hills from a list with four numbers for each.</summary>
    internal HillsShape(IEnumerable<float> numbers, float gridStep) : this([.. numbers.Chunk(4).Select(static hill => new Vector4(hill))], gridStep) { }

    /// <summary>Adds the surface of the hills to a mesh.</summary>
    internal void AddTo(MeshBuilder mesh)
    {
        var points = CreateGrid();

        // a vertex is added when the first face needs it
        var vertices = new int?[points.GetLength(0), points.GetLength(1)];

        // the outermost points only help to calculate the normals, so the surface ends one point before them
        var lastColumn = points.GetLength(0) - 2;
        var lastRow = points.GetLength(1) - 2;
        for (var column = 1; column < lastColumn; column++)
            for (var row = 1; row < lastRow; row++)
                if (IsFaceOnHill(points, column, row))
                    mesh.AddQuad(GetVertex(column, row), GetVertex(column + 1, row), GetVertex(column + 1, row + 1), GetVertex(column, row + 1));

        int GetVertex(int column, int row) => vertices[column, row] ??= mesh.AddVertex(points[column, row], GetNormal(points, column, row));
    }

    /// <summary>Returns true if one of the four corners of a face is on a hill. Beside the hills, all corners are at the lowest height.</summary>
    static bool IsFaceOnHill(Vector3[,] points, int column, int row)
    {
        var heightSum = points[column, row].Y + points[column + 1, row].Y + points[column + 1, row + 1].Y + points[column, row + 1].Y;
        return heightSum > -4 * FootDepth;
    }

    /// <summary>Creates a grid of points that covers all hills. It has one more point on each side, which only helps to calculate the normals.</summary>
    Vector3[,] CreateGrid()
    {
        // X and Y are the centre of a hill, and Z is its radius
        var firstColumn = GetGridIndex(Hills.Min(static hill => hill.X - hill.Z)) - 1;
        var firstRow = GetGridIndex(Hills.Min(static hill => hill.Y - hill.Z)) - 1;
        var lastColumn = GetGridIndex(Hills.Max(static hill => hill.X + hill.Z)) + 1;
        var lastRow = GetGridIndex(Hills.Max(static hill => hill.Y + hill.Z)) + 1;

        var points = new Vector3[lastColumn - firstColumn + 1, lastRow - firstRow + 1];
        for (var column = firstColumn; column <= lastColumn; column++)
            for (var row = firstRow; row <= lastRow; row++)
                points[column - firstColumn, row - firstRow] = GetPoint(column, row);
        return points;
    }

    /// <summary>Returns the direction that is at right angles to the slope at a point, which depends on the four points around it.</summary>
    static Vector3 GetNormal(Vector3[,] points, int column, int row)
    {
        var alongColumn = points[column, row + 1] - points[column, row - 1];
        var alongRow = points[column + 1, row] - points[column - 1, row];
        return Vector3.Cross(alongColumn, alongRow);
    }

    /// <summary>Returns the index of the grid column or row at a position or, if there is none, of the last one before it.</summary>
    int GetGridIndex(float position) => (int)MathF.Floor(position / GridStep);

    /// <summary>Returns a corner of the surface. It is moved a little out of its row, so that no pattern is visible.</summary>
    Vector3 GetPoint(int column, int row)
    {
        var x = (column + MathF.Sin(column * 3.1f + row * 5.3f) * 0.25f) * GridStep;
        var z = (row + MathF.Sin(column * 4.7f - row * 2.9f) * 0.25f) * GridStep;
        return new Vector3(x, GetHeight(x, z), z);
    }

    /// <summary>Returns the exact height of the land at a position, which the faces of the mesh only approximate. Beside the hills, it is negative.</summary>
    public float GetHeight(float x, float z)
    {
        var height = -FootDepth;
        foreach (var hill in Hills)
        {
            var centre = new Vector2(hill.X, hill.Y);
            var radius = hill.Z;
            var hillHeight = hill.W;

            // 1 in the centre of the hill, 0 at its edge and outside
            var closeness = MathF.Max(0, 1 - Vector2.DistanceSquared(new(x, z), centre) / (radius * radius));
            height += closeness * closeness * hillHeight;
        }

        return height;
    }
}
