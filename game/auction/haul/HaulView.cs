namespace Vantor.UI;

/// <summary>The page on which the player loads the car after an auction. Shows all won items, the car, and how much space is left on it.</summary>
public partial class HaulView : Component
{
    const string RENT_USES_CAR_BUCKET_DURATION_LOCALIZATION_KEY = "rent_cacambinha_rented_info_per_use";
    const float SecondsBetweenCells = 0.075f, SecondsBetweenBoxes = 0.12f;

    public AddressableScriptableReference<RuntimeHaulScriptable> haulScriptable = new();
    public AddressableScriptableReference<SettingsHaulScriptable> haulConfigScriptable = new();
    public AddressableScriptableReference<RuntimePreloadScriptable> runtimePreload = new();
    public AddressableScriptableReference<RuntimePlayerHaulShopScriptable> playerHaulShopScriptable = new();
    public AddressableScriptableReference<RuntimePlayerWalletScriptable> playerWallet = new();
    public AddressableScriptableReference<RuntimePlayerInventoryScriptable> playerInventory = new();
    public AddressableScriptableReference<RuntimeGameUpdateResponseFeedback> stopResponseFeedback = new();

    public SceneObject bucketCapacityIcon = null!;
    public Text carCapacityValueTextWithBucket = null!;
    public SceneObject itemsGroup = null!;
    public ScrollView itemsScrollRect = null!;
    public PooledTemplate<ItemCell> itemCellPrefab = null!;

    /// <summary>The button that offers a trailer (here called "bucket") or a larger car, and the sign that replaces it while a trailer is rented.</summary>
    public SceneObject buyCarBucketGroup = null!, rentCarBucketGroup = null!;
    public SceneObject rentCarBucketButton = null!;
    public Button rentCarBucketContentButton = null!;
    public Text textRentCarBucketDuration = null!;
    public TimerUI timerRentCarBucketDurationPerTime = null!;
    public SceneObject upgradeButton = null!;
    public HaulCarCapacityStoredComponent capacityHaulCar = null!;
    public Image carPicture = null!;

    public UpdatableValue itemValue = null!;

    /// <summary>Shows how much the items on the car add to the player's net worth.</summary>
    public UpdatableValue itemsCarNewtworth = null!;

    /// <summary>Shows the money that the player gets for the items left behind.</summary>
    public UpdatableValue leftBehindItemsValue = null!;
    public ItemFullView itemInfoView = null!;
    public BaseTransition carFullTransition = null!, carEmptyTransition = null!;

    /// <summary>The text that says what is full: the car or the storage.</summary>
    public Text capacityWarningText = null!;

    /// <summary>A small sign below the car's icon, and its text. It shows how many slots the trailer adds.</summary>
    SceneObject TrailerSlotsSign { get => bucketCapacityIcon; set => bucketCapacityIcon = value; }

    Text TrailerSlotsText { get => carCapacityValueTextWithBucket; set => carCapacityValueTextWithBucket = value; }

    /// <summary>The button that offers a trailer or a larger car.</summary>
    SceneObject OfferButton { get => buyCarBucketGroup; set => buyCarBucketGroup = value; }

    /// <summary>The sign that shows how long the player can still use the rented trailer.</summary>
    SceneObject RentSign { get => rentCarBucketGroup; set => rentCarBucketGroup = value; }

    /// <summary>Makes the whole <see cref="RentSign"/> a button that offers a larger car. The plus shows that it can be tapped.</summary>
    Button RentSignButton { get => rentCarBucketContentButton; set => rentCarBucketContentButton = value; }

    SceneObject RentSignPlus { get => rentCarBucketButton; set => rentCarBucketButton = value; }

    /// <summary>Says for how many hauls the trailer is still rented.</summary>
    Text RemainingHaulsText { get => textRentCarBucketDuration; set => textRentCarBucketDuration = value; }

    /// <summary>Shows how long the trailer is still rented, if it is rented until a certain time.</summary>
    TimerUI RentTimer { get => timerRentCarBucketDurationPerTime; set => timerRentCarBucketDurationPerTime = value; }

    public SceneObject objTimerRentCarBucketDurationPerTime => RentTimer.Object;

    readonly Listeners listeners = new();
    Dictionary<RuntimeItemData, ItemCell>? cellForItem;
    AnimatedHaulCarView? animatedHaulCarView;

