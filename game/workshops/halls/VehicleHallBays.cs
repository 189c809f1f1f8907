using static Vantor.RuntimeData.AssembleSlot;

namespace Vantor.Assemble;

/// <summary>Shows the bays of a hall side by side behind its open gate. A cloth covers each vehicle that is being assembled or can be revealed.</summary>
public sealed class VehicleHallBays : Component
{
    /// <summary>The greatest distance between the camera and the bays, in metres.</summary>
    const float MaxDistance = 11.8f;

    /// <summary>The greatest distance of the camera if the hall has only one bay, in metres.</summary>
    const float SingleBayDistance = 9.5f;

    /// <summary>The camera's distance from the bays, divided by the distance between two bays.</summary>
    const float DistancePerSpacing = 5.3f;

    /// <summary>The angle at which the camera looks down, in radians.</summary>
    const float CameraTilt = 10 * MathF.PI / 180;

    /// <summary>How far the vehicles' places in the hall are below the centre of the picture, as a fraction of half the picture's height.</summary>
    const float FractionBelowCentre = 0.1f;

    const float RowWidth = 6.7f, MaxBaySpacing = 2.5f, MinBaySpacing = 1.3f, SpacingAside = 2.1f, MaxFilledFraction = 0.96f, MaxVehicleHeight = 1.6f, RowZ = -2.3f;

    public static readonly Vector3 CameraDirection = new(0, -MathF.Sin(CameraTilt), -MathF.Cos(CameraTilt));

    /// <summary>The direction in the hall that points up in the camera's picture. It is tilted like the camera.</summary>
    static readonly Vector3 upInPicture = new(0, MathF.Cos(CameraTilt), -MathF.Sin(CameraTilt));

    /// <summary>The angle of a vehicle in the widest bay, where it shows its side.</summary>
    const float WideBayAngle = -26;

    /// <summary>The angle of a vehicle in the narrowest bay, where it shows more of its front.</summary>
    const float NarrowBayAngle = -62;

    static readonly ParticleStyle sparkStyle = ParticleStyle.Sparkles with
    {
        ParticlesAtStart = 0,
        ParticlesPerSecond = 9,
        MaxParticleCount = 14,
        LifetimeSeconds = 0.6f,
        StartArea = new(1.2f, 0.1f, 0.2f),
        Speed = new(0, 1.2f, 1),
        SpeedSpread = new(0.8f, 0.6f, 0.4f),
        Gravity = 5,
        SizeOverTime = new(0.3f, 0.24f, 0),
    };

    /// <summary>The sparks that fly from a covered vehicle at each blow, while the player watches the work on it.</summary>
    static readonly ParticleStyle manySparksStyle = sparkStyle with
    {
        ParticlesAtStart = 8,
        ParticlesPerSecond = 0,
        MaxParticleCount = 16,
        LifetimeSeconds = 0.4f,
        StartArea = new(0.1f, 0.1f, 0.1f),
        Speed = new(0, 1.2f, 0.8f),
        SpeedSpread = new(1.2f, 0.6f, 0.4f),
        SizeOverTime = new(0.2f, 0.16f, 0),
    };

    /// <summary>The name of the object with the few sparks that fly from under the cloth of each vehicle in work.</summary>
    const string UsualSparks = "sparks";

    readonly List<SceneObject> bays = [];
    readonly List<(SceneObject Cloth, bool IsFinished)> cloths = [];

    VehicleHallRoom hall = null!;

    /// <summary>Shows a single covered vehicle from near.</summary>
    VirtualCamera workCamera = null!;

    /// <summary>The bay with the vehicle that the player has watched last, and the sparks there.</summary>
    SceneObject? watchedBay;
    ParticleEffect? blowSparks;

    /// <summary>True while the bays are in the hall. They appear and disappear behind the closed gate.</summary>
    bool areInHall;

    /// <summary>The camera that looks at the bays through the open gate.</summary>
    public VirtualCamera bayCamera { get; private set; } = null!;

    /// <summary>True while the camera shows the bays.</summary>
    public bool AreShown => bayCamera.Object.IsActiveSelf;

    /// <summary>True while the camera shows from near how the vehicle in one bay is assembled below its cloth.</summary>
    public bool IsShowingWork => workCamera.Object.IsActiveSelf;

