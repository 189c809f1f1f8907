namespace Engine;

/// <summary>An uneven ball with flat faces, for treetops, rocks and clouds.</summary>
readonly record struct UnevenBallShape(Vector3 Size, float Unevenness)
{
    static readonly (Vector3[] Points, int[] Corners) coarse = CreateBall(0), fine = CreateBall(1);

    public void AddTo(MeshBuilder mesh)
    {
        var (points, corners) = mesh.IsSimplified ? coarse : fine;
        Span<Vector3> placed = stackalloc Vector3[points.Length];
        for (var index = 0; index < points.Length; index++)
            placed[index] = points[index] * (1 + Unevenness * GetNoise(points[index])) * Size / 2 + new Vector3(0, Size.Y / 2, 0);
        for (var index = 0; index < corners.Length; index += 3)
        {
            var a = placed[corners[index]];
            var b = placed[corners[index + 1]];
            var c = placed[corners[index + 2]];
            var normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));

            // the normals are mixed with those of a smooth ball, which softens the edges between the faces
            var first = SoftenNormal(normal, points[corners[index]]);
            var second = SoftenNormal(normal, points[corners[index + 1]]);
            var third = SoftenNormal(normal, points[corners[index + 2]]);
            mesh.AddTriangle(mesh.AddVertex(a, first), mesh.AddVertex(b, second), mesh.AddVertex(c, third));
        }
    }

    static Vector3 SoftenNormal(Vector3 normal, Vector3 round) => Vector3.Normalize(normal + round * 0.6f);

    static float GetNoise(Vector3 point) => MathF.Sin(point.X * 5.1f + point.Y * 3.7f) * MathF.Cos(point.Z * 4.3f - point.Y * 2.9f);

    static (Vector3[], int[]) CreateBall(int cuts)
    {
        const float t = 1.618034f;
        var points = new List<Vector3>
        {
            new(-1, t, 0), new(1, t, 0), new(-1, -t, 0), new(1, -t, 0), new(0, -1, t), new(0, 1, t),
            new(0, -1, -t), new(0, 1, -t), new(t, 0, -1), new(t, 0, 1), new(-t, 0, -1), new(-t, 0, 1),
        };
        List<int> corners =
        [
            0, 11, 5, 0, 5, 1, 0, 1, 7, 0, 7, 10, 0, 10, 11, 1, 5, 9, 5, 11, 4, 11, 10, 2, 10, 7, 6, 7, 1, 8,
            3, 9, 4, 3, 4, 2, 3, 2, 6, 3, 6, 8, 3, 8, 9, 4, 9, 5, 2, 4, 11, 6, 2, 10, 8, 6, 7, 9, 8, 1,
        ];
        for (; cuts > 0; cuts--)
        {
            var halves = new Dictionary<(int, int), int>();
            var next = new List<int>(corners.Count * 4);
            for (var index = 0; index < corners.Count; index += 3)
            {
                var a = corners[index];
                var b = corners[index + 1];
                var c = corners[index + 2];
                var ab = Half(a, b);
                var bc = Half(b, c);
                var ca = Half(c, a);
                next.AddRange([a, ab, ca, b, bc, ab, c, ca, bc, ab, bc, ca]);
            }

            corners = next;

            int Half(int a, int b)
            {
                var key = (Math.Min(a, b), Math.Max(a, b));
                if (halves.TryGetValue(key, out var known))
                    return known;

                points.Add(Vector3.Normalize(points[a]) + Vector3.Normalize(points[b]));
                return halves[key] = points.Count - 1;
            }
        }

        return ([.. points.Select(Vector3.Normalize)], [.. corners]);
    }
}
