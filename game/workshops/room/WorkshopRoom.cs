namespace Vantor;

/// <summary>What tells the room of one workshop from those of the others.</summary>
/// <param name="Bay">The model of a piece of the room as wide as a machine's place.</param>
/// <param name="Furniture">What stands at the walls of the bays, in turn.</param>
/// <param name="Running">Heard while a machine works.</param>
/// <param name="Eye">From where the player sees a machine.</param>
/// <param name="WorkerPlace">Where the worker stands, from the middle between two machines.</param>
/// <param name="WorkerAngle">Where he looks while he stands there.</param>
public sealed record WorkshopStyle(string Bay, string[] Furniture, CharacterType Worker, SoundName Running, Vector3 Eye, Vector3 WorkerPlace, float WorkerAngle = 0);

/// <summary>The room of a workshop: machines in a row with somebody who works there. Places that the player doesn't own stand under sheets.</summary>
public sealed class WorkshopRoom : Component
{
    /// <summary>Metres from one machine to the next.</summary>
    public const float Spacing = 2.4f;

    /// <summary>How high over the floor the middle of a machine's slot is.</summary>
    public const float SlotHeight = 0.95f;

    /// <summary>How much farther back those stand that the player doesn't own.</summary>
    public const float SheetsBack = 0.75f;

    const string Sheet = "sheeted_machine";
    const float UnveilSeconds = 0.8f;
    const int BaysBefore = 3, Bays = 14;
    const float WorkerSize = 0.84f, WalkSpeed = 1.7f, StepLength = 0.5f, StepHeight = 0.05f;

    static readonly Vector3 view = new(0, 0.6f, 0), nearPlace = new(0, 1.75f, 4.1f), nearView = new(0, 1.08f, 0);

    readonly List<WorkMachine> machines = [];
    readonly List<SceneObject> sheets = [];
    readonly PlayAudioData bell = new() { audioClip = AudioList.WORKSHOP_BELL, audioType = AudioType.SFX };
    Func<SceneObject, WorkMachine> build = null!;
    WorkshopStyle style = null!;
    PlayAudioData noise = null!;
    ModelView worker = null!;
    VirtualCamera nearEye = null!;
    WorkMachine? opened;
    float goal = Spacing / 2;
    int ready, owned;
    bool isHeard;

    public VirtualCamera eye { get; private set; } = null!;

    /// <summary>Where the first machine stands.</summary>
    public SceneObject start { get; private set; } = null!;

    public static WorkshopRoom Build<T>(SceneObject home, WorkshopStyle style) where T : WorkMachine, new()
    {
        var life = home.Add<RoomLife>();
        for (var index = -BaysBefore; index < Bays - BaysBefore; index++)
        {
            Model(style.Bay, index * Spacing);
            life.Take(Model(style.Furniture[(index + BaysBefore) % style.Furniture.Length], index * Spacing));
        }
        life.Wake();
        return home.Add<WorkshopRoom>(room =>
        {
            room.style = style;
            room.eye = home.Camera(style.Eye, view, 34);
            room.nearEye = home.Camera(nearPlace, nearView, 34);
            room.nearEye.Priority = 20;
            room.nearEye.BlendTime = WorkMachine.BreathSeconds;
            room.nearEye.Object.ActiveSelf = false;
            room.start = new SceneObject("machines", home);
            room.build = static place => place.Add<T>();
            room.noise = new() { audioClip = style.Running, audioType = AudioType.AMBIENCE };
            var person = new SceneObject("worker", home) { LocalPosition = style.WorkerPlace + new Vector3(Spacing / 2, 0, 0), LocalAngles = new(0, style.WorkerAngle, 0), LocalScale = new(WorkerSize) };
            room.worker = person.Add<ModelView>(view => view.ModelName = $"character_{style.Worker}".ToLowerInvariant());
        });

        ModelView Model(string name, float x) => new SceneObject(name, home) { LocalPosition = new(x, 0, 0) }.Add<ModelView>(view => view.ModelName = name);
    }

    /// <summary>The machine of a place, counted from 0.</summary>
    public WorkMachine MachineAt(int index)
    {
        while (machines.Count <= index)
            machines.Add(build(new SceneObject($"machine {machines.Count + 1}", start) { LocalPosition = new(machines.Count * Spacing, 0, 0) }));
        machines[index].Object.SetActive(true);
        return machines[index];
    }

    /// <summary>Says how many machines the player owns, and how many more there could be.</summary>
    public void SetPlaces(int own, int others)
    {
        if (owned > 0 && own > owned)
            Unveil(own - 1);
        owned = own;
        for (var index = 0; index < Math.Max(sheets.Count, others); index++)
        {
            if (index == sheets.Count)
            {
                sheets.Add(new SceneObject("sheet", start));
                sheets[index].Add<ModelView>(static view => view.ModelName = Sheet);
            }
            sheets[index].LocalPosition = new((own + index) * Spacing, 0, -SheetsBack);
            sheets[index].SetActive(index < others);
        }
    }

    /// <summary>The player looks at one machine alone.</summary>
    public bool IsClose => opened is not null;

    /// <summary>Comes close to a machine that is about to be opened; without one the whole row is seen again.</summary>
    public void LookAt(WorkMachine? machine)
    {
        opened = machine;
        if (machine is not null)
            nearEye.Object.LocalPosition = nearPlace + new Vector3(machine.Object.LocalPosition.X, 0, 0);
        nearEye.Object.SetActive(machine is not null);
    }

    /// <summary>The sheet flies off a machine that the player has just got.</summary>
    void Unveil(int index)
    {
        var place = new Vector3(index * Spacing, 0, 0);
        var sheet = new SceneObject("falling sheet", start) { LocalPosition = place };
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
        worker.State = opened?.Mood ?? (finished > 0 ? "happy" : "neutral");
        if (finished > ready)
            Send(new TriggerAudio(bell));
        ready = finished;
        Hear(isWorking);
        Walk();
    }

    /// <summary>Whoever works here keeps the player company, between two machines.</summary>
    void Walk()
    {
        var (place, person) = (worker.Object.LocalPosition, worker.Object);
        // he doesn't run after every little turn
        var seen = eye.Object.LocalPosition.X - style.Eye.X;
        if (MathF.Abs(seen - goal) > Spacing * 0.8f)
            goal = Math.Clamp(MathF.Floor(seen / Spacing), 0, Math.Max(0, owned - 2)) * Spacing + Spacing / 2;
        var way = goal + style.WorkerPlace.X - place.X;
        if (way == 0)
        {
            // he breathes
            person.LocalScale = new(WorkerSize, WorkerSize * (1 + 0.008f * MathF.Sin((float)(World.Time.Now * 2.1 % Math.Tau))), WorkerSize);
            return;
        }
        var step = MathF.CopySign(MathF.Min(MathF.Abs(way), WalkSpeed * World.Time.Delta), way);
        var isThere = step == way;
        person.LocalPosition = new(place.X + step, isThere ? 0 : MathF.Abs(MathF.Sin(place.X / StepLength * MathF.PI)) * StepHeight, place.Z);
        person.LocalAngles = new(0, isThere ? style.WorkerAngle : MathF.Sign(way) * 55, 0);
    }

    protected override void OnDisabled() => Hear(false);

    void Hear(bool isWorking)
    {
        if (isWorking == isHeard)
            return;
        isHeard = isWorking;
        Send(new TriggerAudio(noise, mustStop: !isWorking));
    }
}
