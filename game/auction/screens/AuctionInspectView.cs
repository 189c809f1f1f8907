namespace Vantor.UI;

/// <summary>The kinds of badges on the board that sums up the inspected items.</summary>
public enum InspectNotificationType
{
    COLLECTION = 0,
    NEW = 1,
    BIG_5 = 2,
}

/// <summary>A badge on the inspection board, with the number of inspected items of one kind.</summary>
public class InspectNotification
{
    public UIPage uiPage = null!;
    public Animator animator = null!;
    public Text numberText = null!;
    public int count;
}

/// <summary>The inspection board. It shows how many items the player has inspected and how much they seem to be worth.</summary>
public class InspectBoard
{
    public UIPage uiPage = null!;

    /// <summary>Fades the board in when its page opens, and out when it closes.</summary>
    public BaseTransition fadeTransition = null!;
    public Text currentUnitText = null!;

    /// <summary>The text that says what the value means: an estimate for the inspected items, or a range for the whole storage unit.</summary>
    public Text valueLabel = null!;
    public UpdatableValue inspectedItemsUpdatable = null!, inspectedValueUpdatable = null!;

    /// <summary>The text with the estimated value.</summary>
    public Text ValueText => inspectedValueUpdatable.valueText;
    public Dictionary<InspectNotificationType, InspectNotification> notifications = [];
}

/// <summary>The page on which the player inspects a storage unit before the bidding starts.</summary>
public partial class AuctionInspectView : Component
{
    const string ExecuteInspectFlow = "ExecuteInspectFlow", AuctioneerBeginsIn = "AuctioneerBeginsIn";

    /// <summary>The states of a badge's animation, and the trigger that lets the badge jump.</summary>
    const string BadgeRests = "BadgeNotification_off", BadgeJumps = "BadgeNotification_Pop_and_up", JumpTrigger = "popon";

    /// <summary>Where the animation of a badge begins if the badge is already visible, as a fraction of the animation's length.</summary>
    const float RepeatedBadgeStart = 0.8235294f;

    /// <summary>How much larger than usual the auctioneer is while announcing the inspection.</summary>
    const float AnnouncementScale = 1.15f;

    /// <summary>How long after the use of the calculator its result appears on the board.</summary>
    const float RevealDelaySeconds = 3;

    /// <summary>How long the board is open before items are added to its badges.</summary>
    const float BoardOpeningSeconds = 0.5f;

    public AddressableScriptableReference<RuntimeGameplayScriptable> gameplayScriptable = new();
    public AddressableScriptableReference<RuntimeClassicAuctionScriptable> classicAuctionScriptable = new();
    public AddressableScriptableReference<SettingsClassicAuctionGameplayScriptable> settingsScriptable = new();
    public AddressableScriptableReference<SettingsPowerUpScriptable> powerUpScriptable = new();
    public AddressableScriptableReference<RuntimePagesScriptable> pagesScriptable = new();

    public UIPage uiPage = null!;
    public BaseTransition inspectGroupTransition = null!;

    /// <summary>The button that ends the inspection. It is disabled while the auction is paused.</summary>
    public ButtonUI finishButton = null!;
    public PooledTemplate<InspectItemCard> inspectItemCardPrefab = InspectItemCard.Template;

    /// <summary>The area of the screen in which the cards of inspected items appear.</summary>
    public SceneObject uiCanvasSafeArea = null!;
    public PlayAudioData inspectSoundEffect = new() { audioClip = AudioList.AUCTION_INSPECT_ITEM };

    /// <summary>The position in which the auctioneer stands while announcing the inspection.</summary>
    public SceneObject inspectAuctioneerPostion = null!;
    public InspectBoard originalInspectBoard = null!, calculatorInspectBoard = null!;
    public UIPage unitHolderPage = null!;

    readonly Listeners listeners = new(), itemTaps = new(), pageListeners = new();
    readonly List<RuntimeItemData> inspectedItems = [], startedInspectItems = [], countedNotifications = [];
    InspectBoard selectedInspectBoard = null!;
    AuctionPauseSettings pauseSettings = new();
    bool inspectPause, boardActiveBeforeKick, inspectTextsFrozen;
    int inspecting, inspectedTotalValue, totalNonBoxedItems, previousRemainingTime = -1;

    /// <summary>The highest estimate of the storage unit's value that the player has seen.</summary>
    public int HighestShownEstimate { get; private set; }

    RuntimeGameplayData Gameplay => gameplayScriptable.Value.Data;

