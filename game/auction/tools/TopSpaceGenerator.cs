namespace Vantor;

/// <summary>
/// A tool for people who design items. For each item, finds and draws the largest free and level area on its top, where another item could stand.
/// </summary>
public class TopSpaceGenerator : Component
{
    const float minArea = 0.05f, minUpwardNormal = 0.99f;

    /// <summary>
    /// The distance from the centre of a rectangle to the edge of the tested area, as a fraction of the rectangle's length. 0.5 would test the whole rectangle.
    /// </summary>
    const float testedFraction = 0.45f;
    const string handMadeSpaceName = "TopSpace";

    static readonly Colour freeColour = new(0, 255, 0), tooSmallColour = new(255, 0, 0), handMadeColour = new(0, 0, 255);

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

        var corners = Array.ConvertAll(mesh.Vertices, vertex => Vector3.Transform(vertex.Position, view.Object.LocalToWorld));
        var rectangles = FindCandidateRectangles(mesh.Indices, corners);
        MergeAdjacentRectangles(rectangles);
        var bestSpace = ChooseBestRectangle(rectangles, view.WorldBounds);
        if (drawLines)
        {
            DrawSpaceMarkedByDesigner(item);
            DrawResult(item, bestSpace, rectangles);
        }

        return bestSpace is { } space ? GetCorners(space) : null;
    }

    /// <summary>Returns the corners of a level area, one after another around it.</summary>
    static Vector3[] GetCorners(Box3 area)
    {
        var (min, max) = area;
        return [new(min.X, min.Y, max.Z), new(max.X, min.Y, max.Z), new(max.X, min.Y, min.Z), min];
    }

    /// <summary>Draws the area that a designer has marked in the item's model, if there is one.</summary>
    static void DrawSpaceMarkedByDesigner(SceneObject item)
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
            TopSpaceHelper.DrawPolygon(item, rectangle.vertices, tooSmallColour);
    }

    /// <summary>Returns the horizontal rectangles of a mesh with nothing above them. Each consists of two triangles, which share its diagonal.</summary>
    static List<TopSpaceRectangle> FindCandidateRectangles(ushort[] indices, Vector3[] corners)
    {
        // the first half of each rectangle: a triangle that consists of the diagonal and a corner beside it
        var firstHalves = new Dictionary<(int Start, int End), int>();
        var rectangles = new List<TopSpaceRectangle>();
        for (var index = 0; index < indices.Length; index += 3)
        {
            var (first, second, third) = (indices[index], indices[index + 1], indices[index + 2]);
            if (!IsFacedUp(corners[first], corners[second], corners[third]))
                continue;

            var (diagonal, corner) = FindLongestSide(first, second, third, corners);
            var isSecondHalf = firstHalves.TryGetValue(diagonal, out var cornerOfFirstHalf);
            if (!isSecondHalf)
            {
                firstHalves[diagonal] = corner;
                continue;
            }

            // both halves together are a rectangle
            var (start, end) = diagonal;
            var rectangle = new TopSpaceRectangle([corners[start], corners[corner], corners[end], corners[cornerOfFirstHalf]]);
            if (!HasAnythingAbove(rectangle.vertices, indices, corners))
                rectangles.Add(rectangle);
        }

        return rectangles;
    }

    /// <summary>
    /// Returns a triangle's longest side, and the corner opposite to it. All corners are indices of the array with the positions. The side begins with the
    /// lower index, so that it is the same for both triangles of a rectangle.
    /// </summary>
    static ((int Start, int End) LongestSide, int OppositeCorner) FindLongestSide(int a, int b, int c, Vector3[] corners)
    {
        var ab = Vector3.Distance(corners[a], corners[b]);
        var bc = Vector3.Distance(corners[b], corners[c]);
        var ca = Vector3.Distance(corners[c], corners[a]);
        if (ab >= bc && ab >= ca)
            return (CreateSide(a, b), c);

        return bc >= ca ? (CreateSide(b, c), a) : (CreateSide(c, a), b);

        static (int Start, int End) CreateSide(int first, int second) => (Math.Min(first, second), Math.Max(first, second));
    }

    static bool IsFacedUp(Vector3 a, Vector3 b, Vector3 c)
    {
        var normal = Vector3.Cross(b - a, c - a);
        var length = normal.Length();
        return length > 1e-5f && normal.Y / length >= minUpwardNormal;
    }

    /// <summary>Checks whether any triangle of a 3D model covers the middle of a rectangle from above. The indices say which corners form a triangle.</summary>
    static bool HasAnythingAbove(List<Vector3> rectangle, ushort[] indices, Vector3[] corners)
    {
        var (min, max) = GetTestedArea(rectangle);

        // ignores tiny differences in height
        var rectangleHeight = rectangle.Max(static corner => corner.Y) + TopSpaceRectangle.sameVertexDistance;
        for (var index = 0; index < indices.Length; index += 3)
        {
            var (a, b, c) = (corners[indices[index]], corners[indices[index + 1]], corners[indices[index + 2]]);
            var triangleHeight = TopSpaceHelper.GetTriangleHeightWithin(a, b, c, min, max);
            if (triangleHeight > rectangleHeight)
                return true;
        }

        return false;
    }

    /// <summary>Returns the middle part of a rectangle, seen from above.</summary>
    static (Vector2 Min, Vector2 Max) GetTestedArea(List<Vector3> rectangle)
    {
        var sortedX = rectangle.Select(static corner => corner.X).Order().ToArray();
        var sortedZ = rectangle.Select(static corner => corner.Z).Order().ToArray();
        var centre = new Vector2(sortedX.Average(), sortedZ.Average());
        var distanceToEdge = testedFraction * new Vector2(GetSideLength(sortedX), GetSideLength(sortedZ));
        return (centre - distanceToEdge, centre + distanceToEdge);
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
        var bestArea = 0f;
        foreach (var rectangle in rectangles)
        {
            var part = CutOffOverhang(TopSpaceHelper.GetRectangleBounds(rectangle.vertices), itemBounds);
            var isOutsideItem = part.Size.X <= 0 || part.Size.Z <= 0;
            if (isOutsideItem)
                continue;

            var area = part.Size.X * part.Size.Z;
            var isLargeEnough = area > minArea;
            if (isLargeEnough && area >= bestArea)
            {
                bestPart = part;
                bestArea = area;
            }
        }

        return bestPart;
    }

    /// <summary>Cuts off the part of a level area that lies beside the item. The height of the area stays the same.</summary>
    static Box3 CutOffOverhang(Box3 area, Box3 itemBounds)
    {
        var min = Vector3.Max(area.Min, itemBounds.Min with { Y = area.Min.Y });
        var max = Vector3.Min(area.Max, itemBounds.Max with { Y = area.Max.Y });
        return new(min, max);
    }
}
