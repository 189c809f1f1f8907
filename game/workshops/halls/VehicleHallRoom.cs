namespace Vantor.Assemble;

/// <summary>
/// The 3D room of a vehicle hall: a bay behind a gate. While a vehicle is being assembled, the gate is closed, and light and noise come through it.
/// </summary>
public sealed partial class VehicleHallRoom : Component
{
    /// <summary>The time that the gate needs to open.</summary>
    const float GateOpenSeconds = 1.1f;

    /// <summary>The time that the gate needs to close. It is closed before the camera has moved back from the bay.</summary>
    float GateCloseSeconds => HasDoors ? 0.65f : 0.45f;

    /// <summary>The time in which the gate opens again after it has closed only to hide how the vehicles change.</summary>
    float QuickOpenSeconds => HasDoors ? 0.9f : 0.6f;

    /// <summary>True for halls with large doors, which move more slowly than the garage's gate.</summary>
    bool HasDoors => vehicleType is FrameType.AIRCRAFT or FrameType.WATERCRAFT;

    /// <summary>The time in which the light of the work fades in and out.</summary>
    const float WorkLightFadeSeconds = 0.6f;

    /// <summary>How much faster a collected vehicle leaves after the player has tapped.</summary>
    const float HurriedSpeed = 4;

    const float DriveSeconds = 3, LaunchSeconds = 3.9f, KnockSeconds = 0.9f, HappySecondsAfterManager = 2;

    /// <summary>How often a new manager hops with raised arms to greet the player, and how long each hop takes.</summary>
    const float GreetingHops = 3, SecondsPerGreetingHop = 0.45f;

    /// <summary>The time in which a collected vehicle moves by its leave distance. It becomes faster and faster until it has left the picture.</summary>
    const float LeaveSeconds = 1.5f, SailingSeconds = 2.2f, AircraftLeaveSeconds = 2.6f;

    /// <summary>How many metres a collected vehicle moves in this time.</summary>
    const float LeaveDistance = 9.5f, AircraftLeaveDistance = 20;

    /// <summary>A collected vehicle is removed after this multiple of its leave time at the latest, even if a very wide window still shows it.</summary>
    const float MaxLeaveProgress = 1.5f;

    /// <summary>The distance after which an aircraft takes off, in metres.</summary>
    const float RollDistance = 6.5f;

    /// <summary>How fast an aircraft gains height after its start. Its height is this number × the square of the distance in metres.</summary>
    const float ClimbRate = 0.045f;

    /// <summary>The distance in metres at which the camera has followed a departing aircraft only half of the way. It follows almost the whole way at first,
    /// so that the player sees how the aircraft takes off, and then lets it fly out of the picture.</summary>
    const float HalfFollowedDistance = 20;

    /// <summary>The radius of the curve that the back wheels of a finished vehicle drive in front of the hall, in metres.</summary>
    const float CurveRadius = 6;

    /// <summary>The distance from the back wheels of a vehicle to its middle, in metres.</summary>
    const float BackWheelDistance = 1.4f;

    /// <summary>The usual brightness of the light behind the gate, and how much it changes at most while it flickers.</summary>
    const float WorkLightBrightness = 1.9f, FlickerStrength = 0.7f;

    /// <summary>How bright this light is beside a vehicle that the player watches, as a fraction of its brightness at the gate.</summary>
    const float FractionAtVehicle = 0.4f;

    const float GoldenLightBrightness = 2.6f;

    // angles of the vehicle, in degrees: in the bay, and while it drives out
    const float SideAngle = -18, NoseAngle = -90;

    // the speed at which the worker walks, and the directions in which the worker looks while walking and standing, in degrees
    const float WorkerWalkSpeed = 2.5f, WorkerWalkAngle = 70, WorkerAngle = 24, WorkerAngleAtVehicle = 62;

    // the largest size in metres with which a vehicle fits through the gate
    const float MaxVehicleLength = 4.6f, MaxAircraftLength = 4, MaxBoatLength = 5.4f, MaxVehicleHeight = 2.9f;

    // the part of the way on which a boat glides down the slipway, and the distance after which it floats, in metres
    const float SlipwayStart = 2.7f, SlipwayLength = 2.6f, MetresToWater = 5;

    /// <summary>The distance after which the bow of a boat touches the water, in metres.</summary>
    const float MetresToSplash = 3.7f;

    /// <summary>The place of the light in front of the closed gate, and in front of a covered vehicle while the player watches the work on it.</summary>
    static readonly Vector3 lightAtGate = new(0, 0.35f, 1.1f), lightAtVehicle = new(0, 0.5f, 1.3f);

    /// <summary>The place of the worker while the player watches the work, relative to the vehicle. From this side, the player sees the hand with the spanner.
    /// </summary>
    static readonly Vector3 leftBehindVehicle = new(-1.25f, 0, -0.8f);

    static readonly Vector3 bayPosition = new(0, 0, -3);

    readonly PlayAudioData gateSound = new() { audioClip = AudioList.ASSEMBLY_REVEAL_OPEN_GATE },
        workNoise = new() { audioClip = AudioList.WORKSHOP_HAMMERING, audioType = AudioType.AMBIENCE };
    readonly List<GateLeaf> gateLeaves = [];

