namespace Vantor;

/// <summary>Lets a person who sits or stands look around, and nod and move an arm while talking.</summary>
sealed class RestingPerson : Component
{
    /// <summary>How far the person turns to each side, leans forward and raises the arm, in degrees.</summary>
    const float TurnDegrees = 16, NodDegrees = 4, ArmDegrees = 38;

    Vector3 startAngles;
    SceneObject arm = null!;

    /// <summary>A number between 0 and 10 that differs from person to person, so that they don't move at the same time.</summary>
    float timeOffset;

    protected override void OnCreated()
    {
        startAngles = Object.LocalEulerAngles;
        arm = Object.Get<ModelView>()!.FindPart("talking_arm")!;
        var position = Object.LocalPosition;
        timeOffset = MathF.Abs(position.X * 3.7f + position.Z * 5.3f) % 10;
    }

    protected override void OnStep()
    {
        // begin again after an hour, because a larger float is too imprecise for smooth movements
        const int oneHour = 60 * 60;
        var time = (float)(World.Time.ScaledSeconds % oneHour) + timeOffset;

        // the person looks to one side for a while, and then to the other
        var turn = Math.Clamp(MathF.Sin(time) * 2, -1, 1) * TurnDegrees;

        // the person talks for about three seconds, and then listens for the same time. The strength is 0 while the person listens
        const float talkingSpeed = 1.1f, nodSpeed = 5.5f, armSpeed = 4;
        var talkingStrength = MathF.Max(0, MathF.Sin(time * talkingSpeed));

        // while talking, the person nods
        var nod = MathF.Max(0, MathF.Sin(time * nodSpeed)) * talkingStrength * NodDegrees;
        Object.LocalEulerAngles = startAngles + new Vector3(nod, turn, 0);

        // meanwhile, one arm goes up and down
        var raisedFraction = (1 - MathF.Cos(time * armSpeed)) / 2;
        var armAngle = raisedFraction * talkingStrength * ArmDegrees;
        arm.LocalEulerAngles = new(-armAngle, 0, 0);
    }
}
