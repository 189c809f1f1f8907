using static Vantor.RuntimeData.AssembleSlot;

namespace Vantor.Assemble;

/// <summary>
/// The page of a vehicle hall, in which the player adds parts to vehicle frames until the vehicles are complete. It opens the sub-pages and sends all requests.
/// </summary>
public partial class AssembleBuildingMenu : BaseUpgradeBuildingMenu, IRestorableSelection
{
    /// <summary>The time between the moment when the player collects a vehicle and the moment when it drives away.</summary>
    const float SecondsBeforeLeaving = 0.2f;

    const string ASSEMBLE_MANAGER_ID = "assemble_{0}",
        MANAGER_ICON_LOCALIZATION_KEY = "manager_icon_text", MANAGER_POPUP_DESCRIPTION_LOCALIZATION_KEY = "manager_popup_text";

    public VehicleHallRoom hallRoom = null!;
    public ManagerController managerController = null!;
    public UISubPagesController subPages = null!;
    public PlayAudioData addItemPart = new() { audioClip = AudioList.ASSEMBLY_ADD_ITEM_PART },
        releaseItemOnSlot = new() { audioClip = AudioList.ASSEMBLY_RELEASE };

    readonly Listeners listeners = new();
    readonly SingleTaskRunner requests = new();

    /// <summary>The number of vehicles that have been removed from the hall, including those that were still loading.</summary>
    int removedVehicleCount;

    public AssembledItemView? spawnedFrame { get; private set; }

    /// <summary>The vehicle that the hall shows; null for none.</summary>
    public AssembledItemView? ShownVehicle => spawnedFrame;

    RuntimeAssembleScriptable HallDataContainer => RuntimeAssembleScriptable.GetHall(hallRoom.vehicleType);

    public RuntimeAssembleData RuntimeAssembleData => HallDataContainer.Data;

    public static AssembleConfigData AssembleConfigData => GameData.AssemblySettings;

    public static PlayerInventoryData RuntimePlayerInventory => GameData.Inventory;

    public BuyParts? PartsConfig => AssembleConfigData.GetBuyPartsConfig(hallRoom.vehicleType);

    public string PlayerBuildingId => HallDataContainer.FindBuilding()?.playerBuildingId ?? "";

    /// <summary>The settings for buying the golden version of a vehicle in this hall; null if this hall offers no golden versions.</summary>
    public AssembleGoldenSkinData? GoldenSkinData =>
        GameData.Get<SettingsBuffsScriptable>().Data.assembleGoldenSkinOffer.GetGoldenSkinData(hallRoom.vehicleType);

    public bool extraSlotsAvailable => RuntimeAssembleData.slots is { Count: > 1 };

    /// <summary>True if the hall has several slots, so that the player must select one.</summary>
    bool HasSeveralSlots => extraSlotsAvailable;

    /// <summary>The position of the slot that the player has selected in the list of slots; null while the page shows the overview of all slots.</summary>
    public int? SelectionIndex
    {
        get
        {
            var hasSelectedSlot = HasSeveralSlots && subPages.currentSubPage is not (null or VehicleHallPageNames.SlotSelection);
            return hasSelectedSlot ? RuntimeAssembleData.slots!.IndexOf(CurrentSlot!) : null;
        }
    }

    public AssembleSlot? CurrentSlot => RuntimeAssembleData.GetCurrentSlotData();

    public static AssembleStatus GetStatus(AssembleSlot? slot) => slot?.GetSlotStatus(GameTimeController.GetServerCurrentTime()) ?? AssembleStatus.NONE;

    /// <summary>Returns true from the start of the assembly until the player reveals and collects the vehicle.</summary>
    public static bool MustHideVehicle(AssembleSlot slot) => GetStatus(slot) is AssembleStatus.ASSEMBLING or AssembleStatus.WAITING_TO_REVEAL;

    protected override BuildingSaveData? GetBuilding(BuildingType type) => HallDataContainer.FindBuilding();

    protected override void OnCreated() => listeners
        .Add<TriggerItemInfoRequest>(ShowItemInfo)
        .Add<OnPurchaseDelivered>(ShowGoldenVehicleIfBought);

    void ShowItemInfo(TriggerItemInfoRequest request)
    {
        if (request.runtimeItemData is not null)
            itemInfoView.FillView(request.runtimeItemData);
    }

