using static Vantor.RuntimeData.AssembleSlot;

namespace Vantor.Assemble;

/// <summary>The sub-page on which the player adds parts to a vehicle and starts to assemble it.</summary>
public partial class AssembleFrameAssemblingMenu : Component
{
    const string IN_INVENTORY_LOCALIZATION = "assemble_in_inventory", START_ASSEMBLE_LOCALIZATION = "assemble_start_assemble_bt";
    const string ASSEMBLING_CHARACTER_DIALOG = "assemble_assembling_in_progress_character", GoldenOfferShownKey = "golden_offer_shown";

    public AssembleBuildingMenu controller = null!;
    public BaseTransition btBackToCar = null!, btSellItem = null!, startAssemblePanel = null!,
        assembleInProgressPanel = null!, speech = null!, focusRing = null!, partsPainel = null!, lorePanel = null!;
    public BaseTransition managerTag = null!, managerTagProgress = null!, goldenOfferIcon = null!;
    public Text txtItemName = null!, txtLore = null!, txtNecessaryTime = null!, managerTagValue = null!, managerTagProgressValue = null!;
    public Image goldenPicture = null!;
    public PopUpGoldenOffer popUpGoldenOffer = null!;
    public TimerUI txtAssemblingTime = null!;
    public UIListHolderComponent partsListHolder = null!;
    public AssemblePopupSell sellPanel = null!;
    public AdButton hurryUpAdButton = null!;
    public CostButtonUI startAssembleCostButton = null!, hurryUpHCButton = null!;

    const float SecondsBeforeGoldenOffer = 2, SecondsUntilCardsAreVisible = 0.25f;

    /// <summary>The time for which the camera stays at the last part of the vehicle. Its cover closes in this time.</summary>
    const float LastPartSeconds = 0.7f;

    readonly Listeners enabledListeners = new();
    AssemblePartCell? currentSelectedPartCell;
    AssembleStatus slotStatus = AssembleStatus.NONE;

    bool canCheckExit;

    /// <summary>How often the player has selected a kind of part or added a part since the page was built.</summary>
    int partActionCount;

    AssembleSlot? currentSlot => controller.CurrentSlot;

    bool isFocusedOnPart => currentSelectedPartCell is not null;

    /// <summary>True while the camera shows the vehicle from near. It stays there between two parts.</summary>
    bool isCloseUp;

    /// <summary>True after this page has opened the next one, which reveals the vehicle.</summary>
    bool HasOpenedRevealPage
    {
        get => !canCheckExit;
        set => canCheckExit = !value;
    }

    /// <summary>True if the golden offer has opened by itself before. It does so only once.</summary>
    static bool WasGoldenOfferShown
    {
        get => PlayerPrefs.GetInt(GoldenOfferShownKey) != 0;
        set => PlayerPrefs.SetInt(GoldenOfferShownKey, value ? 1 : 0);
    }

    /// <summary>Shows the vehicle in the selected slot, and the parts that it needs.</summary>
    public void FillMenu()
    {
        currentSelectedPartCell = null;
        isCloseUp = false;
        slotStatus = AssembleStatus.NONE;
        HasOpenedRevealPage = false;
        if (currentSlot is not { frame: { } frame } slot)
            return;

        FillParts(slot);
        CallLater(SecondsUntilCardsAreVisible, PutFallenPartsAway);

        var frameData = frame.Definition.assemblyItemData!;
        var vehicle = GameData.Items.GetItemById(frameData.newItemId)!.Data;
        txtItemName.Content = vehicle.GetItemName();
        txtLore.Content = vehicle.GetLore(storyNumber: 1);

        var hasGoldenVersion = !string.IsNullOrEmpty(frameData.goldItemId);
        goldenPicture.Picture = hasGoldenVersion ? Icons.GetModelPicture(frameData.goldItemId!) : null;
        UpdateStatus();
    }

    /// <summary>Shows one cell for each kind of part that the vehicle needs.</summary>
    void FillParts(AssembleSlot slot)
    {
        partsListHolder.Clear();

        // the propeller comes last, because the engine behind it must already be there
        foreach (var part in slot.parts.OrderBy(static part => part.itemConfigId == "wooden_propeller"))
        {
            var cell = partsListHolder.Spawn(AssemblePartCell.CellTemplate);
            cell.SetItem(part.itemConfig!.Data, enableItemCellButton: true, onSelect: () => OnSelectPartCell(cell));
            cell.SetPartSources(purchaseSettings: controller.PartsConfig, controller.hallRoom.vehicleType);
            ShowMountedParts(slot, cell);
        }
    }

