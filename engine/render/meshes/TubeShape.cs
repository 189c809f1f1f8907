namespace Engine;

/// <summary>A round bar along a path. A closed path makes a ring.</summary>
readonly record struct TubeShape(Vector3[] Path, float Radius, int Sides, bool IsClosed)
{
    public void AddTo(MeshBuilder mesh)
    {
        var sides = Math.Max(3, mesh.GetSideCount(Sides, Radius));
        var count = Path.Length;
        var rings = new int[count * sides];
        var across = Vector3.Zero;
        for (var index = 0; index < count; index++)
        {
            var along = GetDirection(index);
            across = GetSideDirection(along, across);
            var over = Vector3.Cross(along, across);
            for (var side = 0; side < sides; side++)
            {
                var angle = MathF.Tau * side / sides;
                var normal = across * MathF.Cos(angle) + over * MathF.Sin(angle);
                rings[index * sides + side] = mesh.AddVertex(Path[index] + normal * Radius, normal);
            }
        }

        for (var index = 0; index < (IsClosed ? count : count - 1); index++)
        {
            var next = (index + 1) % count;
            var shift = next == 0 ? FindClosingShift(rings, mesh, sides) : 0;
            for (var side = 0; side < sides; side++)
            {
                var other = (side + 1) % sides;
                mesh.AddQuad(rings[index * sides + side], rings[index * sides + other],
                    rings[next * sides + (other + shift) % sides], rings[next * sides + (side + shift) % sides]);
            }
        }

        if (IsClosed)
            return;

        AddCap(mesh, rings.AsSpan(0, sides), -GetDirection(0));
        AddCap(mesh, rings.AsSpan((count - 1) * sides), GetDirection(count - 1));
    }

    static int FindClosingShift(int[] rings, MeshBuilder mesh, int sides)
    {
        var last = mesh[rings[^sides]];
        var best = 0;
        for (var side = 1; side < sides; side++)
            if (Vector3.DistanceSquared(mesh[rings[side]], last) < Vector3.DistanceSquared(mesh[rings[best]], last))
                best = side;
        return best;
    }

    static void AddCap(MeshBuilder mesh, ReadOnlySpan<int> ring, Vector3 facing)
    {
        var first = mesh.AddVertexCopy(ring[0], facing);
        for (var (side, last) = (2, mesh.AddVertexCopy(ring[1], facing)); side < ring.Length; side++)
        {
            var next = mesh.AddVertexCopy(ring[side], facing);
            mesh.AddTriangle(first, last, next);
            last = next;
        }
    }

    Vector3 GetDirection(int index)
    {
        var count = Path.Length;
        var before = IsClosed ? Path[(index + count - 1) % count] : Path[Math.Max(0, index - 1)];
        var after = IsClosed ? Path[(index + 1) % count] : Path[Math.Min(count - 1, index + 1)];
        return after == before ? Vector3.UnitY : Vector3.Normalize(after - before);
    }

    static Vector3 GetSideDirection(Vector3 along, Vector3 previous)
    {
        if (previous == Vector3.Zero)
            previous = MathF.Abs(along.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX;
        var flat = previous - along * Vector3.Dot(along, previous);
        return flat.LengthSquared() < 1e-6f ? GetSideDirection(along, Vector3.Zero) : Vector3.Normalize(flat);
    }

    public static Vector3[] CreateCirclePath(float radius, float degrees, int segmentCount)
    {
        var isWhole = degrees >= 360;
        var points = new Vector3[isWhole ? segmentCount : segmentCount + 1];
        for (var index = 0; index < points.Length; index++)
        {
            var angle = MathF.PI / 180 * degrees * index / segmentCount;
            points[index] = new Vector3(MathF.Cos(angle), 0, -MathF.Sin(angle)) * radius;
        }

        return points;
    }

    public static Vector3[] SmoothPath(Vector3[] points, int pointsPerSegment, bool isClosed)
    {
        var result = new List<Vector3>();
        var count = points.Length;

        Vector3 At(int index) => points[isClosed ? (index + count) % count : Math.Clamp(index, 0, count - 1)];

        for (var index = 0; index < (isClosed ? count : count - 1); index++)
            for (var step = 0; step < pointsPerSegment; step++)
            {
                var a = At(index - 1);
                var b = At(index);
                var c = At(index + 1);
                var d = At(index + 2);
                var t = step / (float)pointsPerSegment;
                result.Add(0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t));
            }

        if (!isClosed)
            result.Add(points[^1]);
        return [.. result];
    }
}
