namespace Vantor;

/// <summary>Moves the doors of storage units. Each method gets the fraction by which the door is open: 0 is shut, 1 is open.</summary>
static class DoorAnimations
{
    /// <summary>How far a door swings open, in degrees. At a larger angle, it would touch the open door of the next unit.</summary>
    const float OpenAngle = 105;

    /// <summary>The fraction by which a door is ajar before it opens completely.</summary>
    public const float AjarFraction = 0.06f;

    /// <summary>Rolls the door up behind the wall above it. The open door is hidden, because it would look out above the roof.</summary>
    public static void RollUp(ModelView door, float openFraction)
    {
        door.Object.LocalPosition = door.Object.LocalPosition with { Y = openFraction * 2.86f };
        door.IsVisible = openFraction < 1;
    }

    /// <summary>Folds the door's two pairs of panels against the sides.</summary>
    public static void Fold(ModelView door, float openFraction)
    {
        TurnPart(door, "left", -88 * openFraction);
        TurnPart(door, "left_inner", 174 * openFraction);
        TurnPart(door, "right", 88 * openFraction);
        TurnPart(door, "right_inner", -174 * openFraction);
    }

    /// <summary>Swings the two wings of the door outwards.</summary>
    public static void Swing(ModelView door, float openFraction)
    {
        TurnPart(door, "left", -OpenAngle * openFraction);
        TurnPart(door, "right", OpenAngle * openFraction);
    }

    /// <summary>Turns the wheel of the vault's door, and then swings the door open.</summary>
    public static void TurnWheelAndSwing(ModelView door, float openFraction)
    {
        // while other doors come ajar, only the wheel of this one turns
        const float wheelDegrees = -150;
        var wheelProgress = Maths.InverseLerp(0, AjarFraction, openFraction);
        var swingProgress = Maths.InverseLerp(AjarFraction, 1, openFraction);
        door.FindPart("wheel")!.LocalEulerAngles = new(0, 0, wheelDegrees * wheelProgress);
        Swing(door, swingProgress);
    }

    /// <summary>Rolls the two halves of the door aside on a rail. They pass in front of the neighbouring doors, whose halves may be open, too.</summary>
    public static void Slide(ModelView door, float openFraction)
    {
        ShiftHalf(door, "left", -openFraction, metresForwards: 0.34f);
        ShiftHalf(door, "right", openFraction, metresForwards: 0.17f);
    }

    static void TurnPart(ModelView door, string part, float degrees) => door.FindPart(part)!.LocalEulerAngles = new(0, degrees, 0);

    static void ShiftHalf(ModelView door, string part, float openFraction, float metresForwards)
    {
        // the half has come forwards before it reaches the neighbouring door
        const float shutZ = 0.12f;
        var forwardFraction = MathF.Min(1, 2 * MathF.Abs(openFraction));
        var half = door.FindPart(part)!;
        half.LocalPosition = half.LocalPosition with { X = openFraction * 3.1f, Z = shutZ + metresForwards * forwardFraction };
    }
}
