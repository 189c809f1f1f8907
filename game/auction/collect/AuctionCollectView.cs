namespace Vantor;

/// <summary>Animates the items that are taken out of a storage unit, and presents the remarkable ones.</summary>
public partial class AuctionCollectView : Component
{
    const float FrontPauseSeconds = 0.39f, FrontMoveSeconds = 0.5f, FrontGlow = 0.22f,
        PopSeconds = 0.35f, PopGlow = 0.45f, CountDelaySeconds = 0.2f, PresentationPauseSeconds = 0.5f,
        LatePresentationSeconds = 1.5f, UnitEndSeconds = 1.3f, SkippedUnitEndSeconds = 0.7f, BotArrivalSeconds = 1,
        BotDepartureSeconds = 0.5f, BotSpeechSeconds = 3, FailSafeSeconds = 1, CrowdedCardScale = 0.72f;

    public AddressableScriptableReference<RuntimeGameplayScriptable> runtimeGameplayScriptable = new();
    public AddressableScriptableReference<RuntimeInputStateScriptable> inputScriptable = new();
    public SceneObject messageHolder = null!;
    public ButtonUI collectAllButton = null!, skipButton = null!;

    /// <summary>The area of the screen in which the cards of collected items appear.</summary>
    public SceneObject uiCanvasSafeArea = null!;

    /// <summary>The point to which the cards of collected items fly.</summary>
    public SceneObject barTransform = null!;
    public PooledTemplate<InspectItemCard> collectItemCardPrefab = CollectItemCard.Template;
    public PlayAudioData[] collectAudioClips =
        [CreateAudioData(AudioList.AUCTION_COLLECT_ITEM), CreateAudioData(AudioList.AUCTION_COLLECT_ITEM_VAR2),
            CreateAudioData(AudioList.AUCTION_COLLECT_ITEM_VAR3)];
    public PlayAudioData[] collectAllAudioClips =
        [CreateAudioData(AudioList.AUCTION_COLLECT_FAST_VAR1), CreateAudioData(AudioList.AUCTION_COLLECT_FAST_VAR2),
            CreateAudioData(AudioList.AUCTION_COLLECT_FAST_VAR3)];
    public PlayAudioData collectTrash = CreateAudioData(AudioList.AUCTION_COLLECT_NULL_VALUE);
    public AuctionCollectController controller = null!;
    public UIPage collectPage = null!;
    public UnitResultsView unitResultsView = null!;
    public UIBidderThumb botThumb = null!;
    public UIAuctionDialogView botDialog = null!;
    public Text junkText = null!;

    readonly Listeners listeners = new();
    readonly List<ItemView> remainingItems = [];
    readonly List<RuntimeItemData> itemsDetailsToShow = [];
    readonly HashSet<string> alreadyShownItems = [];
    readonly HashSet<int> unitsWithAllItemsCollected = [];
    readonly List<AuctionMoneyParticles> spawnedMoneyParticles = [];
    GameplayUnitModel auctionUnitModel = null!;
    int paidValue, collectedValue;

    /// <summary>
    /// The number of items that are being collected right now. Items that are collected automatically with another one, such as those in a box, don't count.
    /// </summary>
    int itemsBeingCollected;
    float lowestY;
    bool showingItemView;

    public bool collectingAll { get; private set; }

    public AuctionCollectResults resultsGroup => Gameplay.auctionCollectResults!;

    public bool HasRemainingItems => remainingItems.Count > 0;

    RuntimeGameplayData Gameplay => runtimeGameplayScriptable.Value.Data;

    static PlayAudioData CreateAudioData(AudioList clip) => new() { audioClip = clip };

    protected override void OnCreated() => listeners
        .Add<OnItemCollectAttempt>(e => OnItemCollectAttempt(e.itemView, e.isPlayer))
        .Add<TriggerSkipCollectCoroutine>(_ => SkipCollect());

    protected override void OnDestroyed() => listeners.RemoveAll();

    public int GetCurrentUnitIndex() => auctionUnitModel.unitIndex;

    /// <summary>Checks whether an item is remarkable enough to be presented in detail.</summary>
    static bool IsDetailableItem(RuntimeItemData item) =>
        item.Definition is { } kind && (kind.IsFramePart() || kind.IsFrame() || kind.rarity > Rarity.UNCOMMON || kind.HasCollection());

