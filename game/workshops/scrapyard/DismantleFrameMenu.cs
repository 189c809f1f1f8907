namespace Vantor;

/// <summary>The tab of the scrapyard with the crane. A vehicle or vehicle frame hangs on the crane and loses its parts one after another.</summary>
public partial class DismantleFrameMenu : Component
{
    const int SlotNumber = 1;

    /// <summary>Seconds in which the curtain closes or opens.</summary>
    const float timeMoveCurtain = 0.4f;

    /// <summary>Seconds for which the curtain stays closed.</summary>
    const float timeCurtain = 0.2f;

    static readonly SorterItemsSettings frameFilters = new()
    {
        possibleItemTypes = ItemTypeFlag.FRAME | ItemTypeFlag.ASSEMBLED_ITEM,
        sorterDictionary = { [ItemSorter.PRICE] = new(false, 0) },
    };

    public SlotDropItem mainSlotDropFrame = null!;
    public NewInventory inventory = null!;
    public CostButtonUI hcHurryUpButton = null!;
    public AdButton adHurryUpButton = null!;
    public TimerUI runningTimer = null!;

    /// <summary>The counter that shows how full the storage is. Collected vehicle parts fly to it.</summary>
    public UIStorageTopHudEntry itemTopHud = null!;

    /// <summary>The curtain that hides the crane while a vehicle is hung on it or removed from it.</summary>
    public CurtainTransition feedbackCurtain = null!;
    public Text itemName = null!;
    public SceneObject mainPanel = null!, slotContent = null!, storedContent = null!, completedContent = null!;
    public PlayAudioData droppedSound = new() { audioClip = AudioList.DISMANTLE_RELEASE, audioType = AudioType.SFX },
        partSound = new() { audioClip = AudioList.SCRAPYARD_PART_OFF, audioType = AudioType.SFX };

    readonly List<DismantleItemStoredComponent> dismantleItemStoredComponents = [];
    ScrapyardRoom scrapyardRoom = null!;
    DismantleBuildingMenu building = null!;
    AssembledItemView? spawnedFrame;
    Task frameLoading = Task.CompletedTask;
    string hangingFrameId = "";
    bool pausedCheckUpdate = true;

    static RuntimeDismantleData DismantleData => GameData.Get<RuntimeDismantleScriptable>().Data;

    static GameUpdateResponseFeedbackData Feedback => GameData.Get<RuntimeGameUpdateResponseFeedback>().Data;

    static DateTime ServerTime => GameTimeController.GetServerCurrentTime();

    RuntimeItemData? Frame => DismantleData.currentFrameSlot is { } slot && slot.HasItem() ? slot.item : null;

    public IReadOnlyList<DismantleItemStoredComponent> PartCells => dismantleItemStoredComponents;

    // removes the vehicle from the 3D scrapyard, which continues to exist when this page is rebuilt after a change of language
    protected override void OnDestroyed() => spawnedFrame.NullIfDestroyed()?.Object.Destroy();

    public void OnEnterPage()
    {
        inventory.RefillList?.Invoke();
        DismantleData.SetSelectedSlot(SlotNumber);
        SetCurrentSlot();
        if (Frame is null)
            inventory.Open();
        pausedCheckUpdate = false;
    }

    public void OnExitPage()
    {
        pausedCheckUpdate = true;
        inventory.Close();
    }

    SlotDropItem? GetEmptySlot() => Frame is null && mainSlotDropFrame.IsFree ? mainSlotDropFrame : null;

    /// <summary>Updates the page to show the vehicle on the crane, and the parts that have come off it.</summary>
    void SetCurrentSlot()
    {
        if (IsDestroyed)
            return;

        var frameData = Frame?.Definition.assemblyItemData;
        for (var index = 0; index < frameData?.parts.Length; index++)
        {
            if (index == dismantleItemStoredComponents.Count)
                dismantleItemStoredComponents.Add(DismantleItemStoredComponent.Build(storedContent, part => CollectItem(part).Forget()));
            if (dismantleItemStoredComponents[index].GetItemConfigId != frameData.parts[index].itemConfigId)
                dismantleItemStoredComponents[index].Fill(GameData.Items.GetItemById(frameData.parts[index].itemConfigId)!.Data);
        }

        for (var index = 0; index < dismantleItemStoredComponents.Count; index++)
            dismantleItemStoredComponents[index].Object.SetActive(index < frameData?.parts.Length);
        CheckCurrentState();
    }

