using System.Diagnostics.CodeAnalysis;

namespace Vantor.UI;

/// <summary>Shows rewards that the player has received: first a mystery box that opens, then each item, then the amounts of all currencies.</summary>
public partial class RewardsView : Component
{
    protected const string TRIGGER_OPEN = "open";
    const int MillisecondsBeforeOpening = 300;
    const float OpeningSeconds = 2;

    /// <summary>Duration of the open box's movement to its small picture on the rewards page.</summary>
    protected const float BoxMoveSeconds = 0.4f;

    /// <summary>How long the cell with an amount grows, and after which time the next cell follows.</summary>
    const float AmountGrowthSeconds = 0.3f, SecondsBetweenAmounts = 0.1f;

    public AddressableScriptableReference<DatabaseItemsScriptable> databaseItems = new();
    public AddressableScriptableReference<DatabaseMysteryBoxesScriptable> databaseMysteryBoxes = new();

    /// <summary>The cells that show the received amounts on the rewards page, one for each currency.</summary>
    public RewardValueCell[] rewardsBuildingView = [];
    public GroupTransition rewardViewTransition = null!;
    public GroupTransition? boxAnimationPanelTransition, rewardsPanelTransition;

    /// <summary>The light rays behind the model of the mystery box. Null if the view has no such models.</summary>
    SceneObject? boxRays;

    /// <summary>The animated models of mystery boxes. The key is the id of the box's icon.</summary>
    public Dictionary<string, Animator> boxAnimators = [];

    /// <summary>True to show the rewards at once, without the animation of a mystery box.</summary>
    public bool skipBoxAnimation;

    /// <summary>True if this view reacts to <see cref="TriggerRewardBox"/>.</summary>
    public bool listenEvents;

    /// <summary>True presents the items one after another. False shows them as cards on the rewards page.</summary>
    public bool presentItemsSeparately;
    public SceneObject? rewardsGroup, itemRewardsGroup, itemRewardsParent;
    public PooledTemplate<UIItemCard>? itemRewardCellPrefab;
    public Image? boxImage;

    /// <summary>The text that explains why the player gets a mystery box.</summary>
    public Text? reasonText;

    /// <summary>
    /// The sound for each kind of mystery box. The key is the id of the box's icon. For boxes without an entry, the field <see cref="sound"/> is used.
    /// </summary>
    public Dictionary<string, PlayAudioData> boxSounds = [];
    public PlayAudioData? sound;

    readonly Listeners listeners = new();
    readonly Queue<TriggerRewardBox> boxes = [];
    readonly ObjectPool<UIItemCard> itemCards = new();
    readonly List<RuntimeItemData> itemsToPresent = [];

    /// <summary>
    /// The IDs of items in received mystery boxes that the player hadn't discovered before. Stored here, because the catalog may already contain these items
    /// when the box is opened.
    /// </summary>
    readonly HashSet<string> undiscoveredItemIds = [];

    CanvasGroupTransition? rewardsPageFade;
    Action? onCloseCallback, onEndAnimationCallback;
    Picture? originalBoxSprite;
    AddressableAsset<Picture>? addressableHandleBoxImage;
    bool hasRewardsForPage, isRewardsPageOpen, isShowingBoxes;

    /// <summary>Completed when the player has seen the rewards of the current mystery box.</summary>
    TaskCompletionSource? boxCompletion;

    protected SettingsMysteryBoxData? boxData { get; private set; }

    protected override void OnCreated() => originalBoxSprite = boxImage?.Picture;