    public void SetUnit(GameplayUnitModel unitModel)
    {
        auctionUnitModel = unitModel;
        collectedValue = 0;
        paidValue = unitModel.GetPaidValue();
        remainingItems.Clear();
        remainingItems.AddRange(unitModel.GetItemViews());
        itemsDetailsToShow.Clear();
        alreadyShownItems.Clear();
        collectingAll = showingItemView = false;
        resultsGroup.profitRingView.Reset();
        lowestY = unitModel.unitView?.GetFrontGroundPoint().Point.Y ?? 0;
        UpdateVisuals();
    }

    public void UpdateVisuals()
    {
        var isOwned = auctionUnitModel.IsOwnedByPlayer();
        var isLed = HelperCore.CheckTutorial(TutorialStageType.FirstAuction);

        // the buttons are hidden while an item is presented, because they would shine through the background of the presentation
        var mayChoose = isOwned && !collectingAll && controller.finishedBulkCollecting && !showingItemView;
        messageHolder.SetActive(mayChoose && !isLed);
        collectAllButton.Object.SetActive(mayChoose);
        skipButton.Object.SetActive((!isOwned || collectingAll) && !isLed && !controller.skipCollect && !showingItemView);
        resultsGroup.UpdateCost(paidValue);
        resultsGroup.UpdateValue(collectedValue);
        resultsGroup.profitRingView.UpdateView(collectedValue, paidValue, collectedValue - paidValue);
    }

    public void OpenPage() => collectPage.DoPageOpen();

    // --- collecting one item

    void OnItemCollectAttempt(ItemView itemView, bool isPlayer)
    {
        if (!remainingItems.Contains(itemView))
            return;
        // ignores taps while another item is collected or presented
        if (isPlayer && !collectingAll && !controller.isBulkCollecting && (itemsBeingCollected > 0 || showingItemView))
            return;

        StartRoutine(CollectAndCheckEnd(itemView, isPlayer));
    }

    IEnumerator CollectAndCheckEnd(ItemView view, bool isPlayer)
    {
        itemsBeingCollected++;
        try
        {
            yield return CollectItem(view, isPlayer, instantCollect: false);
        }
        finally
        {
            itemsBeingCollected--;
        }

        // shows the storage unit's result only when no other item is being collected or presented
        if (remainingItems.Count == 0 && itemsBeingCollected == 0)
            ShowUnitResult();
    }

    /// <param name="instantCollect">True if the item is collected automatically with another one. It is then not presented by this method.</param>
    IEnumerator CollectItem(ItemView view, bool isPlayer, bool instantCollect)
    {
        // another tap or "collect all" may have started to collect the item already
        if (view.startedCollecting)
            yield break;
        view.startedCollecting = true;
        var item = view.itemData!;
        var skip = controller.skipCollect;
        var isByHand = isPlayer && !collectingAll && !controller.isBulkCollecting;
        var isGoodBox = view.IsBoxWithItem && HelperBoxes.IsValuableBox(view);
        var isLookedAt = !skip && !instantCollect;
        var isWorthALook = isLookedAt && !item.isTrash && !item.isBox && IsDetailableItem(item);
        Send(new TriggerAudio(item.isTrash ? collectTrash : RandomUtils.GetRandomFromArray(isPlayer ? collectAudioClips : collectAllAudioClips)));
        if (!view.IsBoxWithItem)
            ShowItemMoney(view, item, isByHand);
        view.DisableHighlight();
        if (isLookedAt && isGoodBox || isByHand && isWorthALook)
            yield return MoveItemToFront(view, isPlayer, isGoodBox);
        else if (item.isTrash)
        {
            // takes the trash off its stack before the trash shrinks, so that the items on top of it drop by its full height
            view.CollectItemFromStack();
            yield return ThrowTrash(view);
        }
        else if (!skip)
            yield return PlayPopAnimation(view);
        if (view.IsBoxWithItem && (skip || !isGoodBox))
            yield return CollectBoxedItems(view, isPlayer);
        view.CollectItemFromStack();
        view.Object.SetActive(false);
        CallLater(CountDelaySeconds, () => UpdateCollectedValue(item.price));
        if (isWorthALook && isByHand)
            yield return PresentItem(item, isPlayer);
        else if (isWorthALook)
            PresentItemLater(item);
        remainingItems.Remove(view);
        if (!remainingItems.Exists(static other => !other.IsBoxWithItem && other.box is null))
        {
            if (!isByHand)
                yield return ShowBufferedDetailableItems();
            Send(new AllNonBoxesCollected());
        }

        Send(new OnItemCollected(view, isPlayer));
    }

    /// <summary>Hides a box of the storage unit and collects the items in it.</summary>
    IEnumerator CollectBoxedItems(ItemView box, bool isPlayer)
    {
        foreach (var boxedItem in box.boxedItems)
        {
            box.SetVisibility(visible: false, rendererOnly: true);
            boxedItem.SetVisibility(visible: true, rendererOnly: false);
            yield return CollectItem(boxedItem, isPlayer, instantCollect: true);
        }
    }

