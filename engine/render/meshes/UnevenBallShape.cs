namespace Engine;

/// <summary>An uneven ball with flat faces, for treetops, rocks and clouds.</summary>
readonly record struct UnevenBallShape(Vector3 Size, float Unevenness)
{
    static readonly Ball simpleBall = CreateIcosahedron();
    static readonly Ball detailedBall = Subdivide(simpleBall);

    /// <summary>Adds the triangles of the uneven ball to a mesh.</summary>
    public void AddTo(MeshBuilder mesh)
    {
        var ball = mesh.IsSimplified ? simpleBall : detailedBall;
        Span<Vector3> positions = stackalloc Vector3[ball.Points.Length];
        for (var index = 0; index < positions.Length; index++)
            positions[index] = MakeUneven(ball.Points[index]);

        for (var index = 0; index < ball.Triangles.Length; index += 3)
        {
            var a = ball.Triangles[index];
            var b = ball.Triangles[index + 1];
            var c = ball.Triangles[index + 2];
            var faceNormal = Vector3.Normalize(Vector3.Cross(positions[b] - positions[a], positions[c] - positions[a]));
            mesh.AddTriangle(
                mesh.AddVertex(positions[a], SoftenNormal(faceNormal, ballNormal: ball.Points[a])),
                mesh.AddVertex(positions[b], SoftenNormal(faceNormal, ballNormal: ball.Points[b])),
                mesh.AddVertex(positions[c], SoftenNormal(faceNormal, ballNormal: ball.Points[c])));
        }
    }

    /// <summary>Converts a point of a regular ball around the origin to a point of this shape, which stands on the origin.</summary>
    Vector3 MakeUneven(Vector3 point)
    {
        var noise = MathF.Sin(point.X * 5.1f + point.Y * 3.7f) * MathF.Cos(point.Z * 4.3f - point.Y * 2.9f);
        return point * (1 + Unevenness * noise) * Size / 2 + new Vector3(0, Size.Y / 2, 0);
    }

    /// <summary>Mixes the normal of a flat face with that of a smooth ball, which softens the edges between the faces.</summary>
    static Vector3 SoftenNormal(Vector3 faceNormal, Vector3 ballNormal) => Vector3.Normalize(faceNormal + ballNormal * 0.6f);

    /// <summary>Creates a ball of 20 equal triangles.</summary>
    static Ball CreateIcosahedron()
    {
        // the corners are those of three rectangles that cross each other in the middle; their sides have this ratio
        const float goldenRatio = 1.618034f;
        Vector3[] points =
        [
            new(-1, goldenRatio, 0), new(1, goldenRatio, 0), new(-1, -goldenRatio, 0), new(1, -goldenRatio, 0),
            new(0, -1, goldenRatio), new(0, 1, goldenRatio), new(0, -1, -goldenRatio), new(0, 1, -goldenRatio),
            new(goldenRatio, 0, -1), new(goldenRatio, 0, 1), new(-goldenRatio, 0, -1), new(-goldenRatio, 0, 1),
        ];

        // each triangle has three numbers: the indexes of its corners
        int[] triangles =
        [
            0, 11, 5, 0, 5, 1, 0, 1, 7, 0, 7, 10, 0, 10, 11, 1, 5, 9, 5, 11, 4, 11, 10, 2, 10, 7, 6, 7, 1, 8,
            3, 9, 4, 3, 4, 2, 3, 2, 6, 3, 6, 8, 3, 8, 9, 4, 9, 5, 2, 4, 11, 6, 2, 10, 8, 6, 7, 9, 8, 1,
        ];
        return new(Array.ConvertAll(points, Vector3.Normalize), triangles);
    }

    /// <summary>Divides each triangle of a ball into four smaller ones, which makes the ball rounder.</summary>
    static Ball Subdivide(Ball ball)
    {
        var points = ball.Points.ToList();
        var triangles = new List<int>(ball.Triangles.Length * 4);
        var knownMiddles = new Dictionary<(int, int), int>();
        for (var index = 0; index < ball.Triangles.Length; index += 3)
        {
            var a = ball.Triangles[index];
            var b = ball.Triangles[index + 1];
            var c = ball.Triangles[index + 2];
            var ab = GetOrAddMiddle(a, b);
            var bc = GetOrAddMiddle(b, c);
            var ca = GetOrAddMiddle(c, a);

            // one triangle at each corner, and one in the middle
            triangles.AddRange([a, ab, ca]);
            triangles.AddRange([b, bc, ab]);
            triangles.AddRange([c, ca, bc]);
            triangles.AddRange([ab, bc, ca]);
        }

        return new([.. points], [.. triangles]);

        // Returns the index of the point between two others. Neighbouring triangles share it.
        int GetOrAddMiddle(int startPoint, int endPoint)
        {
            var edge = (Math.Min(startPoint, endPoint), Math.Max(startPoint, endPoint));
            if (knownMiddles.TryGetValue(edge, out var knownMiddle))
                return knownMiddle;

            // the new point has the length 1, which puts it on the surface of the ball
            points.Add(Vector3.Normalize(points[startPoint] + points[endPoint]));
            var newMiddle = points.Count - 1;
            knownMiddles[edge] = newMiddle;
            return newMiddle;
        }
    }

    /// <summary>A regular ball with the radius 1.</summary>
    /// <param name="Triangles">The indices of three points for each triangle.</param>
    readonly record struct Ball(Vector3[] Points, int[] Triangles);
}