    void ShowGoldenVehicleIfBought(OnPurchaseDelivered delivered)
    {
        var isGoldenVehicle = delivered.gameProductId == GoldenSkinData?.gameProductId;
        if (isGoldenVehicle)
            Object.GetInBranch<AssembleFrameAssemblingMenu>(withInactive: true)!.ApplyGoldenOffer().Forget();
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();

        // a change of language replaces this page, but not the 3D hall, in which the vehicle would otherwise remain
        ShownVehicle.NullIfDestroyed()?.Object.Destroy();
    }

    public override async Task Load()
    {
        GameData.PreloadState.LoadBuildingDependencies(BuildingType.ASSEMBLE);
        await HallDataContainer.LoadBuilding(PlayerBuildingId);
    }

    public override void FillMenu()
    {
        base.FillMenu();

        const int noSlot = -1;
        RuntimeAssembleData.currentSelectedSlot = noSlot;

        // comes first, because the timers in the overview need the manager's discount
        InitializeManager();

        // a hall with a single slot has no overview, so this slot is shown at once
        if (HasSeveralSlots)
            GoToSlotSelection();
        else
            SelectSlot(index: 0);

        // the gate is in its position already when the player comes in
        hallRoom.EndGateMovement();
    }

    /// <summary>Shows the manager whom the player has hired for this hall, or the offer to hire one.</summary>
    void InitializeManager()
    {
        var managerSettings = GameData.Get<SettingsBuffsScriptable>().Data.assembleManager.GetAssembleConfig(hallRoom.vehicleType)!;
        var playersManager = GameData.Get<RuntimePlayerBuffsScriptable>().Data.GetAssembleSave(PlayerBuildingId);
        managerController.InitializeManager(managerSettings, playersManager, ManagerId,
            iconLocalized: StringTables.Get(TextTables.VehicleAssembly, MANAGER_ICON_LOCALIZATION_KEY),
            popUpLocalized: StringTables.Get(TextTables.VehicleAssembly, MANAGER_POPUP_DESCRIPTION_LOCALIZATION_KEY));
    }

    /// <summary>The id of this hall's manager, such as "assemble_aircraft".</summary>
    string ManagerId => TextFormat.FillPlaceholders(ASSEMBLE_MANAGER_ID, $"{hallRoom.vehicleType}".ToLowerInvariant());

    public override void Exit()
    {
        base.Exit();
        RemoveVehicle();
    }

    /// <summary>Goes back one step: from one vehicle to the overview of the hall, or from the overview to the city.
    /// A hall for a single vehicle has no overview.</summary>
    public override void Close()
    {
        if (HasSeveralSlots && subPages.currentSubPage != VehicleHallPageNames.SlotSelection)
            GoToSlotSelection();
        else
            LeaveBuilding();
    }

    /// <summary>Opens a sub-page, and lets the 3D hall show all its bays or only the selected vehicle.</summary>
    void ShowSubPage(string subPage)
    {
        Send(new TriggerCloseDialog());
        ShownVehicle?.EndCloseUp();

        // all other sub-pages show a single vehicle instead of the bays. But while the player watches the work on a vehicle, it stays in its bay
        var showsAllBays = subPage is VehicleHallPageNames.SlotSelection or VehicleHallPageNames.FrameSelection;
        var showsWorkInBay = subPage == VehicleHallPageNames.PartAssembly && hallRoom.bays.IsShowingWork;
        var areBaysNeeded = showsAllBays || showsWorkInBay;
        if (!areBaysNeeded)
            hallRoom.bays.HideBays();

        managerController.IsOfferVisible = showsAllBays;
        subPages.GoToPage(subPage);
    }

    /// <summary>Shows the overview of all slots in the hall.</summary>
    public void GoToSlotSelection()
    {
        RemoveVehicle();
        hallRoom.IsAssembling = false;
        hallRoom.SetGateIsOpen(true);
        ShowSubPage(VehicleHallPageNames.SlotSelection);
    }

    public void GoToSelectFrames() => ShowSubPage(VehicleHallPageNames.FrameSelection);

    public void GoToFrameAssemble() => ShowSubPage(VehicleHallPageNames.PartAssembly);

    public void GoToFrameAssembleComplete()
    {
        hallRoom.HasGoldenLight = CurrentSlot?.goldenPurchased == true;
        ShowSubPage(VehicleHallPageNames.VehicleReveal);
        hallRoom.bays.PutOtherVehiclesAside(RuntimeAssembleData.slots!, CurrentSlot!);
    }

