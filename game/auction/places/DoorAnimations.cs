namespace Vantor;

/// <summary>The ways in which the doors of units open. A share of 0 is shut, 1 is open.</summary>
static class DoorAnimations
{
    /// <summary>Rolls the door up behind the wall above it.</summary>
    public static void RollUp(ModelView door, float share) => door.Object.LocalPosition = door.Object.LocalPosition with { Y = share * 2.86f };

    /// <summary>Folds the two pairs of panels against the sides.</summary>
    public static void Fold(ModelView door, float share)
    {
        Turn(door, "left", -88 * share);
        Turn(door, "left_inner", 174 * share);
        Turn(door, "right", 88 * share);
        Turn(door, "right_inner", -174 * share);
    }

    /// <summary>Swings the two wings outwards.</summary>
    public static void Swing(ModelView door, float share)
    {
        Turn(door, "left", -118 * share);
        Turn(door, "right", 118 * share);
    }

    /// <summary>Rolls the two halves aside on a rail.</summary>
    public static void Slide(ModelView door, float share)
    {
        Shift(door, "left", -share);
        Shift(door, "right", share);
    }

    static void Turn(ModelView door, string part, float degrees) => door.GetPart(part)!.LocalAngles = new(0, degrees, 0);

    static void Shift(ModelView door, string part, float share)
    {
        var half = door.GetPart(part)!;
        half.LocalPosition = half.LocalPosition with { X = share * 3.1f };
    }
}