    protected override void OnEnabled()
    {
        if (!listenEvents)
            return;
        listeners.Add<TriggerRewardBox>(OnTriggerRewardBox);
        World.GetSingleton<RewardsViewHolder>().CurrentView = this;
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    protected override void OnDestroyed()
    {
        ReleaseBoxImage();
        // end ShowBox, which would otherwise wait forever for the player to close the mystery box
        World.PostToMainThread(() => boxCompletion?.TrySetResult());
    }

    /// <summary>Adds a mystery box to the queue. If no other box is shown at the moment, opens it immediately.</summary>
    void OnTriggerRewardBox(TriggerRewardBox box)
    {
        // store now which items are new, because the catalog may already contain them when the box is opened
        foreach (var reward in box.rewards)
            if (reward.rewardType == EnumType.ITEM && GameData.Catalog.IsUndiscovered(reward.rewardSubType!))
                undiscoveredItemIds.Add(reward.rewardSubType!);

        boxes.Enqueue(box);
        if (!isShowingBoxes)
            ShowQueuedBoxes().Forget();
    }

    /// <summary>Shows the queued mystery boxes one after another.</summary>
    async Task ShowQueuedBoxes()
    {
        isShowingBoxes = true;
        try
        {
            while (boxes.TryDequeue(out var box))
            {
                await ShowBoxAndCallBack(box);

                // wait a frame, so that code that runs after the callback can add another mystery box to the queue
                if (!IsDestroyed)
                    await Wait.NextFrame();
            }
        }
        finally
        {
            isShowingBoxes = false;
        }
    }

    /// <summary>Shows a mystery box and then calls its callback, even if the box can't be shown.</summary>
    async Task ShowBoxAndCallBack(TriggerRewardBox box)
    {
        try
        {
            // if this view was destroyed while the box waited, only the callback runs
            if (!IsDestroyed)
                await ShowBox(box);
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            Log.Exception(failure, $"The rewards {box.mysteryBoxId} can't be shown");
            rewardViewTransition.Hide();
        }
        finally
        {
            box.onCloseCallback?.Invoke();
        }
    }

    /// <summary>Opens a mystery box and shows its rewards. The task ends when the player has seen all of them.</summary>
    Task ShowBox(TriggerRewardBox box)
    {
        ShowReason(box.reason);
        boxData = box.mysteryBoxId is null ? null : databaseMysteryBoxes.Value.GetMysteryBoxById(box.mysteryBoxId);
        if (boxData is not null)
        {
            var pictureOfOpenBox = $"{boxData.iconId}_open";
            SetBoxVisual(pictureOfOpenBox).Forget();
        }

        // OnDestroyed completes the task if this view is destroyed before the player has closed the rewards
        var completion = new TaskCompletionSource();
        boxCompletion = completion;
        OpenAnimateRewardPage(onEndAnimationCallback: ShowRewards);
        return completion.Task;

        void ShowRewards() => FillRewards(box.rewards, onCloseCallback: CompleteBox);

        void CompleteBox()
        {
            SetStartOfFlyingRewards();
            completion.TrySetResult();
        }
    }

    /// <summary>When the received amounts fly to the player's balances, they start from the cells of this page.</summary>
    void SetStartOfFlyingRewards() =>
        Send(new TriggerRewardStartCards(rewardsBuildingView.Where(static cell => cell.Object.IsActiveInHierarchy)));

    /// <summary>Shows why the player gets the mystery box. Hides the text if there is no reason.</summary>
    void ShowReason(LocalizedText? reason)
    {
        reasonText?.Object.SetActive(reason is not null);
        if (reason is not null)
            reasonText?.Localize(reason.Value);
    }

    /// <summary>Opens the view and plays the animation of the mystery box.</summary>
    /// <param name="onEndAnimationCallback">Called once, when the mystery box is open.</param>
    public virtual void OpenAnimateRewardPage(Action? onEndAnimationCallback)
    {
        rewardViewTransition.Show();
        if (GetRewardBoxSound() is { } openingSound)
            Send(new TriggerAudio(openingSound));

        if (skipBoxAnimation)
        {
            onEndAnimationCallback?.Invoke();
            return;
        }

        boxAnimationPanelTransition?.Show();
        this.onEndAnimationCallback = onEndAnimationCallback;
        DoBoxAnimation().Forget(); // calls the callback when the box is open
    }

    /// <summary>Opens the model of the mystery box, and then calls the callback of <see cref="OpenAnimateRewardPage"/>.</summary>
    protected async Task DoBoxAnimation()
    {
        if (TryGetBoxAnimator(out var animator))
            await PlayOpeningAnimation(animator);
        else
            VtrLogger.LogException($"Animator for mystery box {boxData?.id} not found, skipping animation!");

        if (IsDestroyed)
            return;

        CallOnce(ref onEndAnimationCallback);
        OnAfterFinishedAnimation();
    }

    /// <summary>Calls a callback and removes it, so that it isn't called again.</summary>
    static void CallOnce(ref Action? callback)
    {
        var removedCallback = callback;
        callback = null;
        removedCallback?.Invoke();
    }

    /// <summary>Opens the model of a mystery box. The task ends when the box is open. A tap skips what the box does before it opens.</summary>
    async Task PlayOpeningAnimation(Animator animator)
    {
        foreach (var boxAnimator in boxAnimators.Values)
            boxAnimator.Object.SetActive(boxAnimator == animator);

        // back to the middle of the screen, because the box moved to its picture after it was opened last
        World.Tweens.Kill(animator.Object);
        animator.Object.LocalPosition = Vector3.Zero;
        animator.Object.LocalScale = Vector3.One;
        boxRays?.LocalPosition = Vector3.Zero;

        await Wait.Milliseconds(MillisecondsBeforeOpening);
        animator.SetTrigger(TRIGGER_OPEN);
        await WaitForSecondsOrTap.WaitAsync(OpeningSeconds);

        // after a tap, the player still sees how the box opens
        AnimatedMysteryBox.SkipToOpening(animator);
        await Wait.Seconds(AnimatedMysteryBox.GetSecondsUntilOpen(animator));
    }

    /// <summary>
    /// Finds the animated model of the current mystery box. A box without a model of its own uses the first model in <see cref="boxAnimators"/>. Called before
    /// the box opens. An override returns false if there is no animation.
    /// </summary>
    protected virtual bool TryGetBoxAnimator([NotNullWhen(true)] out Animator? animator)
    {
        animator = boxAnimators.GetValueOrDefault(boxData?.iconId ?? "") ?? boxAnimators.Values.FirstOrDefault();
        return animator is not null;
    }

    /// <summary>Called when the mystery box is open and its rewards are shown.</summary>
    protected virtual void OnAfterFinishedAnimation() { }

    /// <summary>Returns the sound that is played when the view opens, or null for none.</summary>
    protected virtual PlayAudioData? GetRewardBoxSound() => boxSounds.GetValueOrDefault(boxData?.iconId ?? "") ?? sound;

    public void FillRewards(RewardValueData[] receivedRewards, Action? onCloseCallback) => FillRewards(
        [.. receivedRewards.Select(static reward => reward.GetRewardValueDataWithString())], onCloseCallback);

    /// <summary>Presents each item, and then shows the page with the amounts of all currencies. Leaves out what the player hasn't received.</summary>
    /// <param name="onCloseCallback">Called once, when the player has seen everything.</param>
    public virtual void FillRewards(RewardValueDataWithString[] receivedRewards, Action? onCloseCallback)
    {
        this.onCloseCallback = onCloseCallback;

        // this panel is open if the player has just seen how a mystery box opens. ResetView closes it
        var wasBoxAnimated = boxAnimationPanelTransition is { hasEntered: true };
        ResetView();

        // puts each reward on the rewards page or among the items to present
        SetRewardBuilding(receivedRewards);

        var isViewOpen = rewardViewTransition.hasEntered;
        if (!isViewOpen)
            rewardViewTransition.Show();

        if (itemsToPresent.Count > 0)
        {
            AddPresentedItemsToRewardsPage();
            PresentItems();
            return;
        }

        if (!hasRewardsForPage)
        {
            Close();
            return;
        }

        // the page fades in when the open box has arrived at its picture
        var delaySeconds = wasBoxAnimated ? BoxMoveSeconds : 0;
        ShowRewardsPage(delaySeconds);
        if (wasBoxAnimated)
            MoveBoxToItsPicture();
    }

    void ShowRewardsPage(float delaySeconds)
    {
        isRewardsPageOpen = true;
        rewardsPageFade?.enterDelay = delaySeconds;
        rewardsPanelTransition?.Show();
        LetAmountsGrow(delaySeconds);
    }

    /// <summary>Lets the cells with the amounts grow in their places, one after another.</summary>
    void LetAmountsGrow(float delaySeconds)
    {
        foreach (var cell in rewardsBuildingView)
        {
            if (!cell.Object.IsActiveInHierarchy)
                continue;

            World.Tweens.Kill(cell.Object);
            cell.Object.LocalScale = Vector3.Zero;
            cell.Object.TweenScale(Vector3.One, AmountGrowthSeconds, Ease.BackOut, delaySeconds);
            delaySeconds += SecondsBetweenAmounts;
        }
    }

    Animator? FindOpenBox() => boxAnimators.Values.FirstOrDefault(static box => box.Object.IsActiveSelf);

    /// <summary>Moves the model of the open mystery box from the middle of the screen to its small picture above the rewards, which then replaces it.</summary>
    /// <param name="pictureScale">The size of the box in the picture, compared with the model.</param>
    protected void MoveBoxToItsPicture(float pictureScale = 0.57f)
    {
        var openBox = FindOpenBox()?.Object;
        if (boxImage is null || openBox is null)
            return;

        // the picture may not have got its place yet, because its page has just been opened
        World.Ui.UpdateLayouts();

        openBox.TweenPosition(boxImage.Object.Position, BoxMoveSeconds, Ease.QuadInOut);
        openBox.TweenScale(new(pictureScale), BoxMoveSeconds, Ease.QuadInOut);
        boxRays?.TweenPosition(boxImage.Object.Position, BoxMoveSeconds, Ease.QuadInOut);
    }

    /// <summary>Fills the rewards page with the rewards, and prepares the items that are presented before it.</summary>
    void SetRewardBuilding(RewardValueDataWithString[] rewards)
    {
        itemsToPresent.Clear();

        // becomes true when AddItem or ShowAmount puts a reward on the rewards page
        hasRewardsForPage = false;

        foreach (var reward in rewards)
        {
            if (reward.rewardType == EnumType.ITEM)
                AddItem(reward);
            else
                ShowAmount(reward);
        }
    }

    void ShowAmount(RewardValueDataWithString reward)
    {
        rewardsGroup?.SetActive(true);

        // there is one cell for each currency; the others ignore the reward
        foreach (var cell in rewardsBuildingView)
            cell.CheckTypeAndSetValue(reward);
        if (rewardsBuildingView.Length > 0)
            hasRewardsForPage = true;
    }

    /// <summary>Creates the items of a reward. Shows them on the rewards page, or keeps them for their own presentation.</summary>
    void AddItem(RewardValueDataWithString reward)
    {
        var itemConfigId = reward.rewardSubType!;
        var wasUndiscoveredOnArrival = undiscoveredItemIds.Remove(itemConfigId);
        var isDiscovery = wasUndiscoveredOnArrival || GameData.Catalog.IsUndiscovered(itemConfigId);

        for (var count = 0; count < reward.value; count++)
        {
            var item = databaseItems.Value.CreateRuntimeItemById(itemConfigId);
            item.isNew = isDiscovery;
            if (presentItemsSeparately)
                AddItemToPresent(item);
            else
                ShowItemOnRewardsPage(item);
        }
    }

    /// <summary>Adds an item to those that are presented one after another. Only the first item of its kind is presented as new.</summary>
    void AddItemToPresent(RuntimeItemData item)
    {
        if (itemsToPresent.Exists(other => other.itemConfigId == item.itemConfigId))
            item.isNew = false;
        itemsToPresent.Add(item);
    }

    /// <summary>Adds the cards of the items that are presented first, so that the page lists everything that was in the box. Does nothing if the page doesn't
    /// open, because there are only items.</summary>
    void AddPresentedItemsToRewardsPage()
    {
        if (hasRewardsForPage)
            itemsToPresent.ForEach(ShowItemOnRewardsPage);
    }

    void ShowItemOnRewardsPage(RuntimeItemData item)
    {
        if (itemRewardCellPrefab is null || itemRewardsParent is null)
            return;

        itemRewardsGroup?.SetActive(true);
        itemCards.Spawn(itemRewardCellPrefab, itemRewardsParent).Fill(item).Forget();
        hasRewardsForPage = true;
    }

    /// <summary>Hides the mystery box and the rewards that were shown last.</summary>
    void ResetView()
    {
        boxAnimationPanelTransition?.Hide();
        rewardsPanelTransition?.Hide();
        foreach (var cell in rewardsBuildingView)
            cell.ShowRewardView(false);

        rewardsGroup?.SetActive(false);
        itemRewardsGroup?.SetActive(false);
        itemCards.DespawnAll();
    }

    /// <summary>Closes the view if its page with the rewards is open.</summary>
    public void CloseRewardsPage()
    {
        if (!isRewardsPageOpen)
            return;

        isRewardsPageOpen = false;
        Close();
    }

    /// <summary>Presents the received items one after another, in front of the dark background of this view. They come out of the open box.</summary>
    void PresentItems()
    {
        // the page with the items shows a picture of the box in the same place
        var openBox = FindOpenBox();
        openBox?.Object.SetActive(false);
        var boxPicture = openBox is null ? null : boxImage?.Picture;

        // the page with the received amounts appears while the last item fades out, so that there is always light behind the rewards. Without this page, the
        // view closes when the last item has disappeared
        if (hasRewardsForPage)
            Send(new TriggerItemsPresentation([.. itemsToPresent], onClosing: ShowAmountsAfterItems, mysteryBox: boxPicture));
        else
            Send(new TriggerItemsPresentation([.. itemsToPresent], onCloseCallback: CloseAfterItems, mysteryBox: boxPicture));
    }

    void ShowAmountsAfterItems()
    {
        World.Ui.Input.IgnoreDoubleTap();
        ShowRewardsPage(delaySeconds: 0);
    }

    void CloseAfterItems()
    {
        World.Ui.Input.IgnoreDoubleTap();

        // the player has just seen the dark background disappear with the last item
        rewardViewTransition.SetState(doEnable: false);
        Close();
    }

    /// <summary>Closes the view, and calls the callback of <see cref="FillRewards(RewardValueDataWithString[], Action?)"/>.</summary>
    public virtual void Close()
    {
        RestoreBoxImage();
        rewardViewTransition.Hide();
        rewardsPanelTransition?.Hide();
        CallOnce(ref onCloseCallback);
    }

    /// <summary>Shows the picture of the mystery box. The task ends when the picture has loaded. If the picture is missing, the current one stays.</summary>
    public async Task SetBoxVisual(string addressableId)
    {
        if (boxImage is null)
            return;

        ReleaseBoxImage();
        var asset = new AddressableAsset<Picture>(addressableId);
        addressableHandleBoxImage = asset;
        var picture = await asset.Load();

        // another picture may have been requested in the meantime
        var isStillWanted = addressableHandleBoxImage == asset;
        if (picture is not null && isStillWanted)
            boxImage.Picture = picture;
    }

    /// <summary>Shows the original picture again instead of that of the last mystery box.</summary>
    void RestoreBoxImage()
    {
        boxImage?.Picture = originalBoxSprite;
        ReleaseBoxImage();
    }

    void ReleaseBoxImage()
    {
        addressableHandleBoxImage?.Release();
        addressableHandleBoxImage = null;
    }

    /// <summary>Holds the view that opens when a TriggerRewardBox event is sent.</summary>
    sealed class RewardsViewHolder
    {
        public RewardsView? CurrentView;
    }

    /// <summary>While mystery boxes are shown, delays the popups that would open by themselves.</summary>
    sealed class RewardBoxPopupBlocker : IPopupBlocker
    {
        public bool IsActive => World.Current.GetSingleton<RewardsViewHolder>().CurrentView is { IsDestroyed: false, isShowingBoxes: true };
    }
}