    /// <summary>What changes in the hall as soon as the gate hides it.</summary>
    readonly List<Action> hiddenChanges = [];
    PlayAudioData engineSound = null!;
    SceneObject gate = null!, gateGlow = null!, goldenGlow = null!, turntable = null!;
    AssembledItemView? vehicleInBay;
    ModelView worker = null!;
    WorkerPose workerPose = null!;

    /// <summary>The worker's right arm with the spanner.</summary>
    SceneObject workerArm = null!;
    Lamp workLight = null!, goldenLight = null!;
    ParticleEffect confetti = null!, managerSparks = null!, splash = null!, wake = null!;
    ParticleEffect[] workEffects = [];
    VirtualCamera closeCamera = null!, revealCamera = null!;

    /// <summary>How far in front of the gate a finished vehicle stops, and its height there, in metres. The height is 0 except for boats, which float lower.
    /// </summary>
    float stopZ, stopY;

    /// <summary>The angle of a finished vehicle when it stops in front of the gate, in degrees.</summary>
    float outsideAngle;
    float gateOpenness = 1, turntableAngle, workerWalkedMetres, workerAngle = WorkerAngle, workerArmAngle;

    /// <summary>How strong the light of the work is, from 0 to 1. It fades in and out.</summary>
    float workLightStrength;
    double nextKnockTime, happyUntil, greetingFrom, greetingUntil;
    bool isWorking, hasManager, hasVehicle, isVehicleOutside, isWorkerStanding, isLightAtVehicle;

    /// <summary>How far the gate is closed, from 0 to 1.</summary>
    float GateClosedFraction => 1 - gateOpenness;

    /// <summary>True if the gate is closed, or is only open by a narrow gap.</summary>
    bool IsHallHidden => gateOpenness <= 0.04f;

    /// <summary>The camera that shows the whole front of the hall.</summary>
    public VirtualCamera frontCamera { get; private set; } = null!;

    /// <summary>Shows the bays of all slots, if the hall has several slots.</summary>
    public VehicleHallBays bays { get; private set; } = null!;

    /// <summary>The parent of the vehicle that the player is working on.</summary>
    public SceneObject vehicleParent { get; private set; } = null!;

    public FrameType vehicleType { get; private set; }

    bool isBoatyard => vehicleType == FrameType.WATERCRAFT;

    /// <summary>True while the camera shows a finished vehicle in front of the hall.</summary>
    bool IsRevealingVehicle => revealCamera.Object.IsActiveSelf;

    /// <summary>True if the gate is open or opening. It stays true while the gate closes for a moment, only to hide how the vehicles change.</summary>
    public bool ShouldGateBeOpen { get; private set; } = true;

    /// <summary>True while a vehicle is being assembled behind the gate. Changing it switches the light and the noise on or off.</summary>
    public bool IsAssembling
    {
        get => isWorking;
        set
        {
            if (isWorking == value)
                return;

            isWorking = value;
            if (value)
                SetWorkLightActive(true);
            UpdateWorkEffects();
            Send(new TriggerAudio(workNoise, mustStop: !value));
        }
    }

    /// <summary>Lets sparks and dust come out below the gate while it hides the work.</summary>
    void UpdateWorkEffects()
    {
        foreach (var effect in workEffects)
            SetPlaying(effect, IsWorkBehindGate);
        SetPlaying(managerSparks, IsWorkBehindGate && hasManager);
    }

    bool IsWorkBehindGate => isWorking && !bays.IsShowingWork && IsHallHidden;

    void SetWorkLightActive(bool isActive)
    {
        gateGlow.SetActive(isActive);
        workLight.Object.SetActive(isActive);
        foreach (var leaf in gateLeaves)
            leaf.Object.Get<ModelView>()!.ModelStateName = isActive ? "busy" : "";
    }

    /// <summary>True while the player employs a manager for this hall.
    /// The worker then knocks twice as often, and more sparks fly.</summary>
    public bool HasManager
    {
        get => hasManager;
        set
        {
            var hasContractEnded = hasManager && !value;
            if (hasContractEnded)
                happyUntil = World.Time.ScaledSeconds + HappySecondsAfterManager;
            hasManager = value;
            UpdateWorkEffects();
        }
    }

    /// <summary>True while golden light shines through the closed gate. It ends when the gate opens.</summary>
    public bool HasGoldenLight
    {
        get;
        set
        {
            field = value;
            goldenGlow.SetActive(value);
            workLight.Colour = value ? goldenLightColour : workLightColour;
        }
    }

    /// <summary>Lets the worker greet the player, who has just hired him as the manager.</summary>
    public void CelebrateManager()
    {
        // the popup with the application would hide the beginning
        const float secondsUntilPopupIsClosed = 0.3f;
        greetingFrom = World.Time.ScaledSeconds + secondsUntilPopupIsClosed;
        greetingUntil = greetingFrom + GreetingHops * SecondsPerGreetingHop;
    }

    static void SetPlaying(ParticleEffect effect, bool shouldPlay)
    {
        if (shouldPlay)
            effect.Play();
        else
            effect.Stop();
    }

    /// <summary>Opens or closes the gate. Does nothing if this has been done already.</summary>
    public void SetGateIsOpen(bool isOpen)
    {
        if (ShouldGateBeOpen == isOpen)
            return;

        ShouldGateBeOpen = isOpen;
        if (isOpen)
        {
            vehicleParent.SetActive(true);
            HasGoldenLight = false;
        }

        // a gate that is closing to hide a change goes on closing. ApplyHiddenChanges then opens it again if necessary
        var isClosingForChange = hiddenChanges.Count > 0;

        // the gate stays open while the player watches the work on a covered vehicle
        if (!isClosingForChange && !bays.IsShowingWork)
            MoveGate(isOpening: isOpen, isOpen ? GateOpenSeconds : GateCloseSeconds);
        UpdateCamera();
    }

