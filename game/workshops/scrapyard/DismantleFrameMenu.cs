namespace Vantor;

/// <summary>The tab of the scrapyard with the crane. A vehicle or vehicle frame hangs on the crane and loses its parts one after another.</summary>
public partial class DismantleFrameMenu : Component
{
    const int SlotNumber = 1;

    /// <summary>Seconds in which the controls disappear while the vehicle on the crane changes, and in which they appear again.</summary>
    const float FadeSeconds = 0.25f;

    static readonly SorterItemsSettings frameFilters = new()
    {
        possibleItemTypes = ItemTypeFlag.FRAME | ItemTypeFlag.ASSEMBLED_ITEM,
        sorterDictionary = { [ItemSorter.PRICE] = new(descending: false, order: 0) },
    };

    public SlotDropItem mainSlotDropFrame = null!;
    public NewInventory inventory = null!;
    public CostButtonUI hcHurryUpButton = null!;
    public AdButton adHurryUpButton = null!;
    public TimerUI runningTimer = null!;

    /// <summary>The counter that shows how full the storage is. Collected vehicle parts fly to it.</summary>
    public UIStorageTopHudEntry itemTopHud = null!;

    public Text itemName = null!;
    public SceneObject mainPanel = null!, slotContent = null!, storedContent = null!, completedContent = null!;
    public PlayAudioData droppedSound = new() { audioClip = AudioList.DISMANTLE_RELEASE, audioType = AudioType.SFX },
        partSound = new() { audioClip = AudioList.SCRAPYARD_PART_OFF, audioType = AudioType.SFX };

    readonly List<DismantleItemStoredComponent> dismantleItemStoredComponents = [];

    /// <summary>The controls that disappear while the vehicle on the crane changes.</summary>
    CanvasGroup[] fadingControls = [];

    /// <summary>Fades the slot for a vehicle.</summary>
    CanvasGroup slotGroup = null!;
    ScrapyardRoom scrapyardRoom = null!;
    DismantleBuildingMenu building = null!;
    AssembledItemView? spawnedFrame;

    /// <summary>Ends when the model of the vehicle on the crane has been loaded.</summary>
    Task vehicleLoading = Task.CompletedTask;
    string hangingFrameId = "";

    /// <summary>True while no parts may come off the vehicle, because the tab is closed or a request is running.</summary>
    bool pausedCheckUpdate = true;

    bool IsDismantlingPaused
    {
        get => pausedCheckUpdate;
        set => pausedCheckUpdate = value;
    }

    static RuntimeDismantleData DismantleData => GameData.Scrapyard;

    static DateTime ServerTime => GameTimeController.GetServerCurrentTime();

    /// <summary>The vehicle or vehicle frame on the crane; null if the crane is empty.</summary>
    RuntimeItemData? Frame
    {
        get
        {
            var slot = DismantleData.currentFrameSlot;
            return slot?.HasItem() == true ? slot.item : null;
        }
    }

    public IReadOnlyList<DismantleItemStoredComponent> PartCells => dismantleItemStoredComponents;

    // removes the vehicle from the 3D scrapyard, which continues to exist when this page is rebuilt after a change of language
    protected override void OnDestroyed()
    {
        spawnedFrame.NullIfDestroyed()?.Object.Destroy();

        // parts that are still flying can't arrive any more, so the player's experience and other rewards are shown now
        if (itemTopHud.IsWaitingForItems)
            HelperCore.ApplyDelayedUpdates();
    }

    /// <summary>Shows the vehicle on the crane, or the list of vehicles that the player can hang on it.</summary>
    public void OnEnterPage()
    {
        inventory.LastFill?.Invoke();
        ShowSlotAfterCameraMovement();
        DismantleData.SetSelectedSlot(SlotNumber);
        UpdatePage();

        var isCraneEmpty = Frame is null;
        scrapyardRoom.PlaceHook(hasVehicle: !isCraneEmpty);
        if (isCraneEmpty)
            inventory.Open();

        // from now on, OnStep removes the parts that are due
        IsDismantlingPaused = false;
    }