    /// <summary>Lets the parts that fell off the vehicle during its analysis fly from the floor to their cells.</summary>
    void PutFallenPartsAway()
    {
        foreach (var element in partsListHolder.GetList())
        {
            var cell = element.Get<AssemblePartCell>()!;
            controller.ShownVehicle?.PutPartsAwayFromFloor(cell.ItemConfigId, cell.itemCellButton.Rect.WorldBounds.Centre);
        }
    }

    /// <summary>Shows in a cell how many parts of its kind the vehicle has, and whether these are all.</summary>
    static void ShowMountedParts(AssembleSlot slot, AssemblePartCell cell)
    {
        var partAmount = slot.GetNecessaryPartAmount(cell.ItemConfigId);
        var mountedCount = partAmount.total - partAmount.missing;
        var isComplete = partAmount.missing <= 0;
        cell.FillCount($"{mountedCount}/{partAmount.total}");
        cell.SetIsComplete(isComplete);

        // the badge tells the player to add a part that is in the storage
        cell.SetNotification(!isComplete && GameData.Inventory.ContainsNormalStateItem(cell.ItemConfigId));
    }

    protected override void OnCreated() => controller.managerController.OnVisualUpdate += _ =>
    {
        if (Object.IsActiveInHierarchy)
            UpdateStatus();
    };

    protected override void OnEnabled() => enabledListeners.Add<OnPlayerDataChanged>(_ => UpdateOwnedParts());

    /// <summary>Updates the list of vehicle parts after the player's storage has changed, for example because a mystery box contained some parts.</summary>
    void UpdateOwnedParts()
    {
        if (currentSlot is not { frame: not null } slot)
            return;

        foreach (var part in partsListHolder.GetList())
            ShowMountedParts(slot, part.Get<AssemblePartCell>()!);

        // if the player has just added the last owned part, FinishAddingPart closes the panel
        if (currentSelectedPartCell is { IsDestroyed: false } cell && CountOwnedParts(cell) > 0)
            ShowOwnedParts(cell);
    }

    protected override void OnStep()
    {
        // while this page fades out, another one is already open
        var isPageOpen = controller.subPages.currentSubPage == VehicleHallPageNames.PartAssembly;
        if (!isPageOpen)
            return;

        var hasNewStatus = AssembleBuildingMenu.GetStatus(currentSlot) != slotStatus;
        if (hasNewStatus || HasNewEndTime())
            UpdateStatus();
        UpdateFocusRing();

        // the finished vehicle is revealed when the player has closed the golden offer
        var isFinished = slotStatus == AssembleStatus.WAITING_TO_REVEAL;
        var isGoldenOfferOpen = popUpGoldenOffer.transition.hasEntered;
        if (isFinished && !isGoldenOfferOpen && !HasOpenedRevealPage)
        {
            HasOpenedRevealPage = true;
            controller.GoToFrameAssembleComplete();
        }
    }

    /// <summary>Shows the ring around the place of the selected part, as soon as the camera has reached it.</summary>
    void UpdateFocusRing()
    {
        var isAddingParts = slotStatus is AssembleStatus.ADDING_PARTS or AssembleStatus.READY_TO_START_ASSEMBLE;
        var isCameraResting = !World.Cameras.IsBlending && controller.ShownVehicle is { IsTurning: false };
        var emptyPlace = controller.ShownVehicle?.FocusedPlace;
        var isRingShown = isAddingParts && isFocusedOnPart && isCameraResting && emptyPlace is not null;

        // the ring is only moved before it appears. After that, it stays in its place until it has faded out
        var isRingAppearing = isRingShown && !focusRing.hasEntered;
        if (isRingAppearing)
            focusRing.Object.Position = World.Cameras.WorldToScreen(emptyPlace!.Position) with { Z = 0 };
        SetControlVisible(focusRing, isRingShown);
    }

    /// <summary>Returns true if the assembly has become shorter, for example because the player has watched an ad.</summary>
    bool HasNewEndTime() => slotStatus == AssembleStatus.ASSEMBLING && txtAssemblingTime.endDateTime != currentSlot!.assembleEndTime;

