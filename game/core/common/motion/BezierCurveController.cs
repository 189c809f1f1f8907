namespace Vantor;

/// <summary>Draws a smooth line through points.</summary>
public class BezierCurveController : Component
{
    public LineView _lineRenderer = null!;
    public float _smoothingLength = 2;
    public int _smoothingSections = 10;
    public Vector3[] _points = [];

    public LineView GetLineRenderer => _lineRenderer;

    public void SetPath(Vector3[] points, float SmoothingLength = 2, int SmoothingSections = 5)
    {
        _points = points;
        _smoothingLength = SmoothingLength;
        _smoothingSections = SmoothingSections;
        UpdateCurve();
    }

    public void UpdateCurve()
    {
        var curves = CreateCurves();
        // a line with only two points has nothing to smooth
        _lineRenderer.SetPoints(curves.Length < 2 ? _points : [.. curves.SelectMany(curve => curve.GetSegments(_smoothingSections))]);
    }

    BezierCurve[] CreateCurves()
    {
        var curves = new BezierCurve[Math.Max(0, _points.Length - 1)];
        for (var index = 0; index < curves.Length; index++)
        {
            var point = _points[index];
            var next = _points[index + 1];
            var before = index == 0 ? point : _points[index - 1];
            var tangent = (GetDirection(point - before) + GetDirection(next - point)) * _smoothingLength;
            curves[index] = new BezierCurve([point, point + tangent, next - tangent, next]);
        }

        if (curves.Length < 2)
            return curves;

        // without this, the line would have a corner where the first curve ends and the second one begins
        var endDirection = GetDirection(curves[1].EndPosition - curves[1].StartPosition) + GetDirection(curves[0].EndPosition - curves[0].StartPosition);
        curves[0].Points[2] = curves[0].Points[3] - endDirection * _smoothingLength;
        return curves;
    }

    static Vector3 GetDirection(Vector3 vector) => vector.Length() < 0.00001f ? Vector3.Zero : Vector3.Normalize(vector);
}
