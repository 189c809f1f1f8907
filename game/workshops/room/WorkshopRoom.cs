namespace Vantor;

/// <summary>The models, sounds and positions in which the rooms of the workshops differ.</summary>
/// <param name="SectionModel">The model of one section of the room, which is as wide as the distance between two machines.</param>
/// <param name="FurnitureModels">The models that stand along the wall, one in each section of the room.
/// After the last model, the first one follows again.</param>
/// <param name="WorkSound">The sound that plays while a machine is working.</param>
/// <param name="CameraPosition">The position of the camera, relative to a machine.</param>
/// <param name="WorkerPosition">The position of the worker, relative to the middle between two machines.</param>
/// <param name="WorkerAngle">The direction in which the worker looks while standing, in degrees.</param>
/// <param name="AisleZ">The Z position at which the worker walks past the machines.</param>
/// <param name="CameraTargetY">The height at which the camera looks, in metres. The machines appear lower in the picture if it is higher.</param>
public sealed record WorkshopRoomStyle(string SectionModel, string[] FurnitureModels, CharacterType Worker,
    SoundName WorkSound, Vector3 CameraPosition, Vector3 WorkerPosition, float WorkerAngle = 0, float AisleZ = -1.05f,
    float CameraTargetY = 0.2f);

/// <summary>The room of a workshop: a row of machines and a worker. Sheets cover the machines that the player doesn't own yet.</summary>
public sealed class WorkshopRoom : Component
{
    /// <summary>The distance from one machine to the next, in metres.</summary>
    public const float MachineSpacing = 2.4f;

    /// <summary>The height of the centre of a machine's slot above the floor, in metres.</summary>
    public const float SlotHeightAboveFloor = 0.95f;

    /// <summary>How far the machines that the player doesn't own yet stand behind the row of the player's machines, in metres.</summary>
    public const float CoveredMachineDistanceBehindRow = 0.75f;

    /// <summary>The time in which the camera moves from the row to a single machine, or back. The machine's hood trembles meanwhile.</summary>
    public const float CloseUpBlendSeconds = WorkshopMachine.HoodTrembleSeconds;

    const string SheetModel = "sheeted_machine";
    const float SheetRemovalSeconds = 0.8f;

    /// <summary>The time in which a new machine moves forwards into the player's row, still under its sheet.</summary>
    const float MoveForwardSeconds = 0.45f;
    const int SectionsBeforeMachines = 3, SectionCount = 14;
    const float WorkerScale = 0.84f, WalkSpeed = 1.7f;

    /// <summary>The angle by which the worker turns from the player to the side while walking, in degrees.</summary>
    const float WalkAngle = 55;

    static readonly Vector3 closeCameraPosition = new(0, 1.75f, 4.1f), closeCameraTarget = new(0, 1.08f, 0);

    /// <summary>How far the camera for a single machine looks beside the machine, in metres. The worker is on this side, and is then also visible in an upright
    /// window.</summary>
    const float CloseUpShift = 0.4f;

    readonly List<WorkshopMachine> machines = [];
    readonly List<SceneObject> sheets = [];
    readonly PlayAudioData finishedSound = new() { audioClip = AudioList.WORKSHOP_BELL, audioType = AudioType.SFX };
    Func<SceneObject, WorkshopMachine> addMachineTo = null!;
    WorkshopRoomStyle style = null!;
    PlayAudioData workNoise = null!;
    ModelView worker = null!;
    WorkerPose workerPose = null!;
    VirtualCamera closeCamera = null!;
    WorkshopMachine? openedMachine;

    /// <summary>The sheet that flies away from a new machine, or null.</summary>
    SceneObject? removedSheet;

    /// <summary>The middle between the two machines at which the worker stands, or to which the worker walks. At first, these are the first two.</summary>
    float workerTargetX = MachineSpacing / 2;
    float walkedMetres, workerAngle;
    int finishedCount, ownedCount;
    bool isNoisePlaying;

    public VirtualCamera machineRowCamera { get; private set; } = null!;

    /// <summary>The parent of all machines, at the position of the first machine.</summary>
    public SceneObject machineParent { get; private set; } = null!;

    public static WorkshopRoom Build<T>(SceneObject parent, WorkshopRoomStyle style) where T : WorkshopMachine, new()
    {
        BuildSections(parent, style);
        return parent.Add<WorkshopRoom>(room =>
        {
            room.style = style;
            room.workNoise = new() { audioClip = style.WorkSound, audioType = AudioType.AMBIENCE };
            room.addMachineTo = static machineObject => machineObject.Add<T>();
            room.BuildCameras();
            room.machineParent = new SceneObject("machines", parent);
            room.BuildWorker();
        });
    }

