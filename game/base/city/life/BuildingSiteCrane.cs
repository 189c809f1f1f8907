namespace Vantor;

/// <summary>
/// The crane on a building site. It carries a bucket of mortar from the tub beside it to the walls, and back again. When the house has a roof, the crane
/// carries the bucket around the house to the scaffold behind it.
/// </summary>
public sealed class BuildingSiteCrane : Component
{
    /// <summary>The state of the building site in which the roof is in the crane's way.</summary>
    const string RoofState = "roof";

    /// <summary>How far the crane turns from the tub of mortar to the middle of the house, and to the scaffold, in radians.</summary>
    const float AngleToHouse = -MathF.PI / 2, AngleToScaffold = MathF.PI;

    /// <summary>How far the crane lowers its hook to the tub, to the floor of the house, and to the scaffold, in metres.</summary>
    const float MetresToTub = 2.2f, MetresToFloor = 3, MetresToScaffold = 1.1f;

    /// <summary>When each step of the crane's work begins, in seconds.</summary>
    const float LiftingStart = 1.4f, TurningStart = 2.6f, LoweringStart = 5.2f, EmptyLiftingStart = 6.8f, ReturnStart = 7.8f, CycleSeconds = 10.4f;

    ModelView site = null!;
    SceneObject crane = null!, hook = null!;
    Vector3 highestHookPosition;

    /// <summary>The time since the crane began to lower its hook to the tub, from 0 to <see cref="CycleSeconds"/>.</summary>
    float seconds;

    /// <summary>Adds this component to the model of a building site. Does nothing if the model has no crane.</summary>
    public static void AddToModel(ModelView site)
    {
        if (site.FindPart("crane") is not { } crane || site.FindPart("hook") is not { } hook)
            return;

        site.Object.Add<BuildingSiteCrane>(component =>
        {
            component.site = site;
            component.crane = crane;
            component.hook = hook;
            component.highestHookPosition = hook.LocalPosition;
        });
    }

    bool IsRoofInWay => site.ModelStateName == RoofState;

    protected override void OnStep()
    {
        seconds += World.Time.DeltaSeconds;
        if (seconds >= CycleSeconds)
            seconds = 0;

        var fullAngle = IsRoofInWay ? AngleToScaffold : AngleToHouse;
        var turnProgress = GetProgress(TurningStart, LoweringStart) - GetProgress(ReturnStart, CycleSeconds);
        crane.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, fullAngle * turnProgress);
        hook.LocalPosition = highestHookPosition - new Vector3(0, GetHookDepth(), 0);
    }

    /// <summary>Returns how far the hook is below its highest position, in metres.</summary>
    float GetHookDepth()
    {
        var depthAtTub = GetProgress(0, LiftingStart) - GetProgress(LiftingStart, TurningStart);
        var depthAtHouse = GetProgress(LoweringStart, EmptyLiftingStart) - GetProgress(EmptyLiftingStart, ReturnStart);
        return depthAtTub * MetresToTub + depthAtHouse * (IsRoofInWay ? MetresToScaffold : MetresToFloor);
    }

    /// <summary>Returns how much of the time between two moments has passed, from 0 to 1. The value changes slowly at first and at last.</summary>
    float GetProgress(float start, float end) => Ease.SineInOut.GetProgress(Math.Clamp((seconds - start) / (end - start), 0, 1));
}
