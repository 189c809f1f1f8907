namespace Vantor;

/// <summary>
/// The animated model of the car that is loaded after an auction. It drives in backwards, takes a box for each item, sinks under its load and drives off.
/// </summary>
public class HaulCarModel : Component
{
    public const string DriveInAnimationName = "enter", AddBoxAnimationName = "add", RemoveBoxAnimationName = "remove",
        DriveOffAnimationName = "exit", RejectBoxAnimationName = "full", StandAnimationName = "stand";

    const string AwayAnimationName = "away", RestAnimationName = "rest", DefaultBoxModel = "cardboard_box";

    /// <summary>How far from its stop the car disappears, in metres.</summary>
    const float AwayDistance = 19;

    /// <summary>How far from its stop the car appears, just outside the picture. With a trailer, the picture shows more.</summary>
    const float DriveInDistance = 12, DriveInDistanceWithTrailer = AwayDistance;

    const float DriveOffSeconds = 1.8f;

    /// <summary>How long the arriving car drives until it stands still.</summary>
    public const float DriveInSeconds = 1.3f;

    /// <summary>How far the body of a fully loaded car sinks, in metres.</summary>
    const float FullLoadSink = 0.14f;

    /// <summary>How far the rear of a fully loaded car hangs down, in degrees.</summary>
    const float FullLoadTilt = 2.4f;

    const float TrailerScale = 1.5f;

    /// <summary>The distance from the middle of the trailer to its hook, in metres.</summary>
    const float TrailerHookDistance = 1.26f * TrailerScale;

    const float TrailerLength = 1.6f * TrailerHookDistance;

    const float MaxBoxSize = 0.86f, MinBoxSize = 0.3f, BoxSizeStep = 0.02f;

    /// <summary>The height of a box, as a multiple of its size.</summary>
    const float BoxHeight = 0.69f;

    /// <summary>The smallest distance between two rows of boxes, as a multiple of the size of a box.</summary>
    const float RowDistance = 0.8f;

    /// <summary>How many boxes can lie on top of each other.</summary>
    const int MaxLayers = 3;

    const float DropSeconds = 0.5f, FallOffSeconds = 0.5f, RemoveSeconds = 0.22f, ArrangeSeconds = 0.25f;

    /// <summary>How far beside its place on the car a box comes from if it is loaded from the side, and ends if it falls off.</summary>
    const float SideDistance = 2.6f;

    /// <summary>How far above its place on an open car a box comes from, in metres.</summary>
    const float DropHeight = 1.7f;

    static readonly ParticleStyle exhaustSmoke = new()
    {
        ModelName = "puff",
        ParticlesPerSecond = 40,
        MaxParticleCount = 36,
        LifetimeSeconds = 0.8f,

        // the puffs overlap and form one cloud, because the car drives fast
        StartArea = new(0.3f, 0.1f, 1.2f),
        Speed = new(0.2f, 0.6f, 0),
        SpeedSpread = new(0.5f, 0.4f, 0.8f),
        SizeOverTime = new(0.2f, 0.6f, 0.9f),
    };

    readonly List<SceneObject> wheels = [];
    SceneObject body = null!;
    SceneObject? trailer, sideWall;
    ParticleEffect exhaust = null!;
    Tween? drive;

    /// <summary>The distance from the car to its stop, the place where it is loaded, in metres.</summary>
    float distanceToStop;

    /// <summary>The position of the body without load.</summary>
    Vector3 bodyRestPosition;

    /// <summary>How high the body is above its position without load, in metres. The value is negative while the body is lower.</summary>
    SpringMovement bodyHeight;

    /// <summary>The rotation of the body in degrees. Tilt lowers the front, or the rear if it is negative. Roll lowers one side.</summary>
    SpringMovement bodyTilt, bodyRoll;

    /// <summary>The parent of the boxes, in the middle of the loading area's floor.</summary>
    SceneObject bed = null!;
    Vector3 loadingAreaSize;
    readonly List<SceneObject> loadedBoxes = [];
    float boxSize;

