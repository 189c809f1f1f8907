namespace Vantor;

/// <summary>The models, sounds and positions in which the rooms of the workshops differ.</summary>
/// <param name="SectionModel">The model of one section of the room, which is as wide as the distance between two machines.</param>
/// <param name="FurnitureModels">The models that stand along the wall, one in each section of the room.
/// After the last model, the first one follows again.</param>
/// <param name="WorkSound">The sound that plays while a machine is working.</param>
/// <param name="CameraPosition">The position of the camera, relative to a machine.</param>
/// <param name="WorkerPosition">The position of the worker, relative to the middle between two machines.</param>
/// <param name="WorkerAngle">The direction in which the worker looks while standing, in degrees.</param>
public sealed record WorkshopRoomStyle(string SectionModel, string[] FurnitureModels, CharacterType Worker,
    SoundName WorkSound, Vector3 CameraPosition, Vector3 WorkerPosition, float WorkerAngle = 0);

/// <summary>The room of a workshop: a row of machines and a worker. Sheets cover the machines that the player doesn't own yet.</summary>
public sealed class WorkshopRoom : Component
{
    /// <summary>The distance from one machine to the next, in metres.</summary>
    public const float MachineSpacing = 2.4f;

    /// <summary>The height of the centre of a machine's slot above the floor, in metres.</summary>
    public const float SlotHeightAboveFloor = 0.95f;

    /// <summary>How far the machines that the player doesn't own yet stand behind the row of the player's machines, in metres.</summary>
    public const float LockedMachineDistanceBehindRow = 0.75f;

    const string SheetModel = "sheeted_machine";
    const float SheetRemovalSeconds = 0.8f;
    const int SectionsBeforeMachines = 3, SectionCount = 14;
    const float WorkerScale = 0.84f, WalkSpeed = 1.7f, StepLength = 0.5f, StepHeight = 0.05f;

    static readonly Vector3 rowCameraTarget = new(0, 0.6f, 0), closeCameraPosition = new(0, 1.75f, 4.1f), closeCameraTarget = new(0, 1.08f, 0);

    readonly List<WorkshopMachine> machines = [];
    readonly List<SceneObject> sheets = [];
    readonly PlayAudioData finishedSound = new() { audioClip = AudioList.WORKSHOP_BELL, audioType = AudioType.SFX };
    Func<SceneObject, WorkshopMachine> machineBuilder = null!;
    WorkshopRoomStyle style = null!;
    PlayAudioData workNoise = null!;
    ModelView worker = null!;
    VirtualCamera closeCamera = null!;
    WorkshopMachine? openedMachine;
    float workerTargetX = MachineSpacing / 2;
    int finishedCount, ownedCount;
    bool isNoisePlaying;

    public VirtualCamera machineRowCamera { get; private set; } = null!;

    /// <summary>The parent of all machines, at the position of the first machine.</summary>
    public SceneObject machineParent { get; private set; } = null!;

    public static WorkshopRoom Build<T>(SceneObject parent, WorkshopRoomStyle style) where T : WorkshopMachine, new()
    {
        var animator = parent.Add<RoomPartAnimator>();
        for (var index = -SectionsBeforeMachines; index < SectionCount - SectionsBeforeMachines; index++)
        {
            Model(style.SectionModel, index * MachineSpacing);
            animator.AddMovingParts(Model(style.FurnitureModels[(index + SectionsBeforeMachines) % style.FurnitureModels.Length], index * MachineSpacing));
        }

        animator.StartAnimation();
        return parent.Add<WorkshopRoom>(room =>
        {
            room.style = style;
            room.machineRowCamera = parent.AddCamera(style.CameraPosition, rowCameraTarget, 34);
            room.closeCamera = parent.AddCamera(closeCameraPosition, closeCameraTarget, 34);
            room.closeCamera.Priority = 20;
            room.closeCamera.BlendSeconds = WorkshopMachine.HoodTrembleSeconds;
            room.closeCamera.Object.IsActiveSelf = false;
            room.machineParent = new SceneObject("machines", parent);
            room.machineBuilder = static machineObject => machineObject.Add<T>();
            room.workNoise = new() { audioClip = style.WorkSound, audioType = AudioType.AMBIENCE };
            var workerObject = new SceneObject("worker", parent)
            {
                LocalPosition = style.WorkerPosition + new Vector3(MachineSpacing / 2, 0, 0),
                LocalEulerAngles = new(0, style.WorkerAngle, 0),
                LocalScale = new(WorkerScale),
            };
            room.worker = workerObject.Add<ModelView>(view => view.ModelName = $"character_{style.Worker}".ToLowerInvariant());
        });

        ModelView Model(string name, float x) => new SceneObject(name, parent) { LocalPosition = new(x, 0, 0) }.Add<ModelView>(view => view.ModelName = name);
    }