    /// <summary>Hides the slot for a vehicle until the camera shows the crane behind it.</summary>
    void ShowSlotAfterCameraMovement()
    {
        World.Tweens.Kill(slotGroup);
        slotGroup.Alpha = 0;
        slotGroup.TweenAlpha(1, FadeSeconds, delay: ScrapyardRoom.CameraMoveSeconds);
    }

    public void OnExitPage()
    {
        IsDismantlingPaused = true;
        inventory.Close();
    }

    SlotDropItem? GetEmptySlot() => Frame is null && mainSlotDropFrame.IsFree ? mainSlotDropFrame : null;

    /// <summary>Updates the page to show the vehicle on the crane, and the parts that have come off it.</summary>
    void SetCurrentSlot()
    {
        if (IsDestroyed)
            return;

        FillPartCells(Frame?.Definition.assemblyItemData?.parts ?? []);
        UpdateCrane();
    }

    /// <summary>Updates everything on the page, after the vehicle on the crane may have changed.</summary>
    void UpdatePage() => SetCurrentSlot();

    /// <summary>Shows one cell for each kind of part that the vehicle has.</summary>
    void FillPartCells(FramePart[] kindsOfParts)
    {
        var cells = dismantleItemStoredComponents;
        while (cells.Count < kindsOfParts.Length)
            cells.Add(DismantleItemStoredComponent.Build(storedContent, onCollect: part => CollectItem(part).Forget()));

        for (var index = 0; index < cells.Count; index++)
        {
            // an earlier vehicle may have had more kinds of parts
            var isUsed = index < kindsOfParts.Length;
            if (isUsed && cells[index].ItemConfigId != kindsOfParts[index].itemConfigId)
                cells[index].Fill(GameData.Items.GetItemById(kindsOfParts[index].itemConfigId)!.Data);
            cells[index].Object.SetActive(isUsed);
        }
    }

    public void CheckCurrentState()
    {
        ShowControls(hasVehicle: Frame is not null, DismantleData.HasMountedParts);
        vehicleLoading = SetFrameItem(Frame);
        ShowVehicleInfo();
    }

    /// <summary>Updates the crane after the vehicle has changed or lost a part.</summary>
    void UpdateCrane() => CheckCurrentState();

    /// <summary>Shows the vehicle's name, how many parts have come off it, and the time until it has lost all parts.</summary>
    void ShowVehicleInfo()
    {
        var vehicle = Frame;
        if (vehicle is null)
        {
            runningTimer.StopTimer();
            mainSlotDropFrame.UpdateItemCell(item: null);
            return;
        }

        itemName.Content = vehicle.GetItemName();
        var slot = DismantleData.currentFrameSlot!;
        foreach (var partCell in dismantleItemStoredComponents)
            partCell.ShowCollectableCount(slot.GetAmountItemToCollect(partCell.ItemConfigId, ServerTime));
        if (DismantleData.HasMountedParts)
            ShowRemainingTime(slot);
    }

    /// <summary>Shows the controls for an empty crane, for a vehicle that still has parts, or for one that has lost all of them.</summary>
    void ShowControls(bool hasVehicle, bool hasMountedParts)
    {
        mainPanel.SetActive(hasVehicle);
        storedContent.SetActive(hasVehicle);
        slotContent.SetActive(!hasVehicle);

        // the controls below are parts of the main panel, so they are never visible without a vehicle
        completedContent.SetActive(!hasMountedParts);
        runningTimer.Object.SetActive(hasMountedParts);
        hcHurryUpButton.Object.SetActive(hasMountedParts);

        // ShowRemainingTime shows this button again if an ad is available
        adHurryUpButton.Object.SetActive(false);
    }

    /// <summary>Shows when the last part will come off, and the buttons with which the player can shorten this time.</summary>
    void ShowRemainingTime(DismantleFrameSlot slot)
    {
        runningTimer.SetTimer(slot.endTime, totalTime: slot.endTime - slot.startTime);
        hcHurryUpButton.OfferToFinishForGems(onPaid: () => HurryUp(withAd: false).Forget(),
            text: StringTables.Get(TextTables.Common, "hurry_up"), workEndTime: slot.endTime);

        // FillAdButton also shows the button, if an ad is available
        adHurryUpButton.FillAdButton(_ => HurryUp(withAd: true).Forget());
        var minutesSavedByAd = GameData.ScrapyardSettings.frameTab.GetTimeSavedByAd().TotalMinutes;
        adHurryUpButton.SetHurryTextFromMinutes((float)minutesSavedByAd, slot.endTime);
    }

