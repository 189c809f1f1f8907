namespace Vantor;

/// <summary>What a machine is doing.</summary>
public enum MachineState
{
    Free,
    Working,

    /// <summary>What came out lies under the hood, until the player lifts it.</summary>
    Ready,
}

/// <summary>A machine in the room of a workshop. The find lies in it and shows how far the work is. Its model has the points "find", "hood" and "open" (where the hood is lifted to); the hood is a model of its own.</summary>
public abstract class WorkMachine : Component
{
    /// <summary>Seconds in which the hood only trembles, while the player comes closer.</summary>
    public const float BreathSeconds = 0.75f;

    // the hood goes up slowly: it is the moment for which the player came back
    const float HoodSeconds = 0.45f, LiftSeconds = 1.1f, SeenSeconds = 1.1f;

    const float KnockEvery = 3.4f, KnockSeconds = 0.7f;

    /// <summary>What stands upright is shown so much smaller: its top stays below the words over the machine.</summary>
    const float Upright = 1.25f;

    /// <summary>The share of its way up after which the find can be seen.</summary>
    const float SeenFrom = 0.62f;

    protected const string Calm = "neutral", Glad = "happy", Sorry = "sad";

    static readonly PlayAudioData rattle = new() { audioClip = AudioList.WORKSHOP_HOOD, audioType = AudioType.SFX };

    ModelView body = null!;
    SceneObject hood = null!;
    RoomLife work = null!, bell = null!;
    Vector3 hoodDown, hoodUp;
    DateTime? end;
    TimeSpan total;
    float findScale = 1;
    string held = "";
    bool isCovered;
    double coveredAt;

    public MachineState State { get; private set; }

    /// <summary>The face that whoever works here makes while the machine is opened.</summary>
    public string Mood { get; private set; } = Calm;

    /// <summary>Where finds lie.</summary>
    protected SceneObject Bench { get; private set; } = null!;

    /// <summary>What lies there; none while its model is being made.</summary>
    protected ModelView? Find { get; private set; }

    protected abstract string ModelName { get; }

    /// <summary>The states of a find's model that its work shows.</summary>
    protected virtual string[] FindStates => [""];

    protected SceneObject Part(string name) => body.GetPart(name)!;

    /// <summary>A part of what lies over the find when it is ready.</summary>
    protected SceneObject HoodPart(string name) => hood.Get<ModelView>()!.GetPart(name)!;

    /// <summary>Seconds since the work has begun.</summary>
    protected float Worked { get; private set; }

    /// <summary>The largest side of a find, in metres.</summary>
    protected virtual float FindSize => 0.9f;

    protected override void OnCreated()
    {
        body = Object.Add<ModelView>(view => view.ModelName = ModelName);
        hood = new SceneObject("hood", Object) { ActiveSelf = false };
        hood.Add<ModelView>(view => view.ModelName = $"{ModelName}_hood");
        hoodDown = PlaceOf("hood");
        hoodUp = PlaceOf("open");
        Bench = new SceneObject("bench", Object) { LocalPosition = PlaceOf("find") };
        (work, bell) = (Object.Add<RoomLife>(), Object.Add<RoomLife>());
        work.Take(body, "twirl");
        work.Take(body, "slide");
        work.Take(body, "bounce");
        bell.Take(body, "ring");
    }

    Vector3 PlaceOf(string point) => body.Model.FindPoint(point)!.Place.Translation;

    /// <summary>Follows its place in the workshop.</summary>
    /// <param name="total">The whole time of the work that goes on.</param>
    public void Show(WorkshopSlotData? slot, TimeSpan total)
    {
        var item = slot?.HasItem() == true ? slot.item : null;
        var (next, id) = (item is null ? MachineState.Free : slot!.IsReady(GameTimeController.GetServerCurrentTime()) ? MachineState.Ready : MachineState.Working, item?.playerItemId ?? "");
        (end, this.total) = (slot?.endTime, total);
        if (next == State && id == held)
            return;
        var isFinished = State == MachineState.Working && next == MachineState.Ready && id == held;
        State = next;
        body.State = next switch { MachineState.Working => "busy", MachineState.Ready => "ready", _ => "" };
        Wake(work, next == MachineState.Working);
        Wake(bell, next == MachineState.Ready);
        if (next == MachineState.Ready)
            Cover(HoodSeconds);
        else
        {
            Uncover();
            hood.SetActive(false);
        }
        if (id != held)
            Hold(item, id).Forget();
        Changed(isFinished);
    }

    /// <summary>Shows a find whose work has not begun.</summary>
    public void Preview(RuntimeItemData item) => Hold(item, item.playerItemId).Forget();

    static void Wake(RoomLife life, bool isAwake)
    {
        if (isAwake)
            life.Wake();
        else if (life.IsAwake)
            life.Rest();
    }

