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
/// A machine in the room of a workshop, with the item that it works on. A hood covers the item when the work is finished.
/// </summary>
public abstract class WorkshopMachine : Component
{
    /// <summary>The time for which the hood trembles before it opens, in seconds. Meanwhile the camera comes closer.</summary>
    public const float HoodTrembleSeconds = 0.75f;

    /// <summary>The time in which the hood comes down over a finished item, in seconds.</summary>
    public const float HoodCloseSeconds = 0.5f;

    const float HoodOpenSeconds = 1.1f, ItemShownSeconds = 0.8f;

    /// <summary>The time in which an item flies from below the machine into it, in seconds.</summary>
    public const float ItemFlySeconds = 0.5f;

    /// <summary>The time in which an item grows that doesn't fly into the machine, in seconds.</summary>
    const float ItemGrowSeconds = 0.3f;

    /// <summary>How much higher a flying item rises than the straight way into the machine, in metres.</summary>
    const float FlightArcHeight = 0.6f;

    /// <summary>How much larger an item is at the highest point of its flight, as a fraction of its size.</summary>
    const float FlightEnlargement = 0.15f;

    /// <summary>How often the closed hood shakes over a finished item, for how long, and how far it moves.</summary>
    const float ShakeInterval = 3.4f, ShakeSeconds = 0.7f, ShakeHeight = 0.04f, ShakeDegrees = 2.4f;

    /// <summary>The speed with which the shaking hood swings to and fro, in radians per second.</summary>
    const float ShakeSpeed = 19;

    /// <summary>The brightness with which the highlight of an item begins, from 0 to 1.</summary>
    const float FlashStrength = 0.16f;

    /// <summary>The factor by which an item's height is multiplied when the item's scale is calculated.
    /// Tall items thus become smaller and don't reach the texts above the machine.</summary>
    const float TallItemFactor = 1.25f;

    /// <summary>The time after which the opening hood has risen so far that steam can come out below it, in seconds.</summary>
    protected const float SecondsUntilHoodIsAjar = HoodOpenSeconds * 0.27f;

    /// <summary>The time after which the opening hood has moved so far that the item is visible, in seconds.</summary>
    const float SecondsUntilItemVisible = HoodOpenSeconds * 0.62f;

    /// <summary>The points that the model of each machine defines: for the item, and for the hood while it is closed and open. An open hood is so high
    /// above the machine that the player doesn't see it.</summary>
    const string ItemPoint = "find", ClosedHoodPoint = "hood", OpenHoodPoint = "open";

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

    /// <summary>Carries the item while it flies into the machine. Afterwards, it is in the middle of the bench.</summary>
    SceneObject itemCarrier = null!;

    /// <summary>The position on the screen from which the next item flies into the machine, and when. Null if the item appears in the machine.</summary>
    (Vector2 ScreenPosition, double StartTime)? nextItemStart;

    /// <summary>True from the moment when the hood begins to close until it opens again.</summary>
    bool isHoodClosed;

    /// <summary>The last movement in which the hood closed.</summary>
    Tween? hoodClosing;

    /// <summary>The time at which the hood has reached the machine. 0 while the hood is open or still moving.</summary>
    double hoodCloseTime;

    public WorkshopMachineState State { get; private set; }

    /// <summary>True if the time for the work is over, but the machine still works, because it hasn't been updated since then.</summary>
    public bool IsTimeUp => State == WorkshopMachineState.Working && workEndTime <= GameTimeController.GetServerCurrentTime();

    /// <summary>True if the work is finished, and the hood has reached the machine.</summary>
    public bool IsReadyToOpen => State == WorkshopMachineState.Finished && (hoodCloseTime > 0 || !isHoodClosed);

    /// <summary>The worker's expression while the player opens the machine.</summary>
    public string WorkerFaceExpression { get; private set; } = NeutralExpression;

    /// <summary>The parent of the item in the machine.</summary>
    protected SceneObject ItemParent { get; private set; } = null!;

    /// <summary>The model of the item in the machine. Null if there is none, or while its model is prepared.</summary>
    protected ModelView? ItemModel { get; private set; }

    protected abstract string ModelName { get; }

    /// <summary>
    /// True if the noise of the work can begin now. The noise of a hammer or a press only begins with a blow, so that the player sees and hears each blow
    /// at the same time.
    /// </summary>
    public virtual bool CanNoiseBegin => true;