    /// <summary>Builds the sections of the room, each with one piece of furniture. Some of them are to the left of the first machine.</summary>
    static void BuildSections(SceneObject parent, WorkshopRoomStyle style)
    {
        var animator = parent.Add<RoomPartAnimator>();
        for (var index = 0; index < SectionCount; index++)
        {
            var x = (index - SectionsBeforeMachines) * MachineSpacing;
            AddModel(style.SectionModel, x);
            var furniture = AddModel(style.FurnitureModels[index % style.FurnitureModels.Length], x);
            animator.AddMovingParts(furniture);
        }

        animator.StartAnimation();

        ModelView AddModel(string name, float x) =>
            new SceneObject(name, parent) { LocalPosition = new(x, 0, 0) }.Add<ModelView>(view => view.ModelName = name);
    }

    /// <summary>Builds the camera for the row of machines, and the one that is used while the player looks at a single machine.</summary>
    void BuildCameras()
    {
        // an upright window shows a machine in the middle, and the whole worker beside it
        const float workerWidth = 1.3f;
        machineRowCamera = MinVisibleWidthCamera.Build(Object, style.CameraPosition, target: new(0, style.CameraTargetY, 0),
            minWidthAtTarget: MachineSpacing + workerWidth, fieldOfView: 34);

        // while this camera is active, it replaces the one for the row, because it has a higher priority
        closeCamera = Object.AddCamera(closeCameraPosition, closeCameraTarget, fieldOfView: 34);
        closeCamera.Priority = 20;
        closeCamera.MinAspectRatio = 1;
        closeCamera.BlendSeconds = CloseUpBlendSeconds;
        closeCamera.Object.IsActiveSelf = false;
    }

    void BuildWorker()
    {
        workerAngle = style.WorkerAngle;
        var workerObject = new SceneObject("worker", Object)
        {
            LocalPosition = style.WorkerPosition + new Vector3(workerTargetX, 0, 0),
            LocalEulerAngles = new(0, workerAngle, 0),
            LocalScale = new(WorkerScale),
        };
        worker = workerObject.Add<ModelView>(view => view.ModelName = $"character_{style.Worker}".ToLowerInvariant());
        workerPose = new(worker);
    }

    /// <summary>Returns the machine with this index, which starts at 0. Builds the machine if it doesn't exist yet.</summary>
    public WorkshopMachine GetOrBuildMachine(int index)
    {
        while (machines.Count <= index)
        {
            var position = new Vector3(machines.Count * MachineSpacing, 0, 0);
            var machineObject = new SceneObject($"machine {machines.Count + 1}", machineParent) { LocalPosition = position };
            machines.Add(addMachineTo(machineObject));
        }

        // the machine is hidden if it was rented before, and the rent has expired
        machines[index].Object.SetActive(true);
        return machines[index];
    }

    /// <summary>Sets how many machines the player owns, and how many others stand beside them.
    /// The player doesn't own these yet, and they are covered with sheets.</summary>
    public void SetMachineCounts(int ownedCount, int coveredCount)
    {
        var previousOwnedCount = this.ownedCount;
        this.ownedCount = ownedCount;

        // in a room that has just been built, all machines appear without an animation
        var isRoomNew = previousOwnedCount == 0;
        if (!isRoomNew && ownedCount > previousOwnedCount)
            AnimateSheetRemoval(machineIndex: ownedCount - 1);

        PlaceSheets(coveredCount);
    }

    /// <summary>Places the machines that the player doesn't own yet after the player's machines. Each is covered with a sheet.</summary>
    void PlaceSheets(int coveredCount)
    {
        while (sheets.Count < coveredCount)
        {
            var sheet = new SceneObject("sheet", machineParent);
            sheet.Add<ModelView>(static view => view.ModelName = SheetModel);
            sheets.Add(sheet);
        }

        for (var index = 0; index < sheets.Count; index++)
        {
            sheets[index].LocalPosition = new((ownedCount + index) * MachineSpacing, 0, -CoveredMachineDistanceBehindRow);
            sheets[index].SetActive(index < coveredCount);
        }
    }

    /// <summary>True while the player sees how the sheet is removed from a new machine.</summary>
    public bool IsSheetFlyingAway => removedSheet is { IsDestroyed: false };

    /// <summary>True while the camera shows a single machine.</summary>
    public bool IsShowingMachine => openedMachine is not null;

