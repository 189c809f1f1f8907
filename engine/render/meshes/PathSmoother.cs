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
        {
            var before = GetPoint(points, segment - 1, isClosed);
            var start = GetPoint(points, segment, isClosed);
            var end = GetPoint(points, segment + 1, isClosed);
            var after = GetPoint(points, segment + 2, isClosed);
            for (var piece = 0; piece < piecesPerSegment; piece++)
                curve.Add(GetCurvePoint(before, start, end, after, progress: piece / (float)piecesPerSegment));
        }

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

    /// <summary>Returns a point on the curve from start to end (a Catmull-Rom spline). The points before and after them determine the direction of the curve
    /// at its ends.</summary>
    /// <param name="progress">0 for the start, 1 for the end.</param>
    static Vector3 GetCurvePoint(Vector3 before, Vector3 start, Vector3 end, Vector3 after, float progress)
    {
        var linear = (end - before) * progress;
        var quadratic = (2 * before - 5 * start + 4 * end - after) * progress * progress;
        var cubic = (3 * start - before - 3 * end + after) * progress * progress * progress;
        return 0.5f * (2 * start + linear + quadratic + cubic);
    }
}