    InspectConfig Config => settingsScriptable.Value.Data.inspectConfig;

    /// <summary>True if the board stays open during the bidding, and the player can still inspect items then.</summary>
    bool CanInspectDuringBidding => Config.enableDuringAuction;

    /// <summary>True if the board shows all items as inspected after the player has used the calculator.</summary>
    bool CalculatorInspectsAllItems => powerUpScriptable.Value.Data.calculator.updateInspected;

    /// <summary>True if the calculator adds all items to the badges of the board.</summary>
    bool CalculatorFillsBadges => powerUpScriptable.Value.Data.calculator.updateTags;

    /// <summary>True while the board shows the calculator's result instead of the total of the inspected items.</summary>
    bool ShowsCalculatorResult { get => inspectTextsFrozen; set => inspectTextsFrozen = value; }

    /// <summary>The number of items that are being inspected at the moment.</summary>
    int RunningInspections { get => inspecting; set => inspecting = value; }

    /// <summary>The items that the numbers on the badges already contain.</summary>
    List<RuntimeItemData> ItemsOnBadges => countedNotifications;

    /// <summary>A page without content. It opens instead of the board, if the board only appears when the player uses the calculator.</summary>
    UIPage PageWithoutBoard { get => unitHolderPage; set => unitHolderPage = value; }

    ClassicAuctionGameplayView View => classicAuctionScriptable.Value.Data.gameplayView!;

    protected override void OnCreated()
    {
        // without inspections during the bidding, a board only appears when the player uses the calculator
        selectedInspectBoard = CanInspectDuringBidding ? originalInspectBoard : calculatorInspectBoard;
        listeners
            .Add<TriggerStartAuctionInspect>(_ => StartInspect())
            .Add<OnAuctionCameraMovedToUnit>(e => PrepareUnit(e.unitIndex).Forget())
            .Add<OnAuctionClosed>(_ => OnUnitClosed())
            .Add<OnPowerUpCalculatorUsed>(OnPowerUpCalculatorUsed)
            .Add<TriggerAuctionPause>(OnPauseChanged)
            .Add<OnBotUsedKick>(_ => HideBoardDuringKick())
            .Add<OnPlayerKickedViewClosed>(_ => RestoreBoardAfterKick());
    }

    void OnPauseChanged(TriggerAuctionPause e)
    {
        pauseSettings = e.pauseSettings;
        finishButton.SetEnabled(!pauseSettings.pauseEverything);
    }

    void HideBoardDuringKick()
    {
        boardActiveBeforeKick = selectedInspectBoard.uiPage.isPageEnabled;
        selectedInspectBoard.uiPage.DoPageClose();
    }

    void RestoreBoardAfterKick()
    {
        if (boardActiveBeforeKick)
            selectedInspectBoard.uiPage.DoPageOpen();
        boardActiveBeforeKick = false;
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        itemTaps.RemoveAll();
        pageListeners.RemoveAll();
    }

    public void OnEnterPage() => pageListeners.Add<TriggerAuctionInspectPause>(e => inspectPause = e.pauseInspect);

    public void OnExitPage()
    {
        pageListeners.RemoveAll();
        inspectPause = false;
        inspectGroupTransition.Hide();
    }

    /// <summary>Shows the number of the storage unit, and counts its items that aren't in boxes.</summary>
    async Task PrepareUnit(int unitIndex)
    {
        var units = Gameplay.auctionUnitModels;
        selectedInspectBoard.currentUnitText.Content = $"{unitIndex + 1} / {units.Count}";

        // the number is unknown until the items of the storage unit have been created
        totalNonBoxedItems = 0;
        var itemViews = await units[unitIndex].itemViews.GetSpawnedItemViewsAsync();
        totalNonBoxedItems = itemViews.Count(static view => view.box is null);
    }

    /// <summary>Starts the inspection of the current storage unit.</summary>
    public void StartInspect()
    {
        ClearBoard();
        previousRemainingTime = -1;

        // from now on, the player can inspect items by tapping them
        itemTaps.RemoveAll();
        itemTaps.Add<OnAuctionItemClicked>(OnAuctionItemClicked);

        // the routine has a name, so that "Skip" can stop it
        StartRoutine(name: ExecuteInspectFlow, steps: Inspect());
    }

    /// <summary>Forgets the items of the previous storage unit, and shows an empty board.</summary>
    void ClearBoard()
    {
        inspectedItems.Clear();
        startedInspectItems.Clear();
        ItemsOnBadges.Clear();
        inspectedTotalValue = 0;
        HighestShownEstimate = 0;
        ShowsCalculatorResult = false;

        selectedInspectBoard.valueLabel.Localize(new(TextTables.Auction, "seen_so_far"));
        UpdateBoard();
        HideBadges();
    }

