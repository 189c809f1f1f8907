namespace Engine;

/// <summary>Rounds paths and outlines. The result is a curve of short straight pieces through all given points.</summary>
static class PathSmoother
{
    /// <param name="piecesPerSegment">The number of pieces between two given points.</param>
    public static Vector3[] SmoothPath(Vector3[] points, int piecesPerSegment, bool isClosed)
    {
        var curve = new List<Vector3>();
        var segmentCount = isClosed ? points.Length : points.Length - 1;
        for (var segment = 0; segment < segmentCount; segment++)
            for (var piece = 0; piece < piecesPerSegment; piece++)
                curve.Add(GetCurvePoint(
                    GetPoint(points, segment - 1, isClosed), GetPoint(points, segment, isClosed),
                    GetPoint(points, segment + 1, isClosed), GetPoint(points, segment + 2, isClosed),
                    progress: piece / (float)piecesPerSegment));

        if (!isClosed)
            curve.Add(points[^1]);
        return [.. curve];
    }

    /// <param name="piecesPerSegment">The number of pieces between two given points.</param>
    public static Vector2[] SmoothOutline(Vector2[] points, int piecesPerSegment, bool isClosed)
    {
        var path = Array.ConvertAll(points, static point => new Vector3(point, 0));
        return Array.ConvertAll(SmoothPath(path, piecesPerSegment, isClosed), static point => new Vector2(point.X, point.Y));
    }

    /// <summary>Returns the point at an index. Beyond its ends, a closed path starts again, and an open path stays at its first or last point.</summary>
    public static Vector3 GetPoint(Vector3[] points, int index, bool isClosed) =>
        points[isClosed ? (index + points.Length) % points.Length : Math.Clamp(index, 0, points.Length - 1)];

    /// <summary>Returns a point on the curve between b and c. The curve goes through both (a Catmull-Rom spline), and a and d determine its direction
    /// there.</summary>
    /// <param name="progress">0 for b, 1 for c.</param>
    static Vector3 GetCurvePoint(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float progress)
    {
        var linear = (c - a) * progress;
        var quadratic = (2 * a - 5 * b + 4 * c - d) * progress * progress;
        var cubic = (3 * b - a - 3 * c + d) * progress * progress * progress;
        return 0.5f * (2 * b + linear + quadratic + cubic);
    }
}
