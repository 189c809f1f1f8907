namespace Vantor;

/// <summary>
/// The crane beside a building site. It carries a bundle of planks from the stack to the house, where the builders use them up, and returns without a load.
/// </summary>
public sealed class BuildingSiteCrane : Component
{
    /// <summary>The state of the building site in which the crane lays the planks on the roof, instead of the floor.</summary>
    const string RoofState = "roof";

    /// <summary>How far the crane turns from the stack to the house, in radians.</summary>
    const float AngleToHouse = -0.73f;

    /// <summary>How far the crane lowers its hook to the stack, to the floor of the house, and to the roof, in metres.</summary>
    const float MetresToStack = 6.4f, MetresToFloor = 6.6f, MetresToRoof = 1.8f;

    /// <summary>When each step of the crane's work begins, in seconds.</summary>
    const float LiftingStart = 2, TurningStart = 4.2f, LoweringStart = 6, EmptyLiftingStart = 8.2f, ReturnStart = 10, CycleSeconds = 11.8f;

    /// <summary>The height of the load while it is hidden, as a fraction of its full height. A height of 0 isn't possible.</summary>
    const float HiddenHeight = 0.001f;

    ModelView site = null!;
    SceneObject crane = null!, rope = null!, hook = null!, load = null!;
    Vector3 highestHookPosition;

    /// <summary>The time since the crane began to lower its hook to the stack, from 0 to <see cref="CycleSeconds"/>.</summary>
    float seconds;

    /// <summary>Adds this component to the model of a building site.</summary>
    public static void AddToModel(ModelView site) => site.Object.Add<BuildingSiteCrane>(component =>
    {
        component.site = site;
        component.crane = site.FindPart("crane")!;
        component.rope = site.FindPart("rope")!;
        component.hook = site.FindPart("hook")!;
        component.load = site.FindPart("load")!;
        component.highestHookPosition = component.hook.LocalPosition;
    });

    protected override void OnStep()
    {
        seconds += World.Time.DeltaSeconds;
        if (seconds >= CycleSeconds)
            seconds = 0;

        // 0 at the stack, and 1 at the house
        var turnProgress = GetProgress(TurningStart, LoweringStart) - GetProgress(ReturnStart, CycleSeconds);
        crane.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, AngleToHouse * turnProgress);

        // the rope reaches from the crane's arm down to the hook. Its model is 1 metre long
        hook.LocalPosition = highestHookPosition - new Vector3(0, GetHookDepth(), 0);
        var ropeMetres = rope.LocalPosition.Y - hook.LocalPosition.Y;
        rope.LocalScale = new(1, ropeMetres, 1);

        MoveLoad();
    }

    /// <summary>Lets the planks hang on the hook on the way to the house. At the house, they are used up while the crane returns.</summary>
    void MoveLoad()
    {
        var isOnHook = seconds is >= LiftingStart and < EmptyLiftingStart;
        if (isOnHook)
        {
            // the load's position is that of its lower side
            const float bundleHeight = 0.5f;
            load.Position = hook.Position - new Vector3(0, bundleHeight * site.Object.LocalScale.Y, 0);
            load.LocalRotation = crane.LocalRotation;
        }

        // until the hook has reached the stack, the load is hidden. After its arrival at the house, it gets lower until it is used up
        var isHookOnWayToStack = seconds < LiftingStart;
        var remainingFraction = isHookOnWayToStack ? 0 : 1 - GetProgress(EmptyLiftingStart, CycleSeconds);
        load.LocalScale = new(1, MathF.Max(HiddenHeight, remainingFraction), 1);
    }

    /// <summary>Returns how far the hook is below its highest position, in metres.</summary>
    float GetHookDepth()
    {
        var depthAtStack = GetProgress(0, LiftingStart) - GetProgress(LiftingStart, TurningStart);
        var depthAtHouse = GetProgress(LoweringStart, EmptyLiftingStart) - GetProgress(EmptyLiftingStart, ReturnStart);
        return depthAtStack * MetresToStack + depthAtHouse * (site.ModelStateName == RoofState ? MetresToRoof : MetresToFloor);
    }

    /// <summary>Returns how much of the time between two moments has passed, from 0 to 1. The value changes slowly at first and at last.</summary>
    float GetProgress(float start, float end) => Ease.SineInOut.GetProgress(Math.Clamp((seconds - start) / (end - start), 0, 1));
}
