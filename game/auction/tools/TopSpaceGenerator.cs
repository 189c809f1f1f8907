namespace Vantor;

/// <summary>
/// A tool for people who design items. For each item, finds and draws the largest free and level area on its top, where another item could stand.
/// </summary>
public class TopSpaceGenerator : Component
{
    const float minArea = 0.05f, minUpwardNormal = 0.99f, testedFraction = 0.45f;
    const string handMadeSpaceName = "TopSpace";

    static readonly Colour freeColour = new(0, 255, 0), blockedColour = new(255, 0, 0), handMadeColour = new(0, 0, 255);

    protected override void OnCreated() => CalculateTopSpacesInPlayMode();

    /// <summary>
    /// Finds the free area on top of each item among this object's children. Returns the number of items, and how many of them have such an area.
    /// </summary>
    public (int Items, int WithTopSpaces) CalculateTopSpacesInPlayMode()
    {
        var items = Object.Children.Where(static item => item.IsActiveSelf).ToArray();
        var found = items.Count(item => CalculateTopSpaceForItem(item, drawLines: true) is not null);
        Log.Info($"Total Items: {items.Length}, Total Items with Top Spaces: {found}");
        return (items.Length, found);
    }

    /// <summary>Returns the corners of the free area on top of the item in world coordinates, or null if there is none.</summary>
    public static Vector3[]? CalculateTopSpaceForItem(SceneObject item, bool drawLines)
    {
        if (item.GetInBranch<ModelView>() is not { } view || view.Model.GetMesh(view.ModelStateName) is not { Vertices.Length: > 0 } mesh)
        {
            Log.Error($"The item {item.Name} has no mesh");
            return null;
        }

        if (drawLines && item.Find(handMadeSpaceName) is { IsActiveSelf: true } space && space.Get<BoxCollider>() is { } box)
            TopSpaceHelper.DrawBox(item, box.WorldBounds, handMadeColour);

        var corners = Array.ConvertAll(mesh.Vertices, vertex => Vector3.Transform(vertex.Position, view.Object.LocalToWorld));
        var rectangles = FindCandidateRectangles(mesh.Indices, corners);
        MergeAdjacentRectangles(rectangles);
        var best = ChooseBestRectangle(rectangles, view.WorldBounds);
        if (drawLines && best is { } bestBox)
            TopSpaceHelper.DrawBox(item, bestBox with { Max = bestBox.Max + Vector3.UnitY }, freeColour);
        else if (drawLines)
            foreach (var rectangle in rectangles)
                TopSpaceHelper.DrawPolygon(item, rectangle.vertices, blockedColour);
        return best is { } result
            ? [new(result.Min.X, result.Min.Y, result.Max.Z), new(result.Max.X, result.Min.Y, result.Max.Z),
                new(result.Max.X, result.Min.Y, result.Min.Z), result.Min]
            : null;
    }

    /// <summary>Returns the horizontal rectangles of a mesh with nothing above them. Each consists of two triangles that share their longest side.</summary>
    static List<TopSpaceRectangle> FindCandidateRectangles(ushort[] indices, Vector3[] corners)
    {
        var triangleLargestSizes = new Dictionary<(int, int), int>();
        var rectangles = new List<TopSpaceRectangle>();
        for (var index = 0; index < indices.Length; index += 3)
        {
            var first = indices[index];
            var second = indices[index + 1];
            var third = indices[index + 2];
            if (!IsFacedUp(corners[first], corners[second], corners[third]))
                continue;
            var (from, to, opposite) = FindLongestSide(first, second, third);
            var key = (Math.Min(from, to), Math.Max(from, to));
            if (!triangleLargestSizes.TryGetValue(key, out var other))
                triangleLargestSizes[key] = opposite;
            else if (new TopSpaceRectangle([corners[key.Item1], corners[opposite], corners[key.Item2], corners[other]]) is var quad
                && !HasAnythingAbove(quad.vertices, indices, corners))
                rectangles.Add(quad);
        }

        return rectangles;

        (int, int, int) FindLongestSide(int a, int b, int c)
        {
            var ab = Vector3.Distance(corners[a], corners[b]);
            var bc = Vector3.Distance(corners[b], corners[c]);
            var ca = Vector3.Distance(corners[c], corners[a]);
            return ab >= bc && ab >= ca ? (a, b, c) : bc >= ca ? (b, c, a) : (c, a, b);
        }
    }

    static bool IsFacedUp(Vector3 a, Vector3 b, Vector3 c)
    {
        var normal = Vector3.Cross(b - a, c - a);
        var length = normal.Length();
        return length > 1e-5f && normal.Y / length >= minUpwardNormal;
    }

    /// <summary>
    /// Checks whether any triangle of a 3D model covers the middle of a rectangle from above. The indices say which three corners form a triangle.
    /// </summary>
    static bool HasAnythingAbove(List<Vector3> quad, ushort[] indices, Vector3[] corners)
    {
        var x = quad.Select(static corner => corner.X).Order().ToArray();
        var z = quad.Select(static corner => corner.Z).Order().ToArray();
        var centre = new Vector2(x.Average(), z.Average());
        var halfSize = testedFraction * new Vector2(x[2] - x[1] > 0 ? x[2] - x[1] : x[3] - x[0], z[2] - z[1] > 0 ? z[2] - z[1] : z[3] - z[0]);
        var top = quad.Max(static corner => corner.Y) + TopSpaceRectangle.sameVertexDistance;
        for (var index = 0; index < indices.Length; index += 3)
            if (TopSpaceHelper.GetTriangleHeightWithin(corners[indices[index]], corners[indices[index + 1]],
                corners[indices[index + 2]], centre - halfSize, centre + halfSize) > top)
                return true;
        return false;
    }

    static void MergeAdjacentRectangles(List<TopSpaceRectangle> rectangles)
    {
        for (var hasMerged = true; hasMerged;)
        {
            hasMerged = false;
            for (var first = 0; first < rectangles.Count; first++)
                for (var second = rectangles.Count - 1; second > first; second--)
                    if (rectangles[first].MergeIfAdjacent(rectangles[second]))
                    {
                        rectangles.RemoveAt(second);
                        hasMerged = true;
                    }
        }
    }

    static Box3? ChooseBestRectangle(List<TopSpaceRectangle> rectangles, Box3 itemBounds)
    {
        var best = default(Box3?);
        var bestArea = minArea;
        foreach (var rectangle in rectangles)
        {
            var whole = TopSpaceHelper.GetRectangleBounds(rectangle.vertices);
            var clipped = new Box3(Vector3.Max(whole.Min, itemBounds.Min with { Y = whole.Min.Y }),
                Vector3.Min(whole.Max, itemBounds.Max with { Y = whole.Max.Y }));
            var area = clipped.Size.X > 0 && clipped.Size.Z > 0 ? clipped.Size.X * clipped.Size.Z : 0;
            if (area > minArea && area >= bestArea)
            {
                best = clipped;
                bestArea = area;
            }
        }

        return best;
    }
}