    IEnumerator PresentItem(RuntimeItemData item, bool isPlayer)
    {
        var itemsToShow = new List<RuntimeItemData> { item };
        alreadyShownItems.Add(item.itemConfigId);
        if (item.Definition.IsFramePart())
            yield return CollectFrameParts(itemsToShow, isPlayer);
        yield return ShowDetailableItems(itemsToShow, isPlayer);
        yield return new WaitSeconds(PresentationPauseSeconds);
    }

    /// <summary>
    /// Remembers the item if it belongs to a collection or is of a kind that the player has never owned. Such items are presented when the storage unit is
    /// empty.
    /// </summary>
    void PresentItemLater(RuntimeItemData item)
    {
        if (!item.Definition.HasCollection() && (!item.isNew || alreadyShownItems.Contains(item.itemConfigId)))
            return;
        itemsDetailsToShow.Add(item);
        alreadyShownItems.Add(item.itemConfigId);
    }

    /// <summary>Collects all parts for car frames that are still in the storage unit, except those in boxes. Adds one part of each kind that is new to the
    /// player to <paramref name="itemsToShow"/>.</summary>
    IEnumerator CollectFrameParts(List<RuntimeItemData> itemsToShow, bool isPlayer)
    {
        foreach (var part in remainingItems.FindAll(static view => view.box is null && view.itemData!.Definition.IsFramePart()))
        {
            yield return CollectItem(part, isPlayer, instantCollect: true);
            if (part.itemData!.isNew && alreadyShownItems.Add(part.itemData.itemConfigId))
                itemsToShow.Add(part.itemData);
        }
    }

    public void UpdateCollectedValue(int price)
    {
        var hadPaid = collectedValue > paidValue;
        collectedValue += price;
        UpdateVisuals();
        if (!hadPaid && collectedValue > paidValue && !auctionUnitModel.IsOwnedByPlayer())
            botThumb.SetExpression(ExpressionType.HAPPY, autoHide: false);
    }

    void ShowItemMoney(ItemView view, RuntimeItemData item, bool isByHand)
    {
        var position = view.GetCollider()?.WorldBounds.Centre ?? view.Object.Position;
        var burst = (item.price < 1 ? AuctionMoneyParticles.DustTemplate : AuctionMoneyParticles.MoneyTemplate).Take(auctionUnitModel.unitView!.Object);
        burst.Object.Position = position;
        burst.SetGroundPosition(lowestY);
        burst.particles.Play();
        burst.particles.Stop();
        spawnedMoneyParticles.Add(burst);
        if (item.price < 1 || controller.isBulkCollecting)
            return;

        var card = collectItemCardPrefab.Take(uiCanvasSafeArea);

        // The cards are smaller if the items are collected automatically, because many cards then appear together. Cards of very rare items stay large.
        card.Object.LocalScale = new(isByHand || item.Definition.rarity > Rarity.RARE ? 1 : CrowdedCardScale);
        card.PlaceOverItem(view);
        card.SetItem(view);
        card.AnimateToPosition(barTransform.Position, () => collectItemCardPrefab.Return(card)).Forget();
    }

    IEnumerator PlayPopAnimation(ItemView view)
    {
        var scale = view.Object.LocalScale;
        yield return view.TweenValue(static () => 0f, 1, progress =>
        {
            view.SetGlowStrength(PopGlow * progress);
            view.Object.LocalScale = scale * (1 + 0.3f * progress);
        }, PopSeconds);
    }

    /// <summary>Throws a worthless item towards the camera. The item shrinks on its way, so that it doesn't cover the screen.</summary>
    IEnumerator ThrowTrash(ItemView view)
    {
        view.Object.TweenRotation(Maths.AnglesToRotation(new(200, 90, 160)), PopSeconds);
        view.Object.TweenScale(view.Object.LocalScale * 0.04f, PopSeconds, Ease.QuadIn);
        var offset = World.Cameras.CurrentView.Position - view.Object.Position;
        yield return view.Object.TweenPosition(
            view.Object.Position + offset * 0.6f + new Vector3(World.Random.NextSingle() * 2 - 1, 0.6f, 0), PopSeconds, Ease.QuadIn);
    }

