namespace Vantor;

/// <summary>The geometry and the drawing for the search for top spaces.</summary>
public static class TopSpaceHelper
{
    const float lineWidth = 0.01f;

    /// <summary>Returns a flat box around the points, at their average height.</summary>
    public static Box3 GetRectangleBounds(IReadOnlyCollection<Vector3> points)
    {
        var height = points.Average(static point => point.Y);
        var box = points.Aggregate(Box3.Empty, static (box, point) => box.Include(point));
        return new(box.Min with { Y = height }, box.Max with { Y = height });
    }

    /// <summary>Returns the height of a triangle's highest point above a rectangle on the ground, or negative infinity if no part of it is there.</summary>
    public static float GetHeightWithin(Vector3 a, Vector3 b, Vector3 c, Vector2 min, Vector2 max)
    {
        List<Vector3> polygon = [a, b, c];
        polygon = Clip(polygon, point => point.X - min.X);
        polygon = Clip(polygon, point => max.X - point.X);
        polygon = Clip(polygon, point => point.Z - min.Y);
        polygon = Clip(polygon, point => max.Y - point.Z);
        return polygon.Count == 0 ? float.NegativeInfinity : polygon.Max(static point => point.Y);
    }

    /// <summary>Returns the part of a polygon in which the function's value is above 0.</summary>
    static List<Vector3> Clip(List<Vector3> polygon, Func<Vector3, float> inside)
    {
        var kept = new List<Vector3>();
        for (var index = 0; index < polygon.Count; index++)
        {
            var (one, next) = (polygon[index], polygon[(index + 1) % polygon.Count]);
            var (here, there) = (inside(one), inside(next));
            if (here > 0)
                kept.Add(one);
            if (here > 0 != there > 0)
                kept.Add(Vector3.Lerp(one, next, here / (here - there)));
        }
        return kept;
    }

    public static void DrawBox(SceneObject parent, Box3 box, Colour colour)
    {
        var (low, high) = (box.Min, box.Max);
        Vector3[] below = [low, new(high.X, low.Y, low.Z), new(high.X, low.Y, high.Z), new(low.X, low.Y, high.Z)];
        var above = Array.ConvertAll(below, corner => corner with { Y = high.Y });
        DrawPolygon(parent, below, colour);
        DrawPolygon(parent, above, colour);
        for (var corner = 0; corner < below.Length; corner++)
            DrawPolygon(parent, [below[corner], above[corner]], colour);
    }

    /// <summary>Draws lines from point to point and back to the first one. The points are in world coordinates.</summary>
    public static void DrawPolygon(SceneObject parent, IReadOnlyList<Vector3> points, Colour colour)
    {
        var line = new SceneObject("line", parent).Add<LineView>();
        line.Width = lineWidth;
        line.Colour = colour;
        line.SetPoints([.. points, points[0]]);
    }
}
