namespace Vantor;

/// <summary>Animates the items that are taken out of a storage unit, and presents the remarkable ones.</summary>
public partial class AuctionCollectView : Component
{
    const float FrontPauseSeconds = 0.39f, TappedFrontPauseSeconds = 0.15f, FrontMoveSeconds = 0.5f, PageOpeningSeconds = 0.3f,
        PopSeconds = 0.4f, PopGlow = 0.45f, CountDelaySeconds = 0.4f, PresentationPauseSeconds = 0.5f,
        SkippedUnitEndSeconds = 0.7f, LastMoneySeconds = AuctionMoneyParticles.LastArrivalSeconds + 0.15f, BotSlideSeconds = 0.3f, WinningBidSeconds = 0.7f,
        BotDepartureSeconds = 0.5f, BotSpeechSeconds = 3, FailSafeSeconds = 1, CrowdedCardScale = 0.72f;

    /// <summary>How long a box that stays at its place in the storage unit opens, its items rise, and the empty box shrinks.</summary>
    const float RoomLidSeconds = 0.75f, RoomRiseSeconds = 0.35f, EmptyBoxSeconds = 0.3f;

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

    /// <summary>The balloon of the rival who has won: one of the two below, depending on the portrait's place.</summary>
    public UIAuctionDialogView botDialog = null!;
    UIAuctionDialogView balloonOnLeft = null!, balloonAbove = null!;
    public Text junkText = null!;

    /// <summary>Says which rival has bought the storage unit. It hangs below the rival's portrait.</summary>
    Text buyerText = null!;

    readonly Listeners listeners = new();
    readonly List<ItemView> remainingItems = [];

    /// <summary>The remarkable items that are presented when only boxes are left. They stay in the storage unit until then.</summary>
    readonly List<ItemView> itemsDetailsToShow = [];

    /// <summary>The collected items whose coins haven't reached the total value yet.</summary>
    readonly List<RuntimeItemData> uncountedItems = [];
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

    /// <summary>The time at which coins and a card have last come out of an item.</summary>
    double lastItemMoneyTime;
    bool showingItemView;

    /// <summary>True while an item moves in front of the camera, where it would be behind the buttons.</summary>
    bool isItemMovingToFront;

    public bool collectingAll { get; private set; }

    public AuctionCollectResults resultsGroup => Gameplay.auctionCollectResults!;

    public bool HasRemainingItems => remainingItems.Count > 0;

    bool IsPresentingItem => showingItemView;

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

    /// <summary>Prepares this view for the items of another storage unit.</summary>
    public void SetUnit(GameplayUnitModel unitModel)
    {
        auctionUnitModel = unitModel;
        paidValue = unitModel.GetPaidValue();
        lowestY = unitModel.unitView?.GetFrontGroundPoint().Point.Y ?? 0;

        remainingItems.Clear();
        remainingItems.AddRange(unitModel.GetItemViews());
        itemsDetailsToShow.Clear();
        uncountedItems.Clear();
        alreadyShownItems.Clear();
        collectedValue = 0;
        collectingAll = showingItemView = false;

        resultsGroup.profitRingView.Reset();
        UpdateVisuals();
    }

    /// <summary>Shows the buttons that the player can use now, and the value of the collected items.</summary>
    public void UpdateVisuals()
    {
        UpdateButtons();
        resultsGroup.UpdateCost(paidValue);
        resultsGroup.UpdateValue(collectedValue);
    }

    /// <summary>Shows the button "collect all" while the player collects the items by taps, or the button "skip" while they are collected automatically.
    /// </summary>
    void UpdateButtons()
    {
        // the items of a rival, and all items after "collect all", are collected automatically
        var isCollectedByTaps = auctionUnitModel.IsOwnedByPlayer() && !collectingAll;
        var areWorthlessItemsRemoved = controller.finishedBulkCollecting;
        var areItemsLeft = remainingItems.Exists(static view => !view.startedCollecting);
        var canCollectAll = isCollectedByTaps && areWorthlessItemsRemoved && areItemsLeft;
        var canSkip = !isCollectedByTaps && !controller.skipCollect;

        // the buttons would cover the item, or shine through the background of its presentation
        if (IsPresentingItem || isItemMovingToFront)
            canCollectAll = canSkip = false;

        var isInTutorial = HelperCore.CheckTutorial(TutorialStageType.FirstAuction);
        collectAllButton.Object.SetActive(canCollectAll);
        messageHolder.SetActive(canCollectAll && !isInTutorial);
        skipButton.Object.SetActive(canSkip && !isInTutorial);
    }

