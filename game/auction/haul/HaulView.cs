namespace Vantor.UI;

/// <summary>The page on which the player loads the car after an auction. Shows all won items, the car, and how much space is left on it.</summary>
public partial class HaulView : Component
{
    const string RENT_USES_CAR_BUCKET_DURATION_LOCALIZATION_KEY = "rent_cacambinha_rented_info_per_use";
    const float SecondsBetweenCells = 0.075f;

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
    public SceneObject buyCarBucketGroup = null!, rentCarBucketGroup = null!;
    public SceneObject rentCarBucketButton = null!;
    public Button rentCarBucketContentButton = null!;
    public Text textRentCarBucketDuration = null!;
    public SceneObject objTimerRentCarBucketDurationPerTime = null!;
    public TimerUI timerRentCarBucketDurationPerTime = null!;
    public SceneObject upgradeButton = null!;
    public HaulCarCapacityStoredComponent capacityHaulCar = null!;
    public Image carPicture = null!;

    /// <summary>Shows how many items the player's storage would contain with those on the car, and its limit.</summary>
    public UpdatableValue itemValue = null!;
    public UpdatableValue itemsCarNewtworth = null!;

    /// <summary>Shows the money that the player gets for the items left behind.</summary>
    public UpdatableValue leftBehindItemsValue = null!;
    public ItemFullView itemInfoView = null!;
    public BaseTransition carFullTransition = null!, carEmptyTransition = null!;

    /// <summary>The text that says what is full: the car or the storage.</summary>
    public Text capacityWarningText = null!;

    readonly Listeners listeners = new();
    Dictionary<RuntimeItemData, ItemCell>? cellForItem;
    AnimatedHaulCarView? animatedHaulCarView;

    /// <summary>The item of each box on the car, in the order of the boxes.</summary>
    readonly List<RuntimeItemData> visualBoxes = [];
    bool initilized, carEnabled;

    HaulData Haul => haulScriptable.Value.Data;

    PlayerHaulShopData Shop => playerHaulShopScriptable.Value.Data;

