namespace Vantor;

/// <summary>The states of a machine in a workshop.</summary>
public enum WorkshopMachineState
{
    Free,
    Working,

    /// <summary>The work is finished. The item is under the hood until the player opens the machine.</summary>
    Finished,
}

/// <summary>
/// A machine in the room of a workshop, with the item that it works on. The machine's model must define three points:
/// "find" for the item, and "hood" and "open" for the hood while it is closed and open.
/// </summary>
public abstract class WorkshopMachine : Component
{
    /// <summary>The time for which the hood trembles before it opens, in seconds. Meanwhile the camera comes closer.</summary>
    public const float HoodTrembleSeconds = 0.75f;

    const float HoodCloseSeconds = 0.45f, HoodOpenSeconds = 1.1f, ItemShownSeconds = 1.1f;

    const float ShakeInterval = 3.4f, ShakeSeconds = 0.7f;

    /// <summary>The factor by which an item's height is multiplied when the item's scale is calculated.
    /// Tall items thus become smaller and don't reach the texts above the machine.</summary>
    const float TallItemFactor = 1.25f;

    /// <summary>The fraction of the hood's movement after which the item is visible.</summary>
    const float VisibleFromFraction = 0.62f;

    protected const string NeutralExpression = "neutral", HappyExpression = "happy", SadExpression = "sad";

    static readonly PlayAudioData hoodSound = new() { audioClip = AudioList.WORKSHOP_HOOD, audioType = AudioType.SFX };

    ModelView machineModel = null!;
    SceneObject hood = null!;
    RoomPartAnimator workAnimator = null!, bellAnimator = null!;
    Vector3 closedHoodPosition, openHoodPosition;
    DateTime? workEndTime;
    TimeSpan totalWorkTime;
    float itemScale = 1;
    string shownItemId = "";
    bool isHoodClosed;
    double hoodCloseTime;

    public WorkshopMachineState State { get; private set; }

    /// <summary>The worker's expression while the player opens the machine.</summary>
    public string WorkerFaceExpression { get; private set; } = NeutralExpression;

    /// <summary>The parent of the item in the machine.</summary>
    protected SceneObject ItemParent { get; private set; } = null!;

    /// <summary>The model of the item in the machine. Null if there is none, or while its model is prepared.</summary>
    protected ModelView? ItemModel { get; private set; }

    protected abstract string ModelName { get; }

    /// <summary>The states of the item's model that the machine can show, during the work or as its result.</summary>
    protected virtual string[] ItemModelStates => [""];

    protected SceneObject GetMachinePart(string name) => machineModel.FindPart(name)!;

    /// <summary>Returns the part with the given name from the model of the machine's hood.</summary>
    protected SceneObject GetHoodPart(string name) => hood.Get<ModelView>()!.FindPart(name)!;

    /// <summary>Seconds since the work on the item began.</summary>
    protected float WorkedSeconds { get; private set; }

    /// <summary>The length to which the longest side of an item is scaled, in metres. Tall items become smaller.</summary>
    protected virtual float ItemSize => 0.9f;

    protected override void OnCreated()
    {
        machineModel = Object.Add<ModelView>(view => view.ModelName = ModelName);
        hood = new SceneObject("hood", Object) { IsActiveSelf = false };
        hood.Add<ModelView>(view => view.ModelName = $"{ModelName}_hood");
        closedHoodPosition = GetModelPoint("hood");
        openHoodPosition = GetModelPoint("open");
        ItemParent = new SceneObject("bench", Object) { LocalPosition = GetModelPoint("find") };
        (workAnimator, bellAnimator) = (Object.Add<RoomPartAnimator>(), Object.Add<RoomPartAnimator>());
        workAnimator.AddMovingParts(machineModel, "twirl");
        workAnimator.AddMovingParts(machineModel, "slide");
        workAnimator.AddMovingParts(machineModel, "bounce");
        bellAnimator.AddMovingParts(machineModel, "ring");
    }

    Vector3 GetModelPoint(string point) => machineModel.Model.FindPoint(point)!.ToPart.Translation;

