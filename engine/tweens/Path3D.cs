namespace Engine;

/// <summary>A path through points, either straight from one to the next or in soft curves. A position on the path is given as a fraction of its
/// length, from 0 to 1.</summary>
public sealed class Path3D
{
    const int StepsInCurve = 10;

    readonly Vector3[] points;
    readonly float[] lengths;

    public Path3D(ReadOnlySpan<Vector3> waypoints, PathType type = PathType.Linear)
    {
        if (waypoints.IsEmpty)
            throw new ArgumentException("a path needs a point");
        points = type == PathType.CatmullRom && waypoints.Length > 2 ? Curve(waypoints) : waypoints.ToArray();
        lengths = new float[points.Length];
        for (var index = 1; index < points.Length; index++)
            lengths[index] = lengths[index - 1] + Vector3.Distance(points[index - 1], points[index]);
    }

    public float Length => lengths[^1];

    static Vector3[] Curve(ReadOnlySpan<Vector3> waypoints)
    {
        var curve = new Vector3[(waypoints.Length - 1) * StepsInCurve + 1];
        for (var index = 0; index < curve.Length; index++)
        {
            var leg = Math.Min(index / StepsInCurve, waypoints.Length - 2);
            var from = waypoints[leg];
            var to = waypoints[leg + 1];

            // before the first point and after the last one, the path is assumed to go straight on
            var before = leg > 0 ? waypoints[leg - 1] : 2 * from - to;
            var after = leg + 2 < waypoints.Length ? waypoints[leg + 2] : 2 * to - from;
            curve[index] = CatmullRom(before, from, to, after, index / (float)StepsInCurve - leg);
        }

        return curve;
    }

    static Vector3 CatmullRom(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
        0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t));

    public Vector3 GetPoint(float fraction)
    {
        var distance = Math.Clamp(fraction, 0, 1) * Length;
        var next = Array.BinarySearch(lengths, distance);
        if (next < 0)
            next = ~next;
        if (next == 0 || next >= points.Length)
            return points[Math.Min(next, points.Length - 1)];

        var leg = lengths[next] - lengths[next - 1];
        return Vector3.Lerp(points[next - 1], points[next], leg <= 0 ? 1 : (distance - lengths[next - 1]) / leg);
    }
}

public enum PathType
{
    /// <summary>Straight from point to point.</summary>
    Linear = 0,

    /// <summary>In soft curves through the points.</summary>
    CatmullRom = 1,
}