    /// <summary>The time at which the last box lands on the car.</summary>
    double lastLandingTime;

    /// <summary>The number of boxes side by side, and one behind the other, in each layer.</summary>
    int columns = 1, rows = 1;

    /// <summary>The component that draws the car's model.</summary>
    public ModelView CarModelView { get; set; } = null!;

    /// <summary>The name of the model for the next box that is put on the car.</summary>
    public string NextBoxToLoadModelName { get; set; } = DefaultBoxModel;

    /// <summary>The point in the world from which the next box flies to the car. If it is null, the box appears beside its place.</summary>
    public Vector3? NextBoxStart { get; set; }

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
            ArrangeBoxes(firstIndex: 0);
        }
    } = 24;

    /// <summary>True if the loading area has a roof. Boxes are then loaded from the side.</summary>
    bool HasRoof => CarModelView.Model.FindPoint("side") is not null;

    /// <summary>The scale of a box on the car. It leaves a small gap between the boxes.</summary>
    Vector3 BoxScale => new(boxSize * 0.98f);

    protected override void OnCreated()
    {
        // the car moves with each box, so its shadow must be redrawn in each frame
        CarModelView.MovesConstantly = true;

        body = CarModelView.FindPart("body")!;
        bodyRestPosition = body.LocalPosition;
        sideWall = HaulCarModels.FindSideWall(CarModelView);
        OpenSideWall();
        FindWheels();
        CreateBed();
        ChooseBoxSize();

        // the exhaust only smokes while the car drives off. A car that comes backwards would drive through its own smoke
        var exhaustPipe = new SceneObject("exhaust", body) { LocalPosition = new(0.6f, 0.4f, CarModelView.Model.Bounds.Min.Z) };
        exhaust = exhaustPipe.Add<ParticleEffect>(static effect =>
        {
            effect.Style = exhaustSmoke;
            effect.PlaysOnEnable = false;
        });
    }

    /// <summary>Opens the side of a car with a roof, so that it can be loaded.</summary>
    void OpenSideWall()
    {
        if (sideWall is null)
            return;

        World.Tweens.Kill(sideWall);
        sideWall.LocalScale = HaulCarModels.RolledUpScale;
    }

    /// <summary>Finds the wheels of the model, which are named "wheel", "wheel2", "wheel3" and so on.</summary>
    void FindWheels()
    {
        var wheel = CarModelView.FindPart("wheel");
        while (wheel is not null)
        {
            wheels.Add(wheel);
            wheel = CarModelView.FindPart($"wheel{wheels.Count + 1}");
        }
    }

    /// <summary>Creates the parent of the boxes on the floor of the loading area, which the model marks with a point named "bed".</summary>
    void CreateBed()
    {
        bed = new SceneObject("bed", body);
        if (CarModelView.FindPoint("bed") is not { } loadingArea)
            return;

        // the scale of this point is the size of the loading area
        if (Matrix4x4.Decompose(loadingArea, out loadingAreaSize, out _, out var position))
            bed.Position = position;
    }

    /// <summary>Shows a trailer behind the car, or hides it.</summary>
    /// <returns>The length of the trailer in metres, or 0 if it is hidden.</returns>
    public float ShowTrailerAndGetLength(bool isShown)
    {
        if (isShown && trailer is null)
            CreateTrailer();
        trailer?.SetActive(isShown);
        return isShown ? TrailerLength : 0;
    }

    void CreateTrailer()
    {
        trailer = new SceneObject("trailer", Object)
        {
            LocalPosition = new(0, 0, CarModelView.Model.Bounds.Min.Z - TrailerHookDistance),

            // turns the hook towards the car, because it is on the right side of the trailer's model
            LocalEulerAngles = new(0, -90, 0),
            LocalScale = new(TrailerScale),
        };
        trailer.Add<ModelView>(static view =>
        {
            view.ModelName = "car_trailer";
            view.MovesConstantly = true;
        });
    }

    /// <summary>Adds the animations of driving and loading to a car. At first, the car is out of sight.</summary>
    public static void AddCarAnimations(SceneObject car)
    {
        var model = car.Add<HaulCarModel>(created => created.CarModelView = car.Get<ModelView>()!);
        var animator = car.Add<Animator>()
            .AddState(new(AwayAnimationName) { OnEntered = () => model.SetDistance(AwayDistance) })
            .AddState(new(RestAnimationName));
        AddMovement(DriveInAnimationName, model.DriveIn);
        AddMovement(StandAnimationName, model.StandWithoutDriving);
        AddMovement(AddBoxAnimationName, model.AddNextBox);
        AddMovement(RemoveBoxAnimationName, model.RemoveNextBox);
        AddMovement(RejectBoxAnimationName, model.RejectBox);
        AddMovement(DriveOffAnimationName, model.DriveOff);

        // a state only starts its movement, and ends at once. So a box can be loaded while the car is still driving
        void AddMovement(string stateName, Action start) =>
            animator.AddState(new(stateName) { OnEntered = start, NextStateName = RestAnimationName });
    }

    // --- driving

    /// <summary>Lets the car appear and drive backwards to its stop.</summary>
    void DriveIn()
    {
        var hasTrailer = trailer?.IsActiveSelf == true;
        SetDistance(hasTrailer ? DriveInDistanceWithTrailer : DriveInDistance);
        var drivingIn = Drive(targetDistance: 0, DriveInSeconds, Ease.QuadOut);

        // the rear dips, because the car stops while it is driving backwards
        drivingIn.OnEnd = () => bodyTilt.Speed -= 16;
    }

    /// <summary>Lets the car drive off as soon as the last box has landed on it.</summary>
    void DriveOff()
    {
        var secondsUntilLanded = (float)(lastLandingTime - World.Time.ScaledSeconds);
        if (secondsUntilLanded > 0)
            CallLater(secondsUntilLanded, StartDrivingOff);
        else
            StartDrivingOff();
    }

    void StartDrivingOff()
    {
        sideWall?.TweenScale(Vector3.One, HaulCarModels.SideWallSeconds, Ease.QuadIn);

        // the rear dips, because the car accelerates
        bodyTilt.Speed -= 34;
        exhaust.Play();
        var drivingOff = Drive(targetDistance: AwayDistance, DriveOffSeconds, Ease.QuadIn);
        drivingOff.OnEnd = exhaust.Stop;
    }

    void StandWithoutDriving()
    {
        drive?.Kill();
        exhaust.Stop();
        OpenSideWall();
        SetDistance(0);
    }

    /// <summary>Moves the car to a distance from its stop.</summary>
    Tween Drive(float targetDistance, float seconds, Ease ease)
    {
        drive?.Kill();
        drive = this.TweenValue(() => distanceToStop, targetDistance, SetDistance, seconds, ease);
        return drive;
    }

    /// <summary>Moves the car to a distance from its stop, and turns the wheels accordingly.</summary>
    void SetDistance(float distance)
    {
        var drivenMetres = distance - distanceToStop;
        foreach (var wheel in wheels)
        {
            // the wheels stand on the ground, so the height of their axle is their radius
            var radius = wheel.LocalPosition.Y;
            wheel.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitX, drivenMetres / radius);
        }

        distanceToStop = distance;
        Object.LocalPosition = new(0, 0, distance);
    }

    // --- loading

    /// <summary>Chooses the largest size at which all boxes fit on the car. If they don't fit even at the smallest size, they are stacked higher.</summary>
    void ChooseBoxSize()
    {
        if (loadingAreaSize == default)
            return;

        // when the car is full, one more box lands on it before it falls off
        var neededPlaceCount = BoxCapacity + 1;
        var size = MaxBoxSize;
        while (size > MinBoxSize)
        {
            var places = CountPlaces(size);
            (columns, rows) = (places.Columns, places.Rows);
            if (places.Columns * places.Rows * places.Layers >= neededPlaceCount)
                break;
            size -= BoxSizeStep;
        }

        boxSize = size;
    }

    /// <summary>Returns how many boxes of a size have space side by side, one behind the other, and on top of each other.</summary>
    (int Columns, int Rows, int Layers) CountPlaces(float size)
    {
        var columnCount = Math.Max(1, (int)(loadingAreaSize.X / size));
        var rowCount = Math.Max(1, (int)(loadingAreaSize.Z / (size * RowDistance)));
        var layerCount = MaxLayers;
        if (HasRoof)
            layerCount = Math.Min(MaxLayers, (int)(loadingAreaSize.Y / (size * BoxHeight)));
        return (columnCount, rowCount, layerCount);
    }

    /// <summary>Returns the position of a box on the car. Loading starts behind the cab and on the far side, so that no box hides a later one.</summary>
    Vector3 GetBoxPosition(int boxIndex)
    {
        var (layer, placeInLayer) = Math.DivRem(boxIndex, columns * rows);
        var (row, column) = Math.DivRem(placeInLayer, columns);

        // X grows towards the near side, and Z towards the cab
        var columnsFromMiddle = column - (columns - 1) / 2f;
        var rowsFromMiddle = (rows - 1) / 2f - row;
        return new(
            columnsFromMiddle * loadingAreaSize.X / columns,
            layer * boxSize * BoxHeight,
            rowsFromMiddle * loadingAreaSize.Z / rows);
    }

    /// <summary>Drops a box on the next free place on the car, which then rocks a little.</summary>
    void AddNextBox()
    {
        var position = GetBoxPosition(loadedBoxes.Count);
        var newBox = DropBox(position, onLanded: _ =>
        {
            bodyHeight.Speed -= 1.3f;
            bodyRoll.Speed += World.Random.Next(-14, 15);
        });
        loadedBoxes.Add(newBox);
    }

    /// <summary>Drops a box on the full car. The car rocks, and the box falls off again.</summary>
    void RejectBox()
    {
        bodyRoll.Speed += 70;
        bodyHeight.Speed -= 0.9f;
        var positionOnTop = GetBoxPosition(loadedBoxes.Count);
        DropBox(positionOnTop, onLanded: box =>
        {
            bodyRoll.Speed -= 40;
            LetBoxFallOff(box);
        });
    }

    /// <summary>Lets a new box fly to its place on the car in an arc. It comes from above, or from the side if the car has a roof.</summary>
    SceneObject DropBox(Vector3 position, Action<SceneObject> onLanded)
    {
        // all boxes have the same direction, except for a few degrees
        var turnDegrees = 90 + World.Random.Next(-6, 7);
        var newBox = new SceneObject("box", bed) { LocalEulerAngles = new(0, turnDegrees, 0) };

        // only some categories of items have a box of their own
        var hasModel = ModelLibrary.Shared.ContainsModel(NextBoxToLoadModelName);
        newBox.Add<ModelView>(view =>
        {
            view.ModelName = hasModel ? NextBoxToLoadModelName : DefaultBoxModel;
            view.MovesConstantly = true;
        });

        var besidePlace = position + (HasRoof ? new Vector3(SideDistance, 0, 0) : new Vector3(0, DropHeight, 0));
        var start = NextBoxStart is { } worldPosition ? Vector3.Transform(worldPosition, bed.WorldToLocal) : besidePlace;
        ShowDrop(progress: 0);
        lastLandingTime = World.Time.ScaledSeconds + DropSeconds;
        newBox.TweenValue(static () => 0f, 1, ShowDrop, DropSeconds, Ease.Linear).OnEnd = () => onLanded(newBox);
        return newBox;

        void ShowDrop(float progress)
        {
            // the box flies towards the point beside its place first, and then turns towards its place
            const float growthEnd = 0.35f;
            newBox.LocalScale = BoxScale * Maths.InverseLerp(0, growthEnd, progress);
            var wayToPointBeside = Vector3.Lerp(start, besidePlace, progress);
            var wayToPlace = Vector3.Lerp(besidePlace, position, progress);
            newBox.LocalPosition = Vector3.Lerp(wayToPointBeside, wayToPlace, progress);
        }
    }

    /// <summary>Lets a box jump up, turn over and fall off the side of the car. At the end it shrinks and disappears.</summary>
    void LetBoxFallOff(SceneObject box)
    {
        var startPosition = box.LocalPosition;
        box.TweenRotation(Quaternion.CreateFromAxisAngle(Vector3.UnitX, 3), FallOffSeconds);
        box.TweenValue(static () => 0f, 1, ShowFall, FallOffSeconds, Ease.Linear).OnEnd = box.Destroy;

        void ShowFall(float progress)
        {
            // the box flies to the side like a thrown object: first up, then down
            const float startSpeed = 2.2f, gravity = 4.4f;
            var height = startSpeed * progress - gravity * progress * progress;
            box.LocalPosition = startPosition + new Vector3(SideDistance * progress, height, 0);

            // it keeps its size at first, and shrinks to nothing in the last third of the time
            var sizeFraction = MathF.Min(1, 3 * (1 - progress));
            box.LocalScale = new(boxSize * sizeFraction);
        }
    }

    /// <summary>Lifts a box off the car. The remaining boxes move together to close the gap.</summary>
    void RemoveNextBox()
    {
        if (NextBoxToRemoveIndex >= loadedBoxes.Count)
            return;

        var removedBox = loadedBoxes[NextBoxToRemoveIndex];
        loadedBoxes.RemoveAt(NextBoxToRemoveIndex);
        World.Tweens.Kill(removedBox);
        removedBox.TweenLocalPosition(removedBox.LocalPosition + new Vector3(0.6f, 0.9f, 0), RemoveSeconds);
        removedBox.TweenScale(Vector3.Zero, RemoveSeconds, Ease.BackIn).OnEnd = removedBox.Destroy;

        // the car swings up a little, because it carries less
        bodyHeight.Speed += 0.8f;
        ArrangeBoxes(firstIndex: NextBoxToRemoveIndex);
    }

    /// <summary>Moves the boxes from this index on to their places, and gives them the current size.</summary>
    void ArrangeBoxes(int firstIndex)
    {
        for (var index = firstIndex; index < loadedBoxes.Count; index++)
        {
            var box = loadedBoxes[index];
            World.Tweens.Kill(box);
            box.TweenLocalPosition(GetBoxPosition(index), ArrangeSeconds);
            box.TweenScale(BoxScale, ArrangeSeconds);
        }
    }

    // --- the springs

    /// <summary>Lets the body swing on its springs until it rests as low as its load presses it.</summary>
    protected override void OnStep()
    {
        var loadFraction = loadedBoxes.Count / MathF.Max(1, BoxCapacity);
        var restingHeight = -FullLoadSink * loadFraction;
        var restingTilt = -FullLoadTilt * loadFraction;
        if (bodyHeight.IsAtRest(restingHeight) && bodyTilt.IsAtRest(restingTilt) && bodyRoll.IsAtRest(0))
            return;

        var deltaSeconds = World.Time.DeltaSeconds;
        bodyHeight.MoveTowardsTarget(restingHeight, damping: 9, deltaSeconds);
        bodyTilt.MoveTowardsTarget(restingTilt, damping: 8, deltaSeconds);
        bodyRoll.MoveTowardsTarget(target: 0, damping: 5.4f, deltaSeconds);
        body.LocalPosition = bodyRestPosition + new Vector3(0, bodyHeight.CurrentValue, 0);
        body.LocalEulerAngles = new(bodyTilt.CurrentValue, 0, bodyRoll.CurrentValue);
    }

    /// <summary>A value that moves towards a target like a spring: it swings past the target until it comes to rest there.</summary>
    struct SpringMovement
    {
        const float Stiffness = 210;

        public float CurrentValue, Speed;

        public readonly bool IsAtRest(float target) => MathF.Abs(CurrentValue - target) + MathF.Abs(Speed) < 0.002f;

        public void MoveTowardsTarget(float target, float damping, float deltaSeconds)
        {
            var acceleration = (target - CurrentValue) * Stiffness - Speed * damping;
            Speed += acceleration * deltaSeconds;
            CurrentValue += Speed * deltaSeconds;
        }
    }
}