    /// <summary>Moves the camera to a machine. If the machine is null, shows the whole row again.</summary>
    public void ShowMachine(WorkshopMachine? machine)
    {
        openedMachine = machine;
        if (machine is not null)
        {
            var machineX = machine.Object.LocalPosition.X;
            var shift = CloseUpShift * MathF.Sign(workerTargetX - machineX);
            closeCamera.Object.LocalPosition = closeCameraPosition + new Vector3(machineX + shift, 0, 0);
        }

        closeCamera.Object.SetActive(machine is not null);
    }

    /// <summary>Lets the next rewards start above the machine that the camera shows, and so high that they don't cover the worker's face.</summary>
    public void StartRewardsAboveMachine()
    {
        const float heightAboveFloor = 2.1f;
        if (openedMachine is not null)
            Send(new TriggerRewardStartPosition(openedMachine.Object.Position + new Vector3(0, heightAboveFloor, 0)));
    }

    /// <summary>Shows how the sheet that covered a machine flies away. Called when the player has bought or rented this machine.</summary>
    void AnimateSheetRemoval(int machineIndex)
    {
        var placeInRow = new Vector3(machineIndex * MachineSpacing, 0, 0);
        var startPosition = placeInRow - new Vector3(0, 0, CoveredMachineDistanceBehindRow);
        var sheet = new SceneObject("falling sheet", machineParent) { LocalPosition = startPosition };
        sheet.Add<ModelView>(static view => view.ModelName = SheetModel);
        removedSheet = sheet;

        // at first, the machine is so small that the sheet hides it
        const float scaleUnderSheet = 0.65f;
        var machine = GetOrBuildMachine(machineIndex).Object;
        machine.LocalPosition = startPosition;
        machine.LocalScale = new(scaleUnderSheet);

        // both grow on their way, and the sheet grows so much that the machine's corners don't stick out
        MoveForward(sheet, placeInRow, fullScale: new(1.2f, 1.4f, 1.5f));
        MoveForward(machine, placeInRow, fullScale: Vector3.One);
        LetSheetFlyAway(sheet, placeInRow);
    }

    static void MoveForward(SceneObject movedObject, Vector3 placeInRow, Vector3 fullScale)
    {
        movedObject.TweenLocalPosition(placeInRow, MoveForwardSeconds, Ease.QuadInOut);
        movedObject.TweenScale(fullScale, MoveForwardSeconds, Ease.QuadInOut);
    }

    /// <summary>Lets a sheet fly up, a little to the right and backwards, as soon as it has moved forwards. It tilts and becomes narrower.</summary>
    static void LetSheetFlyAway(SceneObject sheet, Vector3 machinePosition)
    {
        var flightEnd = machinePosition + new Vector3(0.5f, 3.4f, -0.6f);
        sheet.TweenLocalPosition(flightEnd, SheetRemovalSeconds, Ease.QuadIn, delay: MoveForwardSeconds);
        sheet.TweenRotation(Maths.AnglesToRotation(new(0, 40, -34)), SheetRemovalSeconds, Ease.QuadIn, delay: MoveForwardSeconds);
        sheet.TweenScale(new(0.5f, 1.2f, 0.5f), SheetRemovalSeconds, Ease.QuadIn, delay: MoveForwardSeconds).OnEnd = sheet.Destroy;
    }

    protected override void OnStep()
    {
        var previousFinishedCount = finishedCount;
        finishedCount = CountMachinesReadyToOpen();

        // the worker reacts to the machine that the player opens, and is otherwise happy about finished items
        var usualExpression = finishedCount > 0 ? "happy" : "neutral";
        workerPose.Show(openedMachine?.WorkerFaceExpression ?? usualExpression);

        var hasMachineFinished = finishedCount > previousFinishedCount;
        if (hasMachineFinished)
            Send(new TriggerAudio(finishedSound));

        // once the noise has begun, it goes on as long as any machine works
        var canNoiseBegin = machines.Exists(static machine => machine is { State: WorkshopMachineState.Working, CanNoiseBegin: true });
        var canNoiseGoOn = isNoisePlaying && CountMachines(WorkshopMachineState.Working) > 0;
        SetNoisePlaying(canNoiseBegin || canNoiseGoOn);

        MoveWorker();
    }

    int CountMachinesReadyToOpen()
    {
        var count = 0;
        foreach (var machine in machines)
            if (machine.IsReadyToOpen)
                count++;
        return count;
    }

    int CountMachines(WorkshopMachineState state)
    {
        var count = 0;
        foreach (var machine in machines)
            if (machine.State == state)
                count++;
        return count;
    }