    public void OpenPage() => collectPage.DoPageOpen();

    // --- collecting one item

    /// <summary>Starts to collect an item. Ignores the player's tap while another item is being collected or presented.</summary>
    void OnItemCollectAttempt(ItemView itemView, bool isPlayer)
    {
        if (!remainingItems.Contains(itemView))
            return;

        var isTapped = IsCollectedByTap(isPlayer);
        var isOtherItemActive = itemsBeingCollected > 0 || IsPresentingItem;
        if (isTapped && isOtherItemActive)
            return;

        StartRoutine(CollectAndCheckEnd(itemView, isPlayer));
    }

    /// <summary>Checks whether the player taps the items one by one. Otherwise they are collected automatically.</summary>
    /// <param name="isPlayer">True if the player collects the items, false if a rival does.</param>
    bool IsCollectedByTap(bool isPlayer) => isPlayer && !collectingAll && !controller.isBulkCollecting;

    /// <summary>Collects an item. If it was the last one, shows the result of the storage unit.</summary>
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

        if (remainingItems.Count == 0 && itemsBeingCollected == 0)
            ShowUnitResult();
    }

    /// <summary>Animates an item that is taken out of the storage unit, counts its value, and presents it if it is remarkable.</summary>
    /// <param name="instantCollect">True if the item is collected automatically with another one. It is then not presented by this method.</param>
    IEnumerator CollectItem(ItemView view, bool isPlayer, bool instantCollect)
    {
        // another tap or "collect all" may have started to collect the item already
        if (view.startedCollecting)
            yield break;

        view.startedCollecting = true;
        var item = view.itemData!;
        var isSkipped = controller.skipCollect;
        var isTapped = IsCollectedByTap(isPlayer);
        var canPresent = !isSkipped && !instantCollect;
        var isRemarkable = canPresent && !item.isTrash && !item.isBox && IsDetailableItem(item);
        var isPresentedNow = isRemarkable && isTapped;

        // of a rival's items, only those in boxes are presented, because the player has already seen all others
        var isPresentedLater = isRemarkable && isPlayer && !isTapped && MustPresentLater(item);
        if (isPresentedLater)
            PresentItemLater(view);
        var isValuableBox = canPresent && view.IsBoxWithItem && HelperBoxes.IsValuableBox(view);

        PlayCollectSound(item, isPlayer);

        // the money of a presented item rises from its picture
        var hasMoneyInRoom = !view.IsBoxWithItem && !isPresentedLater && !isPresentedNow;
        if (hasMoneyInRoom)
            ShowItemMoney(view, item, isTapped);
        view.DisableHighlight();

        if (isPresentedNow || isValuableBox)
            yield return MoveItemToFront(view, isPlayer, isValuableBox);
        else if (item.isTrash)
            yield return ThrowTrash(view);
        else if (view is BoxAnimationItemView closedBox && view.IsBoxWithItem && !isSkipped)
            yield return OpenBoxInRoom(closedBox);
        else if (!isSkipped && !isPresentedLater)
            yield return PlayPopAnimation(view);

        // a valuable box is empty now, because its items were presented in front of the player
        if (view.IsBoxWithItem)
            yield return CollectBoxedItems(view, isPlayer);

        if (!isPresentedLater)
        {
            RemoveFromUnit(view);
            if (hasMoneyInRoom)
                CountWhenCoinsArrive(item, isSkipped ? CountDelaySeconds : AuctionMoneyParticles.FirstArrivalSeconds - PopSeconds);
            else
                CallLater(CountDelaySeconds, () => AddToCollectedValue(item.price));
        }

        if (isPresentedNow)
            yield return PresentItem(item, isPlayer);

        remainingItems.Remove(view);
        yield return ReportIfOnlyBoxesRemain(isTapped);
        Send(new OnItemCollected(view, isPlayer));
    }

    /// <summary>Hides an item, and lets the items on top of it fall down.</summary>
    static void RemoveFromUnit(ItemView view)
    {
        view.CollectItemFromStack();
        view.Object.SetActive(false);
    }

    /// <summary>Plays a random one of the sounds for the player or for a rival. Worthless items have their own sound.</summary>
    void PlayCollectSound(RuntimeItemData item, bool isPlayer)
    {
        if (item.isTrash)
        {
            Send(new TriggerAudio(collectTrash));
            return;
        }

        var playerSounds = collectAudioClips;
        var rivalSounds = collectAllAudioClips;
        Send(new TriggerAudio(RandomUtils.GetRandomFromArray(isPlayer ? playerSounds : rivalSounds)));
    }

    /// <summary>Once all items outside boxes are collected, presents the remarkable ones among them, and then reports that only boxes remain.</summary>
    /// <param name="isTapped">True if the player collects the items by taps.</param>
    IEnumerator ReportIfOnlyBoxesRemain(bool isTapped)
    {
        var areLooseItemsLeft = remainingItems.Exists(static view => view.box is null && !view.IsBoxWithItem);
        if (areLooseItemsLeft)
            yield break;

        // items that were tapped have already been presented, one by one
        if (!isTapped)
            yield return PresentPostponedItems();
        Send(new AllNonBoxesCollected());
    }

    /// <summary>Opens a box at its place in the storage unit, and waits until its items have risen out of it. The empty box then disappears.</summary>
    IEnumerator OpenBoxInRoom(BoxAnimationItemView box)
    {
        box.DoOpenAnimation();
        yield return new WaitSeconds(RoomLidSeconds);

        foreach (var boxedItem in box.boxedItems)
            LetItemRise(boxedItem, box);
        yield return new WaitSeconds(RoomRiseSeconds);

        // doesn't wait for this, because the items would hang in the air without the box
        box.Object.TweenScale(Vector3.Zero, EmptyBoxSeconds, Ease.QuadIn);
    }

    /// <summary>Lets an item grow out of a box, until it floats above the box. A large item stays smaller than usual, so that the player sees all of it.</summary>
    static void LetItemRise(ItemView boxedItem, ItemView box)
    {
        const float gapAboveBox = 0.05f, scaleInBox = 0.2f, maxHeightInBoxes = 0.65f;
        var boxBounds = box.GetCollider()!.WorldBounds;
        var item = boxedItem.Object;
        var itemBounds = boxedItem.GetCollider()?.WorldBounds ?? new Box3(item.Position, item.Position);

        // an item without a model has no height
        var maxItemHeight = maxHeightInBoxes * boxBounds.Size.Y;
        var scaleAboveBox = MathF.Min(1, maxItemHeight / MathF.Max(0.01f, itemBounds.Size.Y));

        // the lower side of the item ends just above the box. The item's position can be higher than this side
        var heightAboveLowerSide = (item.Position.Y - itemBounds.Min.Y) * scaleAboveBox;
        var endPosition = boxBounds.Centre with { Y = boxBounds.Max.Y + gapAboveBox + heightAboveLowerSide };
        var usualScale = item.LocalScale;

        boxedItem.SetVisibility(visible: true, rendererOnly: true);
        item.Position = boxBounds.Centre;
        item.LocalScale = usualScale * scaleInBox * scaleAboveBox;
        item.TweenPosition(endPosition, RoomRiseSeconds, Ease.QuadOut);
        item.TweenScale(usualScale * scaleAboveBox, RoomRiseSeconds, Ease.QuadOut);
    }

    /// <summary>Collects the items in a box one after another.</summary>
    IEnumerator CollectBoxedItems(ItemView box, bool isPlayer)
    {
        foreach (var boxedItem in box.boxedItems)
        {
            boxedItem.SetVisibility(visible: true, rendererOnly: false);
            yield return CollectItem(boxedItem, isPlayer, instantCollect: true);
        }
    }

    /// <summary>Presents an item. If it is a part for a car frame, also collects and presents the other parts.</summary>
    IEnumerator PresentItem(RuntimeItemData item, bool isPlayer)
    {
        alreadyShownItems.Add(item.itemConfigId);
        var itemsToShow = new List<RuntimeItemData> { item };

        // also adds the other parts to the list
        if (item.Definition.IsFramePart())
            yield return CollectFrameParts(itemsToShow, isPlayer);

        yield return ShowDetailableItems(itemsToShow, isPlayer);

        // after the last item, the result of the storage unit follows at once
        var hasOtherItems = remainingItems.Count > 1;
        if (hasOtherItems)
            yield return new WaitSeconds(PresentationPauseSeconds);
    }

    /// <summary>Returns true if an item belongs to a collection or is of a kind that the player has never owned. Such items are presented when only boxes are
    /// left.</summary>
    bool MustPresentLater(RuntimeItemData item)
    {
        var isNewKind = item.isNew && !alreadyShownItems.Contains(item.itemConfigId);
        return isNewKind || item.Definition.HasCollection();
    }

    void PresentItemLater(ItemView view)
    {
        itemsDetailsToShow.Add(view);
        alreadyShownItems.Add(view.itemData!.itemConfigId);
    }

    /// <summary>Collects all parts for car frames that are still in the storage unit, except those in boxes. Adds one part of each kind that is new to the
    /// player to <paramref name="itemsToShow"/>.</summary>
    IEnumerator CollectFrameParts(List<RuntimeItemData> itemsToShow, bool isPlayer)
    {
        var frameParts = remainingItems.FindAll(static view => view.box is null && view.itemData!.Definition.IsFramePart());
        foreach (var partView in frameParts)
        {
            yield return CollectItem(partView, isPlayer, instantCollect: true);
            var part = partView.itemData!;
            if (!part.isNew)
                continue;

            var isFirstOfItsKind = alreadyShownItems.Add(part.itemConfigId);
            if (isFirstOfItsKind)
                itemsToShow.Add(part);
        }
    }

    /// <summary>Adds the price of an item to the value of the collected items. A rival is happy when this value exceeds the paid price.</summary>
    public void UpdateCollectedValue(int price)
    {
        var hadProfit = collectedValue > paidValue;
        collectedValue += price;
        var hasProfit = collectedValue > paidValue;
        UpdateVisuals();

        var isRivalCollecting = !auctionUnitModel.IsOwnedByPlayer();
        if (isRivalCollecting && hasProfit && !hadProfit)
            botThumb.SetExpression(ExpressionType.HAPPY, autoHide: false);
    }

    /// <summary>Adds the price of an item to the value of the collected items.</summary>
    void AddToCollectedValue(int price) => UpdateCollectedValue(price);

    /// <summary>Adds the price of an item to the value of the collected items after some seconds, or as soon as a page covers the coins.</summary>
    void CountWhenCoinsArrive(RuntimeItemData item, float seconds)
    {
        uncountedItems.Add(item);
        CallLater(seconds, () =>
        {
            if (uncountedItems.Remove(item))
                AddToCollectedValue(item.price);
        });
    }

    /// <summary>Counts the items whose coins are still on their way, because a page is about to cover them.</summary>
    void CountRemainingItems()
    {
        uncountedItems.ForEach(item => AddToCollectedValue(item.price));
        uncountedItems.Clear();
    }

    /// <summary>Lets coins fall out of an item, and shows a card with its price. A worthless item only leaves dust.</summary>
    void ShowItemMoney(ItemView view, RuntimeItemData item, bool isTapped)
    {
        lastItemMoneyTime = World.Time.ScaledSeconds;
        var isWorthless = item.price < 1;
        if (isWorthless)
            PlayBurst(view, AuctionMoneyParticles.DustTemplate, endPoint: null);
        else
            PlayBurst(view, AuctionMoneyParticles.MoneyTemplate, GetPointBehindPanel());
        if (!isWorthless && !controller.isBulkCollecting)
            ShowItemCard(view, item, isTapped);
    }

    /// <summary>Returns the point in the storage unit that the panel with the value of the collected items covers. The coins disappear there.</summary>
    Vector3 GetPointBehindPanel()
    {
        const float metresFromCamera = 2;
        var panelCentre = resultsGroup.Object.Rect!.WorldBounds.Centre;
        return World.Cameras.ScreenToWorld(panelCentre, metresFromCamera);
    }

    /// <summary>Lets coins or dust come out of an item at once. They fall to the floor.</summary>
    /// <param name="endPoint">The point to which they fly from there, or null.</param>
    void PlayBurst(ItemView view, PooledTemplate<AuctionMoneyParticles> template, Vector3? endPoint)
    {
        var burst = template.Take(auctionUnitModel.unitView!.Object);
        burst.Object.Position = view.GetCollider()?.WorldBounds.Centre ?? view.Object.Position;
        burst.SetGroundPosition(lowestY);
        burst.PlayOnce(endPoint);
        spawnedMoneyParticles.Add(burst);
    }

    /// <summary>Shows a card with an item's price, which flies to the total value.</summary>
    void ShowItemCard(ItemView view, RuntimeItemData item, bool isTapped)
    {
        var card = collectItemCardPrefab.Take(uiCanvasSafeArea);

        // The cards are smaller if the items are collected automatically, because many cards then appear together. Cards of very rare items stay large.
        var isLarge = isTapped || item.Definition.rarity > Rarity.RARE;
        card.Object.LocalScale = new(isLarge ? 1 : CrowdedCardScale);
        card.PlaceOverItem(view, auctionUnitModel.GetItemViews(),
            messageHolder.Rect!.WorldBounds, collectAllButton.Rect.WorldBounds, skipButton.Rect.WorldBounds);
        card.SetItem(view);
        card.AnimateToPosition(barTransform.Position, onComplete: () => collectItemCardPrefab.Return(card)).Forget();
    }

    /// <summary>Lets an item grow a little and glow, and then shrink until it has disappeared.</summary>
    IEnumerator PlayPopAnimation(ItemView view)
    {
        var startScale = view.Object.LocalScale;
        yield return view.TweenValue(static () => 0f, 1, ShowPop, PopSeconds);

        void ShowPop(float progress)
        {
            const float largestScale = 1.25f, smallestScale = 0.02f, growingFraction = 0.5f;
            view.SetGlowStrength(PopGlow * progress);

            var isGrowing = progress < growingFraction;
            view.Object.LocalScale = startScale * (isGrowing
                ? float.Lerp(1, largestScale, progress / growingFraction)
                : float.Lerp(largestScale, smallestScale, (progress - growingFraction) / (1 - growingFraction)));
        }
    }

    /// <summary>Throws a worthless item towards the camera. The item shrinks on its way, so that it doesn't cover the screen.</summary>
    IEnumerator ThrowTrash(ItemView view)
    {
        const float endScale = 0.04f, flownFractionOfWay = 0.6f, rise = 0.6f;

        // takes the trash off its stack before the trash shrinks, so that the items on top of it drop by its full height
        view.CollectItemFromStack();
        view.Object.TweenRotation(Maths.AnglesToRotation(new(200, 90, 160)), PopSeconds);
        view.Object.TweenScale(view.Object.LocalScale * endScale, PopSeconds, Ease.QuadIn);

        // the item also rises a little, and flies at random up to one metre to the left or to the right
        var wayToCamera = World.Cameras.CurrentView.Position - view.Object.Position;
        var sideways = World.Random.NextSingle() * 2 - 1;
        var endPosition = view.Object.Position + wayToCamera * flownFractionOfWay + new Vector3(sideways, rise, 0);
        yield return view.Object.TweenPosition(endPosition, PopSeconds, Ease.QuadIn);
    }

    /// <summary>Moves an item close to the camera. If the item is a valuable box, also opens it.</summary>
    IEnumerator MoveItemToFront(ItemView view, bool isPlayer, bool isValuableBox)
    {
        // until then, the player can still press "collect all"
        if (!collectingAll)
            yield return new WaitSeconds(isPlayer ? TappedFrontPauseSeconds : FrontPauseSeconds);

        // the player can't turn the camera meanwhile, because the item would leave the screen
        inputScriptable.Value.Data.lockCameraInputs = isItemMovingToFront = true;
        UpdateButtons();
        try
        {
            // the items that lie on this one fall down
            view.CollectItemFromStack();
            yield return MoveItemToCenter(view, isValuableBox);
            if (isValuableBox)
                yield return OpenBoxInFront(view, isPlayer);
        }
        finally
        {
            inputScriptable.Value.Data.lockCameraInputs = isItemMovingToFront = false;
        }
    }

    /// <summary>Moves an item in front of the camera, where it looks like its picture on the page that presents it.</summary>
    Tween MoveItemToCenter(ItemView view, bool isValuableBox)
    {
        var camera = World.Cameras.CurrentView;
        var (position, rotation) = NewItemCollected.GetPlaceOfPicture(view, camera, isBox: isValuableBox);
        var radius = view.GetCollider()!.WorldBounds.Size.Length() * 0.5f;
        ShineFromCamera(camera.Position, lightRadius: 2 * (Vector3.Distance(camera.Position, position) + radius));

        view.Object.TweenRotation(rotation, FrontMoveSeconds);
        return view.Object.TweenPosition(position, FrontMoveSeconds);
    }

    /// <summary>Lights the item that moves in front of the camera, because it leaves the light of the room's lamp.</summary>
    void ShineFromCamera(Vector3 cameraPosition, float lightRadius)
    {
        var lampObject = new SceneObject("front light", auctionUnitModel.unitView!.Object) { Position = cameraPosition };
        var lamp = lampObject.Add<Lamp>(lamp =>
        {
            lamp.Colour = Colour.White;
            lamp.Intensity = 0;
            lamp.LightRadius = lightRadius;
        });
        lamp.TweenValue(static () => 0f, 1, value => lamp.Intensity = value, FrontMoveSeconds);

        // a box stays in front of the camera until the page on which it opens covers it
        CallLater(FrontMoveSeconds + PageOpeningSeconds, lampObject.Destroy);
    }

    /// <summary>Opens a box in front of the player, presents its items one after another, and counts their value.</summary>
    IEnumerator OpenBoxInFront(ItemView box, bool isPlayer)
    {
        MarkAsCollected(box.boxedItems);
        var contents = box.boxedItems.ConvertAll(static boxedItem => boxedItem.itemData!);
        contents.Sort(static (first, second) => GetPresentationPriority(second).CompareTo(GetPresentationPriority(first)));
        yield return PresentAndCountItems(contents, isPlayer, box);

        // waits until now with these events, because they remove the mark "new" from all other items of the same kinds
        foreach (var boxedItem in box.boxedItems)
            Send(new OnItemCollected(boxedItem, isPlayer));

        // empties the box, because the value of its content has already been counted
        box.boxedItems.Clear();
    }

    /// <summary>Presents items one after another. Counts the value of each item when it appears.</summary>
    /// <param name="box">The box from which the items come, or null.</param>
    IEnumerator PresentAndCountItems(List<RuntimeItemData> items, bool isPlayer, ItemView? box = null)
    {
        var countedItems = new HashSet<RuntimeItemData>();
        yield return ShowDetailableItems(items, isPlayer, box, CountItem);

        // also counts the value of the items whose presentation was skipped
        foreach (var item in items)
            if (!countedItems.Contains(item))
                CountItem(item);

        void CountItem(RuntimeItemData item)
        {
            countedItems.Add(item);
            AddToCollectedValue(item.price);
        }
    }

    /// <summary>Marks the items of a box, so that they aren't collected and presented again one by one.</summary>
    void MarkAsCollected(List<ItemView> boxedItems)
    {
        foreach (var boxedItem in boxedItems)
        {
            boxedItem.startedCollecting = true;
            alreadyShownItems.Add(boxedItem.itemData!.itemConfigId);
            remainingItems.Remove(boxedItem);
        }
    }

    /// <summary>Returns a number that is higher the earlier an item of a box is presented. Each criterion outweighs all that follow it.</summary>
    static double GetPresentationPriority(RuntimeItemData item)
    {
        var priority = 0;
        if (item.Definition.HasCollection())
            priority += 10_000;
        if (item.isNew)
            priority += 1000;
        priority += (int)item.Definition.rarity * 100;

        // this fraction only decides between items with the same priority: the most expensive one comes first
        return priority + AuctionCollectController.GetFractionOfHighestPrice(item);
    }

    // --- presenting items

    /// <summary>Presents items one after another, and waits until the player or the time has ended the presentation.</summary>
    /// <param name="boxItemView">The box from which the items come, or null.</param>
    /// <param name="onItemShowed">Called with each item when it is shown.</param>
    IEnumerator ShowDetailableItems(
        List<RuntimeItemData> items, bool isPlayer, ItemView? boxItemView = null, Action<RuntimeItemData>? onItemShowed = null)
    {
        // waits until the presentation of other items has ended, such as the contents of a box that the player has opened
        while (IsPresentingItem)
            yield return null;
        if (items.Count == 0 || controller.skipCollect)
            yield break;

        CountRemainingItems();
        SetPresentingItem(true);
        Send(new TriggerItemsPresentation([.. items])
        {
            onClosing = StayDarkBeforeUnitResult,
            onCloseCallback = () => SetPresentingItem(false),

            // opens the page for auctions, and not the one for mystery boxes
            openByEvent = true,
            isPlayer = isPlayer,
            sort = false,
            boxItemView = boxItemView,
            onItemShowed = onItemShowed,
            collectingAll = collectingAll,
        });

        while (IsPresentingItem)
            yield return null;
    }

    /// <summary>If the result of the storage unit follows next, keeps the room dark, so that it doesn't light up in between.</summary>
    void StayDarkBeforeUnitResult()
    {
        // a box counts as a remaining item until its last item has been presented
        var isLastItem = remainingItems.Count <= 1 && itemsDetailsToShow.Count == 0;
        if (isLastItem || controller.skipCollect)
            unitResultsView.ShowBackground();
    }

    /// <summary>Notes whether an item is being presented.</summary>
    void SetPresentingItem(bool isShowing)
    {
        showingItemView = isShowing;
        UpdateVisuals();

        // the "collect all" button ignores taps for a moment, because they may be meant for an item
        collectAllButton.tapGuard!.Restart();
    }

    /// <summary>Presents the remarkable items that were collected automatically. Parts for car frames come first.</summary>
    IEnumerator PresentPostponedItems() => ShowBufferedDetailableItems();

    /// <summary>Presents the remarkable items that were collected automatically, as soon as the coins of the others are collected. Parts for car frames come first.</summary>
    IEnumerator ShowBufferedDetailableItems()
    {
        var views = itemsDetailsToShow.OrderByDescending(static view => view.itemData!.Definition.IsFramePart()).ToList();
        itemsDetailsToShow.Clear();
        if (views.Count == 0)
            yield break;

        yield return PauseUntilSkipped(SecondsUntilMoneyIsCollected);
        if (!controller.skipCollect)
            yield return MoveItemToFront(views[0], isPlayer: true, isValuableBox: false);

        // the other items disappear from the storage unit while the page covers it
        CallLater(PageOpeningSeconds, () => views.ForEach(RemoveFromUnit));
        yield return PresentAndCountItems(views.ConvertAll(static view => view.itemData!), auctionUnitModel.IsOwnedByPlayer());
    }

    /// <summary>Waits for some seconds, or until the player skips the collecting.</summary>
    WaitWhile PauseUntilSkipped(float seconds)
    {
        var pauseEnd = World.Time.ScaledSeconds + seconds;
        return new(() => !controller.skipCollect && World.Time.ScaledSeconds < pauseEnd);
    }

    // --- the end of a unit

    /// <summary>Shows the result of the storage unit once all its items are collected. Further calls for the same unit do nothing.</summary>
    public void ShowUnitResult()
    {
        if (unitsWithAllItemsCollected.Add(auctionUnitModel.unitIndex))
            StartRoutine(AllItemsCollected());
    }

    /// <summary>Shows the result of the storage unit, and waits until the player has closed it.</summary>
    IEnumerator AllItemsCollected()
    {
        UpdateVisuals();
        collectPage.DoPageClose();
        yield return PresentPostponedItems();
        yield return WaitForLastCard();

        var resultClosed = new WaitForEvent<OnCollectResultsClosed>();
        CountRemainingItems();
        resultsGroup.HidePanel();
        OpenUnitResult();
        yield return resultClosed;

        Send(new OnAllItemsCollected());
        RemoveMoneyParticles();
    }

    /// <summary>Waits until the card of the last item has reached the total value. After a presentation, it usually has.</summary>
    WaitSeconds WaitForLastCard() => new(SecondsUntilMoneyIsCollected);

    /// <summary>How long the coins and the card of the last item still need to reach the total value.</summary>
    float SecondsUntilMoneyIsCollected
    {
        get
        {
            var seconds = controller.skipCollect ? SkippedUnitEndSeconds : LastMoneySeconds;
            return MathF.Max(0, (float)(lastItemMoneyTime + seconds - World.Time.ScaledSeconds));
        }
    }

    void RemoveMoneyParticles()
    {
        spawnedMoneyParticles.ForEach(static burst => burst.Object.ReturnToPool());
        spawnedMoneyParticles.Clear();
    }

    /// <summary>Opens the page with the profit. If a rival has bought the storage unit, the page also shows the rival's comment.</summary>
    void OpenUnitResult()
    {
        var profit = auctionUnitModel.GetProfit();
        var rivalComment = auctionUnitModel.IsOwnedByPlayer() ? null : TriggerBotProfitDialogue(profit);
        unitResultsView.ShowBuyer(auctionUnitModel, rivalComment).Forget();
        unitResultsView.FillAndOpen(profit);
    }

    /// <summary>Closes the result of the storage unit, so that the auction continues.</summary>
    public void CloseCollectResults()
    {
        if (!unitResultsView.resultsPage.isPageEnabled)
            return;

        unitResultsView.profitUpdatableValue.FinishCounting();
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

    /// <summary>Skips the animations, so that the result of the storage unit appears soon.</summary>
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

        var isEverythingCollected = unitsWithAllItemsCollected.Contains(unitIndex);
        if (!isEverythingCollected)
            yield return CollectForgottenItems(unitIndex);
    }

    IEnumerator CollectForgottenItems(int unitIndex)
    {
        VtrLogger.LogException($"There are {remainingItems.Count} items remaining after auto-collect finished. Will run fail-safe.");
        foreach (var item in remainingItems.ToArray())
            Send(new OnItemCollectAttempt(item, isPlayer: true));
        yield return new WaitSeconds(FailSafeSeconds);

        // the auction may have continued with another storage unit in the meantime
        if (auctionUnitModel.unitIndex == unitIndex)
            ShowUnitResult();
    }

    // --- the rival who won

    /// <summary>If a rival has won the storage unit, shows the rival's portrait, and a little later a comment.</summary>
    public async Task FillBotThumb()
    {
        var hasRivalWon = !auctionUnitModel.IsOwnedByPlayer();
        botThumb.Object.Parent!.SetActive(hasRivalWon);
        resultsGroup.ShowOwner(rivalFace: null);
        if (!hasRivalWon)
            return;

        await botThumb.FillBotCollect();
        botThumb.SetExpression(ExpressionType.HAPPY, autoHide: false);
        var wasRivalVisible = KeepRivalAtSeat();
        resultsGroup.ShowOwner(botThumb.bidderIcon.Picture);
        buyerText.Localize(new(TextTables.Auction, "goes_to"), AuctionResultDetails.GetBidderName(botThumb.bidderIndex));
        await Wait.Seconds(BotSlideSeconds);
        if (IsDestroyed)
            return;

        // the player has just heard the bid if this storage unit was sold a moment ago
        if (!wasRivalVisible)
            ShowWinningBid();
        CallLater(WinningBidSeconds, SayComment);
    }

    /// <summary>Shows the rival at the same place as during the bidding. If the portraits of all rivals have already disappeared, this one returns.</summary>
    /// <returns>True if the portrait was still visible.</returns>
    bool KeepRivalAtSeat()
    {
        var biddingView = GameData.Get<RuntimeClassicAuctionScriptable>().Data.gameplayView!;
        biddingView.PlaceAtSeat(botThumb);
        botDialog = biddingView.ChooseBalloonForSeat(botThumb, balloonOnLeft, balloonAbove);

        // replaces the portrait from the bidding at once, or slides in from the edge of the screen
        var areRivalsStillVisible = biddingView.playingUIPage.Object.IsActiveInHierarchy;
        if (areRivalsStillVisible)
            botThumb.moveTransition!.SetState(true);
        else
            botThumb.DoMoveTransition(isEntered: true);
        return areRivalsStillVisible;
    }

    /// <summary>Lets the rival repeat the bid that has won the storage unit.</summary>
    void ShowWinningBid()
    {
        var bid = ClassicAuctionGameplayView.GetLocalizedStringWithValue("BidderBid", paidValue);
        botDialog.ShowBotDialog(ExpressionType.HAPPY, bid, isBid: true);
    }

    /// <summary>Lets the rival, who is still happy about the sale, say something about the collecting for a while.</summary>
    void SayComment()
    {
        var remark = botThumb.GetPersonalityDialog(CharacterInteractionType.BID_COLLECT);
        if (remark is not null)
            botDialog.ShowBotDialog(ExpressionType.HAPPY, remark, isBid: false);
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
        botThumb.DoMoveTransition(isEntered: false);
        botDialog.HideDialog();
        await Wait.Seconds(BotDepartureSeconds);
        if (!IsDestroyed)
            botThumb.Object.Parent!.SetActive(false);
    }

    /// <summary>Shows a text about the worthless items, which rises and fades away.</summary>
    public void AnimateJunkText()
    {
        const float startHeight = 60, endHeight = 120, seconds = 0.9f;
        var sign = junkText.Object.Parent!;
        sign.SetActive(true);
        sign.Rect!.AnchoredPosition = new(0, startHeight);
        sign.Rect.TweenValue(() => sign.Rect.AnchoredPosition.Y, endHeight, SetHeight, seconds, Ease.Linear);

        var group = sign.Get<CanvasGroup>()!;
        group.Alpha = 1;
        group.TweenAlpha(0, seconds, Ease.ExpoIn).OnEnd = () => sign.SetActive(false);

        void SetHeight(float y) => sign.Rect.AnchoredPosition = new(0, y);
    }
}
