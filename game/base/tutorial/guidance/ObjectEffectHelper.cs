namespace Vantor.Effects;

/// <summary>Common calculations for effects such as arrows, which point the player at objects.</summary>
public static class ObjectEffectHelper
{
    /// <summary>Returns a point on the rectangle, moved by half of the offset. Anchor (0, 0) is the lower left corner, (1, 1) the upper right one.</summary>
    public static Vector2 CalculatePosition(in Box2 rect, Vector2 offset, Vector2 anchor) => rect.Min + rect.Size * anchor + offset * 0.5f;

    /// <summary>Returns whether two objects are the same, or one of them is a part of the other.</summary>
    public static bool BelongTogether(SceneObject first, SceneObject second) =>
        InteractionManager.IsPartOf(first, second) || InteractionManager.IsPartOf(second, first);

    /// <summary>Converts a position on the canvas to a position on the screen, in pixels.</summary>
    public static Vector2 ConvertToScreen(this Canvas canvas, Vector2 point) => LocalToWorldPosition(canvas, point);

    /// <summary>Does the same as <see cref="ConvertToScreen"/>.</summary>
    public static Vector2 LocalToWorldPosition(Canvas canvas, Vector2 point)
    {
        var position = Vector3.Transform(new(point, 0), canvas.Object.LocalToWorld);
        return new(position.X, position.Y);
    }
}
