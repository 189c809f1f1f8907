using System.Numerics;

namespace Engine;

/// <summary>An outline (distance from the axis, height) turned about the y axis: cylinders, cones, bottles, balls.</summary>
readonly record struct LatheShape(Vector2[] Outline, int Sides, float Bevel, bool IsFaceted)
{
    const float SoftestCrease = 0.72f;

    readonly record struct Ring(Vector2 Point, Vector2 Normal);

    public void AddTo(MeshBuilder mesh)
    {
        var sides = mesh.IsCoarse && Sides > 6 ? Math.Max(6, Sides * 5 / 8) : Sides;
        var rings = FindRings(mesh.IsCoarse ? 0 : Bevel);
        for (var index = 0; index + 1 < rings.Count; index++)
        {
            var (low, high) = (rings[index], rings[index + 1]);
            if (low.Point == high.Point)
                continue;
            for (var side = 0; side < sides; side++)
            {
                var (from, to) = (Angle(side, sides), Angle(side + 1, sides));
                var middle = (from + to) / 2;
                mesh.Quad(
                    Add(mesh, low, from, IsFaceted ? middle : from), Add(mesh, high, from, IsFaceted ? middle : from),
                    Add(mesh, high, to, IsFaceted ? middle : to), Add(mesh, low, to, IsFaceted ? middle : to));
            }
        }
    }

    // half a side's turn lets a prism of four sides stand like a box
    static float Angle(int side, int sides) => (side + 0.5f) * MathF.Tau / sides;

    static int Add(MeshBuilder mesh, Ring ring, float angle, float facing) => mesh.Add(
        new Vector3(ring.Point.X * MathF.Sin(angle), ring.Point.Y, ring.Point.X * MathF.Cos(angle)),
        new Vector3(ring.Normal.X * MathF.Sin(facing), ring.Normal.Y, ring.Normal.X * MathF.Cos(facing)));

    List<Ring> FindRings(float bevel)
    {
        var rings = new List<Ring>(Outline.Length * 2);
        for (var index = 0; index < Outline.Length; index++)
        {
            var point = Outline[index];
            var before = index > 0 ? Normal(index - 1) : Vector2.Zero;
            var after = index + 1 < Outline.Length ? Normal(index) : before;
            if (index == 0)
                before = after;
            if (Vector2.Dot(before, after) > SoftestCrease)
            {
                rings.Add(new Ring(point, Vector2.Normalize(before + after)));
                continue;
            }
            rings.Add(new Ring(Toward(point, Outline[index - 1], bevel), before));
            rings.Add(new Ring(Toward(point, Outline[index + 1], bevel), after));
        }
        return rings;
    }

    Vector2 Normal(int segment)
    {
        var way = Outline[segment + 1] - Outline[segment];
        return way == Vector2.Zero ? Vector2.UnitX : Vector2.Normalize(new Vector2(way.Y, -way.X));
    }

    static Vector2 Toward(Vector2 from, Vector2 to, float distance)
    {
        var way = to - from;
        var length = way.Length();
        return length == 0 ? from : from + way / length * MathF.Min(distance, length * 0.45f);
    }

    /// <summary>The outline of a ball or, cut off below, of a dome.</summary>
    public static Vector2[] Ball(float radius, float height, int steps, bool isDome = false)
    {
        var outline = new Vector2[steps + 1 + (isDome ? 1 : 0)];
        for (var step = 0; step <= steps; step++)
        {
            var angle = isDome ? MathF.PI / 2 * step / steps : MathF.PI * step / steps - MathF.PI / 2;
            var point = new Vector2(MathF.Cos(angle) * radius, (MathF.Sin(angle) + (isDome ? 0 : 1)) * height / (isDome ? 1 : 2));
            outline[step + (isDome ? 1 : 0)] = step == steps || !isDome && step == 0 ? point with { X = 0 } : point;
        }
        return outline;
    }
}
