using static Vantor.RuntimeData.AssembleSlot;

namespace Vantor.Assemble;

/// <summary>The sub-page on which the player adds parts to a vehicle and starts to assemble it.</summary>
public partial class AssembleFrameAssemblingMenu : Component
{
    const string IN_INVENTORY_LOCALIZATION = "assemble_in_inventory", START_ASSEMBLE_LOCALIZATION = "assemble_start_assemble_bt";
    const string ASSEMBLING_CHARACTER_DIALOG = "assemble_assembling_in_progress_character";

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

    const float SecondsBeforeGoldenOffer = 2;

    readonly Listeners enabledListeners = new();
    AssemblePartCell? currentSelectedPartCell;
    AssembleStatus slotStatus = AssembleStatus.NONE;
    bool canCheckExit;
    int mountCount;

    static PlayerInventoryData Inventory => AssembleBuildingMenu.RuntimePlayerInventory;

    AssembleSlot? currentSlot => controller.CurrentSlot;

    bool isFocusedOnPart => currentSelectedPartCell is not null;

    public void FillMenu()
    {
        canCheckExit = true;
        currentSelectedPartCell = null;
        slotStatus = AssembleStatus.NONE;
        if (currentSlot is not { frame: { } frame } slot)
            return;

        FillParts(slot);
        var vehicle = GameData.Items.GetItemById(frame.Definition.assemblyItemData!.newItemId)!.Data;
        txtItemName.Content = vehicle.GetItemName();
        txtLore.Content = vehicle.GetLore(1);
        goldenPicture.Picture = frame.Definition.assemblyItemData!.goldItemId is { Length: > 0 } goldenItemId ? Icons.GetPortrait(goldenItemId) : null;
        UpdateStatus();
    }

    void FillParts(AssembleSlot slot)
    {
        partsListHolder.Clear();
        foreach (var part in slot.parts)
        {
            var cell = partsListHolder.Spawn(AssemblePartCell.CellTemplate);
            cell.SetItem(part.itemConfig!.Data, enableItemCellButton: true, () => OnSelectPartCell(cell));
            cell.SetPartsConfig(controller.PartsConfig);
            cell.balloon.FillInfo(controller.hallRoom.vehicleType);
            FillCount(slot, cell);
        }
    }

    static PartTotalsGroup FillCount(AssembleSlot slot, AssemblePartCell cell)
    {
        var partAmount = slot.GetNecessaryPartAmount(cell.ItemConfigId);
        cell.FillCount($"{partAmount.total - partAmount.missing}/{partAmount.total}");
        cell.ChangeColor(partAmount.missing <= 0);
        cell.ShowAsComplete(partAmount.missing <= 0);
        cell.SetNotification(partAmount.missing > 0 && Inventory.ContainsNormalStateItem(cell.ItemConfigId));
        return partAmount;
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
            FillCount(slot, part.Get<AssemblePartCell>()!);

        // skips the selected cell if the player owns no more parts of its kind, because the last part may still be flying to the vehicle
        if (currentSelectedPartCell is { IsDestroyed: false } cell && CountOwnedParts(cell) > 0)
            ShowOwnedParts(cell);
    }

    protected override void OnStep()
    {
        if (AssembleBuildingMenu.GetStatus(currentSlot) != slotStatus
            || slotStatus == AssembleStatus.ASSEMBLING && txtAssemblingTime.endDateTime != currentSlot!.assembleEndTime)
            UpdateStatus();
        // opens the page that reveals the vehicle, but not while the player is looking at the golden offer
        if (!canCheckExit || slotStatus != AssembleStatus.WAITING_TO_REVEAL || popUpGoldenOffer.transition.hasEntered)
            return;

        canCheckExit = false;
        controller.GoToFrameAssembleComplete();
    }

