namespace Vantor;

/// <summary>A pigeon on the ground. It pecks, and sometimes hops to another spot.</summary>
sealed class Pigeon : Component
{
    const float HopDistance = 0.45f;

    Vector3 startPosition;
    float startAngle, secondsPerHop;

    protected override void OnCreated() =>
        (startPosition, startAngle, secondsPerHop) = (Object.LocalPosition, Object.LocalEulerAngles.Y, 3.4f + MathF.Abs(Object.LocalPosition.X * 7 % 2));

    protected override void OnStep()
    {
        var hopCount = (int)(World.Time.ScaledSeconds / secondsPerHop);
        var secondsSinceHop = (float)(World.Time.ScaledSeconds % secondsPerHop);
        var hopProgress = Math.Clamp(secondsSinceHop / 0.3f, 0, 1);
        var position = Vector3.Lerp(GetPosition(hopCount), GetPosition(hopCount + 1), hopProgress);
        position.Y += MathF.Sin(hopProgress * MathF.PI) * 0.16f;
        Object.LocalPosition = position;
        var headAngle = secondsSinceHop is > 1 and < 2.4f ? MathF.Max(0, MathF.Sin((secondsSinceHop - 1) * 13)) * 38 : 0;
        Object.LocalEulerAngles = new(headAngle, startAngle + (hopCount + hopProgress) * 75, 0);
    }

    /// <summary>Returns the pigeon's position after the given number of hops. It always stays close to its first position.</summary>
    Vector3 GetPosition(int hopCount) =>
        startPosition + new Vector3(MathF.Sin(hopCount * 2.3f + startPosition.X), 0, MathF.Cos(hopCount * 1.7f + startPosition.Z)) * HopDistance;
}