    /// <summary>Hangs a vehicle or a vehicle frame on the crane, with the parts that haven't come off yet. Null empties the crane.</summary>
    async Task SetFrameItem(RuntimeItemData? vehicle)
    {
        var vehicleId = vehicle?.playerItemId ?? "";
        var isAlreadyHanging = hangingFrameId == vehicleId;
        var isHanging = isAlreadyHanging || await ReplaceVehicle(vehicle, vehicleId);
        if (isHanging)
            RemoveMissingParts();
    }

    /// <summary>Shows which parts the vehicle still has. Some may have come off while the page was closed.</summary>
    void RemoveMissingParts() => spawnedFrame?.SetEnabledParts(GetNotDismantledItems());

    /// <summary>Removes the vehicle from the crane and hangs the next one on it. Returns false if there is none to hang.</summary>
    async Task<bool> ReplaceVehicle(RuntimeItemData? nextVehicle, string nextVehicleId)
    {
        hangingFrameId = nextVehicleId;
        spawnedFrame?.Object.Destroy();
        spawnedFrame = null;
        return nextVehicle is not null && await LoadAndHangVehicle(nextVehicle);
    }

    /// <summary>Builds the model of a vehicle or vehicle frame, and hangs it on the crane.</summary>
    /// <returns>False if the item isn't a vehicle, or if the crane needs another vehicle in the meantime.</returns>
    async Task<bool> LoadAndHangVehicle(RuntimeItemData item)
    {
        if (item.Definition.assemblyItemData is not { } vehicleSettings)
            return false;

        // a vehicle frame looks like the vehicle that can be built from it, but unpainted
        var isFrame = item.Definition.itemType == ItemType.FRAME;
        var modelName = isFrame ? vehicleSettings.newItemId : item.itemConfigId;
        var vehicle = await VehicleFactory.LoadAndBuildVehicle(scrapyardRoom.vehicleParent, vehicleSettings, modelName);
        if (vehicle is null)
            return false;

        // ReplaceVehicle changes this id when another vehicle is put on the crane
        var isStillNeeded = !IsDestroyed && hangingFrameId == item.playerItemId;
        if (!isStillNeeded)
        {
            vehicle.Object.Destroy();
            return false;
        }

        HangVehicle(vehicle, item);
        return true;
    }

    void HangVehicle(AssembledItemView vehicle, RuntimeItemData item)
    {
        spawnedFrame = vehicle;
        vehicle.SetItemData(item, hidden: false);
        if (item.Definition.itemType == ItemType.FRAME)
            vehicle.ShowAsUnfinished();
        else
            vehicle.ShowAsFinished();
        scrapyardRoom.HangVehicle(vehicle);
    }

    /// <summary>Returns the ids of the parts that are still on the dismantled vehicle, in the order in which they will come off.</summary>
    static string[] GetNotDismantledItems()
    {
        var allParts = DismantleData.currentFrameSlot?.partsSalvaged ?? [];
        return [.. allParts.Where(static part => part.salvageAt > ServerTime).Select(static part => part.part)];
    }

    /// <summary>Removes the next part from the vehicle when its time has come. Loads the scrapyard's data again after the last part.</summary>
    protected override void OnStep()
    {
        if (IsDismantlingPaused || Frame is null)
            return;

        var nextPart = DismantleData.currentFramePartSalvaged;
        if (nextPart is null || nextPart.salvageAt > ServerTime)
            return;

        AnimatePartsComingOff([nextPart.part]);
        DismantleData.UpdateNextPart();
        UpdateCrane();

        var hasMountedParts = DismantleData.HasMountedParts;
        if (!hasMountedParts)
            SendRequest(() => DismantleRequests.GetDismantleInfo(building.PlayerBuildingId)).Forget();
    }

