namespace Engine;

/// <summary>Stores how far the nearest surface is from the viewer at each pixel: 1 where there is none, less where a surface is nearer.</summary>
/// <param name="storesTriangles">True to store also which triangle is the nearest one.</param>
sealed class DepthBuffer(int width, int height, bool storesTriangles)
{
    /// <summary>The depth at each pixel, row by row.</summary>
    public readonly float[] Depths = new float[width * height];

    /// <summary>The index of the nearest triangle at each pixel; -1 where there is none. Empty unless triangles are stored.</summary>
    public readonly int[] Triangles = storesTriangles ? new int[width * height] : [];

    public void Clear()
    {
        Array.Fill(Depths, 1);
        Array.Fill(Triangles, -1);
    }

    /// <summary>Draws a triangle at all pixels where nothing is nearer. A pixel belongs to the triangle if its middle does.</summary>
    /// <param name="depthPlane">The depth of the triangle at the position (x, y) is depthPlane · (x, y, 1).</param>
    public void Draw(Vector3 a, Vector3 b, Vector3 c, Vector3 depthPlane, int triangleIndex = -1)
    {
        var top = MathF.Min(a.Y, MathF.Min(b.Y, c.Y));
        var bottom = MathF.Max(a.Y, MathF.Max(b.Y, c.Y));
        var firstRow = Math.Max(0, (int)MathF.Ceiling(top - 0.5f));
        var lastRow = Math.Min(height - 1, (int)MathF.Floor(bottom - 0.5f));
        for (var row = firstRow; row <= lastRow; row++)
        {
            // finds where the middle of this row enters and leaves the triangle
            var y = row + 0.5f;
            var left = float.MaxValue;
            var right = float.MinValue;
            IncludeCrossing(a, b, y, ref left, ref right);
            IncludeCrossing(b, c, y, ref left, ref right);
            IncludeCrossing(c, a, y, ref left, ref right);

            // a pixel whose middle is exactly on the right edge belongs to the triangle beside it
            var firstColumn = Math.Max(0, (int)MathF.Ceiling(left - 0.5f));
            var lastColumn = Math.Min(width - 1, (int)MathF.Ceiling(right - 0.5f) - 1);
            if (firstColumn <= lastColumn)
                DrawRow(row, firstColumn, lastColumn, depthPlane, triangleIndex);
        }
    }

    /// <summary>If an edge crosses the height y, widens the range from left to right by the x of this crossing.</summary>
    static void IncludeCrossing(Vector3 start, Vector3 end, float y, ref float left, ref float right)
    {
        var startsAbove = start.Y <= y;
        var endsAbove = end.Y <= y;
        if (startsAbove == endsAbove)
            return;

        var x = start.X + (y - start.Y) / (end.Y - start.Y) * (end.X - start.X);
        left = MathF.Min(left, x);
        right = MathF.Max(right, x);
    }

    void DrawRow(int row, int firstColumn, int lastColumn, Vector3 depthPlane, int triangleIndex)
    {
        var firstPixel = row * width + firstColumn;
        var depths = Depths.AsSpan(firstPixel, lastColumn - firstColumn + 1);

        // the depth in the middle of the first pixel
        var depth = depthPlane.X * (firstColumn + 0.5f) + depthPlane.Y * (row + 0.5f) + depthPlane.Z;
        var depthChangePerColumn = depthPlane.X;
        for (var index = 0; index < depths.Length; index++)
        {
            if (depth < depths[index])
            {
                depths[index] = depth;
                if (storesTriangles)
                    Triangles[firstPixel + index] = triangleIndex;
            }

            depth += depthChangePerColumn;
        }
    }
}
