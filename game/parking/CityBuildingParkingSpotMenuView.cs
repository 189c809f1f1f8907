namespace Vantor;

/// <summary>The page about a parking spot. The player can buy the spot here, and then park a vehicle there.</summary>
public partial class CityBuildingParkingSpotMenuView : Component
{
    /// <summary>Where the player's own parking spot appears on the screen. (0, 0) is the lower left corner, and (1, 1) the upper right one.</summary>
    public Vector2 unlockedCameraOffset = new(0.5f, 0.58f);

    /// <summary>Where a parking spot that is for sale appears on the screen.</summary>
    public Vector2 lockedCameraOffset = BuildingMenuPartFactory.BuildingPositionBesidePanel;

    /// <summary>The filter for the list of the player's items. Only vehicles that fit on the parking spot pass it.</summary>
    public SorterItemsSettings sorterItemsSettings = new() { possibleItemTypes = ItemTypeFlag.ASSEMBLED_ITEM };
    public NewInventory inventory = null!;
    public SlotDropItem slotDropItem = null!;
    public BaseTransition unlockedTransition = null!, lockedTransition = null!, inventoryTransition = null!, nwTransition = null!, nameItemTransition = null!;
    public UpdatableValue nwValue = null!;
    public ParkingSpotNetworthStoredComponent totalNetworth = null!;
    public Text nameItemText = null!;
    public SceneObject addVehicleText = null!, unlockedArrows = null!, lockedArrows = null!;
    public Image spotPicture = null!;
    public LandPurchaseControls purchaseControls = null!;

    ParkingSpotView? selectedParkingSpot;

    static PlayerData Player => DataContainers.Get<RuntimePlayerDataScriptable>().Data;

    static CityReferencesData City => DataContainers.Get<RuntimeCityReferencesScriptable>().Data;

    static RuntimeCityDoingFeedbackData Doing => DataContainers.Get<RuntimeCityBuildingDoingFeedbackScriptable>().Data;

    protected override void OnCreated()
    {
        slotDropItem.InitializeSlot(0, (_, cell) => Task.FromResult(ParkVehicle(cell.runtimeItemData!)), canDragBack: false, showRemoveButton: true);
        slotDropItem.SetExtraCallbacks(null, _ => RemoveVehicle(selectedParkingSpot!).Forget());
    }

    // --- opening and closing

    public async Task Fill()
    {
        ResetView();
        await HelperCore.WaitAtLeastOneFrame();
        if (!IsDestroyed && page.isPageEnabled)
            SetView(doFeedback: false);
    }

    public void OnClickArrow(bool getBefore)
    {
        ResetView();
        City.SetSelectedNextParkingSpot(getBefore);
        SetView(doFeedback: false);
    }

    static void Close() => HelperCity.GoToCityPage();

    void Exit()
    {
        ResetView();
        City.ResetSelectedParkingSpot(changeCityStatus: true);
    }

    void ResetView()
    {
        selectedParkingSpot.NullIfDestroyed()?.SetPin();
        Send(new TriggerChangeSecondaryVirtualCamera());
        lockedTransition.DoTween(false);
        unlockedTransition.DoTween(false);
        ShowInventory(false);
        slotDropItem.SetSlotEmpty(destroyItem: true);
    }

    void SetView(bool doFeedback)
    {
        selectedParkingSpot = City.SelectedParkingSpot;
        if (selectedParkingSpot is not { } spot)
        {
            Close();
            return;
        }

        var isVisiting = Player.isVisitingCity;
        var isBought = spot.parkingSpotSaveData is not null;
        var isOpen = isBought || isVisiting;
        var vehicle = spot.parkingSpotSaveData?.HasItem() == true ? spot.parkingSpotSaveData.vehicle : null;
        spot.HideAllPinsPin();
        spot.ShowSelected(isBought && vehicle is null && !isVisiting);
        Send(new TriggerChangeSecondaryVirtualCamera(spot.camera, null, spot.cameraTime, isOpen ? unlockedCameraOffset : lockedCameraOffset));
        slotDropItem.UpdateItemCell(vehicle);
        slotDropItem.Object.SetActive(!isVisiting);
        sorterItemsSettings.EditFrameType(HelperItemsSorter.ConvertFrameType(spot.parkingSpotData?.type ?? FrameType.VEHICLE));
        inventory.FillList(sorterItemsSettings);
        unlockedTransition.DoTween(isOpen);
        lockedTransition.DoTween(!isOpen);
        if (isOpen)
            FillUnlocked(vehicle, isVisiting, doFeedback);
        else
            FillLocked(spot);
        var hasMore = City.ParkingSpotView.Count > 1;
        unlockedArrows.SetActive(hasMore);
        lockedArrows.SetActive(hasMore);
    }

