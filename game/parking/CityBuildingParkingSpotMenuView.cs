namespace Vantor;

/// <summary>The page about a parking spot. The player can buy the spot here, and then park a vehicle there.</summary>
public partial class CityBuildingParkingSpotMenuView : Component
{
    /// <summary>The size of the picture of a vehicle that falls into the list of the player's vehicles.</summary>
    const float FallingPictureSize = 84;

    /// <summary>Where the player's own parking spot appears on the screen. (0, 0) is the lower left corner, and (1, 1) the upper right one.</summary>
    public Vector2 unlockedCameraOffset = new(0.5f, 0.58f);

    /// <summary>Where a parking spot that is for sale appears on the screen.</summary>
    public Vector2 lockedCameraOffset = BuildingMenuPartFactory.BuildingPositionNearPanel;

    /// <summary>The filter for the list of the player's items. Only vehicles that fit on the parking spot pass it.</summary>
    public SorterItemsSettings sorterItemsSettings = new() { possibleItemTypes = ItemTypeFlag.ASSEMBLED_ITEM };

    /// <summary>The vehicles that the player can drag onto the parking spot.</summary>
    public NewInventory inventory = null!;

    /// <summary>The slot in front of the parking spot, into which the player drags a vehicle.</summary>
    public SlotDropItem slotDropItem = null!;

    /// <summary>Transitions that show either the part of this page for own and visited parking spots, or the part for those that are for sale.</summary>
    public BaseTransition unlockedTransition = null!, lockedTransition = null!;
    public BaseTransition inventoryTransition = null!, nwTransition = null!, nameItemTransition = null!;

    /// <summary>The net worth of the vehicle on this parking spot.</summary>
    public UpdatableValue nwValue = null!;

    /// <summary>The net worth of the vehicles on all parking spots.</summary>
    public ParkingSpotNetworthStoredComponent totalNetworth = null!;

    /// <summary>The name of the parked vehicle.</summary>
    public Text nameItemText = null!;

    /// <summary>The hint to drag a vehicle to the empty parking spot.</summary>
    public SceneObject addVehicleText = null!;
    public SceneObject unlockedArrows = null!, lockedArrows = null!;
    public Image spotPicture = null!;
    public LandPurchaseControls purchaseControls = null!;

    /// <summary>The parking spot that this page shows: the one that was selected in the city when <see cref="SetView"/> last ran.</summary>
    ParkingSpotView? selectedParkingSpot;

    bool IsPageOpen => !IsDestroyed && page.isPageEnabled;

    protected override void OnCreated()
    {
        slotDropItem.InitializeSlot(slotNumber: 0, callbackOnDrop: (_, cell) => Task.FromResult(ParkVehicle(cell.runtimeItemData!)),
            canDragBack: false, showRemoveButton: true);
        slotDropItem.SetExtraCallbacks(callbackOnItemChangeSlot: null, callbackOnItemRemovedSlot: _ => RemoveVehicle(selectedParkingSpot!).Forget());
    }

    // --- opening and closing

    /// <summary>Shows the selected parking spot, one frame after the page has opened. Until then, the page is empty.</summary>
    public async Task Fill()
    {
        ResetView();
        await HelperCore.WaitAtLeastOneFrame();

        // the player may have closed the page again
        if (IsPageOpen)
            SetView(hasVehicleChanged: false);
    }

    /// <summary>Shows the next parking spot or, if <paramref name="getBefore"/> is true, the previous one.</summary>
    public void OnClickArrow(bool getBefore)
    {
        ResetView();
        GameData.City.SetSelectedNextParkingSpot(getBefore);
        SetView(hasVehicleChanged: false);
    }

    static void Close() => HelperCity.GoToCityPage();

    /// <summary>Called when the page closes. Deselects the parking spot, so that the player can tap other things in the city again.</summary>
    void Exit()
    {
        ResetView();
        GameData.City.ResetSelectedParkingSpot(changeCityStatus: true);
    }

    /// <summary>Hides all parts of the page, moves the camera back to the city and shows the parking spot's pin again.</summary>
    void ResetView()
    {
        var shownSpot = selectedParkingSpot.NullIfDestroyed();
        shownSpot?.SetPin();
        FloatingSignCanvas.ShowAllSigns(World);
        HelperCore.ReturnToMainCamera();

        lockedTransition.Hide();
        unlockedTransition.Hide();
        ShowInventory(false);

        // only removes the vehicle's card from this page. The vehicle itself stays on its parking spot
        slotDropItem.SetSlotEmpty(destroyItem: true);
    }

