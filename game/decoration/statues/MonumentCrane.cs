namespace Vantor;

/// <summary>The crane beside an unfinished monument. It brings a new building stage on its hook, and lowers it onto the monument.</summary>
public sealed class MonumentCrane : Component
{
    /// <summary>How much higher than the new stage the crane is.</summary>
    public const float Headroom = 7;

    /// <summary>The same height with the balloons that carry the crane away from a complete monument.</summary>
    public const float HeadroomWithBalloons = 11;

    /// <summary>The state of a stage's model in which only those shapes are visible that hang on the crane.</summary>
    const string HangingState = "act_hanging";

    /// <summary>The name of the routine that moves the crane. A new movement ends the previous one.</summary>
    const string MovementRoutine = "movement";

    /// <summary>The height of the boom's lower side in the crane's model.</summary>
    const float BoomHeightInModel = 15.7f;

    /// <summary>The length of the ropes between the hook and a stage, and the length of the hook itself.</summary>
    const float SlingLength = 1.6f, HookLength = 0.5f;

    /// <summary>The height above its place on the monument at which a stage hangs before the crane lowers it.</summary>
    const float HangingHeight = 4;

    /// <summary>The height by which the crane lifts a new stage while the view approaches, and the duration of this movement.</summary>
    const float LiftHeight = 3, LiftSeconds = 0.7f;

    /// <summary>The angle between the boom and the monument while the crane waits. With a smaller one, a stage on the hook would touch the monument.</summary>
    const float WaitingAngle = 75;

    /// <summary>The size of the balloons, and the height in metres to which they carry the crane. The player no longer sees it there.</summary>
    const float BalloonScale = 2.9f, FlightHeight = 60;

    const float BalloonGrowthSeconds = 0.4f, FlightSeconds = 2.4f;

    const float AttachSeconds = 0.35f, TurnSeconds = 0.9f, LowerSeconds = 1.1f, TurnAwaySeconds = 0.8f;

    static readonly Vector3 position = new(-6, 0, -5.2f);

    ModelView mast = null!;
    SceneObject boom = null!, hook = null!, rope = null!, sling = null!;

    /// <summary>The balloons that carry the crane away from the complete monument.</summary>
    SceneObject balloons = null!;

    /// <summary>The stage that the crane brings; null if there is none.</summary>
    ModelView? stage;
    Routine? preparation;

    /// <summary>The place on the monument above which the crane lowers its hook. The monument's own position is (0, 0, 0).</summary>
    Vector3 placeOnMonument = new(0, 0, -1);

    /// <summary>The height of the boom above the ground.</summary>
    float boomHeight;

    /// <summary>The angle in degrees by which the boom must still turn, until its hook is above the monument.</summary>
    float angleToMonument = WaitingAngle;

    bool IsTurnedAway => angleToMonument == WaitingAngle;

    /// <summary>The height of the hook above the ground.</summary>
    float hookHeight;

    /// <summary>The size of the stage on the hook and of the ropes that hold it, from 0 (invisible) to 1.</summary>
    float loadScale;

    /// <summary>The distances between the ropes, as a scale of their model.</summary>
    Vector3 slingSize = Vector3.One;

    protected override void OnCreated()
    {
        mast = AddPart("monument_crane");
        mast.Object.LocalPosition = position;
        boom = mast.FindPart("boom")!;

        var hookView = AddPart("crane_hook");
        hook = hookView.Object;
        rope = hookView.FindPart("rope")!;
        sling = AddPart("crane_sling").Object;
        balloons = AddPart("cloth_balloons").Object;
        balloons.SetActive(false);
    }

    /// <summary>Returns a crane that flies away to its place, because it is needed again if the server refuses the monument.</summary>
    protected override void OnDisabled()
    {
        World.Tweens.Kill(Object);
        Object.LocalPosition = default;
        balloons.SetActive(false);
    }

    ModelView AddPart(string modelName) => new SceneObject(modelName, Object).Add<ModelView>(view => view.ModelName = modelName);

    /// <summary>Gives the waiting crane the right height for the next stage of the monument.</summary>
    public void PrepareForStage(ModelView nextStage)
    {
        var isWaiting = stage is null && IsTurnedAway;
        if (!isWaiting)
            return;

        boomHeight = GetRequiredHeight(nextStage);
        hookHeight = boomHeight - Headroom / 2;
        MoveParts();
    }

    static float GetRequiredHeight(ModelView newStage) => newStage.Model.Bounds.Max.Y + Headroom;

    /// <summary>Lets the next stage of the monument appear on the hook, and brings it above the monument.</summary>
    public void LiftStage(ModelView newStage)
    {
        if (stage == newStage)
            return;

        World.Tweens.Kill(this);
        preparation = StartRoutine(MovementRoutine, BringStage(newStage));
    }

