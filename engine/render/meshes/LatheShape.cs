namespace Engine;

/// <summary>A shape made by rotating an outline about the y axis: cylinders, cones, bottles, balls.</summary>
/// <param name="Outline">The points of the outline from below upwards. X is the distance from the axis, Y the height.</param>
/// <param name="IsFaceted">True for flat sides with visible edges between them, false for a round surface.</param>
readonly record struct LatheShape(Vector2[] Outline, int Sides, float Bevel, bool IsFaceted)
{
    // a bend of the outline looks soft if the cosine of its angle is larger
    const float SoftBendCosine = 0.72f;

    /// <summary>Adds the shape to a mesh: a ring of corners for each point of the outline, and the surface between the rings.</summary>
    public void AddTo(MeshBuilder mesh)
    {
        var sideCount = GetSideCount(mesh);
        var rings = mesh.IsSimplified ? CreateSimplifiedRings(mesh.ToleranceScaledToShape) : CreateRings(Bevel);
        var lowerCorners = AddRing(mesh, rings[0], sideCount);
        for (var index = 1; index < rings.Count; index++)
        {
            var upperCorners = AddRing(mesh, rings[index], sideCount);

            // two rings at the same place make a sharp edge, without a surface between them
            if (rings[index].Point != rings[index - 1].Point)
                Connect(mesh, lowerCorners, upperCorners);
            lowerCorners = upperCorners;
        }
    }

    int GetSideCount(MeshBuilder mesh)
    {
        if (Sides <= 4)
            return Sides;

        var largestRadius = Outline.Max(static point => point.X);
        return Math.Max(4, mesh.GetSideCount(Sides, largestRadius));
    }

    /// <summary>Adds the corners of a ring. Returns two for each side: its start and its end. On a round surface, neighbouring sides share their
    /// corners.</summary>
    int[] AddRing(MeshBuilder mesh, Ring ring, int sideCount)
    {
        var corners = new int[sideCount * 2];
        for (var side = 0; side < sideCount; side++)
        {
            var startAngle = GetStartAngle(side, sideCount);
            if (IsFaceted)
            {
                var endAngle = GetStartAngle(side + 1, sideCount);
                var middleAngle = (startAngle + endAngle) / 2;
                corners[side * 2] = AddVertex(mesh, ring, startAngle, normalAngle: middleAngle);
                corners[side * 2 + 1] = AddVertex(mesh, ring, endAngle, normalAngle: middleAngle);
            }
            else
            {
                var sharedCorner = AddVertex(mesh, ring, startAngle, normalAngle: startAngle);
                var previousSide = side > 0 ? side - 1 : sideCount - 1;
                corners[previousSide * 2 + 1] = sharedCorner;
                corners[side * 2] = sharedCorner;
            }
        }

        return corners;
    }

    /// <summary>Adds the surface between two rings.</summary>
    static void Connect(MeshBuilder mesh, int[] lowerCorners, int[] upperCorners)
    {
        for (var start = 0; start < lowerCorners.Length; start += 2)
        {
            var end = start + 1;
            mesh.AddQuad(lowerCorners[start], upperCorners[start], upperCorners[end], lowerCorners[end]);
        }
    }

    // the ring is turned by half a side, so that a prism with four sides is aligned like a box
    static float GetStartAngle(int side, int sideCount) => (side + 0.5f) * MathF.Tau / sideCount;

    /// <summary>Adds a corner of a ring.</summary>
    /// <param name="angle">The angle about the y axis, in radians; 0 is the front.</param>
    /// <param name="normalAngle">The angle to which the surface faces at this corner.</param>
    static int AddVertex(MeshBuilder mesh, Ring ring, float angle, float normalAngle)
    {
        var position = new Vector3(ring.Point.X * MathF.Sin(angle), ring.Point.Y, ring.Point.X * MathF.Cos(angle));
        var normal = new Vector3(ring.Normal.X * MathF.Sin(normalAngle), ring.Normal.Y, ring.Normal.X * MathF.Cos(normalAngle));
        return mesh.AddVertex(position, normal);
    }

    /// <summary>Returns a ring for each point of the outline, or two where the outline has a sharp bend.</summary>
    /// <param name="bevel">The distance of these two rings from the bend. The strip between them rounds the edge.</param>
    List<Ring> CreateRings(float bevel)
    {
        var rings = new List<Ring>(Outline.Length * 2);
        var lastSegment = Outline.Length - 2;
        for (var index = 0; index < Outline.Length; index++)
        {
            var point = Outline[index];

            // the first and the last point touch only one segment, so they never count as a sharp bend
            var normalBefore = GetSegmentNormal(Math.Max(index - 1, 0));
            var normalAfter = GetSegmentNormal(Math.Min(index, lastSegment));
            var isSoftBend = Vector2.Dot(normalBefore, normalAfter) > SoftBendCosine;
            if (isSoftBend)
            {
                rings.Add(new Ring(point, Vector2.Normalize(normalBefore + normalAfter)));
                continue;
            }

            rings.Add(new Ring(MoveTowards(point, Outline[index - 1], bevel), normalBefore));
            rings.Add(new Ring(MoveTowards(point, Outline[index + 1], bevel), normalAfter));
        }

        return rings;
    }

    List<Ring> CreateSimplifiedRings(float tolerance)
    {
        var rings = CreateRings(bevel: 0);
        RemoveInvisibleRings(rings, tolerance);
        return rings;
    }

    /// <summary>Removes rings that make no visible difference from far away, but never two in a row.</summary>
    static void RemoveInvisibleRings(List<Ring> rings, float tolerance)
    {
        for (var index = 1; index + 1 < rings.Count; index++)
        {
            var before = rings[index - 1].Point;
            var point = rings[index].Point;
            var after = rings[index + 1].Point;

            // two rings at the same place make a sharp edge, which stays
            var isSharpEdge = point == before || point == after;
            if (!isSharpEdge && GetDistanceToLine(point, before, after) < tolerance)
                rings.RemoveAt(index);
        }
    }

    /// <summary>Returns the distance of a point from the straight line through two others.</summary>
    static float GetDistanceToLine(Vector2 point, Vector2 lineStart, Vector2 lineEnd)
    {
        var line = lineEnd - lineStart;
        if (line == Vector2.Zero)
            return Vector2.Distance(point, lineStart);
        return MathF.Abs(line.X * (point.Y - lineStart.Y) - line.Y * (point.X - lineStart.X)) / line.Length();
    }

    /// <summary>Returns the outward direction of a segment of the outline, which begins at the point with the same index.</summary>
    Vector2 GetSegmentNormal(int segment)
    {
        var direction = Outline[segment + 1] - Outline[segment];
        return direction == Vector2.Zero ? Vector2.UnitX : Vector2.Normalize(new Vector2(direction.Y, -direction.X));
    }

    /// <summary>Moves a point towards another one by a distance, but not as far as the middle between them.</summary>
    static Vector2 MoveTowards(Vector2 point, Vector2 target, float distance)
    {
        var way = target - point;
        var length = way.Length();
        return length == 0 ? point : point + way / length * MathF.Min(distance, length * 0.45f);
    }

    /// <summary>Returns the outline of a ball that stands on its origin.</summary>
    public static Vector2[] CreateBallOutline(float radius, float height, int segmentCount)
    {
        var outline = new Vector2[segmentCount + 1];
        for (var index = 0; index <= segmentCount; index++)
        {
            // from -90° at the bottom to 90° at the top
            var angle = MathF.PI * index / segmentCount - MathF.PI / 2;
            outline[index] = new Vector2(MathF.Cos(angle) * radius, (MathF.Sin(angle) + 1) * height / 2);
        }

        // the ends lie exactly on the axis, which the calculation only approximates
        outline[0].X = 0;
        outline[^1].X = 0;
        return outline;
    }

    /// <summary>Returns the outline of the upper half of a ball, with a flat underside.</summary>
    public static Vector2[] CreateDomeOutline(float radius, float height, int segmentCount)
    {
        // the first point is the centre of the underside
        var outline = new Vector2[segmentCount + 2];
        for (var index = 0; index <= segmentCount; index++)
        {
            // from 0° at the edge to 90° at the top
            var angle = MathF.PI / 2 * index / segmentCount;
            outline[index + 1] = new Vector2(MathF.Cos(angle) * radius, MathF.Sin(angle) * height);
        }

        // the top lies exactly on the axis, which the calculation only approximates
        outline[^1].X = 0;
        return outline;
    }

    /// <summary>A circle of corners.</summary>
    /// <param name="Point">The radius and the height of the circle.</param>
    /// <param name="Normal">The direction of the surface there: away from the axis, and up.</param>
    readonly record struct Ring(Vector2 Point, Vector2 Normal);
}
