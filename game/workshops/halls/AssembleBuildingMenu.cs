using static Vantor.RuntimeData.AssembleSlot;

namespace Vantor.Assemble;

/// <summary>
/// The page of a vehicle hall, in which the player adds parts to vehicle frames until the vehicles are complete. It opens the sub-pages and sends all requests.
/// </summary>
public partial class AssembleBuildingMenu : BaseUpgradeBuildingMenu, IRestorableSelection
{
    const string ASSEMBLE_MANAGER_ID = "assemble_{0}", GoldenOfferShownKey = "golden_offer_shown",
        MANAGER_ICON_LOCALIZATION_KEY = "manager_icon_text", MANAGER_POPUP_DESCRIPTION_LOCALIZATION_KEY = "manager_popup_text";

    public VehicleHallRoom hallRoom = null!;
    public ManagerController managerController = null!;
    public UISubPagesController subPages = null!;
    public PlayAudioData addItemPart = new() { audioClip = AudioList.ASSEMBLY_ADD_ITEM_PART },
        releaseItemOnSlot = new() { audioClip = AudioList.ASSEMBLY_RELEASE };

    readonly Listeners listeners = new();
    readonly SingleTaskRunner requests = new();
    int lastSpawnNumber;

    /// <summary>The vehicle that the hall shows; null for none.</summary>
    public AssembledItemView? spawnedFrame { get; private set; }

    static SlotsMetadata SlotMetadata => GameData.SlotMetadata;

    RuntimeAssembleScriptable HallContainer => RuntimeAssembleScriptable.GetHall(hallRoom.vehicleType);

    public RuntimeAssembleData RuntimeAssembleData => HallContainer.Data;

    public static AssembleConfigData AssembleConfigData => GameData.AssemblySettings;

    public static PlayerInventoryData RuntimePlayerInventory => GameData.Inventory;

    public BuyParts? PartsConfig => AssembleConfigData.GetBuyPartsConfig(hallRoom.vehicleType);

    public string PlayerBuildingId => HallContainer.FindBuilding()?.playerBuildingId ?? "";

    /// <summary>The settings for buying the golden version of a vehicle in this hall; null if this hall offers no golden versions.</summary>
    public AssembleGoldenSkinData? GoldenSkinData =>
        GameData.Get<SettingsBuffsScriptable>().Data.assembleGoldenSkinOffer.GetGoldenSkinData(hallRoom.vehicleType);

    /// <summary>True if the hall has several slots, so that the player must select one.</summary>
    public bool extraSlotsAvailable => RuntimeAssembleData.slots is { Count: > 1 };

    public int? SelectionIndex =>
        extraSlotsAvailable && subPages.currentSubPage is not (null or VehicleHallPageNames.SlotSelection)
            ? RuntimeAssembleData.slots!.IndexOf(CurrentSlot!) : null;

    public AssembleSlot? CurrentSlot => RuntimeAssembleData.GetCurrentSlotData();

    public static AssembleStatus GetStatus(AssembleSlot? slot) => slot?.GetSlotStatus(GameTimeController.GetServerCurrentTime()) ?? AssembleStatus.NONE;

    /// <summary>Returns true from the start of the assembly until the player collects the vehicle. The gate hides it until it is revealed.</summary>
    public static bool IsVehicleBehindGate(AssembleSlot slot) => GetStatus(slot) is AssembleStatus.ASSEMBLING or AssembleStatus.WAITING_TO_REVEAL;

    protected override BuildingSaveData? GetBuilding(BuildingType type) => HallContainer.FindBuilding();