    /// <summary>Shows the parking spot that is selected in the city. Closes the page if none is selected.</summary>
    /// <param name="hasVehicleChanged">True if the page already shows this spot, and only the vehicle on it has changed.</param>
    void SetView(bool hasVehicleChanged)
    {
        selectedParkingSpot = GameData.City.SelectedParkingSpot;
        if (selectedParkingSpot is not { } spot)
        {
            Close();
            return;
        }

        ShowInCity(spot);
        FillSlot(spot);
        ListFittingVehicles(spot);

        // if only the vehicle has changed, the camera is already at the spot
        if (!hasVehicleChanged)
            StartRoutine("slot", ShowSlotWhenCameraArrives());

        // the page has one part for spots that are for sale, and another part for all others
        var isForSale = IsForSale(spot);
        unlockedTransition.DoTween(doEnable: !isForSale);
        lockedTransition.DoTween(doEnable: isForSale);
        if (isForSale)
            FillSpotForSale(spot);
        else
            FillUnlockedSpot(spot, hasVehicleChanged);
        ShowArrowsToOtherSpots();
    }

    static bool IsVisitingCity => GameData.Player.isVisitingCity;

    static bool IsForSale(ParkingSpotView spot) => spot.parkingSpotSaveData is null && !IsVisitingCity;

    static bool CanParkVehicle(ParkingSpotView spot)
    {
        var isOwnSpot = spot.parkingSpotSaveData is not null && !IsVisitingCity;
        return isOwnSpot && GetParkedVehicle(spot) is null;
    }

    /// <summary>Moves the camera to the parking spot. Only a spot that waits for a vehicle is marked in the city.</summary>
    void ShowInCity(ParkingSpotView spot)
    {
        spot.HideAllPinsPin();

        // the pins of the next spots would cover the vehicle
        FloatingSignCanvas.ShowOnlySignsOf(World, spot.Object);
        spot.ShowSelected(CanParkVehicle(spot));
        var positionOnScreen = IsForSale(spot) ? lockedCameraOffset : unlockedCameraOffset;
        HelperCore.ShowSecondaryCamera(spot.camera, positionOnScreen, secondsUntilArrival: spot.cameraTime);
    }

    /// <summary>Shows the parked vehicle in the slot, from which the player can remove it. There is no slot in other players' cities.</summary>
    void FillSlot(ParkingSpotView spot)
    {
        slotDropItem.UpdateItemCell(GetParkedVehicle(spot));
        slotDropItem.Object.SetActive(!IsVisitingCity);
    }

    /// <summary>Hides the slot until the camera has arrived at the parking spot. The vehicles for an empty spot appear at the same time.</summary>
    IEnumerator ShowSlotWhenCameraArrives()
    {
        const float fadeSeconds = 0.2f;
        World.Tweens.Kill(slotGroup);
        slotGroup.Alpha = 0;

        // the camera begins to move in the next frame
        yield return null;
        yield return new WaitUntil(static () => !World.Current.Cameras.IsBlending);
        slotGroup.TweenAlpha(1, fadeSeconds);
        if (IsPageOpen && selectedParkingSpot.NullIfDestroyed() is { } spot && CanParkVehicle(spot))
            ShowInventory(true);
    }

    void ShowArrowsToOtherSpots()
    {
        var hasOtherSpots = GameData.City.ParkingSpotView.Count > 1;
        unlockedArrows.SetActive(hasOtherSpots);
        lockedArrows.SetActive(hasOtherSpots);
    }

    /// <summary>Returns the vehicle on a parking spot, or null if there is none.</summary>
    static RuntimeItemData? GetParkedVehicle(ParkingSpotView spot)
    {
        var saveData = spot.parkingSpotSaveData;
        return saveData is not null && saveData.HasItem() ? saveData.vehicle : null;
    }

    /// <summary>Fills the inventory with those of the player's vehicles that fit on the parking spot.</summary>
    void ListFittingVehicles(ParkingSpotView spot)
    {
        var fittingType = spot.parkingSpotData?.type ?? FrameType.VEHICLE;
        sorterItemsSettings.EditFrameType(HelperItemsSorter.ConvertFrameType(fittingType));
        inventory.FillList(sorterItemsSettings);
    }

    /// <summary>Shows the parked vehicle's name and net worth or, if the player can park one here, the inventory.</summary>
    void FillUnlockedSpot(ParkingSpotView spot, bool hasVehicleChanged)
    {
        var vehicle = GetParkedVehicle(spot);
        var hasVehicle = vehicle is not null;
        nameItemText.Content = vehicle?.GetItemName() ?? "";
        nameItemTransition.DoTween(hasVehicle);
        nwTransition.DoTween(hasVehicle);

        var isNewVehicle = hasVehicleChanged && hasVehicle;
        UpdateNetworth(vehicle, isNewVehicle);

        var canParkVehicle = CanParkVehicle(spot);
        addVehicleText.SetActive(canParkVehicle);

        // otherwise, the camera is on its way to the spot, and ShowSlotWhenCameraArrives opens the inventory later
        ShowInventory(canParkVehicle && hasVehicleChanged);
    }