    /// <summary>The states of the item's model that the machine can show, during the work or as its result.</summary>
    protected virtual string[] ItemModelStates => [""];

    /// <summary>The time from the end of the work until the player can see or collect the result, in seconds.</summary>
    public virtual float SecondsUntilResult => HoodCloseSeconds;

    /// <summary>True if the hood always stays in its place, such as the crate beside a press.</summary>
    public virtual bool IsHoodAlwaysShown => false;

    /// <summary>Lets the worker react to the result, which is only known after the machine was opened.</summary>
    public void ShowWorkerReaction(bool isHappy) => WorkerFaceExpression = isHappy ? HappyExpression : SadExpression;

    protected SceneObject GetMachinePart(string name) => machineModel.FindPart(name)!;

    /// <summary>Returns the part with the given name from the model of the machine's hood.</summary>
    protected SceneObject GetHoodPart(string name) => hood.Get<ModelView>()!.FindPart(name)!;

    /// <summary>The place at which a new item arrives, relative to the bench.</summary>
    protected virtual Vector3 NewItemPosition => Vector3.Zero;

    /// <summary>Seconds since the work on the item began.</summary>
    protected float WorkedSeconds { get; private set; }

    /// <summary>The length to which the longest side of an item is scaled, in metres. Tall items become smaller.</summary>
    protected virtual float ItemSize => 0.9f;

    protected override void OnCreated()
    {
        machineModel = Object.Add<ModelView>(view => view.ModelName = ModelName);
        closedHoodPosition = GetModelPoint(ClosedHoodPoint);
        openHoodPosition = GetModelPoint(OpenHoodPoint);
        hood = new SceneObject("hood", Object) { IsActiveSelf = IsHoodAlwaysShown, LocalPosition = closedHoodPosition };
        hood.Add<ModelView>(view => view.ModelName = $"{ModelName}_hood");
        ItemParent = new SceneObject("bench", Object) { LocalPosition = GetModelPoint(ItemPoint) };
        itemCarrier = new SceneObject("carrier", ItemParent);

        // the parts that move while the machine works, and the bell that rings when the item is finished
        workAnimator = Object.Add<RoomPartAnimator>();
        bellAnimator = Object.Add<RoomPartAnimator>();
        workAnimator.AddMovingParts(machineModel, namePrefix: "twirl");
        workAnimator.AddMovingParts(machineModel, namePrefix: "slide");
        workAnimator.AddMovingParts(machineModel, namePrefix: "bounce");
        bellAnimator.AddMovingParts(machineModel, namePrefix: "ring");
    }

    /// <summary>Returns the position of a point that the machine's model defines.</summary>
    Vector3 GetModelPoint(string pointName) => machineModel.Model.FindPoint(pointName)!.ToPart.Translation;

    /// <summary>Updates the machine to show the state of its slot.</summary>
    /// <param name="workDuration">The time from the beginning to the end of the current work.</param>
    public void ShowSlot(WorkshopSlotData? slot, TimeSpan workDuration)
    {
        workEndTime = slot?.endTime;
        totalWorkTime = workDuration;

        var item = slot?.HasItem() == true ? slot.item : null;
        var itemId = item?.playerItemId ?? "";
        var isSameItem = itemId == shownItemId;
        var newState = GetStateForSlot(slot);
        if (isSameItem && newState == State)
            return;

        // true if the work has ended while the page was open
        var hasJustFinished = isSameItem && State == WorkshopMachineState.Working && newState == WorkshopMachineState.Finished;
        State = newState;
        ShowState();
        if (!isSameItem)
            ShowItemModel(item).Forget();
        OnStateChanged(hasJustFinished);
    }

    static WorkshopMachineState GetStateForSlot(WorkshopSlotData? slot)
    {
        if (slot is null || !slot.HasItem())
            return WorkshopMachineState.Free;

        return slot.IsReady(GameTimeController.GetServerCurrentTime()) ? WorkshopMachineState.Finished : WorkshopMachineState.Working;
    }