    /// <summary>Closes the gate that has stayed open for the player to watch the work.</summary>
    public void CloseGateAfterWork() => MoveGate(isOpening: false, GateCloseSeconds);

    /// <summary>Opens or closes the gate. When it has closed, the changes that have waited for this happen behind it.</summary>
    void MoveGate(bool isOpening, float seconds)
    {
        // ends the last movement of the gate, and its shaking
        World.Tweens.Kill(gate);
        gate.LocalPosition = Vector3.Zero;

        var newOpenness = isOpening ? 1 : 0;
        var ease = isOpening ? Ease.QuadInOut : Ease.QuadIn;
        gate.TweenValue(() => gateOpenness, newOpenness, SetGateOpenness, seconds, ease).OnEnd = OnGateMoved;
    }

    void OnGateMoved()
    {
        UpdateWorkEffects();
        ApplyHiddenChanges();
    }

    /// <summary>Changes what is in the hall while the gate hides it. An open gate closes for this, and opens again.</summary>
    public void ChangeBehindGate(Action change)
    {
        hiddenChanges.Add(change);
        if (IsHallHidden)
            ApplyHiddenChanges();
        else if (ShouldGateBeOpen && hiddenChanges.Count == 1)
            MoveGate(isOpening: false, GateCloseSeconds);
    }

    /// <summary>Runs all changes that have waited until the gate hides the hall. Then opens the gate again if it should be open.</summary>
    void ApplyHiddenChanges()
    {
        if (!IsHallHidden || hiddenChanges.Count == 0)
            return;

        foreach (var change in hiddenChanges)
            change();
        hiddenChanges.Clear();

        // the floor only has a turntable while the hall shows a single vehicle
        turntable.SetActive(!bays.AreShown);

        // the worker isn't there while the hall shows a single vehicle, because the page's title would cover the worker's head in close-ups
        worker.Object.SetActive(bays.AreShown);

        // the worker doesn't walk to the new place, because there may be vehicles on the way
        worker.Object.LocalPosition = GetWorkerPlace();

        var mustOpenAgain = ShouldGateBeOpen || bays.IsShowingWork;
        if (mustOpenAgain)
            MoveGate(isOpening: true, QuickOpenSeconds);
    }

    /// <summary>True while the open gate is closed for a moment, because the vehicles behind it change.</summary>
    public bool IsHidingChange => ShouldGateBeOpen && (hiddenChanges.Count > 0 || gateOpenness < 0.9f);

    /// <summary>Puts the gate into its final position at once, if it is opening or closing.</summary>
    public void EndGateMovement()
    {
        World.Tweens.SkipToEnd(gate);

        // if the gate has closed only for a moment, it is opening now
        World.Tweens.SkipToEnd(gate);
    }

    /// <summary>Moves all leaves of the gate.</summary>
    /// <param name="openness">0 for a closed gate, and 1 for an open one.</param>
    void SetGateOpenness(float openness)
    {
        gateOpenness = openness;
        foreach (var leaf in gateLeaves)
        {
            leaf.Object.LocalPosition = leaf.ClosedPosition + leaf.OpeningMovement * openness;
            leaf.Object.LocalEulerAngles = new(0, leaf.ClosedAngle + leaf.OpeningRotation * openness, 0);
        }

        // the golden light around the gate grows and becomes brighter while the gate closes
        var glowScale = MathF.Max(0.001f, GateClosedFraction);
        goldenGlow.LocalScale = new(1, glowScale, glowScale);
        goldenLight.Intensity = GoldenLightBrightness * GateClosedFraction;
    }

    /// <summary>Shows the vehicle from near if the gate is open and there is a vehicle. Otherwise shows the front of the hall.</summary>
    void UpdateCamera() => closeCamera.Object.SetActive(ShouldGateBeOpen && hasVehicle);

    /// <summary>Scales a vehicle so that it fits through the gate, and puts it into the bay. If the gate is open, the camera moves to the vehicle.</summary>
    public void PutVehicleInBay(AssembledItemView vehicle)
    {
        World.Tweens.Kill(vehicleParent);
        vehicleParent.LocalScale = new(GetScaleForGate(vehicle));
        vehicleParent.LocalPosition = bayPosition;
        vehicleParent.LocalEulerAngles = new(0, SideAngle, 0);
        EndReveal();

        // behind a closed gate, the vehicle stays hidden
        vehicleParent.SetActive(ShouldGateBeOpen);
        vehicleInBay = vehicle;

        // the vehicle appears when the gate hides the hall. While the player watches the work on a covered vehicle, nothing changes in the hall
        if (!bays.IsShowingWork)
        {
            vehicle.SetVisibility(visible: false, rendererOnly: true);
            ChangeBehindGate(() => ShowNewVehicle(vehicle));
        }

        hasVehicle = true;
        UpdateCamera();
    }