    /// <summary>Updates the machine to show the state of its slot.</summary>
    /// <param name="workDuration">The time from the beginning to the end of the current work.</param>
    public void ShowSlot(WorkshopSlotData? slot, TimeSpan workDuration)
    {
        var item = slot?.HasItem() == true ? slot.item : null;
        var newState = item is null ? WorkshopMachineState.Free
            : slot!.IsReady(GameTimeController.GetServerCurrentTime()) ? WorkshopMachineState.Finished
            : WorkshopMachineState.Working;
        var id = item?.playerItemId ?? "";
        workEndTime = slot?.endTime;
        this.totalWorkTime = workDuration;
        if (newState == State && id == shownItemId)
            return;

        var isFinished = State == WorkshopMachineState.Working && newState == WorkshopMachineState.Finished && id == shownItemId;
        State = newState;
        machineModel.ModelStateName = newState switch { WorkshopMachineState.Working => "busy", WorkshopMachineState.Finished => "ready", _ => "" };
        SetAnimatorRunning(workAnimator, newState == WorkshopMachineState.Working);
        SetAnimatorRunning(bellAnimator, newState == WorkshopMachineState.Finished);
        if (newState == WorkshopMachineState.Finished)
            CloseHood(HoodCloseSeconds);
        else
        {
            StopHoodAnimation();
            hood.SetActive(false);
        }

        if (id != shownItemId)
            ShowItemModel(item, id).Forget();
        OnStateChanged(isFinished);
    }

    /// <summary>Shows an item in the machine before the work begins.</summary>
    public void PreviewItem(RuntimeItemData item) => ShowItemModel(item, item.playerItemId).Forget();

    static void SetAnimatorRunning(RoomPartAnimator animator, bool shouldRun)
    {
        if (shouldRun)
            animator.StartAnimation();
        else if (animator.IsAnimating)
            animator.StopAnimation();
    }

    async Task ShowItemModel(RuntimeItemData? item, string id)
    {
        shownItemId = id;
        ItemModel?.Object.Destroy();
        ItemModel = null;
        if (item is null)
            return;

        var modelName = item.itemConfigId;

        // builds the model on another thread, so that the game doesn't stutter
        await BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes(ItemModelStates.Select(state => (modelName, state))));
        if (IsDestroyed || shownItemId != id)
            return;