    /// <summary>Shows the controls that fit the current state of the slot.</summary>
    void UpdateStatus()
    {
        slotStatus = AssembleBuildingMenu.GetStatus(currentSlot);
        var isReadyToStart = slotStatus == AssembleStatus.READY_TO_START_ASSEMBLE;
        var isAssembling = slotStatus == AssembleStatus.ASSEMBLING;
        var canAddParts = isReadyToStart || slotStatus == AssembleStatus.ADDING_PARTS;
        ShowPartControls(canAddParts);
        SetControlVisible(startAssemblePanel, isReadyToStart);
        SetControlVisible(assembleInProgressPanel, isAssembling);
        SetControlVisible(speech, isAssembling);

        UpdateRoom(isAssembling);

        // a manager is offered before the assembly, and the golden vehicle during it
        SetControlVisible(goldenOfferIcon, isAssembling && controller.HasGoldenOffer);
        controller.managerController.IsOfferVisible = canAddParts;
        ShowManagerDiscount();

        if (isReadyToStart)
            FillStartPanel(currentSlot!);
        if (isAssembling)
            FillProgressPanel(currentSlot!);
    }

    /// <summary>Shows the list of parts, and the controls for the whole vehicle or for the close-up of one part.</summary>
    void ShowPartControls(bool canAddParts)
    {
        SetControlVisible(btSellItem, canAddParts && !isCloseUp);
        SetControlVisible(btBackToCar, canAddParts && isCloseUp);
        SetControlVisible(lorePanel, canAddParts && !isCloseUp);
        SetControlVisible(partsPainel, canAddParts);
    }

    /// <summary>Opens or closes the gate of the hall, and switches its lights.</summary>
    void UpdateRoom(bool isAssembling)
    {
        var room = controller.hallRoom;
        var isVehicleHidden = isAssembling || slotStatus == AssembleStatus.WAITING_TO_REVEAL;
        room.SetGateIsOpen(!isVehicleHidden);
        room.IsAssembling = isAssembling;

        // golden light shines through the closed gate for a golden vehicle, and while the player can still buy one
        var isGoldenVehicle = currentSlot?.goldenPurchased == true;
        var canBuyGoldenVehicle = isAssembling && controller.HasGoldenOffer;
        room.HasGoldenLight = isVehicleHidden && (isGoldenVehicle || canBuyGoldenVehicle);
    }

    /// <summary>Shows the manager's discount on two panels: the one that starts the assembly, and the one that shows its progress.</summary>
    void ShowManagerDiscount()
    {
        var discount = controller.managerController.CurrentDiscount;
        var text = HelperConvertAndFormat.FormatPercent($"−{discount.Percent}");
        managerTagValue.Content = text;
        managerTagProgressValue.Content = text;

        var hasDiscount = discount.Fraction > 0;
        SetControlVisible(managerTag, hasDiscount);
        SetControlVisible(managerTagProgress, hasDiscount);
    }

    static void SetControlVisible(BaseTransition control, bool isShown)
    {
        if (control.hasEntered != isShown)
            control.DoTween(isShown);
    }

    void FillStartPanel(AssembleSlot slot)
    {
        var costs = controller.managerController.CurrentDiscount.ReducePrice(GameData.AssemblySettings.finalCost);
        startAssembleCostButton.FillCheckCostsButton(() => StartAssemble().Forget(),
            StringTables.Get(TextTables.VehicleAssembly, START_ASSEMBLE_LOCALIZATION), costs);
        txtNecessaryTime.Content = HelperConvertAndFormat.TimeSpanToTimeText(GetAssemblyTime(slot)) ?? "";
    }

    /// <summary>Shows how long the assembly still takes, and the two buttons that shorten it: for gems, or for a watched ad.</summary>
    void FillProgressPanel(AssembleSlot slot)
    {
        txtAssemblingTime.SetTimer(slot.assembleEndTime, callback: UpdateStatus, totalTime: GetAssemblyTime(slot));
        hurryUpHCButton.OfferToFinishForGems(() => controller.FinishAssemblyForGems().Forget(),
            StringTables.Get(TextTables.Common, "hurry_up"), slot.assembleEndTime);

        hurryUpAdButton.FillAdButton(ad => controller.ShortenAssemblyForAd(ad.adLocation).Forget());
        var timeSavedByAd = GameData.AssemblySettings.GetTimeSavedByAd(slot, controller.managerController.CurrentDiscount);
        hurryUpAdButton.SetHurryTextFromMinutes((float)timeSavedByAd.TotalMinutes, slot.assembleEndTime!.Value);
    }

