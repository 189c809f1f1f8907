namespace Vantor;

/// <summary>A cubic Bézier curve from the first to the fourth point. The two points between are its control points.</summary>
public class BezierCurve(Vector3[] points)
{
    public Vector3[] Points = points;

    public BezierCurve() : this(new Vector3[4]) { }

    public Vector3 StartPosition => Points[0];

    public Vector3 EndPosition => Points[3];

    /// <summary>Returns a point on the curve.</summary>
    /// <param name="t">0 returns the start of the curve, 1 its end.</param>
    public Vector3 GetSegment(float t)
    {
        t = Math.Clamp(t, 0, 1);
        var rest = 1 - t;
        return rest * rest * rest * Points[0] + 3 * rest * rest * t * Points[1] + 3 * rest * t * t * Points[2] + t * t * t * Points[3];
    }

    Vector3 GetPoint(float progress) => GetSegment(progress);

    /// <summary>Returns the given number of points on the curve. The last one is always its end. The step to it is twice as long as the others.</summary>
    public Vector3[] GetSegments(int subdivisions)
    {
        var curvePoints = new Vector3[subdivisions];
        for (var index = 0; index < subdivisions; index++)
        {
            var isLast = index == subdivisions - 1;
            var progress = isLast ? 1 : index / (float)subdivisions;
            curvePoints[index] = GetPoint(progress);
        }

        return curvePoints;
    }
}
