namespace Vantor.UI;

/// <summary>Shows all items that were won, the car that takes them home, and how much room is left on it.</summary>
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

    /// <summary>The number of items in the storage, and its limit.</summary>
    public UpdatableValue itemValue = null!;
    public UpdatableValue itemsCarNewtworth = null!;

    /// <summary>The money that the player gets for the items left behind.</summary>
    public UpdatableValue leftBehindValue = null!;
    public ItemFullView itemInfoView = null!;
    public BaseTransition carFullTransition = null!, carEmptyTransition = null!;

    /// <summary>Says what is full: the car or the storage.</summary>
    public Text fullText = null!;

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
            if (Object.ActiveInHierarchy)
                itemInfoView.FillView(e.runtimeItemData, onClose: e.onCloseCallback);
        })
        .Add<OnPlayerDataChanged>(_ =>
        {
            if (!initilized)
                return;
            // new items may have filled the storage, so the car may have to carry fewer; the page for selling the other items checks this itself
            if (Object.Get<UIPage>()!.isPageEnabled)
                UpdateVisualCell();
            ShowStored();
            FillUpgradeButton();
            UpdateCarBucketElements();
            ShowSelectedCar().Forget();
        })
        .Add<TriggerShowHaulScene>(e => ShowScene(e).Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    public List<ItemCell>? GetCells() => cellForItem is null ? null : [.. cellForItem.Values];

    async Task ShowScene(TriggerShowHaulScene command)
    {
        Shop.SetCurrentAuctionCreatedAt(command.auctionCreatedAt);
        if (await GetHaulCarView() is not { } car)
            return;
        await car.ReloadIfChanged();
        car.ActivateScenery();
    }

    /// <summary>Returns the car of the scene once its model is loaded, or null if there is none.</summary>
    async Task<AnimatedHaulCarView?> GetHaulCarView()
    {
        animatedHaulCarView ??= World.Scenes.Find<AnimatedHaulCarView>(withInactive: true);
        if (animatedHaulCarView is { } car)
            await car.loadCarTask;
        return animatedHaulCarView.OrNull();
    }

    public void FillView()
    {
        runtimePreload.Value.Data.LoadFeatureDependencies(GameFeature.HAUL);
        if (!initilized)
        {
            initilized = true;
            Haul.Clear();
            // sets the initial values without an animation
            ShowWorth(isChange: false);
            cellForItem = [];
            FitListHeight(Haul.allItems.Count);
            StartRoutine(CreateItemCells(cellForItem));
        }
        FillUpgradeButton();
        carPicture.Picture = Icons.Get(Shop.defaultHaulCar);
        UpdateItemsCarNetworthValue();
        UpdateCarCapacity();
        UpdateCarBucketElements();
        Arrive().Forget();
        UpdateVisualCell();
    }

    async Task Arrive()
    {
        var isThere = carEnabled;
        carEnabled = true;
        var car = await GetHaulCarView();
        if (isThere)
            car?.ReturnAtOnce();
        else
            car?.SetCarEnter();
    }

    IEnumerator CreateItemCells(Dictionary<RuntimeItemData, ItemCell> cells)
    {
        var items = Haul.GetAllItemsSorted();
        var isAtOnce = HelperCore.HasTutorial();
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
            if (!isAtOnce)
                yield return new WaitSeconds(SecondsBetweenCells);
        }
        yield return isAtOnce ? new WaitSeconds(SecondsBetweenCells) : WaitEndOfFrame.Instance;
        itemsScrollRect.Position = new(0, 1);
    }

    /// <summary>Takes items off the car until the car and the storage have room for all that are left.</summary>
    void UpdateVisualCell()
    {
        for (var free = Math.Clamp(playerInventory.Value.Data.GetEmptySpaces(), 0, Shop.CarSelectedTotalSlots); Haul.carItems.Count > free;)
            Haul.RemoveItemFromCar(Haul.carItems[^1]);
    }

    void OnCarChanged(RuntimeItemData item, bool isOnCar)
    {
        if (cellForItem?.GetValueOrDefault(item) is { } cell)
            cell.SetSelected(isOnCar);
        // updates all items of this kind: once one of them is on the car, a collection no longer needs the others
        foreach (var (other, its) in cellForItem ?? [])
            if (other.itemConfigId == item.itemConfigId)
                its.itemUI!.CollectionElementsSetup(other);
        ShowLoad();
    }

    void ShowLoad()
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
            fullText.Localized(new(Texts.Haul, Haul.HasSpaceOnInventory ? "car_is_full" : "storage_is_full"));
        if (isFull != carFullTransition.hasEntered)
            carFullTransition.DoTween(isFull);
        // the hint isn't shown during a tutorial, so that it doesn't distract from the guide
        var isEmpty = !isFull && Haul.GetItemsOnCar().Count == 0 && !HelperCore.HasTutorial();
        if (isEmpty != carEmptyTransition.hasEntered)
            carEmptyTransition.DoTween(isEmpty);
        capacityHaulCar.CheckUpdateUpdatable(false);
    }

    /// <summary>Adds or removes one box, to match the items on the car.</summary>
    void UpdateVisualBoxes()
    {
        var onCar = Haul.GetItemsOnCar();
        if (visualBoxes.Count < onCar.Count)
        {
            visualBoxes.Add(onCar[visualBoxes.Count]);
            animatedHaulCarView?.AddItem(visualBoxes[^1]);
            return;
        }
        var gone = visualBoxes.FindIndex(item => !onCar.Contains(item));
        visualBoxes.RemoveAt(gone);
        animatedHaulCarView?.RemoveItem(gone);
    }

    void UpdateItemsCarNetworthValue()
    {
        ShowWorth(isChange: true);
        itemsCarNewtworth.Object.SetActive(true);
        ShowStored();
    }

    void ShowWorth(bool isChange)
    {
        itemsCarNewtworth.SetValue(Haul.GetItemsOnCar().Sum(static item => item.Networth), doFeedback: isChange);
        var left = Haul.GetItemsNotOnCar().Sum(static item => item.price);
        leftBehindValue.SetValue(HaulSaleCalculator.GetValue(left, haulConfigScriptable.Value.Data.normalProfit), doFeedback: isChange);
    }

    /// <summary>Shows how full the storage is with the items on the car. Its limit can change during the haul.</summary>
    void ShowStored()
    {
        var inventory = playerInventory.Value.Data;
        itemValue.SetValue(inventory.itemsData.Count + Haul.GetItemsOnCar().Count, inventory.itemsLimitCount);
    }

    // --- more slots

    public bool CanUpgradeCar() =>
        RuntimePreloadScriptableData.CheckHasBuilding(BuildingType.HAULSHOP) is not null && Shop.GetCarSelected() is { HasUpgrade: true };

    void FillUpgradeButton()
    {
        upgradeButton.SetActive(CanUpgradeCar());
        // the button offers more slots where they run out first: in the storage or on the car
        upgradeButton.Get<ButtonUI>()!.textButton!.Localized(new(Texts.Haul, Haul.IsLimitedByStorage ? "more_storage" : "more_room"));
    }

    public void UpdateCarBucketElements()
    {
        UpdateCarBucketButton();
        UpdateCarBucketValue();
    }

    void UpdateCarBucketButton()
    {
        var (isBought, isRented, hasTruck) = (Shop.boughtCarBucket, Shop.HasRentedBucket, Shop.CheckShowOfferMonsterTruck());
        offerText.Localized(HaulCarSlotsIAPView.Title);
        buyCarBucketGroup.SetActive(!Haul.IsLimitedByStorage && (Shop.HasBucketOffer || hasTruck && (isBought || !isRented)));
        rentCarBucketGroup.SetActive(isRented && !isBought);
        if (!isRented || isBought)
            return;
        var isForUses = Shop.IsRentedCarBucketForUses();
        textRentCarBucketDuration.Object.SetActive(isForUses);
        objTimerRentCarBucketDurationPerTime.SetActive(false);
        if (isForUses)
            textRentCarBucketDuration.Content = TextFormat.Fill(StringTables.Get(Texts.Haul, RENT_USES_CAR_BUCKET_DURATION_LOCALIZATION_KEY),
                Shop.rentalCarBucketUses, Shop.BucketSlots);
        else if (Shop.timedCarBucketEndTime is { } end && end > GameTimeController.GetServerCurrentTime())
        {
            objTimerRentCarBucketDurationPerTime.SetActive(true);
            timerRentCarBucketDurationPerTime.SetTimer(end, HideRentCarBucketTimer);
        }
        var sellsTruck = hasTruck && !Haul.IsLimitedByStorage;
        rentCarBucketButton.SetActive(sellsTruck);
        rentCarBucketContentButton.Interactable = sellsTruck;
    }

    void HideRentCarBucketTimer()
    {
        timerRentCarBucketDurationPerTime.StopTimer();
        objTimerRentCarBucketDurationPerTime.SetActive(false);
    }

    void UpdateCarBucketValue()
    {
        var hasBucket = Shop.HasBucket;
        bucketCapacityIcon.SetActive(hasBucket);
        animatedHaulCarView?.UpdateTrailer();
        carCapacityValueTextWithBucket.Content = hasBucket ? $" <color=#8CED15>+ {Shop.BucketSlots}</color>" : "";
        UpdateCarCapacity();
    }

    /// <summary>Called when a bucket was bought or rented.</summary>
    public void OnBuyCarBucket(int slotsAmount)
    {
        UpdateCarBucketElements();
        FlyToCapacity(CurrencyType.CAR_BUCKET, slotsAmount, capacityHaulCar.OnParticleMovedToTarget);
    }

    public void DoFeedbackUpgradeCar() => FlyToCapacity(CurrencyType.CAR_CAPACITY, 1, capacityHaulCar.OnParticleMovedToTarget);

    void FlyToCapacity(CurrencyType kind, int value, Action<RewardValueData> arrived)
    {
        var end = capacityHaulCar.GetIconPosition();
        Send(new TriggerRewardEvent([new ParticleRewardData(new() { rewardType = EnumType.CARS, rewardSubType = kind, value = value },
            upgradeButton.Position, new(end.X, end.Y), arrived, forceUseEndPosition: true, picture: carPicture.Picture)]));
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

    /// <summary>Shows the selected car with the same load, if the player has changed the car.</summary>
    async Task ShowSelectedCar()
    {
        if (await GetHaulCarView() is not { } car || !await car.ReloadIfChanged())
            return;
        carEnabled = false;
        visualBoxes.Clear();
        FillView();
        ShowLoad();
    }

    public void DoCarFullFeedback()
    {
        capacityHaulCar.DoFullFeedback();
        animatedHaulCarView?.ShowCarIsFull();
        foreach (var way in (ReadOnlySpan<SceneObject>)[upgradeButton, buyCarBucketGroup])
            way.PlayTapFeedback();
    }

    public void DoInventoryFullFeedback() => itemValue.DoFullFeedback();

    public void FinishHaul() => animatedHaulCarView?.SetCarExit();
}