    /// <summary>Lets the worker walk to the two machines that the camera shows, and stand between them.</summary>
    void MoveWorker()
    {
        UpdateWorkerTarget();
        var place = style.WorkerPosition + new Vector3(workerTargetX, 0, 0);
        var hasArrived = worker.Object.LocalPosition == place;
        if (hasArrived)
        {
            TurnWorker(GetStandingAngle(place));
            AnimateBreathing();
        }
        else
            Walk(place);
    }

    /// <summary>Returns the direction in which the standing worker looks, in degrees: to the machine that the player opens or fills, otherwise to the player.
    /// </summary>
    float GetStandingAngle(Vector3 place)
    {
        var watchedMachine = openedMachine ?? FindMachineWithArrivingItem();
        if (watchedMachine is null)
            return style.WorkerAngle;

        // positive angles turn the worker to the right
        const float angleToMachine = 42;
        var directionToMachine = MathF.Sign(watchedMachine.Object.LocalPosition.X - place.X);
        return angleToMachine * directionToMachine;
    }

    WorkshopMachine? FindMachineWithArrivingItem()
    {
        foreach (var machine in machines)
            if (machine.IsItemArriving)
                return machine;
        return null;
    }

    /// <summary>Moves the worker a little further on the way to a place.</summary>
    void Walk(Vector3 place)
    {
        var position = worker.Object.LocalPosition with { Y = 0 };
        var corner = GetNextCorner(position, place);
        var wayToCorner = corner - position;
        var metres = WalkSpeed * World.Time.DeltaSeconds;
        var reachesCorner = wayToCorner.Length() <= metres;
        position = reachesCorner ? corner : position + Vector3.Normalize(wayToCorner) * metres;

        // the body rises a little in each step. At 0, the worker stands still
        var hasArrived = position == place;
        walkedMetres = hasArrived ? 0 : walkedMetres + metres / WorkerScale;
        var height = worker.MoveLegs(walkedMetres);
        worker.Object.LocalPosition = position with { Y = height };

        // turns to the side only while walking along the machines
        var walksAlongMachines = wayToCorner.X != 0 && !hasArrived;
        TurnWorker(walksAlongMachines ? MathF.Sign(wayToCorner.X) * WalkAngle : style.WorkerAngle);
    }

    /// <summary>Turns the worker a little further towards an angle. This is slower than usual, because the player sees the worker from near.</summary>
    void TurnWorker(float targetAngle)
    {
        const float relativeSpeed = 0.35f;
        workerAngle = WalkingPeople.TurnTowards(workerAngle, targetAngle, World.Time.DeltaSeconds * relativeSpeed);
        worker.Object.LocalEulerAngles = new(0, workerAngle, 0);
    }

    /// <summary>Returns the next point at which the worker changes direction or stops. The way leads through the aisle, and not through the machines.</summary>
    Vector3 GetNextCorner(Vector3 position, Vector3 place)
    {
        if (position.X == place.X)
            return place;

        var isInAisle = position.Z == style.AisleZ;
        return new(isInAisle ? place.X : position.X, 0, style.AisleZ);
    }

    /// <summary>Chooses the two machines between which the worker stands, once the camera has moved far enough away from the last ones.</summary>
    void UpdateWorkerTarget()
    {
        // the point of the row that the camera shows; 0 is the first machine
        var shownX = machineRowCamera.Object.LocalPosition.X - style.CameraPosition.X;

        // small movements of the camera don't send the worker back and forth
        const float minDistance = MachineSpacing * 0.8f;
        if (MathF.Abs(shownX - workerTargetX) > minDistance)
            workerTargetX = GetMiddleBetweenMachines(shownX);
    }

    /// <summary>Returns the middle between two neighbouring machines: the last one before a point of the row, and the next one.</summary>
    float GetMiddleBetweenMachines(float pointInRow)
    {
        var lastIndexWithNeighbour = Math.Max(0, ownedCount - 2);
        var machineIndex = Math.Clamp(MathF.Floor(pointInRow / MachineSpacing), 0, lastIndexWithNeighbour);
        return machineIndex * MachineSpacing + MachineSpacing / 2;
    }

    /// <summary>Makes the standing worker a little taller and smaller in turn.</summary>
    void AnimateBreathing()
    {
        var breath = MathF.Sin((float)(World.Time.ScaledSeconds * 2.1 % Math.Tau));
        worker.Object.LocalScale = new(WorkerScale, WorkerScale * (1 + 0.008f * breath) * workerPose.HeightFactor, WorkerScale);
    }

    protected override void OnDisabled() => SetNoisePlaying(false);

    void SetNoisePlaying(bool shouldPlay)
    {
        if (shouldPlay == isNoisePlaying)
            return;

        isNoisePlaying = shouldPlay;
        Send(new TriggerAudio(workNoise, mustStop: !shouldPlay));
    }
}