    /// <summary>Removes parts from the vehicle on the crane, and lets them fly to the list from which the player collects them.</summary>
    void AnimatePartsComingOff(ReadOnlySpan<string> parts)
    {
        if (parts.IsEmpty || spawnedFrame is null)
            return;

        Send(new TriggerAudio(partSound));
        scrapyardRoom.LetWorkerWatchParts();
        foreach (var partId in parts)
        {
            var part = spawnedFrame.FindPart(partId, isMounted: true);

            // the vehicle throws off the part when it gets this event
            Send(new TriggerAssemblePartFeedback(partId, TriggerAssemblePartFeedback.AssembleFeedbackType.DISMANTLE));
            var partCell = dismantleItemStoredComponents.Find(cell => cell.ItemConfigId == partId);
            if (partCell is not null && part is not null)
                AnimatePartToCell(partCell, part).Forget();
        }
    }

    /// <summary>Lets a picture of a part that the vehicle throws off fly on to the part's cell. The cell counts the part when it arrives.</summary>
    async Task AnimatePartToCell(DismantleItemStoredComponent partCell, AssembledPartView part)
    {
        partCell.AddArrivingPart();
        var areaAfterThrow = GetAreaAfterThrow(part);

        // the part then disappears, and the picture takes its place
        await Wait.Seconds(AssembledPartView.ThrowSeconds);
        if (!partCell.IsDestroyed && !IsDestroyed)
            FlyPictureToCell(partCell, areaAfterThrow);
    }

    /// <summary>Returns the area of the screen that a part covers after the vehicle has thrown it off.</summary>
    Box2 GetAreaAfterThrow(AssembledPartView part)
    {
        var model = spawnedFrame!.bodyModel!.Model;
        var mesh = model.GetPartMesh(model.FindPartIndex(part.partVisual.Name), "");
        var bounds = mesh.Bounds.Transform(part.partVisual.LocalToWorld);
        var throwDistance = part.displacedPartRef.Position - part.partVisual.Position;
        return World.Cameras.WorldToScreen(new Box3(bounds.Min + throwDistance, bounds.Max + throwDistance)) ?? default;
    }

    /// <summary>Lets a picture of a part fly to the part's cell.</summary>
    /// <param name="start">The area of the screen that the part covers on the crane. At first, the picture is as large.</param>
    void FlyPictureToCell(DismantleItemStoredComponent partCell, Box2 start)
    {
        const float flightSeconds = 0.7f;

        // a picture has an empty margin around the part
        const float pictureSizePerPartSize = 1.1f;
        var sizeInCell = partCell.picture.Rect.Size.X;
        var flyingPicture = Object.AddEmptyPicture(sizeInCell);
        flyingPicture.PinAt(Anchor.Centre, size: new(sizeInCell));
        flyingPicture.Picture = partCell.picture.Picture;
        flyingPicture.Object.Position = new(start.Centre, 0);

        // at the end, the picture is as large as the one in the cell
        var startSize = MathF.Max(start.Width, start.Height) / Object.WorldScale.Y * pictureSizePerPartSize;
        flyingPicture.Object.LocalScale = new(startSize / sizeInCell);
        flyingPicture.Object.TweenScale(Vector3.One, flightSeconds, Ease.QuadInOut);
        flyingPicture.Object.TweenPosition(partCell.picture.Object.Position, flightSeconds, Ease.QuadInOut).OnEnd = () =>
        {
            flyingPicture.Object.Destroy();
            partCell.CountArrivedPart();
        };
    }

    /// <summary>Called when the player has dropped an item on the crane. Returns false if it stays in the storage.</summary>
    async Task<bool> ValidateSlotCondition(SlotDropItem slot, ItemCell droppedItem)
    {
        var item = droppedItem.runtimeItemData;
        var isVehicle = item?.Definition.assemblyItemData is not null;
        return isVehicle && await TryHangOnCrane(item!);
    }

