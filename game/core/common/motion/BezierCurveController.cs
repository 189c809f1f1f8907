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
        curves[0] = CreateFirstCurve(_points[0], _points[1], next: _points[2]);
        for (var index = 1; index < curves.Length; index++)
            curves[index] = CreateFollowingCurve(previous: curves[index - 1], end: _points[index + 1]);
        return curves;
    }

    /// <summary>Creates a curve that starts in the direction of its own section. It ends in the mean direction of this section and the next.</summary>
    BezierCurve CreateFirstCurve(Vector3 start, Vector3 end, Vector3 next)
    {
        var ownDirection = GetDirection(start, end);
        var fromStart = ownDirection * _smoothingLength;
        var toEnd = (GetDirection(end, next) + ownDirection) * _smoothingLength;
        return new([start, start + fromStart, end - toEnd, end]);
    }

    /// <summary>Creates a curve that starts and ends in the mean direction of the previous section and its own.</summary>
    BezierCurve CreateFollowingCurve(BezierCurve previous, Vector3 end)
    {
        var start = previous.EndPosition;
        var meanDirection = GetDirection(previous.StartPosition, start) + GetDirection(start, end);
        var toControlPoint = meanDirection * _smoothingLength;
        return new([start, start + toControlPoint, end - toControlPoint, end]);
    }

    /// <summary>Returns the direction from one point to another as a vector of length 1, or zero if both are at the same place.</summary>
    static Vector3 GetDirection(Vector3 from, Vector3 to)
    {
        var vector = to - from;
        return vector.Length() < 0.00001f ? Vector3.Zero : Vector3.Normalize(vector);
    }
}
