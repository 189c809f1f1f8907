namespace Vantor;

/// <summary>The models, sounds and positions that are special to the room of one workshop.</summary>
/// <param name="SectionModel">The model of one section of the room, which is as wide as the distance between two machines.</param>
/// <param name="FurnitureModels">The models along the wall, one for each section in turn.</param>
/// <param name="WorkSound">The sound that is played while a machine works.</param>
/// <param name="CameraPosition">The position of the camera, relative to a machine.</param>
/// <param name="WorkerPosition">The position of the worker, relative to the middle between two machines.</param>
/// <param name="WorkerAngle">The direction in which the standing worker looks, in degrees.</param>
public sealed record WorkshopRoomStyle(string SectionModel, string[] FurnitureModels, CharacterType Worker,
    SoundName WorkSound, Vector3 CameraPosition, Vector3 WorkerPosition, float WorkerAngle = 0);

/// <summary>The room of a workshop: a row of machines and a worker. Machines that the player doesn't own yet are covered by sheets.</summary>
public sealed class WorkshopRoom : Component
{
    /// <summary>The distance from one machine to the next, in metres.</summary>
    public const float Spacing = 2.4f;

    /// <summary>The height of the centre of a machine's slot above the floor, in metres.</summary>
    public const float SlotHeight = 0.95f;

    /// <summary>How much farther back the covered machines stand, in metres.</summary>
    public const float CoveredMachineOffset = 0.75f;

    const string Sheet = "sheeted_machine";
    const float UnveilSeconds = 0.8f;
    const int SectionsBefore = 3, SectionCount = 14;
    const float WorkerSize = 0.84f, WalkSpeed = 1.7f, StepLength = 0.5f, StepHeight = 0.05f;

    static readonly Vector3 rowCameraTarget = new(0, 0.6f, 0), closeCameraPosition = new(0, 1.75f, 4.1f), closeCameraTarget = new(0, 1.08f, 0);

    readonly List<WorkshopMachine> machines = [];
    readonly List<SceneObject> sheets = [];
    readonly PlayAudioData bell = new() { audioClip = AudioList.WORKSHOP_BELL, audioType = AudioType.SFX };
    Func<SceneObject, WorkshopMachine> build = null!;
    WorkshopRoomStyle style = null!;
    PlayAudioData noise = null!;
    ModelView worker = null!;
    VirtualCamera closeCamera = null!;
    WorkshopMachine? opened;
    float workerTarget = Spacing / 2;
    int ready, owned;
    bool isHeard;

    public VirtualCamera rowCamera { get; private set; } = null!;

    /// <summary>The parent of all machines. It is at the place of the first one.</summary>
    public SceneObject machineParent { get; private set; } = null!;

    public static WorkshopRoom Build<T>(SceneObject home, WorkshopRoomStyle style) where T : WorkshopMachine, new()
    {
        var life = home.Add<RoomPartAnimator>();
        for (var index = -SectionsBefore; index < SectionCount - SectionsBefore; index++)
        {
            Model(style.SectionModel, index * Spacing);
            life.AddParts(Model(style.FurnitureModels[(index + SectionsBefore) % style.FurnitureModels.Length], index * Spacing));
        }
        life.StartAnimation();
        return home.Add<WorkshopRoom>(room =>
        {
            room.style = style;
            room.rowCamera = home.AddCamera(style.CameraPosition, rowCameraTarget, 34);
            room.closeCamera = home.AddCamera(closeCameraPosition, closeCameraTarget, 34);
            room.closeCamera.Priority = 20;
            room.closeCamera.BlendTime = WorkshopMachine.TrembleSeconds;
            room.closeCamera.Object.ActiveSelf = false;
            room.machineParent = new SceneObject("machines", home);
            room.build = static place => place.Add<T>();
            room.noise = new() { audioClip = style.WorkSound, audioType = AudioType.AMBIENCE };
            var person = new SceneObject("worker", home)
            {
                LocalPosition = style.WorkerPosition + new Vector3(Spacing / 2, 0, 0),
                LocalAngles = new(0, style.WorkerAngle, 0),
                LocalScale = new(WorkerSize),
            };
            room.worker = person.Add<ModelView>(view => view.ModelName = $"character_{style.Worker}".ToLowerInvariant());
        });

        ModelView Model(string name, float x) => new SceneObject(name, home) { LocalPosition = new(x, 0, 0) }.Add<ModelView>(view => view.ModelName = name);
    }