    /// <summary>Returns how long the whole assembly takes, with the manager's discount.</summary>
    TimeSpan GetAssemblyTime(AssembleSlot slot) => AssembleBuildingMenu.AssembleConfigData.GetAssemblyTime(slot, controller.managerController.CurrentDiscount);

    // --- vehicle parts

    /// <summary>Offers the player to add a part of the tapped kind. If the vehicle needs no more of them, shows the whole vehicle.</summary>
    public void OnSelectPartCell(AssemblePartCell cell)
    {
        partActionCount++;
        currentSelectedPartCell?.ShowAddPanel(false);
        currentSelectedPartCell = cell;
        var isPartOffered = TryOfferPart(cell);
        if (isPartOffered)
            UpdateStatus();
        else
            GoBackToCarView();
    }

    /// <summary>Offers the player to add a part of the cell's kind. Returns false if the vehicle needs no more of them.</summary>
    bool TryOfferPart(AssemblePartCell cell)
    {
        if (currentSlot is not { } slot || cell.IsDestroyed)
            return false;

        ShowMountedParts(slot, cell);
        return FillAddPartPanelAndReturnIfPartIsMissing(cell);
    }

    bool FillAddPartPanelAndReturnIfPartIsMissing(AssemblePartCell cell)
    {
        var isPartMissing = IsPartMissing(cell.ItemConfigId);
        if (isPartMissing)
            OpenAddPartPanel(cell);
        return isPartMissing;
    }

    /// <summary>Opens the panel with which the player adds a part, and moves the camera to its place on the vehicle.</summary>
    void OpenAddPartPanel(AssemblePartCell cell)
    {
        isCloseUp = true;
        ShowOwnedParts(cell);
        cell.ShowAddPanel(true);

        // the vehicle turns to the part and moves the camera when it gets this event; during another close-up, the screen would turn black
        Send(new TriggerAssembleFocusOnPart(""));
        Send(new TriggerAssembleFocusOnPart(cell.ItemConfigId));
    }

    static int CountOwnedParts(AssemblePartCell cell) => GameData.Inventory.GetAmountItemByItemConfigId(cell.ItemConfigId);

    /// <summary>Fills the panel above a cell: how many parts of this kind the player owns, and the button that adds or buys one.</summary>
    void ShowOwnedParts(AssemblePartCell cell)
    {
        var part = GameData.Items.GetItemById(cell.ItemConfigId)!.Data;
        var ownedCount = CountOwnedParts(cell);
        var ownedText = TextFormat.FillPlaceholders(StringTables.Get(TextTables.VehicleAssembly, IN_INVENTORY_LOCALIZATION), ownedCount);
        cell.FillAddPanel(part.GetItemName(), ownedText,
            onAdd: partId => AddPart(partId).Forget(),
            onBuy: (partId, locationOfWatchedAd) => BuyPart(partId, locationOfWatchedAd).Forget());
        cell.ShowAddOrBuyButton(ownsPart: ownedCount > 0);
    }

    /// <summary>Ends the close-up of a part and shows the whole vehicle.</summary>
    public void GoBackToCarView()
    {
        isCloseUp = false;
        Send(new TriggerAssembleFocusOnPart(""));
        ClosePartPanel();
    }

    /// <summary>Closes the panel of the selected part. The camera stays where it is.</summary>
    void ClosePartPanel()
    {
        currentSelectedPartCell?.ShowAddPanel(false);
        currentSelectedPartCell = null;
        UpdateStatus();
    }

    /// <summary>Adds one of the player's parts to the vehicle. Takes the least useful one, because the finished vehicle is the same with any part.</summary>
    public async Task AddPart(string itemConfigId)
    {
        if (!IsPartMissing(itemConfigId))
            return;

        var part = GameData.Inventory.FindLeastUsefulItem(item => item.itemConfigId == itemConfigId);
        if (part is null)
            return;

        StartFlightAtSelectedCell();
        await controller.AddPartToFrame(part);

        // a part that must be bought isn't offered next, because a quick second tap would buy it
        var ownsAnotherPart = GameData.Inventory.GetByItemConfigId(itemConfigId) is not null;
        await FinishAddingPart(itemConfigId, canOfferNext: ownsAnotherPart);
    }

    public async Task BuyPart(string itemConfigId, string adLocation)
    {
        if (!IsPartMissing(itemConfigId))
            return;

        StartFlightAtSelectedCell();
        await controller.BuyPartForFrame(itemConfigId, adLocation);
        await FinishAddingPart(itemConfigId, canOfferNext: true);
    }