    void FillUnlocked(RuntimeItemData? vehicle, bool isVisiting, bool doFeedback)
    {
        addVehicleText.SetActive(vehicle is null && !isVisiting);
        nameItemText.Content = vehicle?.GetItemName() ?? "";
        nameItemTransition.DoTween(vehicle is not null);
        nwTransition.DoTween(vehicle is not null);
        nwValue.SetValue(vehicle is null ? 0 : DataContainers.Get<SettingsNetworthConfigScriptable>().Data.GetItemPlayerHouseNetworth(vehicle),
            doFeedback: doFeedback);
        totalNetworth.CheckUpdateUpdatable(doFeedback);
        ShowInventory(vehicle is null && !isVisiting);
    }

    void FillLocked(ParkingSpotView spot)
    {
        spotPicture.Picture = Icons.GetPortrait(spot.GetOwnedSpotModelName());
        purchaseControls.ShowPriceAndRequirement(spot.GetCosts(), spot.GetRequirements(), spot.CheckRequirements());
    }

    void ShowInventory(bool isShown)
    {
        inventoryTransition.DoTween(isShown);
        if (isShown)
            inventory.Open();
        else
            inventory.Close();
    }

    // --- buying

    public void OnConfirmBuyParkingSpot()
    {
        if (selectedParkingSpot is { } spot && !Doing.doingFeedback && spot.CheckCosts() && spot.CheckRequirements())
            BuyParkingSpot(spot).Forget();
    }

    /// <summary>Buys the parking spot. The city ignores taps until the server has answered.</summary>
    static async Task BuyParkingSpot(ParkingSpotView spot)
    {
        List<ParkingSpotSaveData>? spots = null;
        Doing.SetDoingFeedback(true);
        Send(new TriggerChangePage(CityPages.Transition));
        spot.HideAllPinsPin();
        spot.StartUnlockLotFeedback();
        try
        {
            spots = (await Player.playerCity.RequestPostParkingSpotBuy(spot.id)).Result?.parkingSpotsSaveData;
        }
        finally
        {
            if (spots is null && World.IsRunning)
                spot.CancelUnlockLotFeedback();
        }

        if (spots is null)
            return;

        ApplyParkingSpots(spots);
        spot.UnlockSpot(doFeedback: true);
    }

    // --- parking

    /// <summary>Parks a vehicle, and returns false if its type doesn't fit on the parking spot. Doesn't wait for the server's answer.</summary>
    bool ParkVehicle(RuntimeItemData vehicle)
    {
        if (selectedParkingSpot is not { } spot || spot.parkingSpotData?.type != vehicle.GetFrameType())
            return false;

        SendRequestAndUpdate(spot,
            async () => (await Player.playerCity.RequestPostParkingSpotAddItem(vehicle.playerItemId, spot.id)).Result?.parkingSpotsSaveData).Forget();
        return true;
    }

    Task RemoveVehicle(ParkingSpotView spot) =>
        SendRequestAndUpdate(spot, async () => (await Player.playerCity.RequestPostParkingSpotRemoveItem(spot.id)).Result?.parkingSpotsSaveData);

    /// <summary>Sends a request to the server, and then shows the changed parking spot if this page is still open.</summary>
    async Task SendRequestAndUpdate(ParkingSpotView spot, Func<Task<List<ParkingSpotSaveData>?>> sendRequest)
    {
        try
        {
            if (await sendRequest() is not { } spots)
                return;

            ApplyParkingSpots(spots);
            if (!spot.IsDestroyed)
                spot.UpdateModelItem();
        }
        finally
        {
            if (!IsDestroyed && page.isPageEnabled)
                SetView(doFeedback: true);
        }
    }

    static void ApplyParkingSpots(List<ParkingSpotSaveData> spots)
    {
        Player.playerCity.UpdateParkingSpotsSaveData(spots, DataContainers.Get<DatabaseItemsScriptable>());
        City.UpdateParkingSpots(spots);
    }
}
