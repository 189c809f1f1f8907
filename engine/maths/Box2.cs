namespace Engine;

/// <summary>An axis-aligned rectangle, y up.</summary>
public readonly record struct Box2(Vector2 Min, Vector2 Max)
{
    public Vector2 Size => Max - Min;
    public Vector2 Centre => (Min + Max) / 2;
    public float Width => Max.X - Min.X;
    public float Height => Max.Y - Min.Y;
    public bool IsEmpty => Max.X <= Min.X || Max.Y <= Min.Y;

    public static Box2 FromSize(Vector2 min, Vector2 size) => new(min, min + size);

    public bool Contains(Vector2 point) =>
        point.X >= Min.X && point.X <= Max.X && point.Y >= Min.Y && point.Y <= Max.Y;

    public bool Overlaps(in Box2 other) =>
        Min.X < other.Max.X && other.Min.X < Max.X && Min.Y < other.Max.Y && other.Min.Y < Max.Y;

    public Box2 Intersect(in Box2 other) => new(Vector2.Max(Min, other.Min), Vector2.Min(Max, other.Max));

    public Box2 Union(in Box2 other) => new(Vector2.Min(Min, other.Min), Vector2.Max(Max, other.Max));

    public Box2 Grow(float margin) => Grow(new Vector2(margin));

    public Box2 Grow(Vector2 margin) => new(Min - margin, Max + margin);
}
