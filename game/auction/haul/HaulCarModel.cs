namespace Vantor;

/// <summary>
/// The animated model of the car that is loaded after an auction. It drives in backwards, takes a box for each item, sinks under its load and drives off.
/// </summary>
public class HaulCarModel : Component
{
    public const string DriveInAnimationName = "enter", AddBoxAnimationName = "add", RemoveBoxAnimationName = "remove",
        DriveOffAnimationName = "exit", RejectBoxAnimationName = "full", StandAnimationName = "stand";

    const string AwayAnimationName = "away", RestAnimationName = "rest", DefaultBoxModel = "cardboard_box";
    const float AwayDistance = 19, EnterSeconds = 1.9f, ExitSeconds = 2.4f, FallSeconds = 0.36f, FallHeight = 2.7f, HopSeconds = 0.5f;
    const float TrailerSize = 1.5f, TrailerHook = 1.26f * TrailerSize;
    const float LoadedSink = 0.14f, LoadedTilt = 2.4f, MaxBoxSize = 0.86f, MinBoxSize = 0.3f;
    const int MaxLayers = 3;

    /// <summary>The height of a box, as a multiple of its size.</summary>
    const float BoxHeight = 0.69f;

    static readonly ParticleStyle exhaustSmoke = new()
    {
        ModelName = "puff",
        ParticlesPerSecond = 9,
        MaxParticleCount = 14,
        LifetimeSeconds = 1,
        Speed = new(0.3f, 0.6f, 0),
        SpeedSpread = new(0.2f, 0.15f, 0.2f),
        SizeOverTime = new(0.12f, 0.4f, 0.7f),
    };

    readonly List<SceneObject> loadedBoxes = [];
    readonly List<SceneObject> wheels = [];
    SceneObject body = null!, bed = null!;
    SceneObject? trailer;
    Vector3 loadingAreaSize, bodyRestPosition;
    SpringMovement sink, tilt, roll;
    ParticleEffect exhaust = null!;
    Tween? drive;
    float distanceToStop, boxSize;
    int columns = 1, rows = 1;

    /// <summary>The component that draws the car's model.</summary>
    public ModelView CarModelView { get; set; } = null!;

    /// <summary>The name of the model for the next box that is put on the car.</summary>
    public string NextBoxToLoadModelName { get; set; } = DefaultBoxModel;

    /// <summary>The index of the box that will be removed next.</summary>
    public int NextBoxToRemoveIndex { get; set; }