    /// <summary>Moves an item close to the camera. If the item is a valuable box, also opens it.</summary>
    IEnumerator MoveItemToFront(ItemView view, bool isPlayer, bool isGoodBox)
    {
        if (!collectingAll)
            yield return new WaitSeconds(FrontPauseSeconds);
        inputScriptable.Value.Data.lockCameraInputs = true;
        try
        {
            view.CollectItemFromStack();
            yield return MoveItemToCenter(view, isGoodBox);
            if (isGoodBox)
                yield return OpenBoxInFront(view, isPlayer);
        }
        finally
        {
            inputScriptable.Value.Data.lockCameraInputs = false;
        }
    }

    Tween MoveItemToCenter(ItemView view, bool isGoodBox)
    {
        var bounds = view.GetCollider()!.WorldBounds;
        var camera = World.Cameras.CurrentView;
        var position = camera.Position + camera.Direction * (bounds.Size.Length() * 0.5f + (isGoodBox ? 1.5f : 1.25f)) - (bounds.Centre - view.Object.Position);

        // makes the item glow, because it leaves the light of the room's lamp
        view.TweenValue(static () => 0f, FrontGlow, view.SetGlowStrength, FrontMoveSeconds);
        if (isGoodBox)
            view.Object.TweenRotation(Quaternion.Identity, FrontMoveSeconds);
        return view.Object.TweenPosition(position, FrontMoveSeconds);
    }

    IEnumerator OpenBoxInFront(ItemView box, bool isPlayer)
    {
        var contents = box.boxedItems.ConvertAll(static boxedItem => boxedItem.itemData!);
        foreach (var boxedItem in box.boxedItems)
        {
            boxedItem.startedCollecting = true;
            alreadyShownItems.Add(boxedItem.itemData!.itemConfigId);
            remainingItems.Remove(boxedItem);
        }

        contents.Sort(static (first, second) => Score(second).CompareTo(Score(first)));
        var shownItems = new HashSet<RuntimeItemData>();
        yield return ShowDetailableItems(contents, isPlayer, box, item =>
        {
            shownItems.Add(item);
            UpdateCollectedValue(item.price);
        });

        // also counts the value of the items whose presentation was skipped
        foreach (var item in contents)
            if (shownItems.Add(item))
                UpdateCollectedValue(item.price);

        // this event makes the game treat further items of the same kind as known
        box.boxedItems.ForEach(boxedItem => Send(new OnItemCollected(boxedItem, isPlayer)));

        // empties the box, because the value of its content has already been counted
        box.boxedItems.Clear();

        static double Score(RuntimeItemData item) =>
            (int)item.Definition.rarity * 100 + (item.isNew ? 1000 : 0) + (item.Definition.HasCollection() ? 10_000 : 0) + item.price / 10_000_000.0;
    }

    // --- presenting items

    IEnumerator ShowDetailableItems(List<RuntimeItemData> items, bool isPlayer, ItemView? boxItemView = null, Action<RuntimeItemData>? onItemShowed = null)
    {
        // waits until the presentation of other items has ended, such as the contents of a box that the player has opened
        while (showingItemView)
            yield return null;
        if (items.Count == 0 || controller.skipCollect)
            yield break;
        SetPresentingItem(true);
        Send(new TriggerItemsPresentation([.. items],
            () => SetPresentingItem(false), openByEvent: true, isPlayer, sort: false, boxItemView, onItemShowed, collectingAll));
        while (showingItemView)
            yield return null;
    }

    void SetPresentingItem(bool isShowing)
    {
        showingItemView = isShowing;
        UpdateVisuals();
        // the "collect all" button ignores taps for a moment, because they may be meant for an item
        collectAllButton.tapGuard!.Restart();
    }

    IEnumerator ShowBufferedDetailableItems()
    {
        var items = itemsDetailsToShow.OrderByDescending(static item => item.Definition.IsFramePart()).ToList();
        itemsDetailsToShow.Clear();
        if (items.Count == 0 || controller.skipCollect)
            yield break;
        var end = World.Time.ScaledSeconds + LatePresentationSeconds;
        yield return new WaitWhile(() => !controller.skipCollect && World.Time.ScaledSeconds < end);
        yield return ShowDetailableItems(items, auctionUnitModel.IsOwnedByPlayer());
    }

    // --- the end of a unit

    /// <summary>Shows the result of the storage unit once all its items are collected. Further calls for the same unit do nothing.</summary>
    public void ShowUnitResult()
    {
        if (unitsWithAllItemsCollected.Add(auctionUnitModel.unitIndex))
            StartRoutine(AllItemsCollected());
    }

