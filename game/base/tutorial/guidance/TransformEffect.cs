namespace Vantor.Effects;

/// <summary>How an effect sits on its target's rectangle: (0, 0) is left and bottom, (1, 1) right and top.</summary>
public class TransformEffect
{
    public Vector2 offset;
    public Vector2 anchor = new(0.5f);

    /// <summary>Of the effect's own rectangle.</summary>
    public Vector2 pivot = new(0.5f);

    /// <summary>In degrees.</summary>
    public Vector3 rotation;
}