    /// <summary>
    /// Updates the net worth of the parked vehicle, and that of all parked vehicles beside it. The total includes a new vehicle as soon as the icons of its
    /// net worth have reached the player's balance.
    /// </summary>
    void UpdateNetworth(RuntimeItemData? vehicle, bool isNewVehicle)
    {
        var netWorth = vehicle is null ? 0 : GameData.Get<SettingsNetworthConfigScriptable>().Data.GetItemPlayerHouseNetworth(vehicle);
        nwValue.SetValue(netWorth);
        if (!isNewVehicle)
            totalNetworth.CheckUpdateUpdatable(doFeedback: false);
    }

    void FillSpotForSale(ParkingSpotView spot)
    {
        spotPicture.Picture = Icons.GetModelPicture(spot.GetOwnedSpotModelName());
        purchaseControls.ShowPriceAndRequirement(spot.GetCosts(), spot.GetRequirements(), spot.CheckRequirements());
    }

    void ShowInventory(bool isShown)
    {
        inventoryTransition.DoTween(isShown);

        // a list that closes doesn't say that it has become empty
        inventory.uiItemList.emptySlotText!.Get<Text>()!.Enabled = isShown;
        if (isShown)
            inventory.Open();
        else
            inventory.Close();
    }

    // --- buying

    /// <summary>Buys the parking spot, unless the player can't afford it or the city is still busy with something else.</summary>
    public void OnConfirmBuyParkingSpot()
    {
        if (selectedParkingSpot is not { } spot || GameData.CityAnimation.IsRunning)
            return;

        if (spot.CheckCosts() && spot.CheckRequirements())
            BuyParkingSpot(spot).Forget();
    }

    /// <summary>Closes this page and buys the parking spot. The city ignores taps until the animation of the purchase has ended.</summary>
    static async Task BuyParkingSpot(ParkingSpotView spot)
    {
        GameData.CityAnimation.BlockTaps();
        HelperCity.HidePagesExceptTopBar();
        spot.HideAllPinsPin();
        spot.StartUnlockLotFeedback();

        var ownedSpots = await RequestPurchaseOrCancelAnimation(spot);
        if (ownedSpots is null)
            return;

        // plays the rest of the animation, and then lets the player tap the city again
        StoreOwnedSpots(ownedSpots);
        spot.UnlockSpot(doFeedback: true);
    }

    /// <summary>Buys the parking spot from the server, and returns all spots that the player owns now. If this fails, ends the animation.</summary>
    static async Task<List<ParkingSpotSaveData>?> RequestPurchaseOrCancelAnimation(ParkingSpotView spot)
    {
        List<ParkingSpotSaveData>? ownedSpots = null;
        try
        {
            var result = await GameData.Player.playerCity.RequestPostParkingSpotBuy(spot.id);
            ownedSpots = result.Result?.parkingSpotsSaveData;
            return ownedSpots;
        }
        finally
        {
            var hasFailed = ownedSpots is null;
            if (hasFailed && World.IsRunning)
                spot.CancelUnlockLotFeedback();
        }
    }

    // --- parking

    /// <summary>Parks a vehicle, and returns false if its type doesn't fit on the parking spot. Doesn't wait for the server's answer.</summary>
    bool ParkVehicle(RuntimeItemData vehicle)
    {
        if (selectedParkingSpot is not { } spot)
            return false;

        var fitsOnSpot = spot.parkingSpotData?.type == vehicle.GetFrameType();
        if (!fitsOnSpot)
            return false;

        ShowInventory(isShown: false);

        // the vehicle appears as soon as its card disappears, before the server has answered
        spot.ShowVehicle(vehicle.itemConfigId);

        // the icons of the net worth rise from the top of the vehicle, after it has landed on the spot
        const float vehicleHeight = 2, landingSeconds = 0.6f;
        Send(new TriggerRewardStartPosition(spot.Object.Position + new Vector3(0, vehicleHeight, 0), delaySeconds: landingSeconds));
        SendRequestAndUpdate(spot, () => RequestParking(spot, vehicle)).Forget();
        return true;
    }

    /// <summary>Asks the server to park a vehicle. Returns all parking spots that the player owns, or null if the request has failed.</summary>
    static async Task<List<ParkingSpotSaveData>?> RequestParking(ParkingSpotView spot, RuntimeItemData vehicle)
    {
        var response = await GameData.Player.playerCity.RequestPostParkingSpotAddItem(vehicle.playerItemId, spot.id);
        return response.Result?.parkingSpotsSaveData;
    }