    /// <summary>Updates the machine's model, its moving parts and its hood to its state.</summary>
    void ShowState()
    {
        machineModel.ModelStateName = State switch
        {
            WorkshopMachineState.Working => "busy",
            WorkshopMachineState.Finished => "ready",
            _ => "",
        };
        SetAnimatorRunning(workAnimator, State == WorkshopMachineState.Working);
        SetAnimatorRunning(bellAnimator, State == WorkshopMachineState.Finished);

        if (State == WorkshopMachineState.Finished)
            CloseHood();
        else
        {
            StopShakingHood();
            hood.SetActive(IsHoodAlwaysShown);
        }
    }

    /// <summary>True until a new item has reached its place in the machine.</summary>
    public bool IsItemArriving { get; private set; }

    /// <summary>Lets the next item fly into the machine from a position on the screen.</summary>
    /// <param name="delaySeconds">The time before the item appears.</param>
    public void LetNextItemFlyFrom(Vector2 screenPosition, float delaySeconds = 0) =>
        nextItemStart = (screenPosition, World.Time.ScaledSeconds + delaySeconds);

    static void SetAnimatorRunning(RoomPartAnimator animator, bool shouldRun)
    {
        if (shouldRun)
            animator.StartAnimation();
        else if (animator.IsAnimating)
            animator.StopAnimation();
    }

    /// <summary>Replaces the item in the machine. If the new item is null, the machine is empty.</summary>
    async Task ShowItemModel(RuntimeItemData? item)
    {
        shownItemId = item?.playerItemId ?? "";
        ItemModel?.Object.Destroy();
        ItemModel = null;
        var start = nextItemStart;
        nextItemStart = null;
        if (item is null)
            return;

        var modelName = item.itemConfigId;
        await PrepareModel(modelName);

        // another item may have been put into the machine in the meantime
        if (IsDestroyed || shownItemId != item.playerItemId)
            return;

        ItemModel = new SceneObject(modelName, itemCarrier).Add<ModelView>(view => view.ModelName = modelName);
        World.Tweens.Kill(itemCarrier);
        itemCarrier.LocalPosition = Vector3.Zero;
        itemCarrier.LocalScale = Vector3.One;
        IsItemArriving = false;
        itemScale = CalculateItemScale(ItemModel);
        ItemModel.Object.LocalScale = new(itemScale);

        var isUnderHood = State == WorkshopMachineState.Finished;
        SetItemVisible(!isUnderHood);
        OnItemAdded(item);
        if (start is { } flight)
            FlyIntoMachine(flight.ScreenPosition, flight.StartTime);
        else
            GrowItem(ItemModel.Object);
    }

    void GrowItem(SceneObject itemObject)
    {
        const float firstSize = 0.2f;
        itemObject.TweenValue(static () => firstSize, 1, size => itemObject.LocalScale = new(itemScale * size), ItemGrowSeconds, Ease.BackOut);
    }

    /// <summary>Moves the item in an arc from a position on the screen to its place in the machine. It grows on its way.</summary>
    void FlyIntoMachine(Vector2 startOnScreen, double startTime)
    {
        var end = ItemParent.Position + NewItemPosition;
        var start = FindStartOfFlight(startOnScreen, end);

        // the item starts nearer to the camera than the machine, where it would appear larger. So it must really be smaller there
        const float firstScaleOnScreen = 0.95f;
        var cameraPosition = World.Cameras.CurrentView.Position;
        var firstScale = firstScaleOnScreen * Vector3.Distance(cameraPosition, start) / Vector3.Distance(cameraPosition, end);

        // until the flight begins, the item is too small to be seen
        const float invisibleScale = 0.0001f;
        itemCarrier.LocalScale = new(invisibleScale);
        IsItemArriving = true;

        // a part of the delay may have passed while the model was prepared
        var delaySeconds = MathF.Max(0, (float)(startTime - World.Time.ScaledSeconds));
        itemCarrier.TweenValue(static () => 0, 1, ShowFlight, ItemFlySeconds, Ease.Linear, delaySeconds).OnEnd = () => IsItemArriving = false;

        void ShowFlight(float progress)
        {
            // the carrier's position is relative to the end of the flight
            var remainingFraction = 1 - progress;
            var positionOnStraightWay = (start - end) * remainingFraction;

            // above the straight way, the item is also a little larger
            var arc = GetFlightArc(progress);
            itemCarrier.LocalPosition = positionOnStraightWay + new Vector3(0, FlightArcHeight * arc, 0);
            itemCarrier.LocalScale = new(Maths.Lerp(firstScale, 1, progress) * (1 + FlightEnlargement * arc));
        }
    }