    /// <summary>Returns the largest scale at which a vehicle fits through the gate.</summary>
    float GetScaleForGate(AssembledItemView vehicle)
    {
        var size = vehicle.bodyModel!.Model.Bounds.Size;
        var length = MathF.Max(size.X, size.Z);
        var maxLength = vehicleType switch
        {
            FrameType.WATERCRAFT => MaxBoatLength,
            FrameType.AIRCRAFT => MaxAircraftLength,
            _ => MaxVehicleLength,
        };
        return MathF.Min(maxLength / length, MaxVehicleHeight / size.Y);
    }

    static void ShowNewVehicle(AssembledItemView vehicle)
    {
        if (!vehicle.IsDestroyed)
            vehicle.SetVisibility(visible: true, rendererOnly: true);
    }

    /// <summary>Destroys a vehicle. If the player sees it in its bay, the gate closes first.</summary>
    public void RemoveVehicle(AssembledItemView vehicle)
    {
        var isVisibleInBay = vehicle is { IsDestroyed: false } && vehicleParent.IsActiveSelf && !isVehicleOutside;
        if (!isVisibleInBay)
        {
            vehicle.Object.Destroy();
            return;
        }

        // until the gate is closed, the old vehicle stays in its place. It must neither move with the next vehicle, nor react to the events for it
        vehicle.EndCloseUp();
        vehicle.Object.SetParent(Object);
        vehicle.Enabled = false;
        ChangeBehindGate(vehicle.Object.Destroy);
    }

    /// <summary>Switches to the camera for an empty bay, after the vehicle was removed.</summary>
    public void ClearBay()
    {
        hasVehicle = false;
        vehicleInBay = null;
        EndReveal();
        UpdateCamera();
    }

    void EndReveal()
    {
        revealCamera.Object.SetActive(false);
        isVehicleOutside = false;
    }

    /// <summary>Lets the finished vehicle drive out of the gate, while the camera moves around it.</summary>
    public IEnumerator DriveVehicleOut(AssembledItemView vehicle, string frameId)
    {
        // turns the vehicle towards the gate, which is still closed
        PlaceVehicleOnWayOut(metres: 0);
        isVehicleOutside = true;

        VehicleDriver.PutInto(vehicle, frameId);
        Send(new TriggerAudio(gateSound));
        SetGateIsOpen(true);
        closeCamera.Object.SetActive(false);

        if (isBoatyard)
            vehicle.PutOnBlocks();
        var animator = vehicle.Object.Add<VehicleAnimator>(component => component.vehicle = vehicle);

        // the vehicle starts a little before the gate is completely open
        yield return new WaitSeconds(GateOpenSeconds * 0.8f);

        // the vehicle is destroyed if the player leaves the page in the meantime
        if (vehicle.IsDestroyed)
            yield break;

        Send(new TriggerAudio(engineSound));
        revealCamera.Object.SetActive(true);
        yield return DriveToOutsidePosition(vehicle, animator);
        if (vehicle.IsDestroyed)
            yield break;

        // closes the gate, because the bays behind it change before the player sees them again
        SetGateIsOpen(false);
        yield return new WaitSeconds(0.7f);
    }

    /// <summary>Moves the vehicle from its bay to the place in front of the hall where it stops. Ends early if the vehicle is destroyed.</summary>
    IEnumerator DriveToOutsidePosition(AssembledItemView vehicle, VehicleAnimator animator)
    {
        var seconds = isBoatyard ? LaunchSeconds : DriveSeconds;
        var startTime = World.Time.ScaledSeconds;
        var previousDistance = 0f;
        var progress = 0f;
        while (progress < 1 && !vehicle.IsDestroyed)
        {
            var previousProgress = progress;
            progress = Math.Min(1, (float)(World.Time.ScaledSeconds - startTime) / seconds);

            // from this progress on, the vehicle seems to stand still
            const float confettiProgress = 0.85f;
            if (previousProgress < confettiProgress && progress >= confettiProgress)
                ThrowConfetti();

            var distance = WayOutLength * Ease.QuadInOut.GetProgress(progress);
            PlaceVehicleOnWayOut(distance);
            animator.RollWheels(distance - previousDistance);
            if (isBoatyard)
                LaunchBoat(vehicle, animator, previousDistance, distance);

            previousDistance = distance;
            yield return null;
        }

        wake.Stop();
    }

    void ThrowConfetti()
    {
        confetti.Object.LocalPosition = vehicleParent.LocalPosition + new Vector3(0, 0.6f, -0.4f);
        confetti.Play();
    }

    /// <summary>Called in each frame while a boat glides out of the hall. Lets the water splash at the bow, and the boat float a little later.</summary>
    /// <param name="previousDistance">How far the boat had come in the last frame.</param>
    void LaunchBoat(AssembledItemView boat, VehicleAnimator animator, float previousDistance, float distance)
    {
        var hasBowJustReachedWater = previousDistance < MetresToSplash && distance >= MetresToSplash;
        if (hasBowJustReachedWater)
            SplashAtBow();

        var beginsToFloat = !animator.isAfloat && distance >= MetresToWater;
        if (beginsToFloat)
        {
            animator.isAfloat = true;
            boat.supportBlocks?.SetActive(false);
            AddFoam(boat);
            wake.Play();
        }

        MoveWake();
    }

    /// <summary>Moves the foam behind a boat to its stern.</summary>
    void MoveWake()
    {
        // in the units of the vehicle's model
        var sternInModel = new Vector3(-0.6f, 0, 0);
        var stern = Vector3.Transform(sternInModel, vehicleInBay!.Object.LocalToWorld);
        wake.Object.Position = stern with { Y = Object.Position.Y + WaterHeight };
    }

