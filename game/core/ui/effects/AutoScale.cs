namespace Vantor.Utils;

/// <summary>Scales an object up and down continuously.</summary>
public class AutoScale : Component
{
    public float frequency = 1;

    /// <summary>X is the smallest scale, Y the largest.</summary>
    public Vector2 minMaxScale = Vector2.One;

    protected override void OnStep()
    {
        // the sine from -1 to 1 becomes a value from 0 to 1
        var progress = (float)(Math.Sin(World.Time.ScaledSeconds * frequency) + 1) / 2;
        Object.LocalScale = new Vector3(Maths.Lerp(minMaxScale.X, minMaxScale.Y, progress));
    }
}