    protected override void OnCreated() => listeners
        .Add<OnItemAddedOnCar>(e => OnCarChanged(e.itemData, isOnCar: true))
        .Add<OnItemRemovedFromCar>(e => OnCarChanged(e.itemData, isOnCar: false))
        .Add<TriggerItemInfoRequest>(e =>
        {
            if (Object.IsActiveInHierarchy)
                itemInfoView.FillView(e.runtimeItemData, onClose: e.onCloseCallback);
        })
        .Add<OnPlayerDataChanged>(_ =>
        {
            // when the auction's result is stored, the rent of a trailer can end, but the car that is driving away still pulls it
            if (!initilized || GameData.Gameplay.isLeavingAuction)
                return;

            // takes items off the car if the player's storage no longer has space for them. HaulChoiceView, which can be open instead of this page, checks the
            // space itself.
            if (Object.Get<UIPage>()!.isPageEnabled)
                UpdateVisualCell();
            UpdateStoredCount();
            FillUpgradeButton();
            UpdateCarBucketElements();
            ShowSelectedCar().Forget();
        })
        .Add<TriggerShowHaulScene>(e => ShowHaulScene(e).Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    public List<ItemCell>? GetCells() => cellForItem is null ? null : [.. cellForItem.Values];

    async Task ShowHaulScene(TriggerShowHaulScene command)
    {
        Shop.SetCurrentAuctionCreatedAt(command.auctionCreatedAt);
        if (await GetHaulCarView() is not { } car)
            return;

        await car.ReloadCarIfChanged();
        car.ActivateScenery();
    }

    /// <summary>Waits until the car's 3D model is loaded, and returns the view that shows the car. Returns null if there is no such view.</summary>
    async Task<AnimatedHaulCarView?> GetHaulCarView()
    {
        animatedHaulCarView ??= World.Scenes.Find<AnimatedHaulCarView>(withInactive: true);
        if (animatedHaulCarView is { } car)
            await car.loadCarTask;
        return animatedHaulCarView.NullIfDestroyed();
    }

    public void FillView()
    {
        runtimePreload.Value.Data.LoadFeatureDependencies(GameFeature.HAUL);
        if (!initilized)
        {
            initilized = true;
            Haul.Clear();

            // shows the initial values without an animation
            UpdateValues(isChange: false);
            cellForItem = [];
            FitListHeight(Haul.allItems.Count);
            StartRoutine(CreateItemCells(cellForItem));
        }

        FillUpgradeButton();
        carPicture.Picture = Icons.Get(Shop.defaultHaulCar);
        UpdateItemsCarNetworthValue();
        UpdateCarCapacity();
        UpdateCarBucketElements();
        ShowCar().Forget();
        UpdateVisualCell();
    }

    async Task ShowCar()
    {
        var wasThere = carEnabled;
        carEnabled = true;
        var car = await GetHaulCarView();
        if (wasThere)
            car?.ShowCarWithoutAnimation();
        else
            car?.SetCarEnter();
    }

    IEnumerator CreateItemCells(Dictionary<RuntimeItemData, ItemCell> cells)
    {
        var items = Haul.GetAllItemsSorted();
        var isInstant = HelperCore.HasTutorial();
        yield return WaitEndOfFrame.Instance;
        foreach (var item in items)
        {
            var cell = cells[item] = ItemCell.Create(itemCellPrefab, itemsGroup);
            cell.SetContentVisible(true);
            AddCellCorners(cell);
            cell.SetItem(item).Forget();
            cell.SetSelected(Haul.IsItemOnCar(item));
            cell.Object.LocalScale = new(0.6f);
            cell.Object.TweenScale(Vector3.One, 0.22f, Ease.BackOut);
            if (!isInstant)
                yield return new WaitSeconds(SecondsBetweenCells);
        }

        yield return isInstant ? new WaitSeconds(SecondsBetweenCells) : WaitEndOfFrame.Instance;
        itemsScrollRect.ScrollPosition = new(0, 1);
    }

    /// <summary>Despite the method's name, takes items off the car until the car and the storage have enough slots for the rest.</summary>
    void UpdateVisualCell()
    {
        for (var freeSlots = Math.Clamp(playerInventory.Value.Data.GetEmptySpaces(), 0, Shop.CarAndTrailerItemSlotCount); Haul.carItems.Count > freeSlots;)
            Haul.RemoveItemFromCar(Haul.carItems[^1]);
    }

    void OnCarChanged(RuntimeItemData item, bool isOnCar)
    {
        if (cellForItem?.GetValueOrDefault(item) is { } cell)
            cell.SetSelected(isOnCar);
        // updates the cells of all items of this kind, because a collection needs only one of them
        foreach (var (otherItem, otherCell) in cellForItem ?? [])
            if (otherItem.itemConfigId == item.itemConfigId)
                otherCell.itemUI!.CollectionElementsSetup(otherItem);
        UpdateLoad();
    }

    void UpdateLoad()
    {
        UpdateCarCapacity();
        while (visualBoxes.Count != Haul.GetItemsOnCar().Count)
            UpdateVisualBoxes();
        UpdateItemsCarNetworthValue();
    }

    void UpdateCarCapacity()
    {
        var isFull = !Haul.HasSpaceOnCar || !Haul.HasSpaceOnInventory;
        if (isFull)
            capacityWarningText.Localize(new(TextTables.Haul, Haul.HasSpaceOnInventory ? "car_is_full" : "storage_is_full"));
        if (isFull != carFullTransition.hasEntered)
            carFullTransition.DoTween(isFull);

        // the hint to load the car isn't shown during a tutorial, because the tutorial explains it
        var isEmpty = !isFull && Haul.GetItemsOnCar().Count == 0 && !HelperCore.HasTutorial();
        if (isEmpty != carEmptyTransition.hasEntered)
            carEmptyTransition.DoTween(isEmpty);
        capacityHaulCar.CheckUpdateUpdatable(false);
    }

    /// <summary>Adds one box to the car's 3D model, or removes one. Called until the model has as many boxes as there are items on the car.</summary>
    void UpdateVisualBoxes()
    {
        var onCar = Haul.GetItemsOnCar();
        if (visualBoxes.Count < onCar.Count)
        {
            visualBoxes.Add(onCar[visualBoxes.Count]);
            animatedHaulCarView?.AddItem(visualBoxes[^1]);
            return;
        }

        var removedIndex = visualBoxes.FindIndex(item => !onCar.Contains(item));
        visualBoxes.RemoveAt(removedIndex);
        animatedHaulCarView?.RemoveItem(removedIndex);
    }

    void UpdateItemsCarNetworthValue()
    {
        UpdateValues(isChange: true);
        itemsCarNewtworth.Object.SetActive(true);
        UpdateStoredCount();
    }

    void UpdateValues(bool isChange)
    {
        itemsCarNewtworth.SetValue(Haul.GetItemsOnCar().Sum(static item => item.Networth), doFeedback: isChange);
        var valueLeftBehind = Haul.GetItemsNotOnCar().Sum(static item => item.price);
        leftBehindItemsValue.SetValue(LeftoverItemSaleCalculator.GetSalePrice(valueLeftBehind, haulConfigScriptable.Value.Data.normalProfit),
            doFeedback: isChange);
    }

    /// <summary>Shows how full the storage would be with the items on the car. The storage's limit can change while the car is loaded.</summary>
    void UpdateStoredCount()
    {
        var inventory = playerInventory.Value.Data;
        itemValue.SetValue(inventory.itemsData.Count + Haul.GetItemsOnCar().Count, inventory.itemsLimitCount);
    }

    // --- more slots

    public bool CanUpgradeCar() =>
        GameData.FindFinishedBuilding(BuildingType.HAULSHOP) is not null && Shop.GetCarSelected() is { HasUpgrade: true };

    void FillUpgradeButton()
    {
        upgradeButton.SetActive(CanUpgradeCar());
        // the button offers more slots in the storage if the storage limits the load, otherwise more slots on the car
        upgradeButton.Get<ButtonUI>()!.textButton!.Localize(new(TextTables.Haul, Haul.IsLimitedByStorage ? "more_storage" : "more_room"));
    }

    public void UpdateCarBucketElements()
    {
        UpdateCarBucketButton();
        UpdateCarBucketValue();
    }

    void UpdateCarBucketButton()
    {
        var isBought = Shop.boughtCarBucket;
        var isRented = Shop.HasRentedTrailer;
        var hasTruck = Shop.CheckShowOfferMonsterTruck();
        offerText.Localize(HaulCarSlotsIAPView.PopupTitle);
        buyCarBucketGroup.SetActive(!Haul.IsLimitedByStorage && (Shop.HasTrailerOffer || hasTruck && (isBought || !isRented)));
        rentCarBucketGroup.SetActive(isRented && !isBought);
        if (!isRented || isBought)
            return;

        var isForUses = Shop.IsRentedCarBucketForUses();
        textRentCarBucketDuration.Object.SetActive(isForUses);
        objTimerRentCarBucketDurationPerTime.SetActive(false);
        if (isForUses)
            textRentCarBucketDuration.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Haul, RENT_USES_CAR_BUCKET_DURATION_LOCALIZATION_KEY),
                Shop.rentalCarBucketUses, Shop.TrailerItemSlotCount);
        else if (Shop.timedCarBucketEndTime is { } end && end > GameTimeController.GetServerCurrentTime())
        {
            objTimerRentCarBucketDurationPerTime.SetActive(true);
            timerRentCarBucketDurationPerTime.SetTimer(end, HideRentCarBucketTimer);
        }

