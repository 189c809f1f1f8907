namespace Vantor;

/// <summary>
/// The crane on a building site. It lifts stones from the pile beside it, turns to the house, and puts them down between the walls. When the house has a roof,
/// the crane stands still.
/// </summary>
public sealed class BuildingSiteCrane : Component
{
    /// <summary>The state of the building site in which the roof is in the crane's way.</summary>
    const string RoofState = "roof";

    /// <summary>How far the crane turns from the pile of stones to the house, in radians.</summary>
    const float AngleToHouse = -MathF.PI / 2;

    /// <summary>How far the crane lowers its hook to the stones on the pile, and to those on the floor of the house, in metres.</summary>
    const float MetresToPile = 2.2f, MetresToFloor = 3.05f;

    /// <summary>The hook is this far above the lower side of the stones that it carries, in metres.</summary>
    const float StonesHeight = 0.6f;

    /// <summary>When each step of the crane's work begins, in seconds.</summary>
    const float LiftingStart = 1.2f, TurningStart = 2.4f, LoweringStart = 4.6f, EmptyLiftingStart = 6.2f, ReturnStart = 7.6f, CycleSeconds = 10;

    ModelView site = null!;
    SceneObject crane = null!, hook = null!, stones = null!;
    Vector3 highestHookPosition, pilePosition;

    /// <summary>The time since the crane began to lower its hook to the pile, from 0 to <see cref="CycleSeconds"/>.</summary>
    float seconds;

    /// <summary>Adds this component to the model of a building site. Does nothing if the model has no crane.</summary>
    public static void AddToModel(ModelView site)
    {
        if (site.FindPart("crane") is not { } crane || site.FindPart("hook") is not { } hook || site.FindPart("load") is not { } stones)
            return;

        site.Object.Add<BuildingSiteCrane>(component =>
        {
            component.site = site;
            component.crane = crane;
            component.hook = hook;
            component.stones = stones;
            component.highestHookPosition = hook.LocalPosition;
            component.pilePosition = stones.LocalPosition;
        });
    }

    protected override void OnStep()
    {
        // when the house has a roof, the crane stays at the pile
        if (site.ModelStateName == RoofState && seconds < TurningStart)
            return;

        seconds = (seconds + World.Time.DeltaSeconds) % CycleSeconds;
        var turnProgress = GetProgress(TurningStart, LoweringStart) - GetProgress(ReturnStart, CycleSeconds);
        crane.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, AngleToHouse * turnProgress);
        hook.LocalPosition = highestHookPosition - new Vector3(0, GetHookDepth(), 0);
        MoveStones();
    }

    /// <summary>Returns how far the hook is below its highest position, in metres.</summary>
    float GetHookDepth()
    {
        var depthAtPile = GetProgress(0, LiftingStart) - GetProgress(LiftingStart, TurningStart);
        var depthAtHouse = GetProgress(LoweringStart, EmptyLiftingStart) - GetProgress(EmptyLiftingStart, ReturnStart);
        return depthAtPile * MetresToPile + depthAtHouse * MetresToFloor;
    }

    /// <summary>
    /// Lets the stones hang on the hook, or lie on the pile or in the house. The builders use those in the house, and put new ones on the pile.
    /// </summary>
    void MoveStones()
    {
        if (seconds < LiftingStart)
        {
            PlaceOnPile(height: 1);
            return;
        }

        if (seconds < EmptyLiftingStart)
        {
            var positionUnderHook = hook.LocalPosition - new Vector3(0, StonesHeight, 0);
            stones.LocalPosition = crane.LocalPosition + Vector3.Transform(positionUnderHook, crane.LocalRotation);
            stones.LocalRotation = crane.LocalRotation;
            return;
        }

        const float allUsedTime = 8.8f;
        if (seconds < allUsedTime)
            SetHeight(1 - GetProgress(EmptyLiftingStart, allUsedTime));
        else
            PlaceOnPile(height: GetProgress(allUsedTime, CycleSeconds));
    }

    void PlaceOnPile(float height)
    {
        stones.LocalPosition = pilePosition;
        stones.LocalRotation = Quaternion.Identity;
        SetHeight(height);
    }

    /// <param name="height">The fraction of the stones' full height.</param>
    void SetHeight(float height) => stones.LocalScale = new(1, MathF.Max(height, 0.01f), 1);

    /// <summary>Returns how much of the time between two moments has passed, from 0 to 1. The value changes slowly at first and at last.</summary>
    float GetProgress(float start, float end) => Ease.SineInOut.GetProgress(Math.Clamp((seconds - start) / (end - start), 0, 1));
}
