namespace Engine;

/// <summary>A round bar along a path. A closed path makes a ring.</summary>
readonly record struct TubeShape(Vector3[] Path, float Radius, int Sides, bool IsClosed)
{
    /// <summary>Adds the bar to a mesh: a ring of vertices around each point of the path, and the surface between the rings.</summary>
    public void AddTo(MeshBuilder mesh)
    {
        var sideCount = Math.Max(3, mesh.GetSideCount(Sides, Radius));
        var rings = AddRings(mesh, sideCount);
        for (var index = 1; index < rings.Length; index++)
            Connect(mesh, rings[index - 1], rings[index]);

        if (IsClosed)
        {
            // the two rings can be turned against each other, so their first vertices don't always belong together
            var matchingVertex = FindNearestVertex(mesh, rings[0], target: mesh[rings[^1][0]]);
            Connect(mesh, rings[^1], rings[0], matchingVertex);
            return;
        }

        AddCap(mesh, rings[0], -GetDirection(0));
        AddCap(mesh, rings[^1], GetDirection(Path.Length - 1));
    }

    /// <summary>Adds a ring of vertices around each point of the path.</summary>
    int[][] AddRings(MeshBuilder mesh, int sideCount)
    {
        var rings = new int[Path.Length][];
        var sideDirection = Vector3.Zero;
        for (var index = 0; index < rings.Length; index++)
        {
            var direction = GetDirection(index);
            sideDirection = GetSideDirection(direction, sideDirection);
            rings[index] = AddRing(mesh, Path[index], direction, sideDirection, sideCount);
        }

        return rings;
    }

    /// <summary>Adds the vertices around a point of the path, and returns their indices.</summary>
    /// <param name="direction">The direction of the path at the centre.</param>
    /// <param name="firstSideDirection">The direction from the centre to the first vertex.</param>
    int[] AddRing(MeshBuilder mesh, Vector3 centre, Vector3 direction, Vector3 firstSideDirection, int sideCount)
    {
        var ring = new int[sideCount];
        var quarterTurnDirection = Vector3.Cross(direction, firstSideDirection);
        for (var side = 0; side < sideCount; side++)
        {
            var angle = MathF.Tau * side / sideCount;
            var normal = firstSideDirection * MathF.Cos(angle) + quarterTurnDirection * MathF.Sin(angle);
            ring[side] = mesh.AddVertex(centre + normal * Radius, normal);
        }

        return ring;
    }

    /// <summary>Adds the surface between two rings.</summary>
    /// <param name="secondRingStart">The vertex of the second ring, counted from 0, that is connected to the first vertex of the first ring.</param>
    static void Connect(MeshBuilder mesh, int[] firstRing, int[] secondRing, int secondRingStart = 0)
    {
        var sideCount = firstRing.Length;
        for (var side = 0; side < sideCount; side++)
        {
            var nextSide = (side + 1) % sideCount;
            mesh.AddQuad(firstRing[side], firstRing[nextSide],
                secondRing[(secondRingStart + nextSide) % sideCount], secondRing[(secondRingStart + side) % sideCount]);
        }
    }

    /// <summary>Returns which vertex of a ring, counted from 0, is nearest to a point of the mesh.</summary>
    static int FindNearestVertex(MeshBuilder mesh, int[] ring, Vector3 target)
    {
        var nearest = 0;
        for (var index = 1; index < ring.Length; index++)
            if (Vector3.DistanceSquared(mesh[ring[index]], target) < Vector3.DistanceSquared(mesh[ring[nearest]], target))
                nearest = index;
        return nearest;
    }

    /// <summary>Closes an end of the bar with a flat surface.</summary>
    static void AddCap(MeshBuilder mesh, int[] ring, Vector3 normal)
    {
        var firstVertex = mesh.AddVertexCopy(ring[0], normal);
        var previousVertex = mesh.AddVertexCopy(ring[1], normal);
        for (var side = 2; side < ring.Length; side++)
        {
            var vertex = mesh.AddVertexCopy(ring[side], normal);
            mesh.AddTriangle(firstVertex, previousVertex, vertex);
            previousVertex = vertex;
        }
    }

    /// <summary>Returns the direction of the path at one of its points.</summary>
    Vector3 GetDirection(int index)
    {
        var previousPoint = PathSmoother.GetPoint(Path, index - 1, IsClosed);
        var nextPoint = PathSmoother.GetPoint(Path, index + 1, IsClosed);
        var direction = nextPoint - previousPoint;
        return direction == Vector3.Zero ? Vector3.UnitY : Vector3.Normalize(direction);
    }

    /// <summary>Returns a direction at right angles to the path. It is as close as possible to the previous one, so that the bar isn't twisted.</summary>
    /// <param name="previousSideDirection">The result for the previous point of the path; zero for the first point.</param>
    static Vector3 GetSideDirection(Vector3 direction, Vector3 previousSideDirection)
    {
        if (previousSideDirection != Vector3.Zero)
        {
            var sideDirection = RemoveComponent(previousSideDirection, direction);
            var isParallelToPath = sideDirection.LengthSquared() < 1e-6f;
            if (!isParallelToPath)
                return Vector3.Normalize(sideDirection);
        }

        // starts with any direction that isn't parallel to the path
        var startDirection = MathF.Abs(direction.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX;
        return Vector3.Normalize(RemoveComponent(startDirection, direction));
    }

    /// <summary>Returns the part of a vector that is at right angles to a direction.</summary>
    static Vector3 RemoveComponent(Vector3 vector, Vector3 direction) => vector - direction * Vector3.Dot(direction, vector);

    /// <summary>Returns a circle on the ground, or an arc of it, which begins at x and turns towards the back.</summary>
    public static Vector3[] CreateCirclePath(float radius, float degrees, int segmentCount)
    {
        // a whole circle ends at its first point, which isn't repeated
        var isWholeCircle = degrees >= 360;
        var points = new Vector3[isWholeCircle ? segmentCount : segmentCount + 1];
        for (var index = 0; index < points.Length; index++)
        {
            var angle = MathF.PI / 180 * degrees * index / segmentCount;
            points[index] = new Vector3(MathF.Cos(angle), 0, -MathF.Sin(angle)) * radius;
        }

        return points;
    }
}
