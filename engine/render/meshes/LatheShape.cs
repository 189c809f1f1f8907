namespace Engine;

/// <summary>A shape made by rotating an outline (distance from the axis, height) about the y axis: cylinders, cones, bottles, balls.</summary>
readonly record struct LatheShape(Vector2[] Outline, int Sides, float Bevel, bool IsFaceted)
{
    const float SmoothCornerCosine = 0.72f;

    public void AddTo(MeshBuilder mesh)
    {
        var sides = Sides > 4 ? Math.Max(4, mesh.GetSideCount(Sides, Outline.Max(static point => point.X))) : Sides;
        var rings = FindRings(mesh.IsSimplified ? 0 : Bevel);
        if (mesh.IsSimplified)
            RemoveInvisibleRings(rings, mesh.ToleranceScaledToShape);
        var low = AddRing(mesh, rings[0], sides);
        for (var index = 1; index < rings.Count; index++)
        {
            var high = AddRing(mesh, rings[index], sides);
            if (rings[index].Point != rings[index - 1].Point)
                for (var side = 0; side < low.Length; side += 2)
                    mesh.AddQuad(low[side], high[side], high[side + 1], low[side + 1]);
            low = high;
        }
    }

    /// <summary>Adds a ring of corners, two for each side. If the surface is round, neighbouring sides share their corners.</summary>
    int[] AddRing(MeshBuilder mesh, Ring ring, int sides)
    {
        var corners = new int[sides * 2];
        for (var side = 0; side < sides; side++)
        {
            var from = GetSideAngle(side, sides);
            var to = GetSideAngle(side + 1, sides);
            corners[side * 2] = AddVertex(mesh, ring, from, IsFaceted ? (from + to) / 2 : from);
            if (IsFaceted)
                corners[side * 2 + 1] = AddVertex(mesh, ring, to, (from + to) / 2);
            else
                corners[(side * 2 + corners.Length - 1) % corners.Length] = corners[side * 2];
        }

        return corners;
    }

    // the ring is turned by half a side, so that a prism with four sides is aligned like a box
    static float GetSideAngle(int side, int sides) => (side + 0.5f) * MathF.Tau / sides;

    static int AddVertex(MeshBuilder mesh, Ring ring, float angle, float facing) => mesh.AddVertex(
        new Vector3(ring.Point.X * MathF.Sin(angle), ring.Point.Y, ring.Point.X * MathF.Cos(angle)),
        new Vector3(ring.Normal.X * MathF.Sin(facing), ring.Normal.Y, ring.Normal.X * MathF.Cos(facing)));

    List<Ring> FindRings(float bevel)
    {
        var rings = new List<Ring>(Outline.Length * 2);
        for (var index = 0; index < Outline.Length; index++)
        {
            var point = Outline[index];
            var before = index > 0 ? GetNormal(index - 1) : Vector2.Zero;
            var after = index + 1 < Outline.Length ? GetNormal(index) : before;
            if (index == 0)
                before = after;
            if (Vector2.Dot(before, after) > SmoothCornerCosine)
            {
                rings.Add(new Ring(point, Vector2.Normalize(before + after)));
                continue;
            }

            rings.Add(new Ring(MoveToward(point, Outline[index - 1], bevel), before));
            rings.Add(new Ring(MoveToward(point, Outline[index + 1], bevel), after));
        }

        return rings;
    }

    /// <summary>Removes rings that make no visible difference from far away, but never two in a row.</summary>
    static void RemoveInvisibleRings(List<Ring> rings, float tolerance)
    {
        for (var index = 1; index + 1 < rings.Count; index++)
        {
            var before = rings[index - 1].Point;
            var at = rings[index].Point;
            var after = rings[index + 1].Point;
            if (at != before && at != after && DistanceToLine(at, before, after) < tolerance)
                rings.RemoveAt(index);
        }
    }

    static float DistanceToLine(Vector2 point, Vector2 from, Vector2 to)
    {
        var line = to - from;
        return line == Vector2.Zero ? Vector2.Distance(point, from) : MathF.Abs(line.X * (point.Y - from.Y) - line.Y * (point.X - from.X)) / line.Length();
    }

    Vector2 GetNormal(int segment)
    {
        var direction = Outline[segment + 1] - Outline[segment];
        return direction == Vector2.Zero ? Vector2.UnitX : Vector2.Normalize(new Vector2(direction.Y, -direction.X));
    }

    static Vector2 MoveToward(Vector2 from, Vector2 to, float distance)
    {
        var direction = to - from;
        var length = direction.Length();
        return length == 0 ? from : from + direction / length * MathF.Min(distance, length * 0.45f);
    }

    /// <summary>Returns the outline of a ball, or of its upper half for a dome.</summary>
    public static Vector2[] CreateEllipsoidOrDomeOutline(float radius, float height, int segmentCount, bool isDome = false)
    {
        var outline = new Vector2[segmentCount + 1 + (isDome ? 1 : 0)];
        for (var step = 0; step <= segmentCount; step++)
        {
            var angle = isDome ? MathF.PI / 2 * step / segmentCount : MathF.PI * step / segmentCount - MathF.PI / 2;
            var point = new Vector2(MathF.Cos(angle) * radius, (MathF.Sin(angle) + (isDome ? 0 : 1)) * height / (isDome ? 1 : 2));
            outline[step + (isDome ? 1 : 0)] = step == segmentCount || !isDome && step == 0 ? point with { X = 0 } : point;
        }

        return outline;
    }

    readonly record struct Ring(Vector2 Point, Vector2 Normal);
}