    /// <summary>Hides the badges of the board, and lets them count from 0 again.</summary>
    void HideBadges()
    {
        foreach (var badge in selectedInspectBoard.notifications.Values)
        {
            badge.uiPage.DoPageClose();
            badge.animator.Play(BadgeRests);
            badge.count = 0;
        }
    }

    /// <summary>Announces the inspection, and lets the player inspect the items until the time is over.</summary>
    IEnumerator Inspect()
    {
        // the tutorial about Dutch auctions begins with the bidding, so the inspection takes no time
        var isDutchTutorial = HelperCore.CheckTutorial(TutorialStageType.DutchAuction);
        var totalSeconds = isDutchTutorial ? 0 : Config.durationInSeconds;
        var isAnnounced = totalSeconds > 0 && !Gameplay.skipInspectInitialAnimation;
        if (isAnnounced)
            yield return AnnounceInspection();

        var visiblePage = CanInspectDuringBidding ? selectedInspectBoard.uiPage : PageWithoutBoard;
        visiblePage.DoPageOpen();

        // this event marks the items of collections, and offers the calculator to the player
        Send(new TriggerAuctionInspect());
        inspectGroupTransition.Show();
        yield return new WaitForSecondsWithPause(IsTimeRunning, totalSeconds, secondsLeft => UpdateCountdown(secondsLeft, totalSeconds));

        // the bidding follows after a short pause
        View.auctioneerDialog.HideDialog();
        Send(new TriggerChangePage(AuctionPageNames.Auction));
        yield return new WaitSeconds(Config.pauseAfterInspectInSeconds);
        FinishInspect();

        bool IsTimeRunning() => !pauseSettings.pauseEverything && !inspectPause;
    }

    /// <summary>Lets the auctioneer step forward and announce the inspection.</summary>
    IEnumerator AnnounceInspection()
    {
        var auctioneer = View.GetAuctioneer().Parent!;

        // in a Dutch auction, the auctioneer may still be on the way back from the price column
        World.Tweens.SkipToEnd(auctioneer.Rect!);
        var usualPosition = auctioneer.LocalPosition;
        try
        {
            // the auctioneer grows out of the upper edge of the screen
            auctioneer.LocalScale = Vector3.Zero;
            auctioneer.Position = inspectAuctioneerPostion.Position;
            View.GetAuctioneer().SetActive(true);

            // the announcement has the same speech balloon as a sale, but without its animation
            var announcement = StringTables.GetNextWording(TextTables.Auction, AuctioneerBeginsIn);
            View.UpdateAuctioneerText(announcement, ExpressionAuctioneer.SOLD, ignoreExtraAnimation: true);
            yield return auctioneer.TweenScale(new(AnnouncementScale), seconds: 0.35f, Ease.BackOut);
            yield return new WaitForSecondsOrTap(0.8f);

            // then returns to the usual size
            auctioneer.TweenLocalPosition(usualPosition, seconds: 0.25f);
            yield return auctioneer.TweenScale(Vector3.One, seconds: 0.25f);
        }
        finally
        {
            // the player may have skipped the announcement in the middle of the animation
            World.Tweens.Kill(auctioneer);
            auctioneer.LocalPosition = usualPosition;
            auctioneer.LocalScale = Vector3.One;
        }
    }

    /// <summary>Shows the auctioneer and the remaining time of the inspection. An inspection that takes no time has no countdown.</summary>
    void UpdateCountdown(float secondsLeft, float totalSeconds)
    {
        var hasCountdown = totalSeconds > 0;
        if (hasCountdown)
            previousRemainingTime = View.ShowCountdown(secondsLeft, totalSeconds, previousSeconds: previousRemainingTime);
        else
            View.GetAuctioneer().SetActive(true);
    }

    /// <summary>Ends the inspection early. Does nothing while the auction is paused, for example during a power-up.</summary>
    public void Skip()
    {
        var isAuctionPaused = pauseSettings.pauseEverything;
        if (isAuctionPaused)
            return;

        // stops the routine that counts down the time for the inspection
        StopRoutine(ExecuteInspectFlow);
        FinishInspect();
    }