    /// <summary>The number of boxes that must fit on the car. The more boxes there are, the smaller they are drawn.</summary>
    public int BoxCapacity
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            ChooseBoxSize();
            ArrangeBoxes(0);
        }
    } = 24;

    /// <summary>True if the loading area has a roof. Boxes are then loaded from the side.</summary>
    bool HasRoof => CarModelView.Model.FindPoint("side") is not null;

    protected override void OnCreated()
    {
        // redraws the car's shadow in each frame, because the car moves with each box
        CarModelView.MovesConstantly = true;
        body = CarModelView.FindPart("body")!;
        bodyRestPosition = body.LocalPosition;
        for (var number = 1; CarModelView.FindPart(number == 1 ? "wheel" : $"wheel{number}") is { } wheel; number++)
            wheels.Add(wheel);
        bed = new SceneObject("bed", body);
        if (CarModelView.FindPoint("bed") is { } loadingArea && Matrix4x4.Decompose(loadingArea, out loadingAreaSize, out _, out var position))
            bed.Position = position;
        ChooseBoxSize();
        exhaust = new SceneObject("exhaust", body) { LocalPosition = new(0.6f, 0.4f, CarModelView.Model.Bounds.Min.Z) }.Add<ParticleEffect>(static effect =>
        {
            effect.Style = exhaustSmoke;
            effect.PlaysOnEnable = false;
        });
    }

    /// <summary>Shows a trailer behind the car, or hides it.</summary>
    /// <returns>The length of the trailer in metres, or 0 if it is hidden.</returns>
    public float ShowTrailerAndGetLength(bool isShown)
    {
        if (isShown && trailer is null)
        {
            // turns the trailer so that its hook points to the car, because the hook is on the right side of the trailer's model
            trailer = new SceneObject("trailer", Object)
            {
                LocalPosition = new(0, 0, CarModelView.Model.Bounds.Min.Z - TrailerHook),
                LocalEulerAngles = new(0, -90, 0),
                LocalScale = new(TrailerSize),
            };
            trailer.Add<ModelView>(static view => (view.ModelName, view.MovesConstantly) = ("car_trailer", true));
        }

        trailer?.SetActive(isShown);
        return isShown ? 1.6f * TrailerHook : 0;
    }

    /// <summary>Adds the animations of driving and loading to a car. Loading a box doesn't interrupt the drive.</summary>
    public static void AddCarAnimations(SceneObject car)
    {
        var model = car.Add<HaulCarModel>(created => created.CarModelView = car.Get<ModelView>()!);
        car.Add<Animator>()
            .AddState(new(AwayAnimationName) { OnEntered = () => model.SetDistance(AwayDistance) })
            .AddState(new(RestAnimationName))
            .AddState(new(DriveInAnimationName) { OnEntered = model.DriveIn, NextStateName = RestAnimationName })
            .AddState(new(StandAnimationName) { OnEntered = model.StandWithoutDriving, NextStateName = RestAnimationName })
            .AddState(new(AddBoxAnimationName) { OnEntered = model.AddNextBox, NextStateName = RestAnimationName })
            .AddState(new(RemoveBoxAnimationName) { OnEntered = model.RemoveNextBox, NextStateName = RestAnimationName })
            .AddState(new(RejectBoxAnimationName) { OnEntered = model.RejectBox, NextStateName = RestAnimationName })
            .AddState(new(DriveOffAnimationName) { OnEntered = model.DriveOff, NextStateName = RestAnimationName });
    }

    // --- driving

    void DriveIn()
    {
        SetDistance(AwayDistance);
        Drive(0, EnterSeconds, Ease.QuadOut).OnEnd = () =>
        {
            tilt.Speed -= 16;
            exhaust.Stop();
        };
    }

    void DriveOff()
    {
        tilt.Speed -= 34;
        Drive(AwayDistance, ExitSeconds, Ease.QuadIn).OnEnd = exhaust.Stop;
    }

    void StandWithoutDriving()
    {
        drive?.Kill();
        exhaust.Stop();
        SetDistance(0);
    }

    Tween Drive(float targetDistance, float seconds, Ease ease)
    {
        drive?.Kill();
        exhaust.Play();
        return drive = this.TweenValue(() => distanceToStop, targetDistance, SetDistance, seconds, ease);
    }

    void SetDistance(float distance)
    {
        foreach (var wheel in wheels)
            wheel.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitX, (distance - distanceToStop) / wheel.LocalPosition.Y);
        distanceToStop = distance;
        Object.LocalPosition = new(0, 0, distance);
    }

    // --- loading

    /// <summary>Chooses the largest size at which all boxes, and one that is rejected, fit on the car in three layers, or in fewer if the roof is too low
    /// for three.</summary>
    void ChooseBoxSize()
    {
        if (loadingAreaSize == default)
            return;

        for (boxSize = MaxBoxSize; boxSize > MinBoxSize; boxSize -= 0.02f)
        {
            columns = Math.Max(1, (int)(loadingAreaSize.X / boxSize));
            rows = Math.Max(1, (int)(loadingAreaSize.Z / (boxSize * 0.8f)));
            var layers = HasRoof ? Math.Min(MaxLayers, (int)(loadingAreaSize.Y / (boxSize * BoxHeight))) : MaxLayers;
            if (columns * rows * layers > BoxCapacity)
                return;
        }
    }

    /// <summary>Returns the position of a box on the car. Loading starts behind the cab and on the far side, so that no box hides a later one.</summary>
    Vector3 GetBoxPosition(int boxIndex)
    {
        var (layer, placeInLayer) = Math.DivRem(boxIndex, columns * rows);
        var (row, column) = Math.DivRem(placeInLayer, columns);
        return new((column - (columns - 1) / 2f) * loadingAreaSize.X / columns, layer * boxSize * BoxHeight,
            ((rows - 1) / 2f - row) * loadingAreaSize.Z / rows);
    }

    void AddNextBox() => loadedBoxes.Add(DropBox(GetBoxPosition(loadedBoxes.Count), () =>
    {
        sink.Speed -= 1.3f;
        roll.Speed += World.Random.Next(-14, 15);
    }));

    /// <summary>Drops a box on the full car. The car rocks, and the box falls off again.</summary>
    void RejectBox()
    {
        roll.Speed += 70;
        sink.Speed -= 0.9f;
        var position = GetBoxPosition(loadedBoxes.Count);
        SceneObject rejectedBox = null!;
        rejectedBox = DropBox(position, () =>
        {
            roll.Speed -= 40;
            rejectedBox.TweenRotation(Quaternion.CreateFromAxisAngle(Vector3.UnitX, 3), HopSeconds);
            rejectedBox.TweenValue(static () => 0f, 1, progress =>
            {
                rejectedBox.LocalPosition = position + new Vector3(2.6f * progress, 2.2f * progress - 4.4f * progress * progress, 0);
                rejectedBox.LocalScale = new(boxSize * MathF.Min(1, 3 * (1 - progress)));
            }, HopSeconds, Ease.Linear).OnEnd = rejectedBox.Destroy;
        });
    }

    SceneObject DropBox(Vector3 position, Action onLanded)
    {
        var startPosition = HasRoof ? position + new Vector3(2.6f, 0.5f, 0) : position + new Vector3(0, FallHeight, 0);
        var newBox = new SceneObject("box", bed)
        {
            LocalPosition = startPosition,
            LocalEulerAngles = new(0, 90 + World.Random.Next(-6, 7), 0),
            LocalScale = new(boxSize * 0.98f),
        };
        newBox.Add<ModelView>(view => (view.ModelName, view.MovesConstantly) =
            (ModelLibrary.Shared.ContainsModel(NextBoxToLoadModelName) ? NextBoxToLoadModelName : DefaultBoxModel, true));
        newBox.TweenLocalPosition(position, FallSeconds, Ease.QuadIn).OnEnd = onLanded;
        return newBox;
    }

    void RemoveNextBox()
    {
        if (NextBoxToRemoveIndex >= loadedBoxes.Count)
            return;

        var removedBox = loadedBoxes[NextBoxToRemoveIndex];
        loadedBoxes.RemoveAt(NextBoxToRemoveIndex);
        World.Tweens.Kill(removedBox);
        removedBox.TweenLocalPosition(removedBox.LocalPosition + new Vector3(0.6f, 0.9f, 0), 0.22f);
        removedBox.TweenScale(Vector3.Zero, 0.22f, Ease.BackIn).OnEnd = removedBox.Destroy;
        sink.Speed += 0.8f;

        // the remaining boxes move together to close the gap
        ArrangeBoxes(NextBoxToRemoveIndex);
    }

    /// <summary>Moves the boxes from this index on to their places, and gives them the current size.</summary>
    void ArrangeBoxes(int firstIndex)
    {
        for (var index = firstIndex; index < loadedBoxes.Count; index++)
        {
            World.Tweens.Kill(loadedBoxes[index]);
            loadedBoxes[index].TweenLocalPosition(GetBoxPosition(index), 0.25f);
            loadedBoxes[index].TweenScale(new(boxSize * 0.98f), 0.25f);
        }
    }

    protected override void OnStep()
    {
        var loadFraction = loadedBoxes.Count / MathF.Max(1, BoxCapacity);
        var restingSink = -LoadedSink * loadFraction;
        var restingTilt = -LoadedTilt * loadFraction;
        if (sink.IsAtRest(restingSink) && tilt.IsAtRest(restingTilt) && roll.IsAtRest(0))
            return;

        sink.MoveTowardsTarget(restingSink, 9, World.Time.DeltaSeconds);
        tilt.MoveTowardsTarget(restingTilt, 8, World.Time.DeltaSeconds);
        roll.MoveTowardsTarget(0, 5.4f, World.Time.DeltaSeconds);
        body.LocalPosition = bodyRestPosition + new Vector3(0, sink.CurrentValue, 0);
        body.LocalEulerAngles = new(tilt.CurrentValue, 0, roll.CurrentValue);
    }

    /// <summary>A value that moves towards a target like a spring: it swings past the target until it comes to rest there.</summary>
    struct SpringMovement
    {
        const float Stiffness = 210;

        public float CurrentValue, Speed;

        public readonly bool IsAtRest(float target) => MathF.Abs(CurrentValue - target) + MathF.Abs(Speed) < 0.002f;

        public void MoveTowardsTarget(float target, float damping, float deltaSeconds)
        {
            Speed += ((target - CurrentValue) * Stiffness - Speed * damping) * deltaSeconds;
            CurrentValue += Speed * deltaSeconds;
        }
    }
}