    /// <summary>The place of that vehicle in the hall.</summary>
    public Vector3 WorkPosition { get; private set; }

    /// <summary>The position at which the worker doesn't cover any vehicle.</summary>
    public Vector3 WorkerPositionInHall { get; private set; }

    /// <summary>The distance from one bay to the next, in metres.</summary>
    public float BaySpacing { get; private set; } = MaxBaySpacing;

    /// <summary>The size of a vehicle in its bay, as a fraction of its size in the widest bay.</summary>
    public float RelativeSize => BaySpacing / MaxBaySpacing;

    public static VehicleHallBays Build(VehicleHallRoom hall, VirtualCamera bayCamera, VirtualCamera workCamera) =>
        new SceneObject("bays", hall.Object).Add<VehicleHallBays>(component =>
            (component.hall, component.bayCamera, component.workCamera) = (hall, bayCamera, workCamera));

    /// <summary>Builds a bay for each slot, and moves the camera to the bays.</summary>
    public void ShowBays(List<AssembleSlot> slots)
    {
        RemoveBays();
        bayCamera.Object.SetActive(true);
        workCamera.Object.SetActive(false);
        BaySpacing = Math.Clamp(RowWidth / slots.Count, MinBaySpacing, MaxBaySpacing);

        // the middle of the row is in the middle of the hall
        var distanceFromFirstToLast = (slots.Count - 1) * BaySpacing;
        var firstBayX = -distanceFromFirstToLast / 2;
        Object.LocalPosition = new(firstBayX, 0, RowZ);
        WorkerPositionInHall = ChooseWorkerPosition(slots.Count);
        PlaceCamera(maxDistance: slots.Count == 1 ? SingleBayDistance : MaxDistance);
        foreach (var slot in slots)
            AddBay(slot);
        if (!areInHall)
            hall.ChangeBehindGate(PutBaysIntoHall);
    }

    /// <summary>Shows the new bays, unless the player has selected one of them in the meantime.</summary>
    void PutBaysIntoHall()
    {
        if (!AreShown)
            return;

        areInHall = true;
        bays.ForEach(static bay => bay.SetActive(true));
    }

    Vector3 ChooseWorkerPosition(int bayCount)
    {
        // farther outside, a pillar of the gate would cover the worker. In a tall window, this place is at the edge of the picture
        var hasSpaceBesideBays = bayCount < 3 && !World.Ui.IsScreenTall;
        if (hasSpaceBesideBays)
            return new(-2.75f, 0, -3.7f);

        // otherwise, the worker stands behind the row, where a gap between two bays is near its middle
        var hasGapInMiddle = bayCount % 2 == 0;
        var gapX = hasGapInMiddle ? 0 : -BaySpacing / 2;
        return new(gapX, 0, -4.9f);
    }

    /// <summary>Adds the next bay to the row, with the vehicle of its slot.</summary>
    void AddBay(AssembleSlot slot)
    {
        var bay = new SceneObject(GetBayName(slot.slotNumber), Object) { LocalPosition = new(bays.Count * BaySpacing, 0, 0), IsActiveSelf = areInHall };
        bays.Add(bay);
        var floor = new SceneObject("floor", bay) { LocalScale = new(BaySpacing, 1, 1) };
        floor.Add<ModelView>(static view => view.ModelName = "hall_bay");

        if (slot.frame is { } frame)
            AddVehicleOrCloth(slot, frame, bay);
        else
        {
            var freePlaceMark = new SceneObject("free", bay) { LocalScale = new(RelativeSize) };
            freePlaceMark.Add<ModelView>(static view => view.ModelName = "hall_place");
        }
    }

    /// <summary>Adds the vehicle of a slot. A cloth covers it from the start of its assembly, because the player sees it through the open gate.</summary>
    void AddVehicleOrCloth(AssembleSlot slot, RuntimeItemData frame, SceneObject bay)
    {
        if (AssembleBuildingMenu.MustHideVehicle(slot))
            AddCloth(bay, isFinished: AssembleBuildingMenu.GetStatus(slot) == AssembleStatus.WAITING_TO_REVEAL);
        else
            AddVehicle(slot, frame, bay).Forget();
    }