    /// <summary>Opens the page of the bidding, and lets the auction go on.</summary>
    void FinishInspect()
    {
        // the cards would cover the items and the words of the rivals
        uiCanvasSafeArea.GetAllInBranch<InspectItemCard>().ForEach(static card => card.FadeOutEarly());
        Send(new TriggerChangePage(AuctionPageNames.Auction));
        Send(new OnAuctionInspectFinished());
    }

    void OnUnitClosed()
    {
        selectedInspectBoard.uiPage.DoPageClose();
        PageWithoutBoard.DoPageClose();
        itemTaps.RemoveAll();
    }

    // --- inspecting items

    void OnAuctionItemClicked(OnAuctionItemClicked e)
    {
        if (!CanInspectItems())
            return;

        // each item is inspected only once. Another tap on it inspects the next item near the finger instead
        var isInspected = startedInspectItems.Contains(e.itemView.itemData!);
        var itemToInspect = isInspected ? FindUninspectedItemNearFinger() : e.itemView;
        if (itemToInspect is null)
            return;

        startedInspectItems.Add(itemToInspect.itemData!);

        // the hand that suggests items to the player leaves out this one from now on
        itemToInspect.alreadyInspected = true;
        StartRoutine(InspectItem(itemToInspect));
    }

    bool CanInspectItems()
    {
        // the settings say whether the player can inspect several items at the same time
        var mustWaitForOtherItem = RunningInspections > 0 && !Config.enableSimultaneousItems;
        var pages = pagesScriptable.Value.Data;
        if (pages.HasPopupOpen || mustWaitForOtherItem)
            return false;

        return pages.currentPage switch
        {
            AuctionPageNames.Inspect => true,
            AuctionPageNames.Auction => CanInspectDuringBidding,
            _ => false,
        };
    }

    /// <summary>Returns an item near the finger that hasn't been inspected yet, or null.</summary>
    ItemView? FindUninspectedItemNearFinger()
    {
        var nearbyItems = HelperRaycast.GetObjectsRainRayCast(World.Cameras, LayerType.ITEM).Select(static hit => hit.GetInParents<ItemView>());
        return nearbyItems.FirstOrDefault(view => view?.itemData is { } item && !startedInspectItems.Contains(item));
    }

    /// <summary>Examines an item for a moment. Then shows its estimated price, and adds it to the board.</summary>
    IEnumerator InspectItem(ItemView view)
    {
        var item = view.itemData!;
        var seconds = Config.GetTimeToInspectItem(item.Definition.rarity);

        RunningInspections++;
        view.EnableInspectFeedback(seconds);
        Send(new TriggerAudio(inspectSoundEffect));
        yield return new WaitSeconds(seconds);
        RunningInspections--;

        if (view.IsDestroyed)
            yield break;

        view.DisableInspectFeedback();
        ShowItemCard(view);
        var isOnBoard = inspectedItems.Contains(item);
        if (!isOnBoard)
            AddToBoard(item);
        UpdateBadges(view);
    }

    void ShowItemCard(ItemView view)
    {
        var card = inspectItemCardPrefab.Take(uiCanvasSafeArea);
        card.ExaminedItems = inspectedItems;
        card.PlaceOverItem(view, Gameplay.GetCurrentUnit().GetItemViews(), GetBoardArea(), GetAuctioneerArea());
        card.SetItem(view);
        card.Animate(() => inspectItemCardPrefab.Return(card));
    }

    /// <summary>Returns the area of the screen that the auctioneer needs, together with the words or the countdown beside the portrait, in pixels.</summary>
    Box2 GetAuctioneerArea()
    {
        // the cards disappear before the bidding begins, so that only the countdown needs space during the inspection
        const float wordsWidth = 400, countdownWidth = 90;
        var speechWidth = pagesScriptable.Value.Data.currentPage == AuctionPageNames.Inspect ? countdownWidth : wordsWidth;
        var auctioneer = View.GetAuctioneer();
        var portrait = auctioneer.Rect!.WorldBounds;
        return new(portrait.Min, portrait.Max with { X = portrait.Max.X + speechWidth * auctioneer.WorldScale.X });
    }

    /// <summary>Returns the area of the screen that the board and the badges below it need, in pixels.</summary>
    Box2 GetBoardArea()
    {
        var board = selectedInspectBoard.uiPage.Object;
        return board.Rect!.WorldBounds.Grow(BadgeHeight * board.WorldScale.Y);
    }