    void CheckCurrentState()
    {
        var frame = Frame;
        var slot = DismantleData.currentFrameSlot;
        mainPanel.SetActive(frame is not null);
        storedContent.SetActive(frame is not null);
        slotContent.SetActive(frame is null);
        completedContent.SetActive(!DismantleData.HasPartSavage);
        runningTimer.Object.SetActive(DismantleData.HasPartSavage);
        hcHurryUpButton.Object.SetActive(DismantleData.HasPartSavage);
        adHurryUpButton.Object.SetActive(false);
        frameLoading = SetFrameItem(frame);
        if (frame is null)
        {
            runningTimer.StopTimer();
            mainSlotDropFrame.UpdateItemCell(null);
            return;
        }

        itemName.Content = frame.GetItemName();
        foreach (var part in dismantleItemStoredComponents)
            part.UpdateUpdatable(slot!.GetAmountItemToCollect(part.GetItemConfigId, ServerTime));
        if (!DismantleData.HasPartSavage)
            return;

        runningTimer.SetTimer(slot!.endTime, null, slot.endTime - slot.startTime);
        hcHurryUpButton.FillCheckTimeHcCostButton(() => HurryUp(withAd: false).Forget(), StringTables.Get(TextTables.Common, "hurry_up"), slot.endTime);
        adHurryUpButton.FillAdButton(_ => HurryUp(withAd: true).Forget());
        adHurryUpButton.SetHurryTextFromMinutes(
            (float)GameData.Get<SettingsDismantleScriptable>().Data.frameTab.GetTimeSavedByAd().TotalMinutes, slot.endTime);
    }

    /// <summary>Hangs a vehicle or a vehicle frame on the crane, with the parts that haven't come off yet.</summary>
    async Task SetFrameItem(RuntimeItemData? frame)
    {
        if (hangingFrameId != (frame?.playerItemId ?? ""))
        {
            hangingFrameId = frame?.playerItemId ?? "";
            spawnedFrame?.Object.Destroy();
            spawnedFrame = null;
            if (frame?.Definition.assemblyItemData is not { } frameData)
                return;

            var isFrame = frame.Definition.itemType == ItemType.FRAME;
            var vehicle = await VehicleFactory.LoadAndBuildVehicle(scrapyardRoom.vehicleParent, frameData, isFrame ? frameData.newItemId : frame.itemConfigId);
            if (vehicle is null || IsDestroyed || hangingFrameId != frame.playerItemId)
            {
                vehicle?.Object.Destroy();
                return;
            }

            spawnedFrame = vehicle;
            vehicle.SetItemData(frame, hidden: false);
            vehicle.SetMaterial(isFrame ? ItemState.BROKEN : ItemState.NORMAL, hideItem: false, onlyShadow: false);
            scrapyardRoom.HangVehicle(vehicle);
        }

        // removes the parts that have come off the vehicle while the page was closed
        spawnedFrame?.SetEnabledParts(GetNotDismantledItems());
    }

    /// <summary>Returns the ids of the parts that are still on the dismantled vehicle, in the order in which they will come off.</summary>
    static string[] GetNotDismantledItems() =>
        [.. (DismantleData.currentFrameSlot?.partsSalvaged ?? []).Where(static part => part.salvageAt > ServerTime).Select(static part => part.part)];

    protected override void OnStep()
    {
        if (pausedCheckUpdate || Frame is null || DismantleData.currentFramePartSalvaged is not { } next || next.salvageAt > ServerTime)
            return;

        AnimatePartsComingOff([next.part]);
        DismantleData.SetNextValidPart();
        CheckCurrentState();
        if (!DismantleData.HasPartSavage)
            SendRequest(() => DismantleRequests.GetDismantleInfo(building.PlayerBuildingId)).Forget();
    }

    /// <summary>Removes parts from the vehicle on the crane, and lets them fly to the list from which the player collects them.</summary>
    void AnimatePartsComingOff(ReadOnlySpan<string> parts)
    {
        if (parts.IsEmpty || spawnedFrame is null)
            return;

        Send(new TriggerAudio(partSound));
        foreach (var partId in parts)
        {
            Send(new TriggerAssemblePartFeedback(partId, TriggerAssemblePartFeedback.AssembleFeedbackType.DISMANTLE));
            if (dismantleItemStoredComponents.Find(cell => cell.GetItemConfigId == partId) is not { } partCell)
                continue;
            partCell.AddArrivingPart();
            AnimateFlyingParts(partCell, 1, World.Cameras.WorldToScreen(spawnedFrame.Object.Position) with { Z = 0 },
                partCell.picture.Object.Position, _ => partCell.CountArrivedPart());
        }
    }

    static void AnimateFlyingParts(DismantleItemStoredComponent part, int amount, Vector3 from, Vector3 to, Action<RewardValueData> onArrived) =>
        Send(new TriggerRewardEvent(
            [new ParticleRewardData(new() { rewardType = EnumType.ITEM, rewardSubType = CurrencyType.ITEM, value = amount }, from, new(to.X, to.Y), onArrived,
                forceUseEndPosition: true, showText: false, part.picture.Picture)]));