    IEnumerator AllItemsCollected()
    {
        UpdateVisuals();
        collectPage.DoPageClose();
        yield return ShowBufferedDetailableItems();
        yield return new WaitSeconds(controller.skipCollect ? SkippedUnitEndSeconds : UnitEndSeconds);
        var closed = new WaitForEvent<OnCollectResultsClosed>();
        resultsGroup.Toggle(false);
        var profit = auctionUnitModel.GetProfit();
        unitResultsView.ShowBuyer(auctionUnitModel, auctionUnitModel.IsOwnedByPlayer() ? null : TriggerBotProfitDialogue(profit)).Forget();
        unitResultsView.FillAndOpen(profit);
        yield return closed;
        Send(new OnAllItemsCollected());
        spawnedMoneyParticles.ForEach(static burst => burst.Object.ReturnToPool());
        spawnedMoneyParticles.Clear();
    }

    /// <summary>Closes the result of the storage unit, so that the auction continues.</summary>
    public void CloseCollectResults()
    {
        if (!unitResultsView.resultsPage.isPageEnabled)
            return;
        unitResultsView.resultsPage.DoPageClose();
        Send(new OnCollectResultsClosed());
    }

    public void CollectAll()
    {
        if (collectingAll)
            return;

        collectingAll = true;
        UpdateVisuals();
        StartRoutine(controller.AutoCollectItems([.. remainingItems], isPlayer: true));
    }

    public void SkipCollect()
    {
        if (controller.skipCollect)
            return;
        Send(new TriggerSkipCollect());
        skipButton.Object.SetActive(false);
    }

    /// <summary>Checks after "collect all" whether all items of the storage unit were collected. If some are left because of a fault, collects them and shows
    /// the result.</summary>
    public IEnumerator AutoCollectSafeCheck(int unitIndex)
    {
        // waits for items that were tapped before "collect all" and are still being collected
        while (itemsBeingCollected > 0)
            yield return null;
        yield return new WaitSeconds(FailSafeSeconds);
        if (unitsWithAllItemsCollected.Contains(unitIndex))
            yield break;
        VtrLogger.LogException($"There are {remainingItems.Count} items remaining after auto-collect finished. Will run fail-safe.");
        foreach (var item in remainingItems.ToArray())
            Send(new OnItemCollectAttempt(item, true));
        yield return new WaitSeconds(FailSafeSeconds);
        if (auctionUnitModel.unitIndex == unitIndex)
            ShowUnitResult();
    }

    // --- the rival who won

    public async Task FillBotThumb()
    {
        botThumb.Object.Parent!.SetActive(!auctionUnitModel.IsOwnedByPlayer());
        if (auctionUnitModel.IsOwnedByPlayer())
            return;

        await botThumb.FillBotCollect();
        botThumb.DoMoveTransition(true);
        await Wait.Seconds(BotArrivalSeconds);
        if (!IsDestroyed)
            SayComment(CharacterInteractionType.BID_COLLECT);
    }

    void SayComment(CharacterInteractionType interaction)
    {
        var expression = HelperCharacter.GetExpressionTypeByInteractionType(interaction, GameplayType.CLASSIC);
        botThumb.SetExpression(expression, autoHide: false);
        if (botThumb.GetPersonalityDialog(interaction) is { } line)
            botDialog.ShowBotDialog(expression, line, isBid: false);

        // closes the rival's speech balloon after a while, so that it doesn't distract from the items
        CallLater(BotSpeechSeconds, botDialog.HideDialog);
    }

    /// <summary>
    /// Moves the rival's portrait off the screen. Returns the rival's comment on the profit, which the page with the storage unit's result shows.
    /// </summary>
    string? TriggerBotProfitDialogue(int profit)
    {
        var interaction = profit < 1 ? CharacterInteractionType.BID_MADE_LOSS : CharacterInteractionType.BID_MADE_PROFIT;
        botThumb.SetAudio(interaction);
        LeaveBot().Forget();
        return botThumb.GetPersonalityDialog(interaction);
    }

    async Task LeaveBot()
    {
        botThumb.DoMoveTransition(false);
        botDialog.HideDialog();
        await Wait.Seconds(BotDepartureSeconds);
        if (!IsDestroyed)
            botThumb.Object.Parent!.SetActive(false);
    }

    public void AnimateJunkText()
    {
        const float rise = 100;
        junkText.Object.SetActive(true);
        junkText.Tint = Colour.White;
        junkText.Rect.AnchoredPosition = new(0, -rise / 2);
        junkText.Rect.TweenValue(() => junkText.Rect.AnchoredPosition.Y, rise / 2, y => junkText.Rect.AnchoredPosition = new(0, y), 0.9f, Ease.Linear);
        junkText.TweenTint(Colour.White.WithAlpha(0), 0.9f, Ease.ExpoIn).OnEnd = () => junkText.Object.SetActive(false);
    }
}