    /// <summary>Asks for a confirmation if the vehicle is valuable, and hangs it on the crane. Returns false if it stays in the storage.</summary>
    async Task<bool> TryHangOnCrane(RuntimeItemData vehicle)
    {
        var isConfirmed = await building.confirmationPopup.ConfirmDismantling(vehicle, GetPartsText(vehicle));
        if (!isConfirmed)
            return false;

        Send(new TriggerAudio(droppedSound));
        var response = await RunRequest(() => HangVehicleOnRaisedHook(vehicle.playerItemId));
        var isHanging = response is not null;
        if (isHanging)
            CloseVehicleList();
        return isHanging;
    }

    /// <summary>Closes the list of vehicles, so that the player doesn't tap a vehicle by accident when the list appears again.</summary>
    void CloseVehicleList() => inventory.Close();

    /// <summary>Sends the request that hangs a vehicle on the hook above the picture, and lets the hook come down with the vehicle.</summary>
    async Task<GetDismantleInfoResponse?> HangVehicleOnRaisedHook(string playerItemId)
    {
        try
        {
            FadeControls(opacity: 0);
            await Wait.Seconds(FadeSeconds);
            return await SendAndUpdatePage(
                () => DismantleRequests.PostDismantleAddItem(building.PlayerBuildingId, DismantleTab.FRAME, playerItemId, SlotNumber));
        }
        finally
        {
            LowerHook();
        }
    }

    /// <summary>Returns a text that says how many parts the player gets for a vehicle or vehicle frame, and what they are worth.</summary>
    static string GetPartsText(RuntimeItemData vehicle)
    {
        // the parts of a frame are random, so their total price isn't known
        var isFrame = vehicle.Definition.itemType == ItemType.FRAME;
        if (isFrame)
            return ItemInfoViewFrameDismantle.FormatPartCount(vehicle.Definition);

        var parts = vehicle.Definition.assemblyItemData!.parts;
        var totalPrice = parts.Sum(static part => GameData.Items.GetItemById(part.itemConfigId)!.Data.price);
        var textFormat = StringTables.Get(TextTables.Dismantling, "scrap_parts");
        return TextFormat.FillPlaceholders(textFormat, parts.Length, DismantleConfirmationPopup.FormatCoins(totalPrice));
    }

    /// <summary>Collects all vehicle parts of one kind, and lets them fly into the storage.</summary>
    async Task CollectItem(DismantleItemStoredComponent part)
    {
        // the counter in the corner must not count the parts before they have reached it
        itemTopHud.WaitForItem();
        var response = await RequestPartsOfKind(part.ItemConfigId);
        var collectedCount = response?.itemsCollected.Length ?? 0;
        if (collectedCount > 0 && !IsDestroyed)
            ItemCardFlight.StartFromCard(Object, part.ItemConfigId, part.picture, itemTopHud.iconPosition, () => CountCollectedParts(collectedCount));
        else
            StopWaitingForParts();
        if (response is null || IsDestroyed)
            return;

        // the server removes the vehicle from the crane when the last part has been collected
        var isCraneEmpty = Frame is null;
        if (isCraneEmpty)
            await LiftVehicleAway();
        else
            UpdatePage();
    }

    /// <summary>Called when collected parts have reached the counter.</summary>
    void CountCollectedParts(int count)
    {
        StopWaitingForParts();
        var reward = new RewardValueData { rewardType = EnumType.ITEM, rewardSubType = CurrencyType.ITEM, value = count };
        Send(new TriggerUpdateTypeRewardUpdatable(reward));
    }

    /// <summary>Lets the counter show the stored items again, and shows the player's new experience and other rewards.</summary>
    void StopWaitingForParts()
    {
        if (!itemTopHud.IsDestroyed)
            itemTopHud.EndWaitingForItem();
        HelperCore.ApplyDelayedUpdates();
    }

    /// <summary>Lets the crane lift the vehicle out of the picture. The empty hook stays there.</summary>
    async Task LiftVehicleAway()
    {
        try
        {
            FadeControls(opacity: 0);
            await scrapyardRoom.RaiseHook();

            // removes the vehicle from the hook, which the player can't see now
            UpdatePage();
        }
        finally
        {
            LowerHook();
        }
    }