        var sellsTruck = hasTruck && !Haul.IsLimitedByStorage;
        rentCarBucketButton.SetActive(sellsTruck);
        rentCarBucketContentButton.IsInteractable = sellsTruck;
    }

    void HideRentCarBucketTimer()
    {
        timerRentCarBucketDurationPerTime.StopTimer();
        objTimerRentCarBucketDurationPerTime.SetActive(false);
    }

    void UpdateCarBucketValue()
    {
        var hasBucket = Shop.HasBoughtOrRentedTrailer;
        bucketCapacityIcon.SetActive(hasBucket);
        animatedHaulCarView?.UpdateTrailer();
        carCapacityValueTextWithBucket.Content = hasBucket ? $" <color=#8CED15>+ {Shop.TrailerItemSlotCount}</color>" : "";
        UpdateCarCapacity();
    }

    /// <summary>Called when the player has bought or rented a trailer.</summary>
    public void OnBuyCarBucket(int slotsAmount)
    {
        UpdateCarBucketElements();
        ShowNewSlots(CurrencyType.CAR_BUCKET, slotsAmount, capacityHaulCar.OnParticleMovedToTarget);
    }

    public void DoFeedbackUpgradeCar() => ShowNewSlots(CurrencyType.CAR_CAPACITY, 1, capacityHaulCar.OnParticleMovedToTarget);

    void ShowNewSlots(CurrencyType kind, int value, Action<RewardValueData> onArrived)
    {
        var end = capacityHaulCar.GetIconPosition();
        Send(new TriggerRewardEvent([new ParticleRewardData(new() { rewardType = EnumType.CARS, rewardSubType = kind, value = value },
            upgradeButton.Position, new(end.X, end.Y), onArrived, forceUseEndPosition: true, picture: carPicture.Picture)]));
    }

    public async Task PurchaseHaulCarSlot()
    {
        if (Shop.GetCarSelected() is not { HasUpgrade: true } car)
            return;

        var feedback = stopResponseFeedback.Value.Data;
        feedback.stopGameUpdateParticleFeedback = true;
        try
        {
            await Shop.PurchaseHaulCarSlot(car);
        }
        finally
        {
            feedback.stopGameUpdateParticleFeedback = false;
        }

        FillUpgradeButton();
        UpdateCarCapacity();
    }

    public async Task OnBuyNewCar(string carID)
    {
        await Shop.SetDefaultHaulCar(new CarData(carID));
        await ShowSelectedCar();
    }

    /// <summary>If the player has selected another car, shows it with the same load.</summary>
    async Task ShowSelectedCar()
    {
        if (await GetHaulCarView() is not { } car || !await car.ReloadCarIfChanged())
            return;

        carEnabled = false;
        visualBoxes.Clear();
        FillView();
        UpdateLoad();
    }

    public void DoCarFullFeedback()
    {
        capacityHaulCar.DoFullFeedback();
        animatedHaulCarView?.ShakeFullCar();
        foreach (var button in (ReadOnlySpan<SceneObject>)[upgradeButton, buyCarBucketGroup])
            button.PlayTapFeedback();
    }

    public void DoInventoryFullFeedback() => itemValue.DoFullFeedback();

    public void FinishHaul() => animatedHaulCarView?.SetCarExit();
}
