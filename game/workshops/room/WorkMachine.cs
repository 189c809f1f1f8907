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
    const float HoodSeconds = 0.45f, LiftSeconds = 0.9f;

    ModelView body = null!;
    SceneObject hood = null!;
    RoomLife work = null!, bell = null!;
    Vector3 hoodDown, hoodUp;
    DateTime? end;
    TimeSpan total;
    string held = "";
    bool isCovered;

    public MachineState State { get; private set; }

    /// <summary>Where finds lie.</summary>
    protected SceneObject Bench { get; private set; } = null!;

    /// <summary>What lies there; none while its model is being made.</summary>
    protected ModelView? Find { get; private set; }

    protected abstract string ModelName { get; }

    /// <summary>The states of a find's model that its work shows.</summary>
    protected virtual string[] FindStates => [""];

    protected SceneObject Part(string name) => body.GetPart(name)!;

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
            isCovered = false;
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
        await Task.Run(() => ModelLibrary.Content.Prepare(FindStates.Select(state => (kind, state))));
        if (IsDestroyed || held != id)
            return;
        var find = new SceneObject(kind, Bench).Add<ModelView>(view => view.ModelName = kind);
        var sides = find.Model.Bounds.Size;
        find.Object.LocalScale = new(FindSize / MathF.Max(sides.X, MathF.Max(sides.Y, sides.Z)));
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
        hood.TweenLocalPosition(hoodDown, seconds, Ease.QuadIn).OnEnd = () => ShowFind(false);
    }

    void ShowFind(bool isSeen) => Find?.IsVisible = isSeen;

    /// <summary>Lifts the hood; ends when the find can be seen.</summary>
    /// <param name="item">What came out.</param>
    public async Task Open(RuntimeItemData item)
    {
        Uncovered(item);
        Lift();
        await Wait.Seconds(LiftSeconds);
    }

    void Lift()
    {
        isCovered = false;
        ShowFind(true);
        World.Tweens.Kill(hood);
        hood.TweenLocalPosition(hoodUp, LiftSeconds, Ease.BackIn);
        hood.TweenScale(new(0.01f), 0.25f, delay: LiftSeconds - 0.1f);
    }

    protected override void OnStep()
    {
        if (State != MachineState.Working || Find is null || end is not { } ends)
            return;
        var left = (ends - GameTimeController.GetServerCurrentTime()).TotalSeconds;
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