    /// <summary>The angle by which a finished vehicle turns in front of the hall until it stops, in radians.</summary>
    float StopTurn => float.DegreesToRadians(outsideAngle - NoseAngle);

    /// <summary>The greatest angle by which a vehicle turns until it has left, in radians: into the street, onto the runway, or past the pier.</summary>
    const float MaxTurn = MathF.PI / 2;

    /// <summary>The length of the straight way out of the hall, before the curve begins.</summary>
    float StraightMetres
    {
        get
        {
            // how far the vehicle's middle moves forwards in the curve, until the vehicle stops
            var (sine, cosine) = MathF.SinCos(StopTurn);
            var forwardsInCurve = CurveRadius * sine - BackWheelDistance * (1 - cosine);
            return stopZ - bayPosition.Z - forwardsInCurve;
        }
    }

    float WayOutLength => StraightMetres + CurveRadius * StopTurn;

    void PlaceVehicleOnWayOut(float metres) => (vehicleParent.LocalPosition, vehicleParent.LocalRotation) = GetPlaceOnWayOut(metres);

    /// <summary>Returns a vehicle's place on its way out of the hall: first straight through the gate, then in a curve to the right.</summary>
    /// <param name="metres">How far the vehicle has already driven.</param>
    (Vector3 Position, Quaternion Rotation) GetPlaceOnWayOut(float metres)
    {
        // the back wheels drive straight on, then on a part of a circle to the right, and then straight on in the new direction.
        // X is to the right, and Z is the direction out of the hall
        var straightMetres = StraightMetres;
        var turn = Math.Clamp((metres - straightMetres) / CurveRadius, 0, MaxTurn);
        var (sine, cosine) = MathF.SinCos(turn);
        var direction = new Vector3(sine, 0, cosine);
        var wayToCurve = new Vector3(0, 0, MathF.Min(metres, straightMetres));
        var wayInCurve = CurveRadius * new Vector3(1 - cosine, 0, sine);
        var wayAfterCurve = direction * MathF.Max(0, metres - straightMetres - CurveRadius * MaxTurn);

        // the back wheels are always behind the middle of the vehicle: at the start towards the hall, and then against the new direction
        var backWheels = wayToCurve + wayInCurve + wayAfterCurve - new Vector3(0, 0, BackWheelDistance);
        var middle = backWheels + direction * BackWheelDistance;

        // a boat also glides down into the water, with its bow first
        var (height, slope) = GetHeightAndSlope(metres);
        var turnToSide = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(NoseAngle) + turn);
        var tiltForwards = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan(slope));
        return (bayPosition + middle with { Y = height }, turnToSide * tiltForwards);
    }

    /// <summary>Returns how high a boat is while it glides down into the water, and how steep its way is there. Both are 0 for other vehicles, because their
    /// <see cref="stopY"/> is 0.</summary>
    (float Height, float Slope) GetHeightAndSlope(float metres)
    {
        var progress = Math.Clamp((metres - SlipwayStart) / SlipwayLength, 0, 1);
        var height = stopY * Ease.QuadInOut.GetProgress(progress);

        // with this ease, the way is level at both ends, and in the middle twice as steep as on average
        var averageSlope = stopY / SlipwayLength;
        var relativeSlope = 4 * MathF.Min(progress, 1 - progress);
        return (height, averageSlope * relativeSlope);
    }

    /// <summary>Lets water splash up where the bow of the boat touches it.</summary>
    void SplashAtBow()
    {
        const float metresToBow = 1.4f;
        splash.Object.LocalPosition = vehicleParent.LocalPosition with { Y = WaterHeight } + new Vector3(0, 0, metresToBow);
        splash.Play();
    }

    /// <summary>Adds foam around a floating boat.</summary>
    void AddFoam(AssembledItemView boat)
    {
        // the foam doesn't rock with the boat, because only the boat's body rocks
        var foam = new SceneObject("foam", boat.Object);
        foam.Add<ModelView>(static view =>
        {
            view.ModelName = "boat_foam";
            view.CastsShadow = false;
        });

        // the surface of the water, seen from the boat, whose parent scales it
        var surfaceHeight = (WaterHeight - stopY) / vehicleParent.LocalScale.Y;
        foam.LocalPosition = new(0, surfaceHeight, 0);
        foam.LocalScale = new(0.3f, 1, 0.3f);
        foam.TweenScale(Vector3.One, seconds: 1.2f);
    }

    /// <summary>Lets the next rewards fly from the finished vehicle.</summary>
    public void StartRewardsAtVehicle()
    {
        const float heightAboveFloor = 1;
        Send(new TriggerRewardStartPosition(vehicleParent.Position + new Vector3(0, heightAboveFloor, 0)));
    }

    /// <summary>Lets the collected vehicle drive away. An aircraft takes off. The vehicle hurries after a tap.</summary>
    public async Task DriveVehicleAway(AssembledItemView vehicle)
    {
        var animator = vehicle.Object.Get<VehicleAnimator>();
        var hasRotor = animator?.HasRotor == true;
        animator?.StartFlight();
        var stopPosition = vehicleParent.LocalPosition;
        var seconds = GetLeaveSeconds(animator);
        var speed = 1f;
        var previousDistance = 0f;
        var progress = 0f;
        if (isBoatyard)
            wake.Play();
        while (progress < MaxLeaveProgress && !vehicle.IsDestroyed && !HasLeftPicture(vehicle))
        {
            // the camera already returns to the hall while an aircraft flies through the right part of the picture
            if (vehicleType == FrameType.AIRCRAFT && HasLeftPicture(vehicle, pictureFraction: 0.6f))
                revealCamera.Object.SetActive(false);

            if (WaitForSecondsOrTap.HasTapBegun(World))
                speed = HurriedSpeed;
            progress += World.Time.DeltaSeconds * speed / seconds;
            var (distance, height, noseAngle) = hasRotor ? GetHelicopterDeparture(progress) : GetDeparture(progress);
            var (position, rotation) = GetPlaceOnWayOut(WayOutLength + distance);

            // this also moves the vehicle, whose own position is therefore set afterwards
            MoveCameraTarget(stopPosition, position, distance);
            vehicle.Object.Position = Vector3.Transform(position + new Vector3(0, height, 0), Object.LocalToWorld);
            vehicle.Object.Rotation = Object.Rotation * rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, noseAngle);
            animator?.RollWheels(distance - previousDistance);
            previousDistance = distance;
            if (isBoatyard)
                MoveWake();
            await Wait.NextFrame();
        }

        wake.Stop();
    }

    /// <summary>Moves the parent of a departing aircraft or boat, because the camera follows this parent. For a car, the camera stays where it is.</summary>
    /// <param name="stopPosition">Where the vehicle has stopped in front of the hall.</param>
    /// <param name="position">Where the vehicle is now.</param>
    /// <param name="distance">How many metres the vehicle has moved since it stopped.</param>
    void MoveCameraTarget(Vector3 stopPosition, Vector3 position, float distance)
    {
        if (vehicleType == FrameType.AIRCRAFT)
        {
            // 0 at the start, and almost 1 after some metres. The camera waits at first, because the aircraft would otherwise seem to turn on the spot
            const float waitingMetres = 2;
            var startedFraction = distance / (waitingMetres + distance);

            // the second factor is 1 at the start, and 1/2 at HalfFollowedDistance. The camera thus lets the aircraft fly out of the picture
            var followedFraction = startedFraction * HalfFollowedDistance / (HalfFollowedDistance + distance);
            vehicleParent.LocalPosition = Vector3.Lerp(stopPosition, position, followedFraction);
        }
        else if (isBoatyard)
        {
            // the boat comes nearer, so the camera moves back
            vehicleParent.LocalPosition = stopPosition with { Z = position.Z };
        }
    }

    /// <summary>Returns whether a vehicle has completely left the picture to the right. An aircraft can also leave it at the top, where the player's balances
    /// cover it.</summary>
    /// <param name="pictureFraction">If this is below 1, only this part of the picture's width counts, from the left edge.</param>
    bool HasLeftPicture(AssembledItemView vehicle, float pictureFraction = 1)
    {
        const float visibleHeightFraction = 0.9f;
        var visibleArea = World.Ui.ScreenSizeInPixels * new Vector2(pictureFraction, visibleHeightFraction);
        return World.Cameras.WorldToScreen(vehicle.bodyModel!.WorldBounds) is { } vehicleArea
            && (vehicleArea.Min.X > visibleArea.X || vehicleArea.Min.Y > visibleArea.Y);
    }

    float GetLeaveSeconds(VehicleAnimator? animator)
    {
        if (vehicleType == FrameType.AIRCRAFT)
            return AircraftLeaveSeconds;
        return animator?.HasSail == true ? SailingSeconds : LeaveSeconds;
    }

    /// <summary>Returns how far and how high a departing vehicle is, in metres, and how far its nose is raised, in radians. Only an aircraft rises.</summary>
    (float Distance, float Height, float NoseAngle) GetDeparture(float progress)
    {
        // the vehicle becomes faster and faster
        var isAircraft = vehicleType == FrameType.AIRCRAFT;
        var distance = (isAircraft ? AircraftLeaveDistance : LeaveDistance) * progress * progress;
        if (!isAircraft)
            return (distance, Height: 0, NoseAngle: 0);

        // the aircraft rolls first, and then climbs on a curve that becomes steeper
        var flownDistance = MathF.Max(0, distance - RollDistance);
        var height = ClimbRate * flownDistance * flownDistance;

        // the nose rises only half as steeply as the path, because the tail would otherwise sink into the ground
        const float maxNoseAngle = 0.45f;
        var noseAngle = MathF.Min(maxNoseAngle, ClimbRate * flownDistance);
        return (distance, height, noseAngle);
    }

    /// <summary>Returns how far and how high a departing helicopter is. It first rises, and then flies forwards with its nose down.</summary>
    static (float Distance, float Height, float NoseAngle) GetHelicopterDeparture(float progress)
    {
        const float maxHeight = 2, maxNoseAngle = 0.2f, riseFraction = 0.35f;
        var flightProgress = MathF.Max(0, progress - riseFraction) / (1 - riseFraction);
        var height = maxHeight * Ease.QuadInOut.GetProgress(MathF.Min(1, progress));
        return (AircraftLeaveDistance * flightProgress * flightProgress, height, -maxNoseAngle * flightProgress);
    }

    protected override void OnStep()
    {
        // after the work, its light still fades out
        if (isWorking || workLightStrength > 0)
            AnimateWorkLight();
        MoveWorker();
        if (isWorking)
            KnockRepeatedly();
        AnimateWorker();
        MoveTurntable();
        if (IsRevealingVehicle)
            MoveRevealCamera();
    }

    /// <summary>Turns the plate in the floor together with the vehicle on it.</summary>
    void MoveTurntable()
    {
        if (vehicleInBay is not { IsDestroyed: false } vehicle || isVehicleOutside)
            return;

        // most of the time, the vehicle doesn't turn
        if (turntableAngle == vehicle.VehicleAngle)
            return;

        turntableAngle = vehicle.VehicleAngle;
        turntable.LocalEulerAngles = new(0, SideAngle + turntableAngle, 0);
    }

    /// <summary>Lets the light of the work flicker. It fades out when the work ends.</summary>
    void AnimateWorkLight()
    {
        var strengthChange = World.Time.DeltaSeconds / WorkLightFadeSeconds;
        workLightStrength = Math.Clamp(workLightStrength + (isWorking ? strengthChange : -strengthChange), 0, 1);
        if (workLightStrength == 0)
        {
            SetWorkLightActive(false);
            return;
        }

        // the light shines at the closed gate, or at the vehicle that the player watches. It stays there while it fades out
        if (isWorking)
            isLightAtVehicle = bays.IsShowingWork;
        workLight.Object.LocalPosition = isLightAtVehicle ? bays.WorkPosition + lightAtVehicle : lightAtGate;

        // the light around the gate is only there while the gate is closed
        var glowScale = MathF.Max(0.001f, GateClosedFraction * workLightStrength);
        gateGlow.LocalScale = new(1, glowScale, glowScale);

        // two waves with different speeds make the light flicker irregularly
        var time = World.Time.AnimationSeconds;
        var flicker = MathF.Sin(time * 23) * MathF.Sin(time * 7);
        var brightness = WorkLightBrightness + FlickerStrength * flicker;

        // the lamp at the gate also fades while the gate opens
        var visibleFraction = isLightAtVehicle ? FractionAtVehicle : GateClosedFraction;
        workLight.Intensity = brightness * workLightStrength * visibleFraction;
    }

    /// <summary>A manager makes the knocks twice as frequent.</summary>
    float SecondsBetweenKnocks => hasManager ? KnockSeconds / 2 : KnockSeconds;

    /// <summary>Knocks from time to time against the gate, or against the vehicle that the player watches.</summary>
    void KnockRepeatedly()
    {
        // until the worker has reached the vehicle that the player watches, the first blow is postponed
        var isWorkerOnWay = bays.IsShowingWork && !IsWorkerHittingVehicle;
        if (isWorkerOnWay)
            nextKnockTime = World.Time.ScaledSeconds + SecondsBetweenKnocks / 2;
        if (World.Time.ScaledSeconds <= nextKnockTime)
            return;

        nextKnockTime = World.Time.ScaledSeconds + SecondsBetweenKnocks;
        if (bays.IsShowingWork)
            bays.HitVehicle(worker.FindPoint("tool")!.Value.Translation);
        else if (IsHallHidden)
            gate.TweenPositionShake(seconds: 0.16f, maxOffset: new(0.012f, 0.01f, 0.03f), joltsPerSecond: 26);
    }

    /// <summary>Lets the worker walk behind the vehicles to the place where the player sees the worker best.</summary>
    void MoveWorker()
    {
        var position = worker.Object.LocalPosition with { Y = 0 };
        var place = GetWorkerPlace();
        var way = place - position;

        // walks to the back of the hall first, because vehicles can stand in front
        var mustWalkBack = way.Z < -1;
        if (mustWalkBack)
            way.X = 0;
        var maxMovement = WorkerWalkSpeed * World.Time.DeltaSeconds;
        isWorkerStanding = way.Length() <= maxMovement;
        if (isWorkerStanding)
        {
            TurnWorker(GetStandingAngle());
            workerWalkedMetres = 0;
            PlaceWorker(place);
            return;
        }

        var walkAngle = mustWalkBack ? 180 : GetWalkAngle(way);
        TurnWorker(walkAngle);

        // starts to walk when the worker has turned almost completely
        const float maxAngleToWalk = 60;
        var canWalk = MathF.Abs(Maths.GetSignedDegreesBetween(workerAngle, walkAngle)) <= maxAngleToWalk;
        if (!canWalk)
            return;

        workerWalkedMetres += maxMovement / WorkerScale;
        PlaceWorker(position + Vector3.Normalize(way) * maxMovement);
    }

    /// <summary>Puts the worker at this place on the floor. The body rises a little in each step, and more while the worker greets the player.</summary>
    void PlaceWorker(Vector3 position)
    {
        var stepHeight = worker.MoveLegs(workerWalkedMetres);
        const float maxHopHeight = 0.16f;
        var greetedSeconds = (float)(World.Time.ScaledSeconds - greetingFrom);
        var hopHeight = IsGreeting ? maxHopHeight * Maths.GetHopHeight(greetedSeconds / SecondsPerGreetingHop) : 0;
        worker.Object.LocalPosition = position with { Y = stepHeight + hopHeight };
    }

    /// <summary>Returns the direction in which the worker looks on this way: forwards to the player, or sideways.</summary>
    static float GetWalkAngle(Vector3 way)
    {
        var wayAngle = float.RadiansToDegrees(MathF.Atan2(way.X, way.Z));
        return Math.Clamp(wayAngle, -WorkerWalkAngle, WorkerWalkAngle);
    }

    /// <summary>Turns the worker a little further towards an angle.</summary>
    void TurnWorker(float targetAngle)
    {
        workerAngle = WalkingPeople.TurnTowards(workerAngle, targetAngle, World.Time.DeltaSeconds);
        worker.Object.LocalEulerAngles = new(GetBendAngle(), workerAngle, 0);
    }

    /// <summary>Returns the direction in which the standing worker looks, in degrees: to the vehicle in work, or else a little to the right.</summary>
    float GetStandingAngle() => bays.IsShowingWork ? WorkerAngleAtVehicle : WorkerAngle;

    /// <summary>Returns how far the worker bends forwards, in degrees. At the vehicle in work, this is farthest at each blow.</summary>
    float GetBendAngle()
    {
        if (!isWorking || !IsWorkerHittingVehicle)
            return 0;

        const float maxAngle = 10;
        return maxAngle * BlowNearness;
    }

    /// <summary>1 at each blow of the worker, and 0 in the middle between two blows.</summary>
    float BlowNearness
    {
        get
        {
            var fractionUntilBlow = (float)(nextKnockTime - World.Time.ScaledSeconds) / SecondsBetweenKnocks;
            return (1 + MathF.Cos(fractionUntilBlow * MathF.Tau)) / 2;
        }
    }

    /// <summary>True while the new manager greets the player.</summary>
    bool IsGreeting => isWorkerStanding && World.Time.ScaledSeconds >= greetingFrom && World.Time.ScaledSeconds < greetingUntil;

    /// <summary>True while the player sees how the worker hits a covered vehicle.</summary>
    bool IsWorkerHittingVehicle => bays.IsShowingWork && isWorkerStanding && !IsGreeting;

    Vector3 GetWorkerPlace()
    {
        if (bays.IsShowingWork)
            return bays.WorkPosition + leftBehindVehicle * new Vector3(bays.RelativeSize, 0, 1);

        // stays while the gate closes
        return bays.AreShown ? bays.WorkerPositionInHall : worker.Object.LocalPosition with { Y = 0 };
    }

    /// <summary>Updates the worker's pose, and lets the worker breathe.</summary>
    void AnimateWorker()
    {
        workerPose.Show(ChooseWorkerPose());
        MoveWorkerArm();

        // breathing makes the worker a little taller and smaller in turn, and a change of the pose bends the knees
        var breath = MathF.Sin(World.Time.AnimationSeconds * 2.1f);
        var height = WorkerScale * (1 + 0.008f * breath) * workerPose.HeightFactor;
        worker.Object.LocalScale = new(WorkerScale, height, WorkerScale);
    }

    /// <summary>Moves the worker's arm with the spanner a little further towards its wanted angle.</summary>
    void MoveWorkerArm()
    {
        const float maxDegreesPerSecond = 420;
        var maxTurn = maxDegreesPerSecond * World.Time.DeltaSeconds;
        workerArmAngle += Math.Clamp(GetWantedArmAngle() - workerArmAngle, -maxTurn, maxTurn);
        workerArm.LocalEulerAngles = new(-workerArmAngle, 0, 0);
    }

    /// <summary>Returns how far the worker wants to raise the arm with the spanner, in degrees. The arm hangs down at 0, and points forwards at 90.</summary>
    float GetWantedArmAngle()
    {
        const float raisedAngle = 102, hitAngle = 72;
        if (!bays.IsShowingWork)
            return 0;

        // the arm rises already on the way to the vehicle, because the spanner would otherwise come up through the cloth
        return IsWorkerHittingVehicle ? Maths.Lerp(raisedAngle, hitAngle, BlowNearness * BlowNearness) : hitAngle;
    }

    string ChooseWorkerPose()
    {
        // the worker is happy as a new manager, and for a moment after the manager's contract has ended
        if (IsGreeting || World.Time.ScaledSeconds < happyUntil)
            return "happy";

        // the worker always has the spanner in the hand
        return "act_tool";
    }

    /// <summary>Swings the camera slowly from side to side around the finished vehicle.</summary>
    void MoveRevealCamera()
    {
        var angle = RevealAngle + RevealSwing * MathF.Sin(World.Time.AnimationSeconds * 0.4f);

        // on a narrower screen, the panel covers more of the picture, so the camera moves back
        const float minWidthPerHeight = 1.7f;
        var screen = World.Ui.ScreenSizeInPixels;
        var distanceFactor = MathF.Max(1, minWidthPerHeight * screen.Y / screen.X);
        var distance = RevealDistance * distanceFactor;
        revealCamera.FollowOffset = new Vector3(MathF.Sin(angle), 0.24f, MathF.Cos(angle)) * distance;
    }

    protected override void OnDisabled()
    {
        HasGoldenLight = false;
        IsAssembling = false;
        workLightStrength = 0;
        SetWorkLightActive(false);
    }

    /// <summary>A leaf of the gate: its position and angle while the gate is closed, and how much both change until the gate is open.</summary>
    readonly record struct GateLeaf(SceneObject Object, Vector3 ClosedPosition, float ClosedAngle, Vector3 OpeningMovement, float OpeningRotation);
}