    protected override void OnCreated() => listeners
        .Add<TriggerItemInfoRequest>(request =>
        {
            if (request.runtimeItemData is not null)
                itemInfoView.FillView(request.runtimeItemData);
        })
        .Add<OnPurchaseDelivered>(delivered =>
        {
            if (delivered.gameProductId == GoldenSkinData?.gameProductId)
                Object.GetInBranch<AssembleFrameAssemblingMenu>(withInactive: true)!.ApplyGoldenOffer().Forget();
        });

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        // a change of language replaces this page, but not the 3D hall, in which the vehicle would otherwise remain
        spawnedFrame.NullIfDestroyed()?.Object.Destroy();
    }

    public override async Task Load()
    {
        GameData.PreloadState.LoadBuildingDependencies(BuildingType.ASSEMBLE);
        await HallContainer.LoadBuilding(PlayerBuildingId);
    }

    public override void FillMenu()
    {
        base.FillMenu();
        RuntimeAssembleData.currentSelectedSlot = -1;
        if (extraSlotsAvailable)
            GoToSlotSelection();
        else
            SelectSlot(0);
        managerController.InitializeManager(GameData.Get<SettingsBuffsScriptable>().Data.assembleManager.GetAssembleConfig(hallRoom.vehicleType)!,
            GameData.Get<RuntimePlayerBuffsScriptable>().Data.GetAssembleSave(PlayerBuildingId),
            TextFormat.FillPlaceholders(ASSEMBLE_MANAGER_ID, $"{hallRoom.vehicleType}".ToLowerInvariant()),
            StringTables.Get(TextTables.VehicleAssembly, MANAGER_ICON_LOCALIZATION_KEY),
            StringTables.Get(TextTables.VehicleAssembly, MANAGER_POPUP_DESCRIPTION_LOCALIZATION_KEY));
    }

    public override void Exit()
    {
        base.Exit();
        DespawnFrameItem();
    }

    /// <summary>Goes back one step: from one vehicle to the overview of the hall, or from the overview to the city.
    /// A hall for a single vehicle has no overview.</summary>
    public override void Close()
    {
        if (extraSlotsAvailable && subPages.currentSubPage != VehicleHallPageNames.SlotSelection)
            GoToSlotSelection();
        else
            LeaveBuilding();
    }

    void ShowSubPage(string subPage)
    {
        Send(new TriggerCloseDialog());
        spawnedFrame?.ShowWholeVehicle();
        if (subPage is not (VehicleHallPageNames.SlotSelection or VehicleHallPageNames.FrameSelection))
            hallRoom.bays.HideBays(isGateFalling: CurrentSlot is { } slot && IsVehicleBehindGate(slot));
        managerController.IsOfferVisible = subPage is VehicleHallPageNames.SlotSelection or VehicleHallPageNames.FrameSelection;
        subPages.GoToPage(subPage);
    }

    public void GoToSlotSelection()
    {
        DespawnFrameItem();
        hallRoom.IsAssembling = hallRoom.HasGoldenLight = false;
        hallRoom.SetGateIsOpen(true);
        ShowSubPage(VehicleHallPageNames.SlotSelection);
    }

    public void GoToSelectFrames() => ShowSubPage(VehicleHallPageNames.FrameSelection);

    public void GoToFrameAssemble() => ShowSubPage(VehicleHallPageNames.PartAssembly);

    public void GoToFrameAssembleComplete()
    {
        hallRoom.HasGoldenLight = CurrentSlot?.goldenPurchased == true;
        ShowSubPage(VehicleHallPageNames.VehicleReveal);
    }

    // --- the manager and golden vehicles

    /// <summary>True if the assembly of the vehicle in the current slot has started, and the player can still buy its golden version.</summary>
    public bool HasGoldenOffer => GoldenSkinData is { isActive: true } && CurrentSlot is { CanBuyGoldenSkin: true };

    /// <returns>True if the offer to buy the golden version of the vehicle must open automatically. This happens only once.</returns>
    public bool TryMarkGoldenOfferShown()
    {
        if (!HasGoldenOffer || PlayerPrefs.GetInt(GoldenOfferShownKey) != 0)
            return false;
        PlayerPrefs.SetInt(GoldenOfferShownKey, 1);
        return true;
    }

    public Task ApplySpecialOffer() => HallContainer.LoadBuilding(PlayerBuildingId);

    /// <summary>Offers the player to hire a manager if a vehicle in the hall still has to be assembled.</summary>
    void CheckManagerPopUpTrigger()
    {
        if (RuntimeAssembleData.slots?.Exists(slot => slot.HasItem()
            && GetStatus(slot) is AssembleStatus.ADDING_PARTS or AssembleStatus.READY_TO_START_ASSEMBLE) == true)
            managerController.TriggerManagerPopUp();
    }

    void UpdateManager(bool enable) => hallRoom.HasManager = enable;

    async Task UpdateRemainingTimes()
    {
        await HallContainer.LoadBuilding(PlayerBuildingId);
        if (!IsDestroyed)
            Object.GetInBranch<VehicleHallBaysMenu>()?.FillMenu();
    }

    // --- slots

    /// <param name="index">The position of the slot in the hall's list of slots. The slot's own slotNumber can be a different number.</param>
    public void SelectSlot(int index)
    {
        if (RuntimeAssembleData.slots?.ElementAtOrDefault(index) is not { } slot)
            return;

        RuntimeAssembleData.currentSelectedSlot = slot.slotNumber;
        if (slot.HasItem())
            SelectSlotInProgress(slot.slotNumber).Forget();
        else
        {
            hallRoom.SetGateIsOpen(true);
            GoToSelectFrames();
        }
    }

    public void RestoreSelection(int slotIndex) => SelectSlot(slotIndex);

    public async Task SelectSlotInProgress(int slotNumber)
    {
        RuntimeAssembleData.currentSelectedSlot = slotNumber;
        if (CurrentSlot is not { frame: { } frame } slot)
            return;

        var isHidden = IsVehicleBehindGate(slot);
        if (isHidden)
            hallRoom.SetGateIsOpen(false);
        if (!await SpawnFrameItem(frame, adjustCompletedParts: true))
            return;

        hallRoom.SetGateIsOpen(!isHidden);
        if (GetStatus(slot) == AssembleStatus.WAITING_TO_REVEAL)
            GoToFrameAssembleComplete();
        else
            GoToFrameAssemble();
    }

    /// <returns>False if the player has opened another vehicle in the meantime.</returns>
    async Task<bool> SpawnFrameItem(RuntimeItemData frame, bool adjustCompletedParts)
    {
        var frameData = frame.Definition.assemblyItemData!;
        if (!await SpawnVehicle(frameData, frameData.newItemId))
            return false;

        spawnedFrame!.SetItemData(frame, hidden: false);
        spawnedFrame.SetMaterial(ItemState.BROKEN, hideItem: false, onlyShadow: false);
        if (adjustCompletedParts && CurrentSlot is { } slot)
            slot.parts.ForEach(part => spawnedFrame.SetEnabledParts(part.itemConfigId, part.amount));
        return true;
    }

    /// <summary>Replaces the plain vehicle with the golden one.</summary>
    public async Task SpawnGoldenItem(FrameItemData frameData)
    {
        if (await SpawnVehicle(frameData, frameData.goldItemId!))
            spawnedFrame!.SetMaterial(ItemState.NORMAL, hideItem: false, onlyShadow: false);
    }

    async Task<bool> SpawnVehicle(FrameItemData frameData, string modelName)
    {
        DespawnFrameItem();
        var spawnNumber = lastSpawnNumber;
        var vehicle = await VehicleFactory.LoadAndBuildVehicle(hallRoom.vehicleParent, frameData, modelName);
        if (spawnNumber != lastSpawnNumber || vehicle is null)
        {
            vehicle?.Object.Destroy();
            return false;
        }

        spawnedFrame = vehicle;
        hallRoom.PutVehicleInBay(vehicle);
        return true;
    }

    public void DespawnFrameItem()
    {
        lastSpawnNumber++;
        spawnedFrame?.Object.Destroy();
        spawnedFrame = null;
        hallRoom.ClearBay();
    }

    // --- requests

    /// <summary>Sends a request to the server. Does nothing while another request is running.</summary>
    Task<bool> SendRequest<T>(Func<Task<WebResult<T>>> request) where T : ResponseGetAssembleInfo => requests.RunUnlessBusy(async () =>
    {
        if (await request() is not { isSuccess: true, Result.playerAssemble: { } record })
            return false;
        HallContainer.ApplyServerRecord(record);
        return true;
    });

    /// <summary>Puts a vehicle's frame into a slot, and first shows it as a complete vehicle.
    /// An animation then removes the parts that the player still has to add.</summary>
    public async Task StartFrameAnalysis(int slotNumber, RuntimeItemData frame)
    {
        RuntimeAssembleData.currentSelectedSlot = slotNumber;
        Send(new TriggerAudio(releaseItemOnSlot));
        if (!await SpawnFrameItem(frame, adjustCompletedParts: false))
            return;

        spawnedFrame!.SetAllPartsEnabled(true);
        ShowSubPage(VehicleHallPageNames.FrameAnalysis);
        if (!await SendRequest(() => AssembleRequests.PostAssembleAddFrame(PlayerBuildingId, frame.playerItemId, slotNumber)) || CurrentSlot is not { } slot)
            return;

        Send(new OnAssemblyFrameAdded(frame, slot.GetNecessaryAmountsAllParts(), RuntimeAssembleData.GetAvailableSlots(),
            TimeSpan.FromHours(AssembleConfigData.GetAssembleTimer(slot))));
    }

    public Task AddPartToFrame(RuntimeItemData part) =>
        RequestPart(part.itemConfigId,
            () => AssembleRequests.PostAssembleAddPart(PlayerBuildingId, part.playerItemId, RuntimeAssembleData.currentSelectedSlot));

    public Task BuyPartForFrame(string itemConfigId, string adLocation) =>
        RequestPart(itemConfigId,
            () => AssembleRequests.PostAssemblePurchasePart(PlayerBuildingId, itemConfigId, RuntimeAssembleData.currentSelectedSlot, 1, adLocation));

    async Task RequestPart(string itemConfigId, Func<Task<WebResult<ResponseGetAssembleInfo>>> request)
    {
        if (requests.IsBusy)
            return;

        Send(new TriggerAudio(addItemPart));
        Send(new TriggerAssemblePartFeedback(itemConfigId, TriggerAssemblePartFeedback.AssembleFeedbackType.ASSEMBLE));
        if (await SendRequest(request))
            Send(new OnAssembleAddedPart());
    }

    public async Task StartFrameAssemble()
    {
        if (await SendRequest(() => AssembleRequests.PostAssembleStart(PlayerBuildingId, RuntimeAssembleData.currentSelectedSlot)))
            Send(new OnAssembleStartedFrameTimer());
    }

    public async Task HurryUpAssembling(bool isAd, string adControlId)
    {
        var frame = CurrentSlot?.frame;
        if (await SendRequest(() => AssembleRequests.PostAssembleHurryUp(PlayerBuildingId, RuntimeAssembleData.currentSelectedSlot, isAd, adControlId))
            && frame is not null)
            SlotMetadata.SetMetadata(GameFeature.ASSEMBLY, frame.playerItemId, MetadataInfo.HURRY_UP, $"{(isAd ? CurrencyType.AD_WATCH : CurrencyType.HC)}");
    }

    public async Task SellFrame()
    {
        if (CurrentSlot is not { frame: { } frame } slot)
            return;

        var freeSlots = RuntimeAssembleData.GetAvailableSlots();
        var price = AssembleConfigData.CalculateSellingPrice(slot, GameData.Items);
        var slotNumber = slot.slotNumber;
        if (!await SendRequest(() => AssembleRequests.PostAssembleSellFrame(PlayerBuildingId, slotNumber)))
            return;

        GoToSelectFrames();
        Send(new OnAssembleFrameSold(frame, freeSlots, price, slotNumber));
        SlotMetadata.ResetMetadata(GameFeature.ASSEMBLY, frame.playerItemId);
    }

    /// <summary>Lets the finished vehicle drive away.
    /// Then opens the page on which the player chooses the next vehicle to build, unless the player has opened another page.</summary>
    async Task DriveVehicleAway()
    {
        if (spawnedFrame is { } vehicle)
            await hallRoom.DriveVehicleAway(vehicle);
        if (!IsDestroyed && subPages.currentSubPage == VehicleHallPageNames.VehicleReveal)
            GoToSelectFrames();
    }

    /// <returns>True if the vehicle is now in the storage.</returns>
    public async Task<bool> CollectNewItem()
    {
        if (CurrentSlot is not { frame: { } frame } slot)
            return false;

        var freeSlots = RuntimeAssembleData.GetAvailableSlots();
        var slotNumber = slot.slotNumber;
        if (!await SendRequest(() => AssembleRequests.PostAssembleCollectItem(PlayerBuildingId, slotNumber)))
        {
            // loads the hall again, because the request may have succeeded although its response was lost
            await HallContainer.LoadBuilding(PlayerBuildingId);
            if (CurrentSlot?.HasItem() != false)
                return false;
        }

        Send(new OnAssembleCompletedItemCollect(frame, freeSlots, slotNumber));
        SlotMetadata.ResetMetadata(GameFeature.ASSEMBLY, frame.playerItemId);
        DriveVehicleAway().Forget();
        return true;
    }
}