    IEnumerator BringStage(ModelView newStage)
    {
        // the crane may still stand above the monument with the previous stage
        yield return TurnAway();

        stage = newStage;
        newStage.ModelStateName = HangingState;
        newStage.Object.SetActive(true);

        var slingPoint = GetSlingPoint(newStage);
        slingSize = new(slingPoint.ToPart.M11, 1, slingPoint.ToPart.M33);
        placeOnMonument = slingPoint.Position with { Y = 0 };

        // the stage appears below the height at which it will hang above the monument, and is then lifted
        var hookHeightAboveMonument = slingPoint.Position.Y + HangingHeight + SlingLength;
        hookHeight = hookHeightAboveMonument - LiftHeight;
        Animate(boomHeight, GetRequiredHeight(newStage), value => boomHeight = value, AttachSeconds);
        yield return Animate(0, 1, value => loadScale = value, AttachSeconds);
        yield return Animate(hookHeight, hookHeight + LiftHeight, value => hookHeight = value, LiftSeconds, Ease.QuadInOut);

        HelperCore.TriggerAudio("monument_crane");
        yield return Animate(WaitingAngle, 0, value => angleToMonument = value, TurnSeconds, Ease.SineInOut);
    }

    /// <summary>Returns the point of a stage's model at which the ropes are attached. Its scale is the distance between the ropes.</summary>
    static ModelAttachmentPoint GetSlingPoint(ModelView hangingStage) => hangingStage.Model.FindPoint("sling")!;

    /// <summary>Lowers the stage from the hook to its place, as soon as it is above the monument.</summary>
    public IEnumerator LowerStage()
    {
        yield return preparation;
        yield return Animate(hookHeight, hookHeight - HangingHeight, value => hookHeight = value, LowerSeconds, Ease.SineInOut);

        // the hook leaves the stage there, and rises again. Its ropes get closer to each other until they are gone
        stage?.ModelStateName = "";
        stage = null;
        Animate(1, 0, value => loadScale = value, TurnAwaySeconds, Ease.QuadIn);
        Animate(hookHeight, hookHeight + HangingHeight, value => hookHeight = value, TurnAwaySeconds);
    }

    /// <summary>Lets the crane turn away from the monument.</summary>
    public void TurnAside() => StartRoutine(MovementRoutine, TurnAway());

    /// <summary>Lets the crane turn away from the complete monument. Balloons then lift it into the sky.</summary>
    public void FlyAway()
    {
        if (IsActiveAndEnabled)
            StartRoutine(MovementRoutine, LiftByBalloons());
    }

    IEnumerator LiftByBalloons()
    {
        yield return TurnAway();

        // the balloons are tied to the top of the mast
        balloons.SetActive(true);
        balloons.LocalPosition = position + new Vector3(0, boomHeight, 0);
        balloons.LocalScale = default;
        yield return balloons.TweenScale(new(BalloonScale), BalloonGrowthSeconds, Ease.BackOut);

        yield return Object.TweenLocalPosition(new(0, FlightHeight, 0), FlightSeconds, Ease.QuadIn);
        Object.SetActive(false);
    }

    IEnumerator TurnAway()
    {
        if (!IsTurnedAway)
            yield return Animate(angleToMonument, WaitingAngle, value => angleToMonument = value, TurnAwaySeconds, Ease.QuadInOut);
    }

    /// <summary>Changes a value of the crane gradually, and moves the crane's parts accordingly.</summary>
    ValueTween<float> Animate(float from, float to, Action<float> write, float seconds, Ease ease = Ease.QuadOut) => this.TweenValue(() => from, to, value =>
    {
        write(value);
        MoveParts();
    }, seconds, ease);

    /// <summary>Places all parts of the crane, and the stage on its hook, where the current heights and angles say.</summary>
    void MoveParts()
    {
        mast.Object.LocalScale = new(1, boomHeight / BoomHeightInModel, 1);
        var wayToMonument = placeOnMonument - position;
        var directionToMonument = MathF.Atan2(wayToMonument.X, wayToMonument.Z) * 180 / MathF.PI;
        boom.LocalEulerAngles = new(0, directionToMonument + angleToMonument, 0);

        // the hook hangs on the boom at the distance of the monument
        var turnFromMonument = Maths.AnglesToRotation(new(0, angleToMonument, 0));
        hook.LocalPosition = position + Vector3.Transform(wayToMonument, turnFromMonument) + new Vector3(0, hookHeight, 0);

        // the rope's model is 1 metre long
        rope.LocalScale = new(1, MathF.Max(0, boomHeight - hookHeight - HookLength), 1);

        sling.SetActive(loadScale > 0);
        sling.LocalPosition = hook.LocalPosition - new Vector3(0, SlingLength, 0);
        sling.LocalScale = slingSize * new Vector3(loadScale, 1, loadScale);
        if (stage is not null)
            HangStageOnSling(stage);
    }

    void HangStageOnSling(ModelView hangingStage)
    {
        // the shapes of a stage's model are where they belong on the monument, and not around the model's origin
        hangingStage.Object.LocalScale = new(loadScale);
        hangingStage.Object.LocalPosition = sling.LocalPosition - GetSlingPoint(hangingStage).Position * loadScale;
    }
}
