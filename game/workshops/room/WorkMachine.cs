namespace Vantor;

/// <summary>What a machine is doing.</summary>
public enum MachineState
{
    Free,
    Working,

    /// <summary>The finished item lies under the hood until the player opens it.</summary>
    Ready,
}

/// <summary>
/// A machine in the room of a workshop. It shows the item inside, and the progress of the work. The machine's model defines the points "find" (for the item),
/// "hood" and "open" (for the closed and the open hood). The hood is a separate model.
/// </summary>
public abstract class WorkMachine : Component
{
    /// <summary>The seconds for which the hood trembles before it opens, while the camera comes closer.</summary>
    public const float BreathSeconds = 0.75f;

    // the hood opens slowly, to build up suspense
    const float HoodSeconds = 0.45f, LiftSeconds = 1.1f, SeenSeconds = 1.1f;

    const float KnockEvery = 3.4f, KnockSeconds = 0.7f;

    /// <summary>Tall items are shown smaller by this factor, so that they stay below the texts over the machine.</summary>
    const float Upright = 1.25f;

    /// <summary>The share of the hood's movement after which the item is visible.</summary>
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

    /// <summary>The worker's expression while the machine is opened.</summary>
    public string Mood { get; private set; } = Calm;

    /// <summary>The parent of the item in the machine.</summary>
    protected SceneObject Bench { get; private set; } = null!;

    /// <summary>The model of the item in the machine. Null if there is none, or while its model is prepared.</summary>
    protected ModelView? Find { get; private set; }

    protected abstract string ModelName { get; }

    /// <summary>The states of an item's model that the machine uses.</summary>
    protected virtual string[] FindStates => [""];

    protected SceneObject Part(string name) => body.GetPart(name)!;

    /// <summary>Returns a part of the hood's model.</summary>
    protected SceneObject HoodPart(string name) => hood.Get<ModelView>()!.GetPart(name)!;

    /// <summary>The seconds since the work began.</summary>
    protected float Worked { get; private set; }

    /// <summary>The length of the item's longest side, in metres.</summary>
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

    /// <summary>Updates the machine to the state of its slot.</summary>
    /// <param name="total">The whole time of the current work.</param>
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

    /// <summary>Shows an item in the machine before the work begins.</summary>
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
        // prepares the model in the background, so that no frame has to wait for it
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

    /// <summary>Closes the hood over the item.</summary>
    public void Cover(float seconds = HoodSeconds)
    {
        if (isCovered)
            return;
        isCovered = true;
        World.Tweens.Kill(hood);
        hood.SetActive(true);
        hood.LocalScale = Vector3.One;
        hood.LocalPosition = hoodUp;
        // the item is hidden under the closed hood, because a large one would stick out
        hood.TweenLocalPosition(hoodDown, seconds, Ease.QuadIn).OnEnd = () =>
        {
            ShowFind(false);
            coveredAt = World.Time.Now;
        };
    }

    /// <summary>Shakes the hood from time to time, to show that the item is ready.</summary>
    void Knock()
    {
        var since = (float)((World.Time.Now - coveredAt) % KnockEvery);
        var strength = MathF.Max(0, 1 - since / KnockSeconds);
        hood.LocalPosition = hoodDown + new Vector3(0, MathF.Abs(MathF.Sin(since * 19)) * 0.04f * strength, 0);
        hood.LocalAngles = new(0, 0, MathF.Sin(since * 19) * 2.4f * strength);
    }

    void Uncover() => (isCovered, coveredAt) = (false, 0);

    void ShowFind(bool isSeen) => Find?.IsVisible = isSeen;

    /// <summary>Opens the hood and shows the item. Completes after a moment, or earlier if the player taps.</summary>
    /// <param name="item">The finished item.</param>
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
        // the item grows while the hood opens, because a large one would stick out at first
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

    /// <summary>Called when an item was put into the machine.</summary>
    protected virtual void Laid(RuntimeItemData item) { }

    /// <summary>Shows the progress of the work, from 0 to 1. Called in each frame.</summary>
    protected abstract void Work(float share);

    /// <param name="isFinished">True if the work has just ended.</param>
    protected virtual void Changed(bool isFinished) { }

    /// <summary>Called when the hood begins to open.</summary>
    protected virtual void Uncovered(RuntimeItemData item) { }

    protected virtual string MoodAt(RuntimeItemData item) => Glad;

    /// <summary>Called when the item becomes visible.</summary>
    protected virtual void Seen(RuntimeItemData item) { }

    /// <summary>Creates a particle effect around the item. Its Play method starts it.</summary>
    protected Particles Effect(ParticleStyle style, float height = 0.15f) => new SceneObject("effect", Bench) { LocalPosition = new(0, height, 0.1f) }.Add<Particles>(one =>
    {
        one.Style = style;
        one.PlaysAtOnce = false;
    });

    /// <summary>Lights the item up for a moment.</summary>
    protected void Gleam(float seconds = 0.9f)
    {
        if (Find is { } find)
            find.TweenValue(static () => 0.55f, 0, light => find.Highlight = light, seconds);
    }
}
