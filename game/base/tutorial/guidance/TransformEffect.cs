namespace Vantor.Effects;

/// <summary>
/// The position of an effect on the rectangle of the object at which it points. Anchor (0, 0) is the lower left corner, (1, 1) the upper right one.
/// </summary>
public class TransformEffect
{
    public Vector2 offset;
    public Vector2 anchor = new(0.5f);

    /// <summary>The point of the effect's own rectangle that is placed at <see cref="anchor"/>.</summary>
    public Vector2 pivot = new(0.5f);

    /// <summary>The effect's rotation in degrees.</summary>
    public Vector3 rotation;
}