    // --- the manager and golden vehicles

    /// <summary>True if the assembly of the vehicle in the current slot has started, and the player can still buy its golden version.</summary>
    public bool HasGoldenOffer => GoldenSkinData is { isActive: true } && CurrentSlot is { CanBuyGoldenSkin: true };

    /// <summary>Loads the hall again, after the player has bought the golden version of a vehicle.</summary>
    public Task ApplySpecialOffer() => HallDataContainer.LoadBuilding(PlayerBuildingId);

    /// <summary>Offers the player to hire a manager if a vehicle in the hall still has to be assembled.</summary>
    void CheckManagerPopUpTrigger()
    {
        var slots = RuntimeAssembleData.slots ?? [];
        var hasUnfinishedVehicle = slots.Exists(static slot =>
            slot.HasItem() && GetStatus(slot) is AssembleStatus.ADDING_PARTS or AssembleStatus.READY_TO_START_ASSEMBLE);
        if (hasUnfinishedVehicle)
            managerController.TriggerManagerPopUp();
    }

    void UpdateManager(bool isAtWork) => hallRoom.HasManager = isAtWork;

    /// <summary>Loads the hall again, because the manager has shortened the work on the vehicles.</summary>
    async Task UpdateRemainingTimes()
    {
        await HallDataContainer.LoadBuilding(PlayerBuildingId);
        if (!IsDestroyed)
            Object.GetInBranch<VehicleHallBaysMenu>()?.FillMenu();
    }

    // --- slots

    /// <summary>Shows the vehicle in a slot. If the slot is free, the player can choose a vehicle frame for it.</summary>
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

    /// <summary>Loads the vehicle in a slot, then opens the sub-page on which the player continues the work or reveals the vehicle.</summary>
    public async Task SelectSlotInProgress(int slotNumber)
    {
        RuntimeAssembleData.currentSelectedSlot = slotNumber;
        if (CurrentSlot is not { frame: { } frame } slot)
            return;

        // if the player sees the vehicle in its bay, covered by a cloth, the camera moves to it
        if (GetStatus(slot) == AssembleStatus.ASSEMBLING)
            hallRoom.bays.ShowWork(slotNumber);

        // the gate closes, and stays closed, if the player mustn't see the vehicle before it is finished and revealed
        var mustHideVehicle = MustHideVehicle(slot);
        if (mustHideVehicle)
            hallRoom.SetGateIsOpen(false);

        // shows the vehicle with all its parts, and then removes those that the player hasn't added yet
        var isLoaded = await ShowUnfinishedVehicle(frame);
        if (!isLoaded)
            return;

        RemoveMissingParts();

        // the player sees the vehicle from now on, unless it must stay hidden
        hallRoom.SetGateIsOpen(!mustHideVehicle);
        if (GetStatus(slot) == AssembleStatus.WAITING_TO_REVEAL)
            GoToFrameAssembleComplete();
        else
            GoToFrameAssemble();
    }

    Task<bool> ShowUnfinishedVehicle(RuntimeItemData frame) => SpawnFrameItem(frame);

    /// <summary>Shows the vehicle that is built from a frame, in the colours of an unfinished vehicle, but with all its parts.</summary>
    /// <returns>False if the player has opened another vehicle in the meantime.</returns>
    async Task<bool> SpawnFrameItem(RuntimeItemData frame)
    {
        var frameData = frame.Definition.assemblyItemData!;
        var vehicle = await ReplaceVehicle(frameData, modelName: frameData.newItemId);
        if (vehicle is null)
            return false;

        vehicle.SetItemData(frame, hidden: false);
        vehicle.ShowAsUnfinished();
        vehicle.MountAllParts();
        return true;
    }

    /// <summary>Removes the parts from the vehicle in the hall that the player hasn't added yet.</summary>
    void RemoveMissingParts()
    {
        foreach (var part in CurrentSlot?.parts ?? [])
            ShownVehicle!.ShowAddedParts(part);
    }

    /// <summary>Replaces the plain vehicle with the golden one.</summary>
    public async Task SpawnGoldenItem(FrameItemData frameData)
    {
        var vehicle = await ReplaceVehicle(frameData, modelName: frameData.goldItemId!);
        vehicle?.ShowAsFinished();
    }