    /// <summary>Returns 0 at the start and the end of an item's flight into the machine, and 1 at its highest point. The item is there after a third of the
    /// flight, so that it doesn't touch the front edge of the machine.</summary>
    static float GetFlightArc(float progress)
    {
        var remainingFraction = 1 - progress;

        // the product of these three factors has its greatest value at a progress of 1/3: 1/3 * 2/3 * 2/3
        const float greatestProduct = 4 / 27f;
        return progress * remainingFraction * remainingFraction / greatestProduct;
    }

    /// <summary>Returns the point in the room that appears at this position on the screen: as far away as the machine, or nearer, so that it is above the
    /// floor.</summary>
    Vector3 FindStartOfFlight(Vector2 screenPosition, Vector3 machinePosition)
    {
        // all points on this ray appear at the same position on the screen
        var ray = World.Cameras.GetRay(screenPosition);
        var distanceToMachine = (machinePosition.Z - ray.Origin.Z) / ray.Direction.Z;
        var leadsToFloor = ray.Direction.Y < 0;
        if (!leadsToFloor)
            return ray.GetPoint(distanceToMachine);

        const float minHeight = 0.1f;
        var distanceToFloor = (minHeight - ray.Origin.Y) / ray.Direction.Y;
        return ray.GetPoint(MathF.Min(distanceToMachine, distanceToFloor));
    }