    /// <summary>Adds an item to the number of inspected items and to their estimated value.</summary>
    void AddToBoard(RuntimeItemData item)
    {
        inspectedItems.Add(item);
        Gameplay.totalItemsInspected++;

        // the player doesn't see the new total while the board shows the calculator's result
        inspectedTotalValue += item.GetEstimatedPrice(Config.minEstimationVariation, Config.maxEstimationVariation, World.Random);
        if (!ShowsCalculatorResult)
            HighestShownEstimate = inspectedTotalValue;

        UpdateBoard(doFeedback: true);
    }

    /// <summary>Shows the number and the estimated value of the inspected items, unless the board shows the calculator's result.</summary>
    void UpdateBoard(bool doFeedback = false)
    {
        var showsAllItemsAsInspected = ShowsCalculatorResult && CalculatorInspectsAllItems;
        if (!showsAllItemsAsInspected)
            selectedInspectBoard.inspectedItemsUpdatable.SetValue(inspectedItems.Count, maxValue: totalNonBoxedItems);
        if (!ShowsCalculatorResult)
            selectedInspectBoard.inspectedValueUpdatable.SetValue(inspectedTotalValue, doFeedback: doFeedback);
    }

    // --- the calculator's result

    /// <summary>Shows the calculator's estimate for the whole storage unit on the board. It stays there until the next inspection begins.</summary>
    void OnPowerUpCalculatorUsed(OnPowerUpCalculatorUsed e)
    {
        ShowsCalculatorResult = true;
        selectedInspectBoard.valueLabel.Localize(new(TextTables.Auction, "unit_in_all"));
        ShowEstimatedRange(e.minValue, e.maxValue);
        if (CalculatorInspectsAllItems)
            ShowAllItemsAsInspected();

        // without inspections during the bidding, the board is still closed
        var isBoardClosed = !CanInspectDuringBidding;
        if (isBoardClosed || CalculatorFillsBadges)
            StartRoutine(UpdateBoardAfterScan(opensBoard: isBoardClosed, fillsBadges: CalculatorFillsBadges));
    }

    void ShowAllItemsAsInspected() =>
        selectedInspectBoard.inspectedItemsUpdatable.SetValue(totalNonBoxedItems, maxValue: totalNonBoxedItems, doFeedback: true);

    /// <summary>Shows the lowest and the highest possible value of the storage unit, or a single number if both are the same.</summary>
    void ShowEstimatedRange(int minValue, int maxValue)
    {
        HighestShownEstimate = maxValue;

        const int noMaximum = 0;
        var isRange = minValue != maxValue;
        selectedInspectBoard.inspectedValueUpdatable.SetValue(minValue, isRange ? maxValue : noMaximum, doFeedback: true);
    }

    /// <summary>Waits until the calculator has scanned the items. Then opens the board, or adds all items to its badges, or both.</summary>
    IEnumerator UpdateBoardAfterScan(bool opensBoard, bool fillsBadges)
    {
        yield return new WaitSeconds(RevealDelaySeconds);
        if (opensBoard)
        {
            selectedInspectBoard.uiPage.DoPageOpen();
            yield return new WaitSeconds(BoardOpeningSeconds);
        }

        if (!fillsBadges)
            yield break;

        // some items may not have been created yet
        var itemViews = Gameplay.GetCurrentUnit().itemViews;
        yield return itemViews.WaitItemViewsCoroutine();
        itemViews.GetSpawnedItemViews().ForEach(UpdateBadges);
    }

    /// <summary>Adds an item to the badges for its kinds, unless it was already counted.</summary>
    void UpdateBadges(ItemView view)
    {
        if (view.itemData is not { } item || ItemsOnBadges.Contains(item))
            return;

        ItemsOnBadges.Add(item);
        if (item.Definition.HasCollection())
            RaiseBadge(item.Definition.IsBig5() ? InspectNotificationType.BIG_5 : InspectNotificationType.COLLECTION);
        if (item.isNew)
            RaiseBadge(InspectNotificationType.NEW);
    }

    /// <summary>Increases the number on a badge, and shows the badge if it is hidden.</summary>
    void RaiseBadge(InspectNotificationType kind)
    {
        if (!selectedInspectBoard.notifications.TryGetValue(kind, out var badge))
            return;

        badge.count++;
        badge.numberText.Content = $"×{badge.count}";
        badge.uiPage.DoPageOpen();

        // the first item on the badge starts its animation
        var wasAlreadyVisible = badge.animator.CurrentStateName != BadgeRests;
        badge.animator.SetTrigger(JumpTrigger);

        // each further item only repeats the end of the animation
        if (wasAlreadyVisible)
            badge.animator.Play(BadgeJumps, normalisedTime: RepeatedBadgeStart);
    }
}
