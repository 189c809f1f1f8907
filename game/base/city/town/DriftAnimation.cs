namespace Vantor;

/// <summary>Rocks a boat or a balloon gently. Unless it is moored, it also drifts back and forth.</summary>
public sealed class DriftAnimation : Component
{
    public bool IsMoored;

    Vector3 home;
    float turn;

    protected override void OnCreated() => (home, turn) = (Object.LocalPosition, Object.LocalAngles.Y);

    protected override void OnStep()
    {
        var time = (float)World.Time.Now + home.Z;
        var distance = IsMoored ? 0 : 1;
        Object.LocalPosition = home
            + new Vector3(MathF.Sin(time * 0.09f) * 2 * distance, MathF.Sin(time * 1.3f) * 0.06f, MathF.Sin(time * 0.07f) * 9 * distance);
        Object.LocalAngles = new Vector3(MathF.Sin(time * 1.1f) * 2, turn + MathF.Sin(time * 0.2f) * (IsMoored ? 2 : 12), MathF.Sin(time * 0.9f) * 4);
    }
}
