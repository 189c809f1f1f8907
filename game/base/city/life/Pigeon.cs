namespace Vantor;

/// <summary>A pigeon on the ground. It pecks, and sometimes hops to another spot.</summary>
sealed class Pigeon : Component
{
    const float HopDistance = 0.3f, HopHeight = 0.16f, HopSeconds = 0.3f;

    /// <summary>How far the pigeon turns with each hop.</summary>
    const float DegreesPerHop = 75;

    Vector3 startPosition;
    float startAngle, secondsBetweenHops;

    protected override void OnCreated()
    {
        startPosition = Object.LocalPosition;
        startAngle = Object.LocalEulerAngles.Y;
        // between 3.4 and 5.4 seconds, depending on the position, so that the pigeons don't hop at the same time
        secondsBetweenHops = 3.4f + MathF.Abs(startPosition.X * 7 % 2);
    }

    protected override void OnStep()
    {
        // after each hop, the pigeon stays at its new place until the next one
        var hopCount = (int)(World.Time.ScaledSeconds / secondsBetweenHops);
        var secondsSinceHopStart = (float)(World.Time.ScaledSeconds % secondsBetweenHops);
        var hopProgress = Math.Clamp(secondsSinceHopStart / HopSeconds, 0, 1);

        var position = Vector3.Lerp(GetPosition(hopCount), GetPosition(hopCount + 1), hopProgress);
        position.Y += MathF.Sin(hopProgress * MathF.PI) * HopHeight;
        Object.LocalPosition = position;

        var direction = startAngle + (hopCount + hopProgress) * DegreesPerHop;
        Object.LocalEulerAngles = new(GetPeckAngle(secondsSinceHopStart), direction, 0);
    }

    /// <summary>Returns by how many degrees the pigeon leans forward. It pecks for a moment between two hops.</summary>
    static float GetPeckAngle(float secondsSinceHopStart)
    {
        var isPecking = secondsSinceHopStart is > 1 and < 2.4f;
        return isPecking ? MathF.Max(0, MathF.Sin((secondsSinceHopStart - 1) * 13)) * 38 : 0;
    }

    /// <summary>Returns the pigeon's position after the given number of hops. It always stays close to its first position.</summary>
    Vector3 GetPosition(int hopCount)
    {
        var direction = new Vector3(MathF.Sin(hopCount * 2.3f + startPosition.X), 0, MathF.Cos(hopCount * 1.7f + startPosition.Z));
        return startPosition + direction * HopDistance;
    }
}
