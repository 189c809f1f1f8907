namespace Vantor.Utils;

/// <summary>Lets an object breathe.</summary>
public class AutoScale : Component
{
    public float frequency = 1;

    /// <summary>The smallest and the largest scale.</summary>
    public Vector2 minMaxScale = Vector2.One;

    protected override void OnStep() => Object.LocalScale =
        new Vector3(Maths.Lerp(minMaxScale.X, minMaxScale.Y, (float)(Math.Sin(World.Time.Now * frequency) + 1) / 2));
}
