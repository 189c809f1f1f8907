namespace Vantor;

/// <summary>The crane beside a monument. It rises with a new building stage on its hook, lowers the stage onto the monument, and disappears again.</summary>
public sealed class MonumentCrane : Component
{
    /// <summary>How much higher than the new stage the crane is.</summary>
    public const float Headroom = 7;

    /// <summary>The name of the routine that lets the crane rise or disappear. Each of the two ends the other one.</summary>
    const string MovementRoutine = "movement";

    const float ModelHeight = 15.2f, HookHeight = 1.4f;

    /// <summary>The height of the crane at which its boom has its full length.</summary>
    const float HeightWithFullBoom = 8;

    /// <summary>The height above its place on the monument at which a stage hangs before the crane lowers it.</summary>
    const float HangingHeight = 4;

    /// <summary>The angle between the boom and the monument while the crane rises and disappears. With a smaller one, it would touch the monument.</summary>
    const float WaitingAngle = 75;

    const float RiseSeconds = 1.5f, RemovalSeconds = 0.7f, AttachSeconds = 0.35f, TurnSeconds = 1.1f, LowerSeconds = 1.5f, TurnAwaySeconds = 0.8f;

    static readonly Vector3 position = new(-6, 0, -5.2f);

    /// <summary>The direction from the crane to the monument, in degrees.</summary>
    static readonly float directionToMonument = MathF.Atan2(-position.X, -position.Z) * 180 / MathF.PI;

    ModelView mast = null!;
    SceneObject boom = null!, hook = null!, rope = null!;

    /// <summary>The stage that the crane brings; null if there is none.</summary>
    ModelView? stage;
    Routine? preparation;

    /// <summary>The current height of the crane in metres. At 0, it is invisible.</summary>
    float height;

    /// <summary>The angle in degrees by which the boom must still turn, until its end is above the monument.</summary>
    float angleToMonument = WaitingAngle;

    /// <summary>The height of the hook above the ground.</summary>
    float hookPosition;

    /// <summary>The size of the hook and of the stage on it, from 0 (invisible) to 1.</summary>
    float loadScale;

    protected override void OnCreated()
    {
        mast = new SceneObject("mast", Object) { LocalPosition = position }.Add<ModelView>(static view => view.ModelName = "monument_crane");
        boom = mast.FindPart("boom")!;
        var hookView = new SceneObject("hook", Object).Add<ModelView>(static view => view.ModelName = "crane_hook");
        hook = hookView.Object;
        rope = hookView.FindPart("rope")!;
        MoveParts();
    }

    /// <summary>Lets the crane rise, and the next stage of the monument appear on its hook.</summary>
    public void LiftStage(ModelView newStage)
    {
        if (stage == newStage)
            return;

        stage = newStage;
        World.Tweens.Kill(this);
        preparation = StartRoutine(MovementRoutine, AnimateLift(newStage));
    }

    IEnumerator AnimateLift(ModelView newStage)
    {
        // the crane may still stand here with the previous stage
        yield return TurnAway();

        var stageTop = newStage.Model.Bounds.Max.Y;
        yield return Animate(height, stageTop + Headroom, value => height = value, RiseSeconds);

        newStage.Object.SetActive(true);
        hookPosition = stageTop + HangingHeight;
        yield return Animate(0, 1, value => loadScale = value, AttachSeconds);
    }

    /// <summary>Turns the boom to the monument, and lowers the stage from the hook to its place.</summary>
    public IEnumerator LowerStage()
    {
        yield return preparation;

        HelperCore.TriggerAudio("monument_crane");
        yield return Animate(WaitingAngle, 0, value => angleToMonument = value, TurnSeconds);
        yield return Animate(hookPosition, hookPosition - HangingHeight, value => hookPosition = value, LowerSeconds, Ease.QuadIn);

        // the hook leaves the stage there, and rises again
        stage = null;
        Animate(hookPosition, hookPosition + HangingHeight, value => hookPosition = value, TurnAwaySeconds);
    }

    /// <summary>Lets the crane turn away from the monument. It stays there until it is removed.</summary>
    public void TurnAside() => StartRoutine(MovementRoutine, TurnAway());

    /// <summary>Lets the crane disappear, while the view leaves the monument.</summary>
    public void Remove()
    {
        World.Tweens.Kill(this);
        StartRoutine(MovementRoutine, AnimateRemoval());
    }

    IEnumerator AnimateRemoval()
    {
        yield return TurnAway();
        yield return Animate(height, 0, value => height = value, RemovalSeconds, Ease.QuadInOut);
    }

    /// <summary>Turns the boom away from the monument, while the empty hook disappears.</summary>
    IEnumerator TurnAway()
    {
        if (angleToMonument == WaitingAngle)
            yield break;

        Animate(loadScale, 0, value => loadScale = value, AttachSeconds);
        yield return Animate(angleToMonument, WaitingAngle, value => angleToMonument = value, TurnAwaySeconds, Ease.QuadInOut);
    }

    /// <summary>Changes a value of the crane gradually, and moves the crane's parts accordingly.</summary>
    ValueTween<float> Animate(float from, float to, Action<float> write, float seconds, Ease ease = Ease.QuadOut) => this.TweenValue(() => from, to, value =>
    {
        write(value);
        MoveParts();
    }, seconds, ease);

    void MoveParts()
    {
        mast.Object.SetActive(height > 0);
        mast.Object.LocalScale = new(1, height / ModelHeight, 1);
        boom.LocalScale = new(1, 1, Math.Clamp(height / HeightWithFullBoom, 0.1f, 1));
        boom.LocalEulerAngles = new(0, directionToMonument + angleToMonument, 0);

        hook.SetActive(loadScale > 0);
        hook.LocalScale = new(loadScale);
        hook.LocalPosition = GetGroundBelowBoom() + new Vector3(0, hookPosition, 0);

        // the rope's model is 1 metre long
        rope.LocalScale = new(1, MathF.Max(0, height - hookPosition - HookHeight), 1);
        if (stage is not null)
            MoveStageToHook(stage);
    }

    /// <summary>Moves a stage so that its upper end hangs on the hook.</summary>
    void MoveStageToHook(ModelView hangingStage)
    {
        // a stage's model contains its height on the monument
        var stageTop = hangingStage.Model.Bounds.Max.Y;
        hangingStage.Object.LocalScale = new(loadScale);
        hangingStage.Object.LocalPosition = hook.LocalPosition - new Vector3(0, stageTop * loadScale, 0);
    }

    /// <summary>Returns the position on the ground below the end of the boom. The monument's position is (0, 0, 0).</summary>
    Vector3 GetGroundBelowBoom()
    {
        var boomRotation = Maths.AnglesToRotation(new(0, angleToMonument, 0));
        return position + Vector3.Transform(-position, boomRotation);
    }
}