    /// <summary>Lets the next part fly from the panel above the selected cell to the vehicle. The panel would cover a part that comes from the cell.</summary>
    void StartFlightAtSelectedCell()
    {
        if (currentSelectedPartCell is { IsDestroyed: false } cell)
            controller.ShownVehicle?.PartStartOnScreen = cell.AddPanelTop;
    }

    bool IsPartMissing(string itemConfigId) => currentSlot?.GetNecessaryPartAmount(itemConfigId).missing > 0;

    /// <summary>
    /// Waits until the new part has reached its place, and then offers the next part of the same kind. If there is none to offer, closes the panel. The camera
    /// then stays near for the next kind of part, or shows the whole vehicle if it is complete.
    /// </summary>
    /// <param name="canOfferNext">False to offer no other part in any case.</param>
    async Task FinishAddingPart(string itemConfigId, bool canOfferNext)
    {
        partActionCount++;
        var countBeforeWait = partActionCount;
        UpdateSelectedCell(canOfferNext);
        while (controller.ShownVehicle is { IsDestroyed: false, IsMountingParts: true })
            await Wait.NextFrame();

        // the player may have added or selected another part in the meantime
        var hasActedAgain = partActionCount != countBeforeWait;
        var isStillSelected = currentSelectedPartCell?.ItemConfigId == itemConfigId;
        if (IsDestroyed || hasActedAgain || !isStillSelected)
            return;

        // the selected cell stands for all parts of this kind
        var isNextOffered = canOfferNext && TryOfferPart(currentSelectedPartCell!);
        if (isNextOffered)
            return;

        ClosePartPanel();
        var hasAllParts = slotStatus == AssembleStatus.READY_TO_START_ASSEMBLE;
        if (hasAllParts)
            CallLater(LastPartSeconds, ShowCompleteVehicle);
    }

    /// <summary>Shows how many parts of the selected kind are mounted now. Closes the panel of this kind if it can't offer another part.</summary>
    void UpdateSelectedCell(bool canOfferNext)
    {
        if (currentSlot is not { } slot || currentSelectedPartCell is not { IsDestroyed: false } cell)
            return;

        ShowMountedParts(slot, cell);
        cell.ShowAddPanel(canOfferNext && IsPartMissing(cell.ItemConfigId));
    }

    /// <summary>Shows the whole vehicle after its last part was added, unless the player has already left the close-up.</summary>
    void ShowCompleteVehicle()
    {
        if (isCloseUp)
            GoBackToCarView();
    }

    // --- vehicle frame

    /// <summary>Starts the assembly. The first time, the offer to buy a golden vehicle opens after a moment.</summary>
    public async Task StartAssemble()
    {
        GoBackToCarView();
        await controller.StartFrameAssemble();
        if (controller.HasGoldenOffer && !WasGoldenOfferShown)
            await ShowFirstGoldenOffer();
    }

    async Task ShowFirstGoldenOffer()
    {
        WasGoldenOfferShown = true;
        await Wait.Seconds(SecondsBeforeGoldenOffer);
        var isPageOpen = !IsDestroyed && Object.IsActiveInHierarchy;
        if (!isPageOpen || !controller.HasGoldenOffer)
            return;

        // the player may have opened the offer in the meantime
        if (popUpGoldenOffer.transition.hasEntered)
            return;

        // the player may just be tapping something else
        AutoOpenedPopupTapBlocker.BlockTapsBriefly();
        OpenGoldenOffer();
    }

    void OpenGoldenOffer()
    {
        if (currentSlot is { frame: { } frame } slot && controller.GoldenSkinData is { } golden)
            popUpGoldenOffer.FillInfo(frame.Definition.assemblyItemData!, golden.gameProductId, controller.PlayerBuildingId, slot.slotNumber);
    }

    /// <summary>Updates the page after the player has bought the golden version of the vehicle.</summary>
    public async Task ApplyGoldenOffer()
    {
        await controller.ApplySpecialOffer();
        if (!IsDestroyed && Object.IsActiveInHierarchy)
            UpdateStatus();
    }

    public void OpenSellFramePopup()
    {
        if (currentSlot is not { } slot)
            return;

        sellPanel.FillPanel(slot, () => controller.SellFrame().Forget());
        sellPanel.OpenPanel();
    }

    protected override void OnDisabled()
    {
        enabledListeners.RemoveAll();
        txtAssemblingTime.StopTimer();
        partsListHolder.Clear();
        currentSelectedPartCell = null;
        isCloseUp = false;
    }
}