    /// <summary>Puts the vehicles of the other slots at the walls as soon as the gate hides them, so that the finished vehicle can leave between them.</summary>
    public void PutOtherVehiclesAside(List<AssembleSlot> slots, AssembleSlot finishedSlot)
    {
        var otherSlots = slots.FindAll(slot => slot != finishedSlot && slot.HasItem());
        if (otherSlots.Count > 0)
            hall.ChangeBehindGate(() => ShowVehiclesAside(otherSlots));
    }

    void ShowVehiclesAside(List<AssembleSlot> slots)
    {
        // the player may have returned to the bays in the meantime
        if (AreShown)
            return;

        RemoveBays();
        Object.LocalPosition = Vector3.Zero;

        // the wings of an aircraft need more space between them
        BaySpacing = hall.vehicleType == FrameType.AIRCRAFT ? MinBaySpacing : SpacingAside;
        foreach (var slot in slots)
        {
            var bay = new SceneObject(GetBayName(slot.slotNumber), Object) { LocalPosition = GetPositionAside(bays.Count) };
            bays.Add(bay);
            AddVehicleOrCloth(slot, slot.frame!, bay);
        }
    }

    /// <summary>Returns the place at the wall for one of the vehicles that let the finished one pass.</summary>
    /// <param name="index">The first two vehicles stand near the gate on both sides, and the next ones behind them.</param>
    Vector3 GetPositionAside(int index)
    {
        const float wallX = 3.35f, firstRowZ = -1.9f, metresBetweenRows = 3;
        var side = index % 2 == 0 ? 1 : -1;
        var row = index / 2;
        return new(side * (wallX - BaySpacing / 2), 0, firstRowZ - row * metresBetweenRows);
    }

    /// <summary>Places the camera in front of the bays. It is nearer if the bays are narrower.</summary>
    void PlaceCamera(float maxDistance)
    {
        var distance = MathF.Min(maxDistance, BaySpacing * DistancePerSpacing);
        var rowPosition = new Vector3(0, 0, RowZ);
        bayCamera.Object.LocalPosition = rowPosition + distance * GetCameraOffsetAtOneMetre();
    }

    /// <summary>Returns where the camera is, relative to the bays, if it is one metre away. The bays appear a little below the centre of the picture.</summary>
    Vector3 GetCameraOffsetAtOneMetre()
    {
        // half the height of what the camera sees at a distance of one metre
        var halfFieldOfViewDegrees = bayCamera.VerticalFieldOfViewDegrees / 2;
        var halfPictureHeight = MathF.Tan(halfFieldOfViewDegrees * MathF.PI / 180);

        // when the camera moves up, the bays move down in the picture
        var metresUp = FractionBelowCentre * halfPictureHeight;
        var backwards = -CameraDirection;
        return metresUp * upInPicture + backwards;
    }

    /// <summary>Moves the camera to a covered vehicle that is being assembled. Does nothing if the bays aren't shown.</summary>
    public void ShowWork(int slotNumber)
    {
        var bayName = GetBayName(slotNumber);
        var bay = bays.Find(bay => bay.Name == bayName);
        if (!AreShown || bay is null)
            return;

        watchedBay = bay;
        blowSparks = new SceneObject("blow", bay).Add<ParticleEffect>(static effect =>
        {
            effect.Style = manySparksStyle;
            effect.PlaysOnEnable = false;
        });
        WorkPosition = Object.LocalPosition + bay.LocalPosition;

        // from now on, sparks only fly when the worker hits the vehicle
        bay.Find(UsualSparks)!.Get<ParticleEffect>()!.Stop();

        const float cameraDistance = 6.4f, shownHeight = 1.2f;
        var shownPoint = WorkPosition + new Vector3(0, shownHeight, 0);
        workCamera.Object.LocalPosition = shownPoint - CameraDirection * cameraDistance;
        workCamera.Object.SetActive(true);
    }

    /// <summary>Shakes the covered vehicle that the player watches, and lets sparks fly where the worker has hit it.</summary>
    public void HitVehicle(Vector3 spannerPosition)
    {
        if (watchedBay.NullIfDestroyed() is not { } bay)
            return;

        blowSparks!.Object.Position = spannerPosition;
        blowSparks!.Play();
        bay.TweenPositionShake(seconds: 0.3f, maxOffset: new(0.03f, 0.03f, 0), joltsPerSecond: 22);
    }

    static string GetBayName(int slotNumber) => $"bay {slotNumber}";