    /// <summary>Returns the machine with this index, which starts at 0. Builds the machine if it doesn't exist yet.</summary>
    public WorkshopMachine GetOrBuildMachine(int index)
    {
        while (machines.Count <= index)
            machines.Add(
                machineBuilder(new SceneObject($"machine {machines.Count + 1}", machineParent) { LocalPosition = new(machines.Count * MachineSpacing, 0, 0) }));
        machines[index].Object.SetActive(true);
        return machines[index];
    }

    /// <summary>Sets how many machines the player owns, and how many others stand beside them.
    /// The player doesn't own these yet, and they are covered with sheets.</summary>
    public void SetMachineCounts(int ownedCount, int coveredCount)
    {
        if (this.ownedCount > 0 && ownedCount > this.ownedCount)
            RemoveSheet(ownedCount - 1);
        this.ownedCount = ownedCount;
        for (var index = 0; index < Math.Max(sheets.Count, coveredCount); index++)
        {
            if (index == sheets.Count)
            {
                sheets.Add(new SceneObject("sheet", machineParent));
                sheets[index].Add<ModelView>(static view => view.ModelName = SheetModel);
            }

            sheets[index].LocalPosition = new((ownedCount + index) * MachineSpacing, 0, -LockedMachineDistanceBehindRow);
            sheets[index].SetActive(index < coveredCount);
        }
    }

    /// <summary>True while the camera shows a single machine.</summary>
    public bool IsShowingMachine => openedMachine is not null;

    /// <summary>Moves the camera to a machine. If the machine is null, shows the whole row again.</summary>
    public void ShowMachine(WorkshopMachine? machine)
    {
        openedMachine = machine;
        if (machine is not null)
            closeCamera.Object.LocalPosition = closeCameraPosition + new Vector3(machine.Object.LocalPosition.X, 0, 0);
        closeCamera.Object.SetActive(machine is not null);
    }

    /// <summary>Shows how the cloth that covered a machine flies away. Is called when the player has bought or rented this machine.</summary>
    void RemoveSheet(int index)
    {
        var position = new Vector3(index * MachineSpacing, 0, 0);
        var sheet = new SceneObject("falling sheet", machineParent) { LocalPosition = position };
        sheet.Add<ModelView>(static view => view.ModelName = SheetModel);
        sheet.TweenLocalPosition(position + new Vector3(0.5f, 3.4f, -0.6f), SheetRemovalSeconds, Ease.QuadIn);
        sheet.TweenRotation(Maths.AnglesToRotation(new(0, 40, -34)), SheetRemovalSeconds, Ease.QuadIn);
        sheet.TweenScale(new(0.5f, 1.2f, 0.5f), SheetRemovalSeconds, Ease.QuadIn).OnEnd = sheet.Destroy;
    }

    protected override void OnStep()
    {
        var isWorking = false;
        var finished = 0;
        foreach (var machine in machines)
        {
            isWorking |= machine.State == WorkshopMachineState.Working;
            finished += machine.State == WorkshopMachineState.Finished ? 1 : 0;
        }

        worker.ModelStateName = openedMachine?.WorkerFaceExpression ?? (finished > 0 ? "happy" : "neutral");
        if (finished > finishedCount)
            Send(new TriggerAudio(finishedSound));
        finishedCount = finished;
        SetNoisePlaying(isWorking);
        MoveWorker();
    }

    /// <summary>Lets the worker walk to the two machines that the camera shows.</summary>
    void MoveWorker()
    {
        var position = worker.Object.LocalPosition;
        var workerObject = worker.Object;

        // the position of the camera along the row of machines
        var cameraX = machineRowCamera.Object.LocalPosition.X - style.CameraPosition.X;

        // the worker only starts to walk when the camera has moved far enough away
        if (MathF.Abs(cameraX - workerTargetX) > MachineSpacing * 0.8f)
            workerTargetX = Math.Clamp(MathF.Floor(cameraX / MachineSpacing), 0, Math.Max(0, ownedCount - 2)) * MachineSpacing + MachineSpacing / 2;
        var distance = workerTargetX + style.WorkerPosition.X - position.X;
        if (distance == 0)
        {
            // animates the breathing of the standing worker
            workerObject.LocalScale = new(WorkerScale, WorkerScale * (1 + 0.008f * MathF.Sin((float)(World.Time.ScaledSeconds * 2.1 % Math.Tau))), WorkerScale);
            return;
        }

        var step = MathF.CopySign(MathF.Min(MathF.Abs(distance), WalkSpeed * World.Time.DeltaSeconds), distance);
        var hasArrived = step == distance;
        workerObject.LocalPosition = new(position.X + step, hasArrived ? 0 : MathF.Abs(MathF.Sin(position.X / StepLength * MathF.PI)) * StepHeight, position.Z);
        workerObject.LocalEulerAngles = new(0, hasArrived ? style.WorkerAngle : MathF.Sign(distance) * 55, 0);
    }

    protected override void OnDisabled() => SetNoisePlaying(false);

    void SetNoisePlaying(bool isWorking)
    {
        if (isWorking == isNoisePlaying)
            return;
        isNoisePlaying = isWorking;
        Send(new TriggerAudio(workNoise, mustStop: !isWorking));
    }
}