    /// <summary>Builds a model on another thread, so that the game doesn't stutter when the model appears.</summary>
    Task PrepareModel(string modelName) =>
        BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes(ItemModelStates.Select(state => (modelName, state))));

    float CalculateItemScale(ModelView itemModel)
    {
        var size = itemModel.Model.Bounds.Size;
        var longestSide = MathF.Max(size.X, MathF.Max(size.Y * TallItemFactor, size.Z));
        return ItemSize / longestSide;
    }

    /// <summary>Closes the hood over the item.</summary>
    public void CloseHood()
    {
        if (isHoodClosed)
            return;

        isHoodClosed = true;

        // the last opening may have made the hood small
        World.Tweens.Kill(hood);
        hood.SetActive(true);
        hood.LocalScale = Vector3.One;
        hood.LocalPosition = openHoodPosition;
        hoodClosing = hood.TweenLocalPosition(closedHoodPosition, HoodCloseSeconds, Ease.QuadIn);
        hoodClosing.OnEnd = OnHoodClosed;
    }

    void OnHoodClosed()
    {
        // the player may have collected the item in the meantime
        if (!isHoodClosed)
            return;

        // a large item would stick out of the hood
        if (!IsHoodAlwaysShown)
            SetItemVisible(false);

        // from now on, OnStep shakes the hood from time to time
        hoodCloseTime = World.Time.ScaledSeconds;
    }

    /// <summary>Shakes the closed hood from time to time, to show that the item is finished. Called in each frame.</summary>
    void ShakeHood()
    {
        var secondsSinceShakeBegan = (float)((World.Time.ScaledSeconds - hoodCloseTime) % ShakeInterval);

        // the strength falls from 1 to 0 during the shake, and stays 0 until the next one
        var strength = MathF.Max(0, 1 - secondsSinceShakeBegan / ShakeSeconds);

        // the hood tilts to one side and the other, and hops up each time
        var swing = MathF.Sin(secondsSinceShakeBegan * ShakeSpeed);
        hood.LocalPosition = closedHoodPosition + new Vector3(0, MathF.Abs(swing) * ShakeHeight * strength, 0);
        hood.LocalEulerAngles = new(0, 0, swing * ShakeDegrees * strength);
    }

    /// <summary>Ends the repeated shaking of the closed hood. The hood then counts as open.</summary>
    void StopShakingHood()
    {
        isHoodClosed = false;
        hoodCloseTime = 0;

        // a shake may have tilted the hood
        hood.LocalPosition = closedHoodPosition;
        hood.LocalEulerAngles = Vector3.Zero;
    }

    void SetItemVisible(bool isVisible) => ItemModel?.IsVisible = isVisible;

    /// <summary>Opens the machine's hood and shows the item under it. The task ends after a moment, or earlier if the player taps.</summary>
    /// <param name="item">The finished item.</param>
    public async Task OpenAndShowItem(RuntimeItemData item)
    {
        // the player may tap while the hood is still closing
        if (hoodClosing is not null)
            await hoodClosing;
        if (IsDestroyed)
            return;

        ShakeHoodBeforeOpening();
        await Wait.Seconds(HoodTrembleSeconds);
        if (IsDestroyed)
            return;

        OnHoodOpening(item);
        OpenHood();
        await WaitForSecondsOrTap.WaitAsync(SecondsUntilItemVisible);
        if (IsDestroyed)
            return;

        WorkerFaceExpression = GetWorkerFaceExpression(item);
        OnItemVisible(item);
        await WaitForSecondsOrTap.WaitAsync(ItemShownSeconds);
    }

    void ShakeHoodBeforeOpening()
    {
        StopShakingHood();
        WorkerFaceExpression = NeutralExpression;
        hood.TweenPositionShake(HoodTrembleSeconds, maxOffset: new(0.028f, 0.012f, 0), joltsPerSecond: 18, fades: false);
        Send(new TriggerAudio(hoodSound));
    }

    /// <summary>Lets the hood rise from the machine and disappear, and shows the item under it.</summary>
    void OpenHood()
    {
        SetItemVisible(true);

        // a large item would stick out of the hood, so it only reaches its full size when the hood has risen a little
        if (ItemModel is { } itemModel)
        {
            const float fractionOfFullSize = 0.7f;
            itemModel.Object.LocalScale = new(itemScale * fractionOfFullSize);
            itemModel.Object.TweenScale(new(itemScale), SecondsUntilHoodIsAjar, Ease.QuadIn);
        }

        World.Tweens.Kill(hood);
        hood.TweenLocalPosition(openHoodPosition, HoodOpenSeconds, Ease.QuadInOut);

        // the hood becomes invisibly small shortly before it stops
        const float invisibleScale = 0.01f;
        hood.TweenScale(new(invisibleScale), seconds: 0.25f, delay: HoodOpenSeconds - 0.1f);
    }

    protected override void OnStep()
    {
        if (hoodCloseTime > 0)
            ShakeHood();
        if (State == WorkshopMachineState.Working && ItemModel is not null && workEndTime is { } endTime)
            UpdateProgress(endTime);
    }

    void UpdateProgress(DateTime endTime)
    {
        var remainingSeconds = (endTime - GameTimeController.GetServerCurrentTime()).TotalSeconds;
        var totalSeconds = totalWorkTime.TotalSeconds;
        WorkedSeconds = (float)Math.Max(0, totalSeconds - remainingSeconds);

        var progress = totalSeconds > 0 ? Math.Clamp(1 - remainingSeconds / totalSeconds, 0, 1) : 1;
        ShowProgress((float)progress);
    }

    /// <summary>Returns how high a hammer or a press is raised, from 0 to 1. In each cycle, it rests, rises slowly, and falls.</summary>
    /// <param name="phase">The time since the cycle began, as a fraction of the whole cycle.</param>
    /// <param name="restFraction">The fraction of the cycle in which the hammer rests.</param>
    /// <param name="fallFraction">The fraction of the cycle in which the hammer falls.</param>
    protected static float GetRaisedFraction(float phase, float restFraction, float fallFraction)
    {
        if (phase < restFraction)
            return 0;

        var fallStart = 1 - fallFraction;
        if (phase < fallStart)
        {
            var riseProgress = (phase - restFraction) / (fallStart - restFraction);
            return Ease.QuadInOut.GetProgress(riseProgress);
        }

        var phaseSinceFallStart = phase - 1 + fallFraction;
        return 1 - Ease.QuadIn.GetProgress(phaseSinceFallStart / fallFraction);
    }

    /// <summary>Called when an item has been put into the machine.</summary>
    protected virtual void OnItemAdded(RuntimeItemData item) { }

    /// <summary>Shows the progress of the work. Called in each frame while the machine works.</summary>
    /// <param name="progress">0 at the beginning of the work, 1 at its end.</param>
    protected abstract void ShowProgress(float progress);

    /// <summary>Called when the state of the machine has changed.</summary>
    /// <param name="hasJustFinished">True if the machine has finished its item while the page was open.</param>
    protected virtual void OnStateChanged(bool hasJustFinished) { }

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
            itemModel.TweenValue(static () => FlashStrength, 0, strength => itemModel.HighlightStrength = strength, seconds);
    }
}
