namespace Engine;

/// <summary>A path through points, either straight from one to the next or in soft curves. A position on the path is given as a fraction of its
/// length, from 0 to 1.</summary>
public sealed class Path3D
{
    // A curve consists of short straight lines. This is their number between two waypoints.
    const int LinesPerCurve = 10;

    readonly Vector3[] points;

    /// <summary>For each point, its distance from the start, measured along the path.</summary>
    readonly float[] distances;

    public Path3D(ReadOnlySpan<Vector3> waypoints, PathType type = PathType.Linear)
    {
        if (waypoints.IsEmpty)
            throw new ArgumentException("a path needs a point");

        // a path with only two points is straight in any case
        var isCurved = type == PathType.CatmullRom && waypoints.Length > 2;
        points = isCurved ? CreateCurve(waypoints) : waypoints.ToArray();
        distances = new float[points.Length];
        for (var index = 1; index < points.Length; index++)
            distances[index] = distances[index - 1] + Vector3.Distance(points[index - 1], points[index]);
    }

    public float Length => distances[^1];

    /// <summary>Returns points on a curve through all waypoints.</summary>
    static Vector3[] CreateCurve(ReadOnlySpan<Vector3> waypoints)
    {
        var legCount = waypoints.Length - 1;
        var curve = new Vector3[legCount * LinesPerCurve + 1];
        for (var index = 0; index < curve.Length; index++)
        {
            // each leg goes from one waypoint to the next; the last point of the curve is the end of the last leg
            var leg = Math.Min(index / LinesPerCurve, legCount - 1);
            var fractionOfLeg = index / (float)LinesPerCurve - leg;
            var from = waypoints[leg];
            var to = waypoints[leg + 1];

            // before the first waypoint and after the last one, the path is assumed to go straight on
            var straightBefore = 2 * from - to;
            var straightAfter = 2 * to - from;
            var before = leg > 0 ? waypoints[leg - 1] : straightBefore;
            var after = leg + 2 < waypoints.Length ? waypoints[leg + 2] : straightAfter;
            curve[index] = InterpolateCatmullRom(before, from, to, after, fractionOfLeg);
        }

        return curve;
    }

    /// <summary>Returns a point between two others on a soft curve, a Catmull-Rom spline. The points before and after them determine the direction of the
    /// curve.</summary>
    /// <param name="t">The position between the two points, from 0 to 1.</param>
    static Vector3 InterpolateCatmullRom(Vector3 before, Vector3 from, Vector3 to, Vector3 after, float t)
    {
        var linear = to - before;
        var quadratic = 2 * before - 5 * from + 4 * to - after;
        var cubic = 3 * from - before - 3 * to + after;
        return 0.5f * (2 * from + linear * t + quadratic * (t * t) + cubic * (t * t * t));
    }

    /// <summary>Returns the point after a fraction of the path's length, from 0 to 1.</summary>
    public Vector3 GetPoint(float fraction)
    {
        var distance = Math.Clamp(fraction, 0, 1) * Length;
        var next = FindNextPoint(distance);
        if (next == 0)
            return points[0];
        if (next >= points.Length)
            return points[^1];

        var previous = next - 1;
        var lineLength = distances[next] - distances[previous];
        var fractionOfLine = lineLength <= 0 ? 1 : (distance - distances[previous]) / lineLength;
        return Vector3.Lerp(points[previous], points[next], fractionOfLine);
    }

    /// <summary>Returns the index of the next point at or after a distance from the start, or the number of points if there is none.</summary>
    int FindNextPoint(float distance)
    {
        // if no point is exactly there, the search returns the bitwise complement of the next one's index
        var index = Array.BinarySearch(distances, distance);
        return index < 0 ? ~index : index;
    }
}

public enum PathType
{
    /// <summary>Straight from point to point.</summary>
    Linear = 0,

    /// <summary>In soft curves through the points.</summary>
    CatmullRom = 1,
}
