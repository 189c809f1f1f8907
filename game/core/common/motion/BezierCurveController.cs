namespace Vantor;

/// <summary>Draws a smooth line through points.</summary>
public class BezierCurveController : Component
{
    public LineView _lineRenderer = null!;
    public float _smoothingLength = 2;
    public int _smoothingSections = 10;
    public Vector3[] _points = [];

    public LineView GetLineRenderer => _lineRenderer;

    /// <summary>Draws the line through other points.</summary>
    /// <param name="SmoothingLength">Distance from each point to the control points of its curves. Larger values make the line rounder.</param>
    /// <param name="SmoothingSections">Number of straight sections between two points.</param>
    public void SetPath(Vector3[] points, float SmoothingLength = 2, int SmoothingSections = 5)
    {
        _points = points;
        _smoothingLength = SmoothingLength;
        _smoothingSections = SmoothingSections;
        UpdateCurve();
    }

    public void UpdateCurve()
    {
        var hasCorners = _points.Length > 2;
        if (hasCorners)
            _lineRenderer.SetPoints([.. CreateCurves().SelectMany(curve => curve.GetSegments(_smoothingSections))]);
        else
            _lineRenderer.SetPoints(_points);
    }

    /// <summary>Creates a curve between each two neighbouring points. At least three points are needed.</summary>
    BezierCurve[] CreateCurves()
    {
        var curves = new BezierCurve[_points.Length - 1];
        for (var index = 0; index < curves.Length; index++)
        {
            var start = _points[index];
            var end = _points[index + 1];
            var previous = index == 0 ? start : _points[index - 1];

            // the curve leaves its start, and reaches its end, in the mean direction of the previous section and its own
            var toControlPoint = (GetDirection(previous, start) + GetDirection(start, end)) * _smoothingLength;
            curves[index] = new BezierCurve([start, start + toControlPoint, end - toControlPoint, end]);
        }

        SmoothFirstCorner(curves[0], curves[1]);
        return curves;
    }

    /// <summary>Lets the first curve end in the direction in which the second one begins. Without this, the line would have a corner there.</summary>
    void SmoothFirstCorner(BezierCurve first, BezierCurve second)
    {
        var toControlPoint =
            (GetDirection(second.StartPosition, second.EndPosition) + GetDirection(first.StartPosition, first.EndPosition)) * _smoothingLength;
        first.Points[2] = first.EndPosition - toControlPoint;
    }

    /// <summary>Returns the direction from one point to another as a vector of length 1, or zero if both are at the same place.</summary>
    static Vector3 GetDirection(Vector3 from, Vector3 to)
    {
        var vector = to - from;
        return vector.Length() < 0.00001f ? Vector3.Zero : Vector3.Normalize(vector);
    }
}