        var itemModel = new SceneObject(modelName, ItemParent).Add<ModelView>(view => view.ModelName = modelName);
        var size = itemModel.Model.Bounds.Size;
        itemScale = ItemSize / MathF.Max(size.X, MathF.Max(size.Y * TallItemFactor, size.Z));
        itemModel.Object.LocalScale = new(itemScale);
        ItemModel = itemModel;
        SetItemVisible(State != WorkshopMachineState.Finished);
        OnItemAdded(item);
    }

    /// <summary>Closes the hood over the item.</summary>
    public void CloseHood(float seconds = HoodCloseSeconds)
    {
        if (isHoodClosed)
            return;

        isHoodClosed = true;
        World.Tweens.Kill(hood);
        hood.SetActive(true);
        hood.LocalScale = Vector3.One;
        hood.LocalPosition = openHoodPosition;

        // hides the item once the hood is closed, because a large item would stick out
        hood.TweenLocalPosition(closedHoodPosition, seconds, Ease.QuadIn).OnEnd = () =>
        {
            SetItemVisible(false);
            hoodCloseTime = World.Time.ScaledSeconds;
        };
    }

    /// <summary>Shakes the closed hood from time to time, to show that the item is finished.</summary>
    void ShakeHood()
    {
        var secondsSinceShake = (float)((World.Time.ScaledSeconds - hoodCloseTime) % ShakeInterval);
        var strength = MathF.Max(0, 1 - secondsSinceShake / ShakeSeconds);
        hood.LocalPosition = closedHoodPosition + new Vector3(0, MathF.Abs(MathF.Sin(secondsSinceShake * 19)) * 0.04f * strength, 0);
        hood.LocalEulerAngles = new(0, 0, MathF.Sin(secondsSinceShake * 19) * 2.4f * strength);
    }

    void StopHoodAnimation() => (isHoodClosed, hoodCloseTime) = (false, 0);

    void SetItemVisible(bool isVisible) => ItemModel?.IsVisible = isVisible;

    /// <summary>Opens the machine's hood and shows the item under it. The task ends after a moment, or earlier if the player taps.</summary>
    /// <param name="item">The finished item.</param>
    public async Task OpenAndShowItem(RuntimeItemData item)
    {
        ShakeHoodBeforeOpening();
        await Wait.Seconds(HoodTrembleSeconds);
        if (IsDestroyed)
            return;

        OnHoodOpening(item);
        OpenHood();
        await WaitForSecondsOrTap.WaitAsync(HoodOpenSeconds * VisibleFromFraction);
        if (IsDestroyed)
            return;

        WorkerFaceExpression = GetWorkerFaceExpression(item);
        OnItemVisible(item);
        await WaitForSecondsOrTap.WaitAsync(ItemShownSeconds);
    }

    void ShakeHoodBeforeOpening()
    {
        StopHoodAnimation();
        WorkerFaceExpression = NeutralExpression;
        World.Tweens.Kill(hood);
        hood.TweenPositionShake(HoodTrembleSeconds, new(0.028f, 0.012f, 0), 18, fades: false);
        Send(new TriggerAudio(hoodSound));
    }

    void OpenHood()
    {
        SetItemVisible(true);
        // lets the item grow while the hood opens, because a large item would stick out at first
        if (ItemModel is { } itemModel)
        {
            itemModel.Object.LocalScale = new(itemScale * 0.5f);
            itemModel.Object.TweenScale(new(itemScale), HoodOpenSeconds * VisibleFromFraction, Ease.BackOut);
        }

        World.Tweens.Kill(hood);
        hood.TweenLocalPosition(openHoodPosition, HoodOpenSeconds, Ease.QuadInOut);
        hood.TweenScale(new(0.01f), 0.25f, delay: HoodOpenSeconds - 0.1f);
    }

    protected override void OnStep()
    {
        if (hoodCloseTime > 0)
            ShakeHood();
        if (State != WorkshopMachineState.Working || ItemModel is null || workEndTime is not { } endTime)
            return;

        var remainingSeconds = (endTime - GameTimeController.GetServerCurrentTime()).TotalSeconds;
        WorkedSeconds = (float)Math.Max(0, totalWorkTime.TotalSeconds - remainingSeconds);
        ShowProgress(totalWorkTime > TimeSpan.Zero ? (float)Math.Clamp(1 - remainingSeconds / totalWorkTime.TotalSeconds, 0, 1) : 1);
    }

    /// <summary>Called when an item has been put into the machine.</summary>
    protected virtual void OnItemAdded(RuntimeItemData item) { }

    /// <summary>Shows the progress of the work. Called in each frame while the machine works.</summary>
    /// <param name="progress">0 at the beginning of the work, 1 at its end.</param>
    protected abstract void ShowProgress(float progress);

    /// <summary>Called when the state of the machine has changed.</summary>
    /// <param name="isFinished">True if the machine has just finished its item.</param>
    protected virtual void OnStateChanged(bool isFinished) { }

    /// <summary>Called when the machine's hood begins to open over the finished item.</summary>
    protected virtual void OnHoodOpening(RuntimeItemData item) { }

    protected virtual string GetWorkerFaceExpression(RuntimeItemData item) => HappyExpression;

    /// <summary>Called when the machine's hood has opened so far that the finished item is visible.</summary>
    protected virtual void OnItemVisible(RuntimeItemData item) { }

    /// <summary>Adds a particle effect at the item. It starts when its Play method is called.</summary>
    protected ParticleEffect AddEffect(ParticleStyle style, float height = 0.15f) =>
        new SceneObject("effect", ItemParent) { LocalPosition = new(0, height, 0.1f) }.Add<ParticleEffect>(effect =>
        {
            effect.Style = style;
            effect.PlaysOnEnable = false;
        });

    /// <summary>Lights up the item for a moment.</summary>
    protected void FlashItem(float seconds = 0.9f)
    {
        if (ItemModel is { } itemModel)
            itemModel.TweenValue(static () => 0.55f, 0, light => itemModel.HighlightStrength = light, seconds);
    }
}