    /// <summary>Asks the server for all parts of one kind that have come off the vehicle.</summary>
    async Task<PostDismantleFrameCollectResponse?> RequestPartsOfKind(string itemConfigId)
    {
        // the response must not let the parts fly into the storage, because the caller does this
        var responseEffects = GameData.Get<RuntimeGameUpdateResponseFeedback>().Data;
        PreventFlyingItems(responseEffects);
        try
        {
            return await RunRequest(() => SendCollectRequest(itemConfigId));
        }
        finally
        {
            AllowFlyingItems(responseEffects);
        }
    }

    static void PreventFlyingItems(GameUpdateResponseFeedbackData responseEffects) =>
        responseEffects.SetStopGameUpdateParticleFeedback(stop: true);

    static void AllowFlyingItems(GameUpdateResponseFeedbackData responseEffects) =>
        responseEffects.SetStopGameUpdateParticleFeedback(stop: false);

    Task<PostDismantleFrameCollectResponse?> SendCollectRequest(string itemConfigId) =>
        SendAndRemoveDueParts(() => DismantleRequests.PostDismantleFrameCollect(building.PlayerBuildingId, SlotNumber, itemConfigId));

    /// <summary>Lets the parts come off earlier, for a watched ad or for gems.</summary>
    Task HurryUp(bool withAd)
    {
        var adLocation = withAd ? AdLocationIds.HurryFrameDismantling : "";
        return SendRequest(() => DismantleRequests.PostDismantleFrameHurryUp(building.PlayerBuildingId, withAd, adLocation, SlotNumber));
    }

    /// <summary>Sends a request and updates the page to the response. Does nothing while another request is running.</summary>
    Task SendRequest<T>(Func<Task<WebResult<T>>> request) where T : GetDismantleInfoResponse => RunRequest(() => SendAndUpdatePage(request));

    /// <summary>Runs a method that sends a request, unless another request is running. Meanwhile, no parts come off the vehicle.</summary>
    /// <returns>The response, or null if the request wasn't sent or has failed.</returns>
    async Task<T?> RunRequest<T>(Func<Task<T?>> send) where T : GetDismantleInfoResponse
    {
        IsDismantlingPaused = true;
        try
        {
            return await building.SendRequest(send);
        }
        finally
        {
            IsDismantlingPaused = false;
        }
    }

    /// <summary>Sends a request and updates the page to the response. The task ends when the vehicle on the crane is visible.</summary>
    async Task<T?> SendAndUpdatePage<T>(Func<Task<WebResult<T>>> request) where T : GetDismantleInfoResponse
    {
        var response = await SendAndRemoveDueParts(request);
        if (response is not null && !IsDestroyed)
        {
            UpdatePage();
            await vehicleLoading;
        }

        return response;
    }

    /// <summary>Sends a request, then removes all vehicle parts that are due. These can be several if the player has paid to shorten the wait.</summary>
    async Task<T?> SendAndRemoveDueParts<T>(Func<Task<WebResult<T>>> request) where T : GetDismantleInfoResponse
    {
        var partsBefore = GetNotDismantledItems();
        var response = await DismantleData.WaitAndStoreResponse(request());
        if (response is null || IsDestroyed)
            return response;

        // selects the slot, because this may be the first response that contains it
        DismantleData.SetSelectedSlot(SlotNumber);

        // the parts come off in the order of this array, so the first ones are missing now
        var partsNow = GetNotDismantledItems();
        var removedCount = Math.Max(0, partsBefore.Length - partsNow.Length);
        AnimatePartsComingOff(partsBefore.AsSpan(0, removedCount));
        return response;
    }

    /// <summary>Shows the controls again, and lets the hook come down if a vehicle hangs on it.</summary>
    void LowerHook()
    {
        // the player may have left the scrapyard in the meantime, or only this page
        if (!scrapyardRoom.IsDestroyed && Frame is not null)
            scrapyardRoom.LowerHook();
        if (!IsDestroyed)
            FadeControls(opacity: 1);
    }

    void FadeControls(float opacity)
    {
        foreach (var group in fadingControls)
        {
            World.Tweens.Kill(group);
            group.TweenAlpha(opacity, FadeSeconds);
        }
    }
}