    /// <summary>Shows the controls that fit the current state of the slot.</summary>
    void UpdateStatus()
    {
        slotStatus = AssembleBuildingMenu.GetStatus(currentSlot);
        var canAddParts = slotStatus is AssembleStatus.ADDING_PARTS or AssembleStatus.READY_TO_START_ASSEMBLE;
        var isBuilding = slotStatus == AssembleStatus.ASSEMBLING;
        SetPartVisible(btSellItem, canAddParts && !isFocusedOnPart);
        SetPartVisible(btBackToCar, canAddParts && isFocusedOnPart);
        SetPartVisible(lorePanel, canAddParts && !isFocusedOnPart);
        SetPartVisible(partsPainel, canAddParts);
        SetPartVisible(startAssemblePanel, slotStatus == AssembleStatus.READY_TO_START_ASSEMBLE);
        SetPartVisible(assembleInProgressPanel, isBuilding);
        SetPartVisible(speech, isBuilding);
        SetPartVisible(focusRing, canAddParts && isFocusedOnPart);
        controller.hallRoom.SetGateIsOpen(slotStatus is not (AssembleStatus.ASSEMBLING or AssembleStatus.WAITING_TO_REVEAL));
        controller.hallRoom.IsAssembling = isBuilding;
        controller.hallRoom.HasGoldenLight = !controller.hallRoom.IsOpen && (currentSlot?.goldenPurchased == true || isBuilding && controller.HasGoldenOffer);
        SetPartVisible(goldenOfferIcon, isBuilding && controller.HasGoldenOffer);
        controller.managerController.IsOfferVisible = canAddParts;
        var manager = controller.managerController.CurrentDiscount;
        managerTagValue.Content = managerTagProgressValue.Content = HelperConvertAndFormat.FormatPercent($"−{manager.Percent}");
        SetPartVisible(managerTag, manager.Fraction > 0);
        SetPartVisible(managerTagProgress, manager.Fraction > 0);
        if (currentSlot is not { } slot)
            return;

        if (slotStatus == AssembleStatus.READY_TO_START_ASSEMBLE)
            FillStartPanel(slot);
        if (isBuilding)
            FillProgressPanel(slot);
    }

    static void SetPartVisible(BaseTransition part, bool isShown)
    {
        if (part.hasEntered != isShown)
            part.DoTween(isShown);
    }

    void FillStartPanel(AssembleSlot slot)
    {
        startAssembleCostButton.FillCheckCostsButton(() => StartAssemble().Forget(), StringTables.Get(TextTables.VehicleAssembly, START_ASSEMBLE_LOCALIZATION),
            controller.managerController.CurrentDiscount.ReducePrice(AssembleBuildingMenu.AssembleConfigData.finalCost));
        txtNecessaryTime.Content = HelperConvertAndFormat.TimeSpanToTimeText(GetAssemblyTime(slot)) ?? "";
    }

    void FillProgressPanel(AssembleSlot slot)
    {
        txtAssemblingTime.SetTimer(slot.assembleEndTime, UpdateStatus, GetAssemblyTime(slot));
        hurryUpHCButton.FillCheckTimeHcCostButton(() => controller.HurryUpAssembling(false, "").Forget(),
            StringTables.Get(TextTables.Common, "hurry_up"), slot.assembleEndTime);
        hurryUpAdButton.FillAdButton(ad => controller.HurryUpAssembling(true, ad.adLocation).Forget());
        hurryUpAdButton.SetHurryTextFromMinutes((float)AssembleBuildingMenu.AssembleConfigData.GetTimeSavedByAd(slot,
            controller.managerController.CurrentDiscount).TotalMinutes, slot.assembleEndTime!.Value);
    }

    TimeSpan GetAssemblyTime(AssembleSlot slot) => AssembleBuildingMenu.AssembleConfigData.GetAssemblyTime(slot, controller.managerController.CurrentDiscount);

    // --- vehicle parts

    /// <summary>Moves the camera to the place of a part on the vehicle, and offers the player to add such a part.</summary>
    public void OnSelectPartCell(AssemblePartCell cell)
    {
        currentSelectedPartCell?.ShowExtraGroup(false);
        currentSelectedPartCell = cell;
        if (FillAddPartPanelAndReturnIfPartIsMissing())
            UpdateStatus();
        else
            GoBackToCarView();
    }

