namespace Vantor;

/// <summary>
/// Moves the foam behind a ship. Each piece begins at the ship and stays in its place on the water, where it spreads and then disappears. Meanwhile the ship
/// sails on.
/// </summary>
sealed class ShipWake : Component
{
    /// <summary>Positions on the ship's long axis, in the units of the model "map_wake".</summary>
    const float BowZ = 2.4f, SternZ = -2.6f;

    /// <summary>The way from the ship to the point at which a piece of foam has disappeared, in the same units.</summary>
    const float RippleLength = 9, ChurnLength = 6;

    readonly List<SceneObject> ripples = [], churns = [];

    /// <summary>The speed of the ship, in units of the model "map_wake" per second.</summary>
    public float Speed;

    /// <summary>Adds this component to a ship whose model contains the moving parts of "map_wake".</summary>
    public static void AddToShip(ModelView ship, float speed) => ship.Object.Add<ShipWake>(wake =>
    {
        wake.Speed = speed;
        FindParts(ship, "ripple", wake.ripples);
        FindParts(ship, "churn", wake.churns);
    });

    /// <summary>Adds all parts of a kind to a list. The model numbers them from the second one: ripple, ripple2, ripple3.</summary>
    static void FindParts(ModelView ship, string name, List<SceneObject> parts)
    {
        var part = ship.FindPart(name);
        for (var nextNumber = 2; part is not null; nextNumber++)
        {
            parts.Add(part);
            part = ship.FindPart($"{name}{nextNumber}");
        }
    }

    protected override void OnStep()
    {
        var distance = Speed * World.Time.AnimationSeconds;
        for (var index = 0; index < ripples.Count; index++)
            MoveRipple(ripples[index], GetProgress(distance / RippleLength, index, ripples.Count));
        for (var index = 0; index < churns.Count; index++)
            MoveChurn(churns[index], GetProgress(distance / ChurnLength, index, churns.Count));
    }

    /// <summary>Returns how far a piece of foam has got on its way, from 0 to 1. All pieces of a kind have the same distance from each other.</summary>
    static float GetProgress(float rounds, int index, int count) => (rounds + (float)index / count) % 1;

    /// <summary>Moves the patches of foam on both sides of the ship away from the bow, and away from each other.</summary>
    static void MoveRipple(SceneObject ripple, float progress)
    {
        ripple.LocalPosition = new(0, 0, BowZ - RippleLength * progress);
        ripple.LocalScale = new(0.5f + 0.7f * progress, 1, GetSize(progress));
    }

    /// <summary>Moves a patch of foam away from the stern.</summary>
    static void MoveChurn(SceneObject churn, float progress)
    {
        churn.LocalPosition = new(0, 0, SternZ - ChurnLength * progress);
        churn.LocalScale = new(GetSize(progress), 1, GetSize(progress));
    }

    /// <summary>Returns the size of a piece of foam: it grows at first, and shrinks at the end of its way until it has disappeared.</summary>
    static float GetSize(float progress)
    {
        const float growthEnd = 0.2f, shrinkStart = 0.6f;
        if (progress < growthEnd)
            return progress / growthEnd;

        return progress < shrinkStart ? 1 : (1 - progress) / (1 - shrinkStart);
    }
}
