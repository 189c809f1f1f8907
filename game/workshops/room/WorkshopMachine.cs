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
public abstract class WorkshopMachine : Component
{
    /// <summary>The seconds for which the hood trembles before it opens, while the camera comes closer.</summary>
    public const float TrembleSeconds = 0.75f;

    // the hood opens slowly, to build up suspense
    const float CloseSeconds = 0.45f, OpenSeconds = 1.1f, ShowSeconds = 1.1f;

    const float ShakeInterval = 3.4f, ShakeSeconds = 0.7f;

    /// <summary>Tall items are shown smaller by this factor, so that they stay below the texts over the machine.</summary>
    const float TallItemFactor = 1.25f;

    /// <summary>The share of the hood's movement after which the item is visible.</summary>
    const float VisibleFromShare = 0.62f;

    protected const string NeutralExpression = "neutral", HappyExpression = "happy", SadExpression = "sad";

    static readonly PlayAudioData rattle = new() { audioClip = AudioList.WORKSHOP_HOOD, audioType = AudioType.SFX };

    ModelView body = null!;
    SceneObject hood = null!;
    RoomPartAnimator work = null!, bell = null!;
    Vector3 hoodDown, hoodUp;
    DateTime? end;
    TimeSpan total;
    float findScale = 1;
    string heldItemId = "";
    bool isCovered;
    double coveredAt;

    public MachineState State { get; private set; }

    /// <summary>The worker's expression while the machine is opened.</summary>
    public string WorkerExpression { get; private set; } = NeutralExpression;

    /// <summary>The parent of the item in the machine.</summary>
    protected SceneObject ItemParent { get; private set; } = null!;

    /// <summary>The model of the item in the machine. Null if there is none, or while its model is prepared.</summary>
    protected ModelView? ItemModel { get; private set; }

    protected abstract string ModelName { get; }

    /// <summary>The states of an item's model that the machine uses.</summary>
    protected virtual string[] ItemStates => [""];

    protected SceneObject GetPart(string name) => body.GetPart(name)!;

    /// <summary>Returns a part of the hood's model.</summary>
    protected SceneObject GetHoodPart(string name) => hood.Get<ModelView>()!.GetPart(name)!;

    /// <summary>The seconds since the work began.</summary>
    protected float WorkedSeconds { get; private set; }

    /// <summary>The length of the item's longest side, in metres.</summary>
    protected virtual float ItemSize => 0.9f;

    protected override void OnCreated()
    {
        body = Object.Add<ModelView>(view => view.ModelName = ModelName);
        hood = new SceneObject("hood", Object) { ActiveSelf = false };
        hood.Add<ModelView>(view => view.ModelName = $"{ModelName}_hood");
        hoodDown = GetPoint("hood");
        hoodUp = GetPoint("open");
        ItemParent = new SceneObject("bench", Object) { LocalPosition = GetPoint("find") };
        (work, bell) = (Object.Add<RoomPartAnimator>(), Object.Add<RoomPartAnimator>());
        work.AddParts(body, "twirl");
        work.AddParts(body, "slide");
        work.AddParts(body, "bounce");
        bell.AddParts(body, "ring");
    }

    Vector3 GetPoint(string point) => body.Model.FindPoint(point)!.Place.Translation;

    /// <summary>Updates the machine to the state of its slot.</summary>
    /// <param name="total">The whole time of the current work.</param>
    public void Show(WorkshopSlotData? slot, TimeSpan total)
    {
        var item = slot?.HasItem() == true ? slot.item : null;
        var (next, id) = (item is null ? MachineState.Free : slot!.IsReady(GameTimeController.GetServerCurrentTime()) ? MachineState.Ready
            : MachineState.Working, item?.playerItemId ?? "");
        (end, this.total) = (slot?.endTime, total);
        if (next == State && id == heldItemId)
            return;
        var isFinished = State == MachineState.Working && next == MachineState.Ready && id == heldItemId;
        State = next;
        body.State = next switch { MachineState.Working => "busy", MachineState.Ready => "ready", _ => "" };
        Wake(work, next == MachineState.Working);
        Wake(bell, next == MachineState.Ready);
        if (next == MachineState.Ready)
            CloseHood(CloseSeconds);
        else
        {
            StopCovering();
            hood.SetActive(false);
        }
        if (id != heldItemId)
            ShowItem(item, id).Forget();
        OnStateChanged(isFinished);
    }

    /// <summary>Shows an item in the machine before the work begins.</summary>
    public void PreviewItem(RuntimeItemData item) => ShowItem(item, item.playerItemId).Forget();

    static void Wake(RoomPartAnimator life, bool isAwake)
    {
        if (isAwake)
            life.StartAnimation();
        else if (life.IsRunning)
            life.StopAnimation();
    }

