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
        var view = item.GetInBranch<ModelView>();
        var mesh = view?.Model.GetMesh(view.ModelStateName);
        if (view is null || mesh is null || mesh.Vertices.Length == 0)
        {
            Log.Error($"The item {item.Name} has no mesh");
            return null;
        }

        if (drawLines)
            DrawHandMadeSpace(item);

        var corners = Array.ConvertAll(mesh.Vertices, vertex => Vector3.Transform(vertex.Position, view.Object.LocalToWorld));
        var rectangles = FindCandidateRectangles(mesh.Indices, corners);
        MergeAdjacentRectangles(rectangles);
        var bestSpace = ChooseBestRectangle(rectangles, view.WorldBounds);
        if (drawLines)
            DrawResult(item, bestSpace, rectangles);
        if (bestSpace is not { } space)
            return null;

        var (min, max) = space;
        return [new(min.X, min.Y, max.Z), new(max.X, min.Y, max.Z), new(max.X, min.Y, min.Z), min];
    }

    /// <summary>Draws the area that a designer has marked in the item's model, if there is one.</summary>
    static void DrawHandMadeSpace(SceneObject item)
    {
        var space = item.Find(handMadeSpaceName);
        if (space is { IsActiveSelf: true } && space.Get<BoxCollider>() is { } box)
            TopSpaceHelper.DrawBox(item, box.WorldBounds, handMadeColour);
    }

    /// <summary>Draws a box one metre high on the free area. If there is none, draws the rectangles that were too small.</summary>
    static void DrawResult(SceneObject item, Box3? freeSpace, List<TopSpaceRectangle> rectangles)
    {
        if (freeSpace is { } space)
        {
            TopSpaceHelper.DrawBox(item, space with { Max = space.Max + Vector3.UnitY }, freeColour);
            return;
        }

        foreach (var rectangle in rectangles)
            TopSpaceHelper.DrawPolygon(item, rectangle.vertices, blockedColour);
    }

    /// <summary>Returns the horizontal rectangles of a mesh with nothing above them. Each consists of two triangles that share their longest side.</summary>
    static List<TopSpaceRectangle> FindCandidateRectangles(ushort[] indices, Vector3[] corners)
    {
        // the longest sides of the triangles so far, each with the corner that is opposite to it
        var oppositeCorners = new Dictionary<(int Start, int End), int>();
        var rectangles = new List<TopSpaceRectangle>();
        for (var index = 0; index < indices.Length; index += 3)
        {
            var first = indices[index];
            var second = indices[index + 1];
            var third = indices[index + 2];
            if (!IsFacedUp(corners[first], corners[second], corners[third]))
                continue;

            // the corner with the lower index comes first, so that both triangles of a rectangle have the same key
            var (sideStart, sideEnd, oppositeCorner) = FindLongestSide(first, second, third, corners);
            var side = (Start: Math.Min(sideStart, sideEnd), End: Math.Max(sideStart, sideEnd));
            var isFirstTriangle = !oppositeCorners.TryGetValue(side, out var firstTrianglesCorner);
            if (isFirstTriangle)
            {
                // the rectangle is only complete when the second triangle with this side is found
                oppositeCorners[side] = oppositeCorner;
                continue;
            }

            var rectangle = new TopSpaceRectangle([corners[side.Start], corners[oppositeCorner], corners[side.End], corners[firstTrianglesCorner]]);
            if (!HasAnythingAbove(rectangle.vertices, indices, corners))
                rectangles.Add(rectangle);
        }

        return rectangles;
    }

    /// <summary>Returns the two corners of a triangle's longest side, then the third corner. All are indices of the array with the positions.</summary>
    static (int SideStart, int SideEnd, int OppositeCorner) FindLongestSide(int a, int b, int c, Vector3[] corners)
    {
        var ab = Vector3.Distance(corners[a], corners[b]);
        var bc = Vector3.Distance(corners[b], corners[c]);
        var ca = Vector3.Distance(corners[c], corners[a]);
        if (ab >= bc && ab >= ca)
            return (a, b, c);

        return bc >= ca ? (b, c, a) : (c, a, b);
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
    static bool HasAnythingAbove(List<Vector3> rectangle, ushort[] indices, Vector3[] corners)
    {
        var x = rectangle.Select(static corner => corner.X).Order().ToArray();
        var z = rectangle.Select(static corner => corner.Z).Order().ToArray();
        var centre = new Vector2(x.Average(), z.Average());
        var halfTestedSize = testedFraction * new Vector2(GetSideLength(x), GetSideLength(z));
        var top = rectangle.Max(static corner => corner.Y) + TopSpaceRectangle.sameVertexDistance;

        for (var index = 0; index < indices.Length; index += 3)
        {
            var triangleHeight = TopSpaceHelper.GetTriangleHeightWithin(corners[indices[index]], corners[indices[index + 1]],
                corners[indices[index + 2]], centre - halfTestedSize, centre + halfTestedSize);
            if (triangleHeight > top)
                return true;
        }

        return false;
    }

    /// <summary>Returns the length of a rectangle along one axis, from the sorted coordinates of its four corners.</summary>
    static float GetSideLength(float[] coordinates)
    {
        // the two lower coordinates belong to one side and the two higher ones to the other, unless the rectangle is turned
        var innerDistance = coordinates[2] - coordinates[1];
        return innerDistance > 0 ? innerDistance : coordinates[3] - coordinates[0];
    }

    /// <summary>Merges rectangles that share a side, until there are none left.</summary>
    static void MergeAdjacentRectangles(List<TopSpaceRectangle> rectangles)
    {
        bool hasMerged;
        do
        {
            hasMerged = false;
            for (var first = 0; first < rectangles.Count; first++)
                for (var second = rectangles.Count - 1; second > first; second--)
                {
                    var isMerged = rectangles[first].MergeIfAdjacent(rectangles[second]);
                    if (!isMerged)
                        continue;

                    // the first rectangle now contains the second one
                    rectangles.RemoveAt(second);
                    hasMerged = true;
                }
        }
        while (hasMerged);
    }

    /// <summary>Returns the part with the largest area within the item's bounds. Returns null if all are too small.</summary>
    static Box3? ChooseBestRectangle(List<TopSpaceRectangle> rectangles, Box3 itemBounds)
    {
        Box3? bestPart = null;
        var bestArea = minArea;
        foreach (var rectangle in rectangles)
        {
            var bounds = TopSpaceHelper.GetRectangleBounds(rectangle.vertices);

            // cuts off what lies beside the item, but keeps the height of the rectangle
            var partWithinItem = new Box3(Vector3.Max(bounds.Min, itemBounds.Min with { Y = bounds.Min.Y }),
                Vector3.Min(bounds.Max, itemBounds.Max with { Y = bounds.Max.Y }));
            var isOutsideItem = partWithinItem.Size.X <= 0 || partWithinItem.Size.Z <= 0;
            if (isOutsideItem)
                continue;

            var area = partWithinItem.Size.X * partWithinItem.Size.Z;
            if (area > minArea && area >= bestArea)
            {
                bestPart = partWithinItem;
                bestArea = area;
            }
        }

        return bestPart;
    }
}