    /// <summary>Returns the machine with this index, starting at 0. Builds it if it doesn't exist yet.</summary>
    public WorkshopMachine GetMachine(int index)
    {
        while (machines.Count <= index)
            machines.Add(build(new SceneObject($"machine {machines.Count + 1}", machineParent) { LocalPosition = new(machines.Count * Spacing, 0, 0) }));
        machines[index].Object.SetActive(true);
        return machines[index];
    }

    /// <summary>Sets the number of machines that the player owns, and of the covered ones beside them.</summary>
    public void SetMachineCounts(int own, int others)
    {
        if (owned > 0 && own > owned)
            RemoveSheet(own - 1);
        owned = own;
        for (var index = 0; index < Math.Max(sheets.Count, others); index++)
        {
            if (index == sheets.Count)
            {
                sheets.Add(new SceneObject("sheet", machineParent));
                sheets[index].Add<ModelView>(static view => view.ModelName = Sheet);
            }
            sheets[index].LocalPosition = new((own + index) * Spacing, 0, -CoveredMachineOffset);
            sheets[index].SetActive(index < others);
        }
    }

    /// <summary>True while the camera shows a single machine.</summary>
    public bool IsShowingMachine => opened is not null;

    /// <summary>Moves the camera to a machine that is about to open. Null shows the whole row again.</summary>
    public void ShowMachine(WorkshopMachine? machine)
    {
        opened = machine;
        if (machine is not null)
            closeCamera.Object.LocalPosition = closeCameraPosition + new Vector3(machine.Object.LocalPosition.X, 0, 0);
        closeCamera.Object.SetActive(machine is not null);
    }

    /// <summary>Lets the sheet fly off a machine that the player has just got.</summary>
    void RemoveSheet(int index)
    {
        var place = new Vector3(index * Spacing, 0, 0);
        var sheet = new SceneObject("falling sheet", machineParent) { LocalPosition = place };
        sheet.Add<ModelView>(static view => view.ModelName = Sheet);
        sheet.TweenLocalPosition(place + new Vector3(0.5f, 3.4f, -0.6f), UnveilSeconds, Ease.QuadIn);
        sheet.TweenRotation(Maths.FromAngles(new(0, 40, -34)), UnveilSeconds, Ease.QuadIn);
        sheet.TweenScale(new(0.5f, 1.2f, 0.5f), UnveilSeconds, Ease.QuadIn).OnEnd = sheet.Destroy;
    }

    protected override void OnStep()
    {
        var (isWorking, finished) = (false, 0);
        foreach (var machine in machines)
        {
            isWorking |= machine.State == MachineState.Working;
            finished += machine.State == MachineState.Ready ? 1 : 0;
        }
        worker.State = opened?.WorkerExpression ?? (finished > 0 ? "happy" : "neutral");
        if (finished > ready)
            Send(new TriggerAudio(bell));
        ready = finished;
        PlayNoise(isWorking);
        MoveWorker();
    }

    /// <summary>Moves the worker to the pair of machines that the camera shows.</summary>
    void MoveWorker()
    {
        var (place, person) = (worker.Object.LocalPosition, worker.Object);
        // the worker ignores small movements of the camera
        var cameraX = rowCamera.Object.LocalPosition.X - style.CameraPosition.X;
        if (MathF.Abs(cameraX - workerTarget) > Spacing * 0.8f)
            workerTarget = Math.Clamp(MathF.Floor(cameraX / Spacing), 0, Math.Max(0, owned - 2)) * Spacing + Spacing / 2;
        var distance = workerTarget + style.WorkerPosition.X - place.X;
        if (distance == 0)
        {
            // the standing worker breathes
            person.LocalScale = new(WorkerSize, WorkerSize * (1 + 0.008f * MathF.Sin((float)(World.Time.Now * 2.1 % Math.Tau))), WorkerSize);
            return;
        }
        var step = MathF.CopySign(MathF.Min(MathF.Abs(distance), WalkSpeed * World.Time.Delta), distance);
        var isThere = step == distance;
        person.LocalPosition = new(place.X + step, isThere ? 0 : MathF.Abs(MathF.Sin(place.X / StepLength * MathF.PI)) * StepHeight, place.Z);
        person.LocalAngles = new(0, isThere ? style.WorkerAngle : MathF.Sign(distance) * 55, 0);
    }

    protected override void OnDisabled() => PlayNoise(false);

    void PlayNoise(bool isWorking)
    {
        if (isWorking == isHeard)
            return;
        isHeard = isWorking;
        Send(new TriggerAudio(noise, mustStop: !isWorking));
    }
}
