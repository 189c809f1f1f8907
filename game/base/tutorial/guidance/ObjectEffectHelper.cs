namespace Vantor.Effects;

/// <summary>Calculates the positions of effects on their targets.</summary>
public static class ObjectEffectHelper
{
    /// <summary>Returns the anchor's point on the rectangle (0 to 1 on each axis), moved by half of the offset.</summary>
    public static Vector2 CalculatePosition(in Box2 rect, Vector2 offset, Vector2 anchor) => rect.Min + rect.Size * anchor + offset * 0.5f;

    public static Vector2 LocalToWorldPosition(Canvas canvas, Vector2 point)
    {
        var place = Vector3.Transform(new(point, 0), canvas.Object.LocalToWorld);
        return new(place.X, place.Y);
    }
}
