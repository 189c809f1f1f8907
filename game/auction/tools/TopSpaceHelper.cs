namespace Vantor;

/// <summary>Methods for calculating the free area on top of an item, and for drawing its outline.</summary>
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

    /// <summary>
    /// Returns the height of the highest point of a triangle within a rectangle on the ground, or negative infinity if no part of the triangle is above it.
    /// </summary>
    public static float GetTriangleHeightWithin(Vector3 a, Vector3 b, Vector3 c, Vector2 min, Vector2 max)
    {
        // cuts off the parts of the triangle that are beyond each side of the rectangle
        List<Vector3> polygon = [a, b, c];
        polygon = ClipPolygon(polygon, point => point.X - min.X);
        polygon = ClipPolygon(polygon, point => max.X - point.X);
        polygon = ClipPolygon(polygon, point => point.Z - min.Y);
        polygon = ClipPolygon(polygon, point => max.Y - point.Z);
        return polygon.Count == 0 ? float.NegativeInfinity : polygon.Max(static point => point.Y);
    }

    /// <summary>Cuts a polygon along a line, and returns the part in which signedDistance is above 0.</summary>
    static List<Vector3> ClipPolygon(List<Vector3> polygon, Func<Vector3, float> signedDistance)
    {
        var clipped = new List<Vector3>();
        for (var index = 0; index < polygon.Count; index++)
        {
            var current = polygon[index];
            var next = polygon[(index + 1) % polygon.Count];
            var currentDistance = signedDistance(current);
            var nextDistance = signedDistance(next);
            var isCurrentInside = currentDistance > 0;
            var isNextInside = nextDistance > 0;
            if (isCurrentInside)
                clipped.Add(current);

            // adds the point where the side between the two corners crosses the line
            if (isCurrentInside != isNextInside)
                clipped.Add(Vector3.Lerp(current, next, currentDistance / (currentDistance - nextDistance)));
        }

        return clipped;
    }

    /// <summary>Draws the edges of a box in world coordinates.</summary>
    public static void DrawBox(SceneObject parent, Box3 box, Colour colour)
    {
        var min = box.Min;
        var max = box.Max;
        Vector3[] lowerCorners = [min, new(max.X, min.Y, min.Z), new(max.X, min.Y, max.Z), new(min.X, min.Y, max.Z)];
        var upperCorners = Array.ConvertAll(lowerCorners, corner => corner with { Y = max.Y });

        DrawPolygon(parent, lowerCorners, colour);
        DrawPolygon(parent, upperCorners, colour);
        for (var corner = 0; corner < lowerCorners.Length; corner++)
            DrawPolygon(parent, [lowerCorners[corner], upperCorners[corner]], colour);
    }

    /// <summary>Draws lines from point to point and back to the first one. The points are in world coordinates.</summary>
    public static void DrawPolygon(SceneObject parent, IReadOnlyList<Vector3> points, Colour colour)
    {
        var line = new SceneObject("line", parent).Add<LineView>();
        line.LineWidthMetres = lineWidth;
        line.Colour = colour;
        line.SetPoints([.. points, points[0]]);
    }
}
