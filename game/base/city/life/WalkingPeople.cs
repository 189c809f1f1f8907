namespace Vantor;

/// <summary>Moves the legs and bodies of people who walk and turn in rooms and in the city.</summary>
public static class WalkingPeople
{
    /// <summary>The length of a step of the people's models. Their legs are side by side after each step.</summary>
    const float StepMetres = 0.7f;

    /// <summary>How far the body rises with each step, in metres.</summary>
    const float StepHeight = 0.05f;

    /// <summary>Returns the length of a whole number of steps that is nearest to this length.</summary>
    public static float RoundToSteps(float metres) => MathF.Round(metres / StepMetres) * StepMetres;

    /// <summary>Returns the next angle of a person who turns from one angle to another the shorter way, in degrees.</summary>
    public static float TurnTowards(float angle, float targetAngle, float deltaSeconds, float degreesPerSecond = 540)
    {
        var angleLeft = MathF.IEEERemainder(targetAngle - angle, 360);
        var maxTurn = degreesPerSecond * deltaSeconds;
        return angle + Math.Clamp(angleLeft, -maxTurn, maxTurn);
    }

    extension(ModelView person)
    {
        /// <summary>Moves the legs as they are after this distance. Returns how far the body has risen in the current step, in metres.</summary>
        /// <param name="walkedMetres">The distance in metres of the person's model: a smaller person takes more steps.</param>
        public float MoveLegs(float walkedMetres)
        {
            person.WalkedMetres = walkedMetres;
            return StepHeight * MathF.Abs(MathF.Sin(walkedMetres / StepMetres * MathF.PI));
        }
    }
}