    /// <summary>Moves the camera away from the bays, and removes them as soon as the gate hides them.</summary>
    public void HideBays()
    {
        if (!AreShown)
            return;

        var wasShowingWork = IsShowingWork;
        workCamera.Object.SetActive(false);
        bayCamera.Object.SetActive(false);
        hall.ChangeBehindGate(RemoveBaysIfHidden);

        // the gate has only stayed open for the player to watch the work
        if (wasShowingWork)
            hall.CloseGateAfterWork();
    }

    /// <summary>Removes the bays, unless the player has returned to them in the meantime.</summary>
    void RemoveBaysIfHidden()
    {
        if (AreShown)
            return;

        areInHall = false;
        RemoveBays();
    }

    void RemoveBays()
    {
        bays.ForEach(static bay => bay.Destroy());
        bays.Clear();
        cloths.Clear();
    }

    /// <summary>Adds a cloth that covers a vehicle. Sparks fly from under it while the vehicle is being assembled.</summary>
    void AddCloth(SceneObject bay, bool isFinished)
    {
        var cloth = new SceneObject("cloth", bay) { LocalScale = new(BaySpacing * MaxFilledFraction) };
        cloth.Add<ModelView>(view =>
        {
            view.ModelName = "sheeted_vehicle";
            view.ModelStateName = isFinished ? "finished" : "";
        });
        cloths.Add((cloth, isFinished));
        if (isFinished)
            return;

        var sparks = new SceneObject(UsualSparks, bay) { LocalPosition = new(0, 0.1f, 0.4f) };
        sparks.Add<ParticleEffect>(static effect => effect.Style = sparkStyle);
    }

    /// <summary>Adds an unfinished vehicle, with the parts that the player has already mounted.</summary>
    async Task AddVehicle(AssembleSlot slot, RuntimeItemData frame, SceneObject bay)
    {
        var frameData = frame.Definition.assemblyItemData!;
        var vehicle = await VehicleFactory.LoadAndBuildVehicle(bay, frameData, frameData.newItemId);
        if (vehicle is null)
            return;

        vehicle.SetItemData(frame, hidden: false);
        vehicle.ShowAsUnfinished();

        foreach (var part in slot.parts)
            vehicle.ShowAddedParts(part);
        FitIntoBay(vehicle);
    }

    /// <summary>Turns and scales a vehicle, so that it fits into the width of its bay.</summary>
    void FitIntoBay(AssembledItemView vehicle)
    {
        // 0 for the narrowest bay, and 1 for the widest
        var widthFraction = (BaySpacing - MinBaySpacing) / (MaxBaySpacing - MinBaySpacing);
        var angle = Maths.Lerp(NarrowBayAngle, WideBayAngle, widthFraction);

        // from the front, the turned vehicle shows a part of its length, and a part of its width
        var size = vehicle.bodyModel!.Model.Bounds.Size;
        var visibleLength = size.X * MathF.Cos(angle * MathF.PI / 180);
        var visibleWidth = size.Z * MathF.Sin(-angle * MathF.PI / 180);
        var widthFromFront = visibleLength + visibleWidth;
        var scale = MathF.Min(BaySpacing * MaxFilledFraction / widthFromFront, MaxVehicleHeight / size.Y);
        vehicle.Object.LocalScale = new(scale);
        vehicle.Object.LocalEulerAngles = new(0, angle, 0);
    }

    /// <summary>Animates the cloths that cover vehicles in the hall.
    /// A cloth trembles while its vehicle is being assembled, and bounces when the vehicle is finished.</summary>
    protected override void OnStep()
    {
        // starts again after 1000 seconds, because large floats are too imprecise for the waves below
        var time = (float)(World.Time.ScaledSeconds % 1000);

        // the cloth of a finished vehicle bounces several times, and then pauses while the slower wave is 0
        var bounceWave = MathF.Max(0, MathF.Sin(time * 7));
        var pauseWave = MathF.Max(0, MathF.Sin(time * 1.4f));
        var bounceHeight = 0.16f * bounceWave * pauseWave;
        var trembleHeight = 0.012f * MathF.Abs(MathF.Sin(time * 17));
        foreach (var (cloth, isFinished) in cloths)
            cloth.LocalPosition = new(0, isFinished ? bounceHeight : trembleHeight, 0);
    }
}