    /// <summary>Replaces the vehicle in the hall. Returns the new one, or null if the player has opened another vehicle in the meantime.</summary>
    async Task<AssembledItemView?> ReplaceVehicle(FrameItemData frameData, string modelName)
    {
        RemoveVehicle();
        var countBeforeLoading = removedVehicleCount;
        var vehicle = await VehicleFactory.LoadAndBuildVehicle(hallRoom.vehicleParent, frameData, modelName);
        if (vehicle is null)
            return null;

        // RemoveVehicle also counts a vehicle that is still loading
        var wasRemovedMeanwhile = removedVehicleCount != countBeforeLoading;
        if (wasRemovedMeanwhile)
        {
            vehicle.Object.Destroy();
            return null;
        }

        spawnedFrame = vehicle;
        hallRoom.PutVehicleInBay(vehicle);
        return vehicle;
    }

    public void RemoveVehicle() => DespawnFrameItem();

    /// <summary>Removes the vehicle from the hall, also one whose model is still loading.</summary>
    public void DespawnFrameItem()
    {
        removedVehicleCount++;
        if (spawnedFrame.NullIfDestroyed() is { } vehicle)
            hallRoom.RemoveVehicle(vehicle);
        spawnedFrame = null;
        hallRoom.ClearBay();
    }

    // --- requests

    /// <summary>Sends a request and stores the hall's data from the response. Does nothing while another request is running.</summary>
    /// <returns>True if the request was sent and has succeeded.</returns>
    Task<bool> SendRequest<T>(Func<Task<WebResult<T>>> request) where T : ResponseGetAssembleInfo => requests.RunUnlessBusy(async () =>
    {
        var result = await request();
        if (!result.TryGetResponse(out var response) || response.playerAssemble is null)
            return false;

        HallDataContainer.ApplyServerRecord(response.playerAssemble);
        return true;
    });

    /// <summary>Puts a vehicle's frame into a slot, and first shows it as a complete vehicle.
    /// An animation then removes the parts that the player still has to add.</summary>
    public async Task StartFrameAnalysis(int slotNumber, RuntimeItemData frame)
    {
        RuntimeAssembleData.currentSelectedSlot = slotNumber;
        Send(new TriggerAudio(releaseItemOnSlot));
        var isLoaded = await ShowUnfinishedVehicle(frame);
        if (!isLoaded)
            return;

        // this page shows the animation, which continues when the server has put the frame into the slot
        ShowSubPage(VehicleHallPageNames.FrameAnalysis);
        var isAdded = await SendRequest(() => AssembleRequests.PostAssembleAddFrame(PlayerBuildingId, frame.playerItemId, slotNumber));
        if (isAdded && CurrentSlot is { } slot)
            AnnounceAddedFrame(frame, slot);
    }

    void AnnounceAddedFrame(RuntimeItemData frame, AssembleSlot slot)
    {
        var parts = slot.GetNecessaryAmountsAllParts();
        var freeSlots = RuntimeAssembleData.GetAvailableSlots();
        var assemblyHours = AssembleConfigData.GetAssembleTimer(slot);
        Send(new OnAssemblyFrameAdded(frame, parts, freeSlots, TimeSpan.FromHours(assemblyHours)));
    }

    public Task AddPartToFrame(RuntimeItemData part) =>
        RequestPart(part.itemConfigId,
            () => AssembleRequests.PostAssembleAddPart(PlayerBuildingId, part.playerItemId, RuntimeAssembleData.currentSelectedSlot));

    public Task BuyPartForFrame(string itemConfigId, string adLocation) =>
        RequestPart(itemConfigId, () => AssembleRequests.PostAssemblePurchasePart(
            PlayerBuildingId, itemConfigId, RuntimeAssembleData.currentSelectedSlot, amount: 1, adLocation));

    /// <summary>Shows how a part is mounted on the vehicle, and sends the request that adds it.</summary>
    async Task RequestPart(string itemConfigId, Func<Task<WebResult<ResponseGetAssembleInfo>>> request)
    {
        // the player can only add one part at a time
        if (requests.IsBusy)
            return;

        // plays the animation while the server handles the request
        Send(new TriggerAudio(addItemPart));
        Send(new TriggerAssemblePartFeedback(itemConfigId, TriggerAssemblePartFeedback.AssembleFeedbackType.ASSEMBLE));
        var isAdded = await SendRequest(request);
        if (isAdded)
            Send(new OnAssembleAddedPart());
    }