    async Task Hold(RuntimeItemData? item, string id)
    {
        held = id;
        Find?.Object.Destroy();
        Find = null;
        if (item is null)
            return;
        var kind = item.itemConfigId;
        // a new model is made beside the game, so that no frame waits for it
        await Elsewhere.Run(() => ModelLibrary.Content.Prepare(FindStates.Select(state => (kind, state))));
        if (IsDestroyed || held != id)
            return;
        var find = new SceneObject(kind, Bench).Add<ModelView>(view => view.ModelName = kind);
        var sides = find.Model.Bounds.Size;
        findScale = FindSize / MathF.Max(sides.X, MathF.Max(sides.Y * Upright, sides.Z));
        find.Object.LocalScale = new(findScale);
        Find = find;
        ShowFind(State != MachineState.Ready);
        Laid(item);
    }

    /// <summary>Lowers the hood over what is there.</summary>
    public void Cover(float seconds = HoodSeconds)
    {
        if (isCovered)
            return;
        isCovered = true;
        World.Tweens.Kill(hood);
        hood.SetActive(true);
        hood.LocalScale = Vector3.One;
        hood.LocalPosition = hoodUp;
        // a large find would look out
        hood.TweenLocalPosition(hoodDown, seconds, Ease.QuadIn).OnEnd = () =>
        {
            ShowFind(false);
            coveredAt = World.Time.Now;
        };
    }

    /// <summary>What is ready knocks at its hood while the bell rings.</summary>
    void Knock()
    {
        var since = (float)((World.Time.Now - coveredAt) % KnockEvery);
        var strength = MathF.Max(0, 1 - since / KnockSeconds);
        hood.LocalPosition = hoodDown + new Vector3(0, MathF.Abs(MathF.Sin(since * 19)) * 0.04f * strength, 0);
        hood.LocalAngles = new(0, 0, MathF.Sin(since * 19) * 2.4f * strength);
    }

    void Uncover() => (isCovered, coveredAt) = (false, 0);

    void ShowFind(bool isSeen) => Find?.IsVisible = isSeen;

    /// <summary>Lifts the hood; ends when the player has seen what came out, or has seen enough.</summary>
    /// <param name="item">What came out.</param>
    public async Task Open(RuntimeItemData item)
    {
        Tremble();
        await Wait.Seconds(BreathSeconds);
        if (IsDestroyed)
            return;
        Uncovered(item);
        Lift();
        await WaitOrTap.For(LiftSeconds * SeenFrom);
        if (IsDestroyed)
            return;
        Mood = MoodAt(item);
        Seen(item);
        await WaitOrTap.For(SeenSeconds);
    }

    void Tremble()
    {
        Uncover();
        Mood = Calm;
        World.Tweens.Kill(hood);
        hood.TweenShake(BreathSeconds, new(0.028f, 0.012f, 0), 18, fades: false);
        Send(new TriggerAudio(rattle));
    }

    void Lift()
    {
        ShowFind(true);
        // a large find would look out of a hood that has hardly moved
        if (Find is { } find)
        {
            find.Object.LocalScale = new(findScale * 0.5f);
            find.Object.TweenScale(new(findScale), LiftSeconds * SeenFrom, Ease.BackOut);
        }
        World.Tweens.Kill(hood);
        hood.TweenLocalPosition(hoodUp, LiftSeconds, Ease.QuadInOut);
        hood.TweenScale(new(0.01f), 0.25f, delay: LiftSeconds - 0.1f);
    }

    protected override void OnStep()
    {
        if (coveredAt > 0)
            Knock();
        if (State != MachineState.Working || Find is null || end is not { } ends)
            return;
        var left = (ends - GameTimeController.GetServerCurrentTime()).TotalSeconds;
        Worked = (float)Math.Max(0, total.TotalSeconds - left);
        Work(total > TimeSpan.Zero ? (float)Math.Clamp(1 - left / total.TotalSeconds, 0, 1) : 1);
    }

    /// <summary>A find was laid into the machine.</summary>
    protected virtual void Laid(RuntimeItemData item) { }

    /// <summary>Shows how far the work is, in each frame of it.</summary>
    protected abstract void Work(float share);

    /// <param name="isFinished">The work has ended just now.</param>
    protected virtual void Changed(bool isFinished) { }

    /// <summary>The hood begins to rise.</summary>
    protected virtual void Uncovered(RuntimeItemData item) { }

    protected virtual string MoodAt(RuntimeItemData item) => Glad;

    /// <summary>The find can be seen.</summary>
    protected virtual void Seen(RuntimeItemData item) { }

    /// <summary>Something that flies around the find when it is played.</summary>
    protected Particles Effect(ParticleStyle style, float height = 0.15f) => new SceneObject("effect", Bench) { LocalPosition = new(0, height, 0.1f) }.Add<Particles>(one =>
    {
        one.Style = style;
        one.PlaysAtOnce = false;
    });

    /// <summary>Lets the find light up and calm down.</summary>
    protected void Gleam(float seconds = 0.9f)
    {
        if (Find is { } find)
            find.TweenValue(static () => 0.55f, 0, light => find.Highlight = light, seconds);
    }
}
