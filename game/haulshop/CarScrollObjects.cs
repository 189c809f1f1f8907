namespace Vantor;

/// <summary>Scrolls through the haul shop's cars, which always drive forwards: the next one comes from the right, and the previous one from the left.
/// When a car has stopped, the turntable turns it so that all cars are shown at the same angle.</summary>
public class CarScrollObjects : ObjectsScroll<CarData, CarObjectsScrollCell, ContextCarsScroll>
{
    /// <summary>The cars need about three times this duration to reach their places.</summary>
    const float SmoothSeconds = 0.3f;

    /// <summary>How fast the cars drive at most, in metres per second.</summary>
    const float MaxSpeed = 16;

    /// <summary>The time in which the turntable turns its car into the opposite direction.</summary>
    const float TurnSeconds = 0.95f;

    /// <summary>The time after which the car starts. It has almost turned then.</summary>
    public const float SecondsBeforeStart = 0.72f;

    /// <summary>Turns the turntable, and the cars of all cells.</summary>
    public SyncAutoRotation autoRotation = null!;
    public SceneObject turntable = null!;

    /// <summary>How fast the carousel moves, in metres per second.</summary>
    float metresPerSecond;

    /// <summary>1 while the cars point to the left, -1 while they point to the right, and a number between them while they turn.</summary>
    float mirrorFactor = 1;

    /// <summary>The time at which the car on the turntable has turned so far that it can start.</summary>
    double turnedTime;

    /// <summary>True while the car on the turntable must wait, because it still points into the wrong direction.</summary>
    public bool IsTurningCar => World.Time.ScaledSeconds < turnedTime;

    /// <summary>True if a car stands on the turntable, or has only just started.</summary>
    bool IsCarOnTurntable
    {
        get
        {
            // while a car is on the turntable, the carousel has moved by a multiple of the distance between two cars
            const float turntableRadius = 1;
            var metresToNearestCar = MathF.IEEERemainder(container.LocalPosition.X, spacing);
            return MathF.Abs(metresToNearestCar) < turntableRadius;
        }
    }

    protected override void OnCreated() => Context = new();

    public override void ScrollTo(int index)
    {
        if (index != Index)
            PrepareToDrive(toRight: index < Index);
        base.ScrollTo(index);
    }

    protected override void OnStep()
    {
        var lastX = container.LocalPosition.X;
        base.OnStep();

        // the player can also swipe the cars to either side
        var movement = container.LocalPosition.X - lastX;
        var isSwiped = movement != 0 && IsPressed;
        if (isSwiped)
            PrepareToDrive(toRight: movement > 0);

        // a car that has come from the left still points to the right. When it has stopped, it turns back
        const float invisibleDistance = 0.06f;
        var hasStopped = RemainingDistance < invisibleDistance && !IsTurningCar && !IsPressed;
        if (hasStopped)
            PrepareToDrive(toRight: false);
    }

    /// <summary>Turns the car on the turntable into the direction in which it will drive. Cars that are already driving keep their direction.</summary>
    void PrepareToDrive(bool toRight)
    {
        if (Context!.AreDrivingRight == toRight || !IsCarOnTurntable)
            return;

        Context.AreDrivingRight = toRight;
        turnedTime = World.Time.ScaledSeconds + SecondsBeforeStart;
        World.Tweens.Kill(this);

        // the car points to the right when its angles are mirrored
        this.TweenValue(() => mirrorFactor, toRight ? -1 : 1, MirrorAngles, TurnSeconds, Ease.SineInOut);
    }

    /// <summary>Sets how far the angles of the turntable and its car are mirrored.</summary>
    /// <param name="factor">1 for a car that points to the left, and -1 for one that points to the right.</param>
    void MirrorAngles(float factor)
    {
        mirrorFactor = factor;
        autoRotation.startRotation = HaulShopController.CarRotation * factor;
        autoRotation.directionRotation = Vector3.UnitY * factor;
    }

    /// <summary>Creates the cells and lets the cars in them turn.</summary>
    protected override void CreatePoolCells()
    {
        base.CreatePoolCells();
        autoRotation.transformRotationList = [turntable, .. poolCellList.Select(static cell => cell.carParent)];
    }

    /// <summary>Lets the cars start and brake gently.</summary>
    protected override Vector3 GetNextPosition(Vector3 position, Vector3 targetContainerPosition)
    {
        if (IsTurningCar)
            return position;

        const float invisibleDistance = 0.002f;
        var distance = targetContainerPosition.X - position.X;
        if (MathF.Abs(distance) < invisibleDistance)
        {
            metresPerSecond = 0;
            return targetContainerPosition;
        }

        // the cars are faster if several of them must pass
        var carCount = MathF.Max(1, MathF.Abs(distance) / spacing);
        var nextX = Maths.SpringTowards(position.X, targetContainerPosition.X, ref metresPerSecond,
            SmoothSeconds, World.Time.DeltaSeconds, maxSpeed: carCount * MaxSpeed);
        return position with { X = nextX };
    }
}