    readonly List<RuntimeItemData> visualBoxes = [];
    bool initilized;
    bool carEnabled;

    /// <summary>Shows how many items the player's storage would contain with those on the car, and its limit.</summary>
    UpdatableValue StoredCount { get => itemValue; set => itemValue = value; }

    /// <summary>The items for which the car's 3D model shows a box, in the order of the boxes.</summary>
    List<RuntimeItemData> ItemsWithBox => visualBoxes;

    /// <summary>True once the player has opened this page.</summary>
    bool HasBeenOpened { get => initilized; set => initilized = value; }

    /// <summary>True once the current car has started to drive in.</summary>
    bool HasCarDrivenIn { get => carEnabled; set => carEnabled = value; }

    /// <summary>True while the car stands in its place, so that the player can see where the items go.</summary>
    bool isCarWaiting;

    HaulData Haul => haulScriptable.Value.Data;

    /// <summary>False if the storage couldn't take more items from the car anyway.</summary>
    bool WouldMoreCarSlotsHelp => !Haul.IsLimitedByStorage;

    PlayerHaulShopData Shop => playerHaulShopScriptable.Value.Data;

    protected override void OnCreated() => listeners
        .Add<OnItemAddedOnCar>(e => OnCarChanged(e.itemData, isOnCar: true))
        .Add<OnItemRemovedFromCar>(e => OnCarChanged(e.itemData, isOnCar: false))
        .Add<TriggerItemInfoRequest>(ShowItemDetails)
        .Add<OnPlayerDataChanged>(_ => ShowChangedPlayerData())
        .Add<OnTutorialChange>(_ => UpdateLoadHint())
        .Add<TriggerShowHaulScene>(e => ShowHaulScene(e).Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    void ShowItemDetails(TriggerItemInfoRequest request)
    {
        // other pages answer the same event while they are open
        if (Object.IsActiveInHierarchy)
            itemInfoView.FillView(request.runtimeItemData, onClose: request.onCloseCallback);
    }

    /// <summary>Called when the server has changed the player's data, for example after a purchase.</summary>
    void ShowChangedPlayerData()
    {
        if (!HasBeenOpened)
            return;

        // the car that is driving away keeps its trailer, although the rent may just have ended
        if (GameData.Gameplay.isLeavingAuction)
            return;

        var isPlayerLoadingCar = Object.Get<UIPage>()!.isPageEnabled;
        if (isPlayerLoadingCar)
            UnloadItemsWithoutSlot();

        UpdateStoredCount();
        FillUpgradeButton();
        ShowTrailerAndOffers();
        ShowSelectedCar().Forget();
    }

    /// <summary>Returns the cells of the won items, or null if this page hasn't been open yet.</summary>
    public List<ItemCell>? GetCells() => cellForItem is null ? null : [.. cellForItem.Values];

    /// <summary>Shows the selected car in front of the storage units, before this page opens.</summary>
    async Task ShowHaulScene(TriggerShowHaulScene command)
    {
        // a trailer that was rented when the auction began can still be used, even if the rent has ended since
        Shop.SetCurrentAuctionCreatedAt(command.auctionCreatedAt);

        var car = await GetHaulCarView();
        if (car is null)
            return;

        await car.ReloadCarIfChanged();

        // the car and its surroundings are hidden during the auction
        car.ActivateScenery();
    }

    /// <summary>Waits until the car's 3D model is loaded, and returns the view that shows the car. Returns null if there is no such view.</summary>
    async Task<AnimatedHaulCarView?> GetHaulCarView()
    {
        animatedHaulCarView ??= World.Scenes.Find<AnimatedHaulCarView>(withInactive: true);
        if (animatedHaulCarView is not null)
            await animatedHaulCarView.loadCarTask;

        // the auction may have been closed in the meantime
        return animatedHaulCarView.NullIfDestroyed();
    }

    /// <summary>Shows the car, its load and the offers for more slots. The first time, empties the car, and creates the list of the won items.</summary>
    public void FillView()
    {
        RequestPlayerCars();
        if (!HasBeenOpened)
            EmptyCarAndCreateItemList();

        FillUpgradeButton();
        var selectedCarId = Shop.defaultHaulCar;
        carPicture.Picture = Icons.Get(selectedCarId);
        ShowValuesAndStoredCount();
        UpdateCarCapacity();
        ShowTrailerAndOffers();
        ShowCar().Forget();

        // this updates the page for each item that is taken off, so the page must be complete
        UnloadItemsWithoutSlot();
    }

    void EmptyCarAndCreateItemList()
    {
        HasBeenOpened = true;
        Haul.Clear();
        ShowItemValues(isAnimated: false);
        CreateItemList();
    }

    /// <summary>Requests the current data of the player's cars from the server, without waiting for the response.</summary>
    void RequestPlayerCars() => runtimePreload.Value.Data.LoadFeatureDependencies(GameFeature.HAUL);

    /// <summary>Lets the current car drive in the first time. Later, shows the car in its place.</summary>
    async Task ShowCar()
    {
        var isFirstTime = !HasCarDrivenIn;
        HasCarDrivenIn = true;

        var car = await GetHaulCarView();
        if (isFirstTime)
        {
            car?.SetCarEnter();
            CallLater(HaulCarModel.DriveInSeconds, ShowLoadHint);
        }
        else
            car?.ShowCarWithoutAnimation();
    }

    void ShowLoadHint()
    {
        isCarWaiting = true;
        UpdateCarCapacity();
        StartRoutine(LoadChosenItems());
    }

    /// <summary>Puts a box on the car for each item that the player has chosen while the car was arriving.</summary>
    IEnumerator LoadChosenItems()
    {
        while (ItemsWithBox.Count < Haul.GetItemsOnCar().Count)
        {
            AddBox(Haul.GetItemsOnCar()[ItemsWithBox.Count]);
            yield return new WaitSeconds(SecondsBetweenBoxes);
        }
    }

    void CreateItemList()
    {
        cellForItem = [];
        FitListHeight(Haul.allItems.Count);
        StartRoutine(CreateItemCells(cellForItem));
    }

    /// <summary>Creates a cell for each won item. During a tutorial, all cells appear at the same time.</summary>
    IEnumerator CreateItemCells(Dictionary<RuntimeItemData, ItemCell> cells)
    {
        var items = Haul.GetAllItemsSorted();
        var isInTutorial = HelperCore.HasTutorial();

        // the page appears before its cells
        yield return WaitEndOfFrame.Instance;
        yield return isInTutorial ? CreateCellsTogether(items, cells) : CreateCellsOneByOne(items, cells);
        ScrollToFirstItem();
    }

    IEnumerator CreateCellsTogether(List<RuntimeItemData> items, Dictionary<RuntimeItemData, ItemCell> cells)
    {
        foreach (var item in items)
            cells[item] = CreateItemCell(item);
        yield return new WaitSeconds(SecondsBetweenCells);
    }

    IEnumerator CreateCellsOneByOne(List<RuntimeItemData> items, Dictionary<RuntimeItemData, ItemCell> cells)
    {
        foreach (var item in items)
        {
            cells[item] = CreateItemCell(item);
            yield return new WaitSeconds(SecondsBetweenCells);
        }

        yield return WaitEndOfFrame.Instance;
    }

    /// <summary>Creates the cell of an item, which grows to its full size.</summary>
    ItemCell CreateItemCell(RuntimeItemData item)
    {
        var cell = ItemCell.Create(itemCellPrefab, itemsGroup);
        cell.SetContentVisible(true);
        AddCellCorners(cell);
        cell.SetItem(item).Forget();
        cell.SetSelected(Haul.IsItemOnCar(item));

        cell.Object.LocalScale = new(0.6f);
        cell.Object.TweenScale(Vector3.One, seconds: 0.22f, Ease.BackOut);
        return cell;
    }

    void ScrollToFirstItem() => itemsScrollRect.ScrollPosition = new(0, 1);

    /// <summary>If the car or the storage has too few slots for the items on the car, takes the last ones off.</summary>
    void UnloadItemsWithoutSlot() => UpdateVisualCell();

    /// <summary>Despite the method's name, takes items off the car until the car and the storage have enough slots for the rest.</summary>
    void UpdateVisualCell()
    {
        var availableSlots = Math.Clamp(playerInventory.Value.Data.GetEmptySpaces(), 0, Shop.CarAndTrailerItemSlotCount);
        while (Haul.carItems.Count > availableSlots)
            Haul.RemoveItemFromCar(Haul.carItems[^1]);
    }

    /// <summary>Called when an item was put on the car or taken off. Updates the cells of the items, and the load of the car.</summary>
    void OnCarChanged(RuntimeItemData changedItem, bool isOnCar)
    {
        // there are no cells yet if the page hasn't been open
        if (cellForItem is not null)
        {
            cellForItem.GetValueOrDefault(changedItem)?.SetSelected(isOnCar);
            UpdateCollectionSymbols(cellForItem, changedItem.itemConfigId);
        }

        UpdateLoad();
    }

    /// <summary>
    /// Updates the symbols on all items of one kind, which show whether a collection needs the item. As soon as one of them is on the car, it doesn't need the
    /// others.
    /// </summary>
    static void UpdateCollectionSymbols(Dictionary<RuntimeItemData, ItemCell> cells, string itemConfigId)
    {
        foreach (var (item, cell) in cells)
            if (item.itemConfigId == itemConfigId)
                cell.itemUI!.CollectionElementsSetup(item);
    }

    /// <summary>Shows the load of the car: its boxes, its value and the free slots.</summary>
    void UpdateLoad()
    {
        UpdateCarCapacity();
        UpdateVisualBoxes();
        ShowValuesAndStoredCount();
    }

    /// <summary>Shows how many of the car's slots are occupied, and a hint if nothing more can be loaded or if the car is empty.</summary>
    void UpdateCarCapacity()
    {
        var isCarOrStorageFull = !Haul.HasSpaceOnCar || !Haul.HasSpaceOnInventory;
        if (isCarOrStorageFull)
        {
            var warningKey = Haul.HasSpaceOnInventory ? "car_is_full" : "storage_is_full";
            capacityWarningText.Localize(new(TextTables.Haul, warningKey));
        }

        // during a tutorial, there is no hint on an empty car, because the tutorial explains how to load it
        var canLoadFirstItem = isCarWaiting && !isCarOrStorageFull && Haul.GetItemsOnCar().Count == 0;
        var needsLoadHint = canLoadFirstItem && !HelperCore.HasTutorial();
        SetHintVisible(carFullTransition, isCarOrStorageFull);
        SetHintVisible(carEmptyTransition, needsLoadHint);

        ShowOccupiedSlots();
    }

    /// <summary>Hides the hint on an empty car while a tutorial explains how to load it, and shows it again if the player skips the tutorial.</summary>
    void UpdateLoadHint()
    {
        var isPlayerLoadingCar = HasBeenOpened && Object.Get<UIPage>()!.isPageEnabled;
        if (isPlayerLoadingCar)
            UpdateCarCapacity();
    }

    /// <summary>Lets a hint appear or disappear, unless it has already done so.</summary>
    static void SetHintVisible(BaseTransition hint, bool isVisible)
    {
        if (isVisible != hint.hasEntered)
            hint.DoTween(isVisible);
    }

    void ShowOccupiedSlots() => capacityHaulCar.CheckUpdateUpdatable(doFeedback: false);

    /// <summary>Makes the car's 3D model show one box for each item on the car. A car that is still arriving gets its boxes later.</summary>
    void UpdateVisualBoxes()
    {
        if (!isCarWaiting)
            return;

        var itemsOnCar = Haul.GetItemsOnCar();
        while (ItemsWithBox.Count > itemsOnCar.Count)
            RemoveBoxOfUnloadedItem(itemsOnCar);

        // the items get their boxes in the order in which they were loaded
        while (ItemsWithBox.Count < itemsOnCar.Count)
            AddBox(itemsOnCar[ItemsWithBox.Count]);
    }

    void AddBox(RuntimeItemData item)
    {
        ItemsWithBox.Add(item);
        var cell = cellForItem?.GetValueOrDefault(item);
        animatedHaulCarView?.AddItem(item, startOnScreen: cell?.Rect.WorldBounds.Centre);
    }

    void RemoveBoxOfUnloadedItem(List<RuntimeItemData> itemsOnCar)
    {
        var index = ItemsWithBox.FindIndex(item => !itemsOnCar.Contains(item));
        ItemsWithBox.RemoveAt(index);
        animatedHaulCarView?.RemoveItem(index);
    }

    void ShowValuesAndStoredCount() => UpdateItemsCarNetworthValue();

    /// <summary>Shows the values of the items on the car and of the other ones, and how full the storage would be.</summary>
    void UpdateItemsCarNetworthValue()
    {
        ShowItemValues(isAnimated: true);
        itemsCarNewtworth.Object.SetActive(true);
        UpdateStoredCount();
    }

    /// <summary>Shows what the items on the car add to the player's net worth, and for how much those that are left behind are sold.</summary>
    void ShowItemValues(bool isAnimated)
    {
        var netWorthOnCar = Haul.GetItemsOnCar().Sum(static item => item.Networth);
        itemsCarNewtworth.SetValue(netWorthOnCar, doFeedback: isAnimated);

        // the sale depends on the items' prices, not on their net worth
        var fullPrice = Haul.GetItemsNotOnCar().Sum(static item => item.price);
        var salePrice = LeftoverItemSaleCalculator.GetSalePrice(fullPrice, haulConfigScriptable.Value.Data.normalProfit);
        leftBehindItemsValue.SetValue(salePrice, doFeedback: isAnimated);
    }

    /// <summary>Shows how full the storage would be with the items on the car. The storage's limit can change while the car is loaded.</summary>
    void UpdateStoredCount()
    {
        var inventory = playerInventory.Value.Data;
        var countWithLoad = inventory.itemsData.Count + Haul.GetItemsOnCar().Count;
        StoredCount.SetValue(countWithLoad, inventory.itemsLimitCount);
    }

    // --- more slots

    public bool CanUpgradeCar()
    {
        var hasCarDealer = GameData.FindFinishedBuilding(BuildingType.HAULSHOP) is not null;
        return hasCarDealer && Shop.GetCarSelected() is { HasUpgrade: true };
    }

    void FillUpgradeButton()
    {
        upgradeButton.SetActive(CanUpgradeCar());

        // the button offers more slots in the storage if the storage limits the load, otherwise more slots on the car
        var labelKey = Haul.IsLimitedByStorage ? "more_storage" : "more_room";
        upgradeButton.Get<ButtonUI>()!.textButton!.Localize(new(TextTables.Haul, labelKey));
    }

    /// <summary>Shows the player's trailer with the slots that it adds, how long it is still rented, and the offer of a trailer or a larger car.</summary>
    void ShowTrailerAndOffers() => UpdateCarBucketElements();

    public void UpdateCarBucketElements()
    {
        UpdateCarBucketButton();
        UpdateCarBucketValue();
    }

    /// <summary>Shows either the button that offers a trailer or a larger car or, while a trailer is rented, a sign with the remaining time.</summary>
    void UpdateCarBucketButton()
    {
        var isTrailerRented = Shop.HasRentedTrailer && !Shop.boughtCarBucket;
        UpdateOfferButton(isTrailerRented);
        RentSign.SetActive(isTrailerRented);
        if (isTrailerRented)
            UpdateRentSign();
    }

    void UpdateOfferButton(bool isTrailerRented)
    {
        offerText.Localize(HaulCarSlotsIAPView.PopupTitle);
        OfferButton.SetActive(!isTrailerRented && WouldMoreCarSlotsHelp && Shop.HasCarOffer);
    }

    /// <summary>Shows how long the trailer is still rented. If a larger car is for sale, a tap on the sign opens the offer.</summary>
    void UpdateRentSign()
    {
        ShowRemainingRent();

        var isLargerCarOffered = WouldMoreCarSlotsHelp && Shop.CheckShowOfferMonsterTruck();
        RentSignPlus.SetActive(isLargerCarOffered);
        RentSignButton.IsInteractable = isLargerCarOffered;
    }

    /// <summary>Shows how long the trailer is still rented: for a number of hauls, or until a time.</summary>
    void ShowRemainingRent()
    {
        var isRentedForHauls = Shop.IsRentedCarBucketForUses();
        RemainingHaulsText.Object.SetActive(isRentedForHauls);
        RentTimer.Object.SetActive(false);
        if (isRentedForHauls)
        {
            var text = StringTables.Get(TextTables.Haul, RENT_USES_CAR_BUCKET_DURATION_LOCALIZATION_KEY);
            RemainingHaulsText.Content = TextFormat.FillPlaceholders(text, Shop.rentalCarBucketUses, Shop.TrailerItemSlotCount);
            return;
        }

        // the rent may have ended during the auction. The trailer can still be used then, but no time is left to show
        if (Shop.timedCarBucketEndTime is { } endTime && endTime > GameTimeController.GetServerCurrentTime())
        {
            RentTimer.Object.SetActive(true);
            RentTimer.SetTimer(endTime, HideRentCarBucketTimer);
        }
    }

    void HideRentCarBucketTimer()
    {
        RentTimer.StopTimer();
        objTimerRentCarBucketDurationPerTime.SetActive(false);
    }

    /// <summary>Shows the trailer behind the car, and how many slots it adds.</summary>
    void UpdateCarBucketValue()
    {
        var hasTrailer = Shop.HasBoughtOrRentedTrailer;
        TrailerSlotsSign.SetActive(hasTrailer);
        animatedHaulCarView?.UpdateTrailer();
        TrailerSlotsText.Content = hasTrailer ? $" <color=#8CED15>+ {Shop.TrailerItemSlotCount}</color>" : "";
        UpdateCarCapacity();
    }

    /// <summary>Called when the player has bought or rented a trailer.</summary>
    public void OnBuyCarBucket(int slotsAmount)
    {
        ShowTrailerAndOffers();
        ShowNewSlots(CurrencyType.CAR_BUCKET, slotsAmount);
    }

    public void DoFeedbackUpgradeCar() => ShowNewSlots(CurrencyType.CAR_CAPACITY, slotCount: 1);

    /// <summary>Lets new slots fly from the upgrade button to the sign with the car's capacity, which then shows the new number.</summary>
    void ShowNewSlots(CurrencyType kind, int slotCount)
    {
        var newSlots = new RewardValueData { rewardType = EnumType.CARS, rewardSubType = kind, value = slotCount };
        var signPosition = capacityHaulCar.GetIconPosition();
        var flight = new ParticleRewardData(newSlots, upgradeButton.Position, endPosition: new(signPosition.X, signPosition.Y),
            capacityHaulCar.OnParticleMovedToTarget, forceUseEndPosition: true, picture: carPicture.Picture);
        Send(new TriggerRewardEvent([flight]));
    }

    /// <summary>Buys the next upgrade of the selected car, which adds a slot. Does nothing if the car has all upgrades.</summary>
    public async Task PurchaseHaulCarSlot()
    {
        if (Shop.GetCarSelected() is not { HasUpgrade: true } car)
            return;

        // the new slot flies to the car's sign only later, when the popup about the upgrade closes
        var responseEffects = stopResponseFeedback.Value.Data;
        AllowFlyingRewards(responseEffects, isAllowed: false);
        try
        {
            await Shop.PurchaseHaulCarSlot(car);
        }
        finally
        {
            AllowFlyingRewards(responseEffects, isAllowed: true);
        }

        FillUpgradeButton();
        UpdateCarCapacity();
    }

    /// <summary>Sets whether new rewards in the server's responses fly over the screen.</summary>
    static void AllowFlyingRewards(GameUpdateResponseFeedbackData responseEffects, bool isAllowed) =>
        responseEffects.stopGameUpdateParticleFeedback = !isAllowed;

    public async Task OnBuyNewCar(string carID)
    {
        await Shop.SetDefaultHaulCar(new CarData(carID));
        await ShowSelectedCar();
    }

    /// <summary>If the player has selected another car, shows it with the same load.</summary>
    async Task ShowSelectedCar()
    {
        var car = await GetHaulCarView();
        if (car is null)
            return;

        var isNewCar = await car.ReloadCarIfChanged();
        if (!isNewCar)
            return;

        // the new car drives in without any boxes
        HasCarDrivenIn = isCarWaiting = false;
        ItemsWithBox.Clear();
        FillView();

        // adds a box for each item that was on the old car
        UpdateLoad();
    }

    /// <summary>Shakes the car, and points out the buttons that offer more slots.</summary>
    public void DoCarFullFeedback()
    {
        capacityHaulCar.DoFullFeedback();
        animatedHaulCarView?.ShakeFullCar();
        upgradeButton.PlayTapFeedback();
        OfferButton.PlayTapFeedback();
    }

    public void DoInventoryFullFeedback() => StoredCount.DoFullFeedback();

    /// <summary>Lets the car drive off with all chosen items.</summary>
    public void FinishHaul()
    {
        // the player may be faster than the boxes, which follow each other after the car has arrived
        isCarWaiting = true;
        UpdateVisualBoxes();
        animatedHaulCarView?.SetCarExit();
    }
}