    bool FillAddPartPanelAndReturnIfPartIsMissing()
    {
        if (currentSlot is not { } slot || currentSelectedPartCell is not { IsDestroyed: false } cell || FillCount(slot, cell).missing <= 0)
            return false;

        ShowOwnedParts(cell);
        cell.ShowExtraGroup(true);
        Send(new TriggerAssembleFocusOnPart(cell.ItemConfigId));
        return true;
    }

    static int CountOwnedParts(AssemblePartCell cell) => Inventory.GetAmountItemByItemConfigId(cell.ItemConfigId);

    void ShowOwnedParts(AssemblePartCell cell)
    {
        var owned = CountOwnedParts(cell);
        var item = GameData.Items.GetItemById(cell.ItemConfigId)!.Data;
        cell.FillExtraInfo(item.GetItemName(), TextFormat.FillPlaceholders(StringTables.Get(TextTables.VehicleAssembly, IN_INVENTORY_LOCALIZATION), owned),
            id => AddPart(id).Forget(), (id, ad) => BuyPart(id, ad).Forget());
        cell.SetButtonAsInteractable(owned > 0);
    }

    public void GoBackToCarView()
    {
        currentSelectedPartCell?.ShowExtraGroup(false);
        currentSelectedPartCell = null;
        Send(new TriggerAssembleFocusOnPart(""));
        UpdateStatus();
    }

    /// <summary>Adds one of the player's parts to the vehicle. Prefers the cheapest, such as a broken one, because the finished vehicle is the same.</summary>
    public async Task AddPart(string itemConfigId)
    {
        if (!IsPartMissing(itemConfigId) || Inventory.FindLeastUsefulItem(item => item.itemConfigId == itemConfigId) is not { } part)
            return;

        await controller.AddPartToFrame(part);

        // offers the next part only if the player owns one, because otherwise a quick second tap would buy it
        await FinishAddingPart(itemConfigId, hasMore: Inventory.GetByItemConfigId(itemConfigId) is not null);
    }

    public async Task BuyPart(string itemConfigId, string adLocation)
    {
        if (!IsPartMissing(itemConfigId))
            return;
        await controller.BuyPartForFrame(itemConfigId, adLocation);
        await FinishAddingPart(itemConfigId, hasMore: true);
    }

    bool IsPartMissing(string itemConfigId) => currentSlot?.GetNecessaryPartAmount(itemConfigId).missing > 0;

    /// <summary>
    /// Waits until the new part has been mounted, then offers the next one. Does nothing if the player has selected another kind of part in the meantime.
    /// </summary>
    /// <param name="hasMore">True if the player can add another part of this kind.</param>
    async Task FinishAddingPart(string itemConfigId, bool hasMore)
    {
        var mountNumber = ++mountCount;
        if (currentSlot is { } slot && currentSelectedPartCell is { IsDestroyed: false } cell)
            FillCount(slot, cell);
        await Wait.Seconds(0.8f);
        if (mountNumber == mountCount && !IsDestroyed && currentSelectedPartCell?.ItemConfigId == itemConfigId
            && !(hasMore && FillAddPartPanelAndReturnIfPartIsMissing()))
            GoBackToCarView();
    }

    // --- vehicle frame

    public async Task StartAssemble()
    {
        GoBackToCarView();
        await controller.StartFrameAssemble();
        if (!controller.TryMarkGoldenOfferShown())
            return;

        await Wait.Seconds(SecondsBeforeGoldenOffer);
        if (!IsDestroyed && Object.IsActiveInHierarchy && controller.HasGoldenOffer)
        {
            AutoOpenedPopupTapBlocker.BlockTapsBrieflyAndGetLastTapPosition().Forget();
            OpenGoldenOffer();
        }
    }

    void OpenGoldenOffer()
    {
        if (currentSlot is { frame: { } frame } slot && controller.GoldenSkinData is { } golden)
            popUpGoldenOffer.FillInfo(frame.Definition.assemblyItemData!, golden.gameProductId, controller.PlayerBuildingId, slot.slotNumber);
    }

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
    }
}