    /// <summary>
    /// Called when the player has dropped a vehicle or vehicle frame on the crane. Asks for a confirmation if it is valuable. Returns false if it stays in the
    /// storage.
    /// </summary>
    async Task<bool> ValidateSlotCondition(SlotDropItem slot, ItemCell droppedItem)
    {
        if (droppedItem.runtimeItemData is not { Definition.assemblyItemData: not null } item
            || !await NotificationHelper.CheckAndConfirmImportantItem(GameFeature.DISMANTLE, item)
            || !await building.confirmationPopup.ConfirmDismantling(item, GetPartsText(item)))
            return false;

        Send(new TriggerAudio(droppedSound));
        if (await SendRequest(() => DismantleRequests.PostDismantleAddItem(building.PlayerBuildingId, DismantleTab.FRAME, item.playerItemId, SlotNumber),
            isBehindCurtain: true) is null)
            return false;

        // closes the storage list, so that an extra tap after the last part was collected doesn't select another vehicle frame for dismantling
        inventory.Close();
        return true;
    }

    /// <summary>Returns a text with the number of parts that the player gets. Adds their total price, except for a frame, whose parts are random.</summary>
    static string GetPartsText(RuntimeItemData vehicle)
    {
        if (vehicle.Definition.itemType == ItemType.FRAME)
            return ItemInfoViewFrameDismantle.FormatPartCount(vehicle.Definition);

        var parts = vehicle.Definition.assemblyItemData!.parts;
        var items = GameData.Items;
        return TextFormat.FillPlaceholders(StringTables.Get(TextTables.Dismantling, "scrap_parts"), parts.Length,
            DismantleConfirmationPopup.FormatCoins(parts.Sum(part => items.GetItemById(part.itemConfigId)!.Data.price)));
    }

    /// <summary>
    /// Collects all vehicle parts of one kind, which fly into the storage. Experience and other rewards are shown when the parts have arrived.
    /// </summary>
    async Task CollectItem(DismantleItemStoredComponent part)
    {
        Feedback.SetStopGameUpdateParticleFeedback(true);
        PostDismantleFrameCollectResponse? response;
        try
        {
            response = await SendRequest(() => DismantleRequests.PostDismantleFrameCollect(building.PlayerBuildingId,
                SlotNumber, part.GetItemConfigId), showsResult: false);
        }
        finally
        {
            Feedback.SetStopGameUpdateParticleFeedback(false);
        }

        if (response is null)
            return;

        if (response.itemsCollected.Length == 0 || IsDestroyed)
            Send(new TriggerCheckAndUpdate());
        else
            AnimateFlyingParts(part, response.itemsCollected.Length, part.picture.Object.Position, itemTopHud.GetIconPosition(), static reward =>
            {
                Send(new TriggerUpdateTypeRewardUpdatable(reward));
                Send(new TriggerCheckAndUpdate());
            });
        if (Frame is null)
            await ChangeBehindCurtain(Show);
        else
            SetCurrentSlot();

        Task Show()
        {
            SetCurrentSlot();
            return frameLoading;
        }
    }

    Task HurryUp(bool withAd) => SendRequest(() => DismantleRequests.PostDismantleFrameHurryUp(building.PlayerBuildingId, withAd,
        withAd ? AdLocationIds.HurryFrameDismantling : "", SlotNumber));

    /// <summary>Sends a request, then updates the page. Does nothing while another request is running.</summary>
    async Task<T?> SendRequest<T>(Func<Task<WebResult<T>>> request, bool isBehindCurtain = false, bool showsResult = true) where T : GetDismantleInfoResponse
    {
        T? response = null;
        pausedCheckUpdate = true;
        try
        {
            await building.SendRequest(async () =>
            {
                if (isBehindCurtain)
                    await ChangeBehindCurtain(Change);
                else
                    await Change();
                return response is not null;
            });
        }
        finally
        {
            pausedCheckUpdate = false;
        }

        return response;

        async Task Change()
        {
            var mounted = GetNotDismantledItems();
            response = await DismantleData.SendRequest(request());
            if (response is null || IsDestroyed)
                return;

            DismantleData.SetSelectedSlot(SlotNumber);

            // removes all vehicle parts that are now due, which can be several if the player has paid to shorten the wait
            AnimatePartsComingOff(mounted.AsSpan(0, Math.Max(0, mounted.Length - GetNotDismantledItems().Length)));
            if (!showsResult)
                return;

            SetCurrentSlot();
            await frameLoading;
        }
    }

    /// <summary>Closes the curtain, makes a change behind it, and opens it again.</summary>
    async Task ChangeBehindCurtain(Func<Task> change)
    {
        feedbackCurtain.DoTween(true);
        try
        {
            await Wait.Seconds(timeMoveCurtain + timeCurtain);
            await change();
        }
        finally
        {
            if (!IsDestroyed)
                feedbackCurtain.DoTween(false);
        }
    }
}