    async Task ShowItem(RuntimeItemData? item, string id)
    {
        heldItemId = id;
        ItemModel?.Object.Destroy();
        ItemModel = null;
        if (item is null)
            return;
        var kind = item.itemConfigId;
        // prepares the model in the background, so that no frame has to wait for it
        await BackgroundWork.Run(() => ModelLibrary.Content.BuildMeshes(ItemStates.Select(state => (kind, state))));
        if (IsDestroyed || heldItemId != id)
            return;
        var find = new SceneObject(kind, ItemParent).Add<ModelView>(view => view.ModelName = kind);
        var sides = find.Model.Bounds.Size;
        findScale = ItemSize / MathF.Max(sides.X, MathF.Max(sides.Y * TallItemFactor, sides.Z));
        find.Object.LocalScale = new(findScale);
        ItemModel = find;
        SetItemVisible(State != MachineState.Ready);
        OnItemAdded(item);
    }

    /// <summary>Closes the hood over the item.</summary>
    public void CloseHood(float seconds = CloseSeconds)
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
            SetItemVisible(false);
            coveredAt = World.Time.Now;
        };
    }

    /// <summary>Shakes the hood from time to time, to show that the item is ready.</summary>
    void ShakeHood()
    {
        var since = (float)((World.Time.Now - coveredAt) % ShakeInterval);
        var strength = MathF.Max(0, 1 - since / ShakeSeconds);
        hood.LocalPosition = hoodDown + new Vector3(0, MathF.Abs(MathF.Sin(since * 19)) * 0.04f * strength, 0);
        hood.LocalAngles = new(0, 0, MathF.Sin(since * 19) * 2.4f * strength);
    }

    void StopCovering() => (isCovered, coveredAt) = (false, 0);

    void SetItemVisible(bool isSeen) => ItemModel?.IsVisible = isSeen;

    /// <summary>Opens the hood and shows the item. Completes after a moment, or earlier if the player taps.</summary>
    /// <param name="item">The finished item.</param>
    public async Task Open(RuntimeItemData item)
    {
        StartTrembling();
        await Wait.Seconds(TrembleSeconds);
        if (IsDestroyed)
            return;
        OnHoodOpening(item);
        OpenHood();
        await WaitForSecondsOrTap.AsTask(OpenSeconds * VisibleFromShare);
        if (IsDestroyed)
            return;
        WorkerExpression = GetExpression(item);
        OnItemVisible(item);
        await WaitForSecondsOrTap.AsTask(ShowSeconds);
    }

    void StartTrembling()
    {
        StopCovering();
        WorkerExpression = NeutralExpression;
        World.Tweens.Kill(hood);
        hood.TweenShake(TrembleSeconds, new(0.028f, 0.012f, 0), 18, fades: false);
        Send(new TriggerAudio(rattle));
    }

    void OpenHood()
    {
        SetItemVisible(true);
        // the item grows while the hood opens, because a large one would stick out at first
        if (ItemModel is { } find)
        {
            find.Object.LocalScale = new(findScale * 0.5f);
            find.Object.TweenScale(new(findScale), OpenSeconds * VisibleFromShare, Ease.BackOut);
        }
        World.Tweens.Kill(hood);
        hood.TweenLocalPosition(hoodUp, OpenSeconds, Ease.QuadInOut);
        hood.TweenScale(new(0.01f), 0.25f, delay: OpenSeconds - 0.1f);
    }

    protected override void OnStep()
    {
        if (coveredAt > 0)
            ShakeHood();
        if (State != MachineState.Working || ItemModel is null || end is not { } ends)
            return;
        var left = (ends - GameTimeController.GetServerCurrentTime()).TotalSeconds;
        WorkedSeconds = (float)Math.Max(0, total.TotalSeconds - left);
        ShowProgress(total > TimeSpan.Zero ? (float)Math.Clamp(1 - left / total.TotalSeconds, 0, 1) : 1);
    }

    /// <summary>Called when an item was put into the machine.</summary>
    protected virtual void OnItemAdded(RuntimeItemData item) { }

    /// <summary>Shows the progress of the work, from 0 to 1. Called in each frame.</summary>
    protected abstract void ShowProgress(float share);

    /// <param name="isFinished">True if the work has just ended.</param>
    protected virtual void OnStateChanged(bool isFinished) { }

    /// <summary>Called when the hood begins to open.</summary>
    protected virtual void OnHoodOpening(RuntimeItemData item) { }

    protected virtual string GetExpression(RuntimeItemData item) => HappyExpression;

    /// <summary>Called when the item becomes visible.</summary>
    protected virtual void OnItemVisible(RuntimeItemData item) { }

    /// <summary>Creates a particle effect around the item. Its Play method starts it.</summary>
    protected ParticleEffect AddEffect(ParticleStyle style, float height = 0.15f) =>
        new SceneObject("effect", ItemParent) { LocalPosition = new(0, height, 0.1f) }.Add<ParticleEffect>(one =>
        {
            one.Style = style;
            one.PlaysOnEnable = false;
        });

    /// <summary>Lights the item up for a moment.</summary>
    protected void FlashItem(float seconds = 0.9f)
    {
        if (ItemModel is { } find)
            find.TweenValue(static () => 0.55f, 0, light => find.Highlight = light, seconds);
    }
}