    /// <summary>Moves the vehicle from the parking spot back to the player's inventory. Its card appears there when the vehicle has arrived.</summary>
    async Task RemoveVehicle(ParkingSpotView spot)
    {
        // the inventory gets the vehicle at once, but its list is only filled again when the vehicle has left the spot
        inventory.updateListWhenAddOrRemoveItem = false;
        try
        {
            await SendRequestAndUpdate(spot, () => HideLabelsAndRequestRemoval(spot));
        }
        finally
        {
            inventory.updateListWhenAddOrRemoveItem = true;
        }
    }

    /// <summary>Prepares the page for a vehicle that leaves its spot, and asks the server to move it to the inventory.</summary>
    /// <returns>All parking spots that the player owns, or null if the request has failed.</returns>
    async Task<List<ParkingSpotSaveData>?> HideLabelsAndRequestRemoval(ParkingSpotView spot)
    {
        // the vehicle's labels and its button must be gone when the hint for an empty spot appears in their place
        nameItemTransition.Hide();
        nwTransition.Hide();
        slotDropItem.removeItemButton!.Hide();

        // the inventory opens while the server answers
        OpenInventoryForVehicle();
        var response = await GameData.Player.playerCity.RequestPostParkingSpotRemoveItem(spot.id);
        return response.Result?.parkingSpotsSaveData;
    }

    /// <summary>Opens the inventory for a vehicle that is on its way there. Until it has arrived, an empty inventory shows no text.</summary>
    void OpenInventoryForVehicle()
    {
        ShowInventory(true);
        inventory.uiItemList.emptySlotText!.Get<Text>()!.Enabled = false;
    }

    /// <summary>Sends a request to the server, and then shows the changed parking spot in the city and, if it is still open, on this page.</summary>
    /// <param name="sendRequest">Returns all parking spots that the player owns, or null if the request has failed.</param>
    async Task SendRequestAndUpdate(ParkingSpotView spot, Func<Task<List<ParkingSpotSaveData>?>> sendRequest)
    {
        try
        {
            var ownedSpots = await sendRequest();
            if (ownedSpots is not null)
                StoreOwnedSpots(ownedSpots);
        }
        finally
        {
            // if the request has failed, shows the vehicle where it was before
            if (!spot.IsDestroyed)
                spot.UpdateModelItem(PlaceAboveNextCard, FallingPictureSize * Object.WorldScale.X);
            var returningVehicleId = spot.LeavingVehicleId;
            await HelperCore.WaitUntil(() => spot.LeavingVehicleId is null);
            if (IsPageOpen && returningVehicleId is not null)
                await LetVehicleFallIntoList(returningVehicleId);
            if (IsPageOpen)
                SetView(hasVehicleChanged: true);
        }
    }

    /// <summary>The place on the screen where the list shows the picture of a vehicle that returns there.</summary>
    Vector2 PlaceOfNextCard
    {
        get
        {
            var list = inventory.uiItemList.Rect.WorldBounds;
            var cardWidth = ItemCardFactory.SmallCardSize.X * Object.WorldScale.X;
            var cardCount = inventory.Object.GetAllInBranch<ItemCell>().Count;

            // a full list scrolls to its last card
            var centreOfNextCard = list.Min.X + (cardCount + 0.5f) * cardWidth;
            var centreOfLastVisibleCard = list.Max.X - cardWidth / 2;

            // the name is below the picture
            var pictureHeight = list.Centre.Y + list.Size.Y * 0.1f;
            return new(MathF.Min(centreOfNextCard, centreOfLastVisibleCard), pictureHeight);
        }
    }

    /// <summary>The place above the list from which a vehicle falls into its card. The list would hide the vehicle's model if it flew further.</summary>
    Vector2 PlaceAboveNextCard => PlaceOfNextCard + new Vector2(0, inventory.uiItemList.Rect.WorldBounds.Size.Y);

    /// <summary>Lets the picture of a vehicle fall from above the list to the place where its card will appear. The returned task ends then.</summary>
    Task LetVehicleFallIntoList(string itemConfigId)
    {
        const float fallSeconds = 0.25f;
        var picture = Object.AddEmptyPicture(FallingPictureSize);
        picture.PinAt(Anchor.Centre, size: new(FallingPictureSize));
        picture.Picture = Icons.GetModelPicture(itemConfigId);

        picture.Object.Position = new(PlaceAboveNextCard, 0);
        picture.Object.TweenPosition(new(PlaceOfNextCard, 0), fallSeconds, Ease.QuadIn).OnEnd = picture.Object.Destroy;
        return Wait.Seconds(fallSeconds);
    }

    /// <summary>Replaces the parking spots in the player's data and in the city by those that the server has returned.</summary>
    static void StoreOwnedSpots(List<ParkingSpotSaveData> ownedSpots)
    {
        GameData.Player.playerCity.UpdateParkingSpotsSaveData(ownedSpots, GameData.Items);
        GameData.City.UpdateParkingSpots(ownedSpots);
    }
}