    public async Task StartFrameAssemble()
    {
        var isStarted = await SendRequest(() => AssembleRequests.PostAssembleStart(PlayerBuildingId, RuntimeAssembleData.currentSelectedSlot));
        if (isStarted)
            Send(new OnAssembleStartedFrameTimer());
    }

    public Task FinishAssemblyForGems() => HurryUpAssembling(isAd: false, adControlId: "");

    public Task ShortenAssemblyForAd(string adControlId) => HurryUpAssembling(isAd: true, adControlId);

    /// <summary>Shortens the assembly for a watched ad, or finishes it for gems.</summary>
    public async Task HurryUpAssembling(bool isAd, string adControlId)
    {
        var frame = CurrentSlot?.frame;
        var isHurriedUp = await SendRequest(() =>
            AssembleRequests.PostAssembleHurryUp(PlayerBuildingId, RuntimeAssembleData.currentSelectedSlot, isAd, adControlId));
        if (!isHurriedUp || frame is null)
            return;

        // remembers how the player has paid, because the analytics event for the finished vehicle contains it
        var payment = isAd ? CurrencyType.AD_WATCH : CurrencyType.HC;
        GameData.SlotMetadata.SetMetadata(GameFeature.ASSEMBLY, frame.playerItemId, MetadataInfo.HURRY_UP, $"{payment}");
    }

    public async Task SellFrame()
    {
        if (CurrentSlot is not { frame: { } frame } slot)
            return;

        // the response empties the slot, so the values for the event are read before
        var freeSlots = RuntimeAssembleData.GetAvailableSlots();
        var price = AssembleConfigData.CalculateSellingPrice(slot, GameData.Items);
        var slotNumber = slot.slotNumber;
        var isSold = await SendRequest(() => AssembleRequests.PostAssembleSellFrame(PlayerBuildingId, slotNumber));
        if (!isSold)
            return;

        GoToSelectFrames();
        Send(new OnAssembleFrameSold(frame, freeSlots, price, slotNumber));
        GameData.SlotMetadata.ResetMetadata(GameFeature.ASSEMBLY, frame.playerItemId);
    }

    /// <summary>Lets the finished vehicle drive away.
    /// Then opens the page on which the player chooses the next vehicle to build, unless the player has opened another page.</summary>
    async Task DriveVehicleAway()
    {
        // the player's reward appears over the vehicle, and flies away first
        await WaitForSecondsOrTap.WaitAsync(SecondsBeforeLeaving);
        if (ShownVehicle is { } vehicle)
            await hallRoom.DriveVehicleAway(vehicle);

        var isPageStillOpen = !IsDestroyed && subPages.currentSubPage == VehicleHallPageNames.VehicleReveal;
        if (isPageStillOpen)
            GoToSelectFrames();
    }

    /// <summary>Moves the finished vehicle to the storage, and lets it drive away.</summary>
    /// <returns>True if the vehicle is now in the storage.</returns>
    public async Task<bool> CollectNewItem()
    {
        if (CurrentSlot is not { frame: { } frame } slot)
            return false;

        // the response empties the slot, so the values for the event are read before
        var freeSlots = RuntimeAssembleData.GetAvailableSlots();
        var slotNumber = slot.slotNumber;
        hallRoom.StartRewardsAtVehicle();
        var isCollected = await SendRequest(() => AssembleRequests.PostAssembleCollectItem(PlayerBuildingId, slotNumber));

        // the server may have moved the vehicle although its response was lost
        if (!isCollected)
            isCollected = await ReloadAndCheckIsCollected();
        if (!isCollected)
            return false;

        Send(new OnAssembleCompletedItemCollect(frame, freeSlots, slotNumber));
        GameData.SlotMetadata.ResetMetadata(GameFeature.ASSEMBLY, frame.playerItemId);
        DriveVehicleAway().Forget();
        return true;
    }

    /// <summary>Loads the hall again. Returns true if the vehicle is no longer in its slot.</summary>
    async Task<bool> ReloadAndCheckIsCollected()
    {
        await HallDataContainer.LoadBuilding(PlayerBuildingId);
        return CurrentSlot?.HasItem() == false;
    }
}
