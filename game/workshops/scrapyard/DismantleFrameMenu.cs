namespace Vantor;

/// <summary>The crane of the scrapyard. A frame hangs on it and loses its parts one after another.</summary>
public partial class DismantleFrameMenu : Component
{
    const int SlotNumber = 1;

    /// <summary>The seconds in which the curtain closes, and for which it then stays closed.</summary>
    const float timeMoveCurtain = 0.4f, timeCurtain = 0.2f;

    static readonly SorterItemsSettings frames = new()
    {
        possibleItemTypes = ItemTypeFlag.FRAME | ItemTypeFlag.ASSEMBLED_ITEM,
        sorterDictionary = { [ItemSorter.PRICE] = new(false, 0) },
    };

    public SlotDropItem mainSlotDropFrame = null!;
    public NewInventory inventory = null!;
    public CostButtonUI hcHurryUpButton = null!;
    public AdButton adHurryUpButton = null!;
    public TimerUI runningTimer = null!;

    /// <summary>Shows how full the storage is. Collected parts fly to it.</summary>
    public UIStorageTopHudEntry itemTopHud = null!;

    /// <summary>The curtain that is closed while a frame appears or disappears.</summary>
    public CurtainTransition feedbackCurtain = null!;
    public Text itemName = null!;
    public SceneObject mainPanel = null!, slotContent = null!, storedContent = null!, completedContent = null!;
    public PlayAudioData droppedSound = new() { audioClip = AudioList.DISMANTLE_RELEASE, audioType = AudioType.SFX },
        partSound = new() { audioClip = AudioList.SCRAPYARD_PART_OFF, audioType = AudioType.SFX };

    readonly List<DismantleItemStoredComponent> dismantleItemStoredComponents = [];
    ScrapyardRoom yard = null!;
    DismantleBuildingMenu building = null!;
    AssembledItemView? spawnedFrame;
    Task frameLoading = Task.CompletedTask;
    string hangingFrameId = "";
    bool pausedCheckUpdate = true;

    static RuntimeDismantleData Record => DataContainers.Get<RuntimeDismantleScriptable>().Data;

    static GameUpdateResponseFeedbackData Feedback => DataContainers.Get<RuntimeGameUpdateResponseFeedback>().Data;

    static DateTime Now => GameTimeController.GetServerCurrentTime();

    RuntimeItemData? Frame => Record.currentFrameSlot is { } slot && slot.HasItem() ? slot.item : null;

    public IReadOnlyList<DismantleItemStoredComponent> Parts => dismantleItemStoredComponents;

    // removes the vehicle, because the scrapyard stays when only its page is rebuilt after a change of language
    protected override void OnDestroyed() => spawnedFrame.OrNull()?.Object.Destroy();

    public void OnEnterPage()
    {
        inventory.LastFill?.Invoke();
        Record.SetSelectedSlot(SlotNumber);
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

    /// <summary>Shows the frame, and the parts that have come off it.</summary>
    void SetCurrentSlot()
    {
        if (IsDestroyed)
            return;
        var plan = Frame?.Kind.assemblyItemData;
        for (var index = 0; index < plan?.parts.Length; index++)
        {
            if (index == dismantleItemStoredComponents.Count)
                dismantleItemStoredComponents.Add(DismantleItemStoredComponent.Build(storedContent, part => CollectItem(part).Forget()));
            if (dismantleItemStoredComponents[index].GetItemConfigId != plan.parts[index].itemConfigId)
                dismantleItemStoredComponents[index].Fill(DataContainers.Get<DatabaseItemsScriptable>().GetItemById(plan.parts[index].itemConfigId)!.Data);
        }
        for (var index = 0; index < dismantleItemStoredComponents.Count; index++)
            dismantleItemStoredComponents[index].Object.SetActive(index < plan?.parts.Length);
        CheckCurrentState();
    }

    void CheckCurrentState()
    {
        var (frame, slot) = (Frame, Record.currentFrameSlot);
        mainPanel.SetActive(frame is not null);
        storedContent.SetActive(frame is not null);
        slotContent.SetActive(frame is null);
        completedContent.SetActive(!Record.HasPartSavage);
        runningTimer.Object.SetActive(Record.HasPartSavage);
        hcHurryUpButton.Object.SetActive(Record.HasPartSavage);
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
            part.UpdateUpdatable(slot!.GetAmountItemToCollect(part.GetItemConfigId, Now));
        if (!Record.HasPartSavage)
            return;
        runningTimer.SetTimer(slot!.endTime, null, slot.endTime - slot.startTime);
        hcHurryUpButton.FillCheckTimeHcCostButton(() => HurryUp(withAd: false).Forget(), StringTables.Get(Texts.Base, "hurry_up"), slot.endTime);
        adHurryUpButton.FillAdButton(_ => HurryUp(withAd: true).Forget());
        adHurryUpButton.SetHurryTextFromMinutes(
            (float)DataContainers.Get<SettingsDismantleScriptable>().Data.frameTab.GetTimeSavedByAd().TotalMinutes, slot.endTime);
    }

    /// <summary>Hangs a frame (in primer) or a vehicle (in its colours) on the crane, with the parts that haven't come off yet.</summary>
    async Task SetFrameItem(RuntimeItemData? frame)
    {
        if (hangingFrameId != (frame?.playerItemId ?? ""))
        {
            hangingFrameId = frame?.playerItemId ?? "";
            spawnedFrame?.Object.Destroy();
            spawnedFrame = null;
            if (frame?.Kind.assemblyItemData is not { } plan)
                return;
            var isFrame = frame.Kind.itemType == ItemType.FRAME;
            var vehicle = await VehicleFactory.Load(yard.vehicleParent, plan, isFrame ? plan.newItemId : frame.itemConfigId);
            if (vehicle is null || IsDestroyed || hangingFrameId != frame.playerItemId)
            {
                vehicle?.Object.Destroy();
                return;
            }
            spawnedFrame = vehicle;
            vehicle.SetItemData(frame, hidden: false);
            vehicle.SetMaterial(isFrame ? ItemState.BROKEN : ItemState.NORMAL, hideItem: false, onlyShadow: false);
            yard.HangVehicle(vehicle);
        }
        // removes the parts that came off while the page was closed
        spawnedFrame?.SetEnabledParts(GetNotDismantledItems());
    }

    /// <summary>Returns the ids of the parts that are still mounted, in the order in which they will come off.</summary>
    static string[] GetNotDismantledItems() =>
        [.. (Record.currentFrameSlot?.partsSalvaged ?? []).Where(static part => part.salvageAt > Now).Select(static part => part.part)];

    protected override void OnStep()
    {
        if (pausedCheckUpdate || Frame is null || Record.currentFramePartSalvaged is not { } next || next.salvageAt > Now)
            return;
        RemoveParts([next.part]);
        Record.SetNextValidPart();
        CheckCurrentState();
        if (!Record.HasPartSavage)
            SendRequest(() => DismantleRequests.GetDismantleInfo(building.PlayerBuildingId)).Forget();
    }

    /// <summary>Removes parts from the frame, and lets them fly to the cells in which they are collected.</summary>
    void RemoveParts(ReadOnlySpan<string> parts)
    {
        if (parts.IsEmpty || spawnedFrame is null)
            return;
        Send(new TriggerAudio(partSound));
        foreach (var part in parts)
        {
            Send(new TriggerAssemblePartFeedback(part, TriggerAssemblePartFeedback.AssembleFeedbackType.DISMANTLE));
            if (dismantleItemStoredComponents.Find(one => one.GetItemConfigId == part) is not { } stored)
                continue;
            stored.AddArrivingPart();
            Fly(stored, 1, World.Cameras.ToScreen(spawnedFrame.Object.Position) with { Z = 0 }, stored.picture.Object.Position, _ => stored.CountArrivedPart());
        }
    }

    static void Fly(DismantleItemStoredComponent part, int amount, Vector3 from, Vector3 to, Action<RewardValueData> landed) => Send(new TriggerRewardEvent(
        [new ParticleRewardData(new() { rewardType = EnumType.ITEM, rewardSubType = CurrencyType.ITEM, value = amount }, from, new(to.X, to.Y), landed,
            forceUseEndPosition: true, showText: false, part.picture.Picture)]));

    /// <summary>Puts a dropped frame or vehicle on the crane. Valuable ones need a confirmation. Returns false if the item stays in the storage.</summary>
    async Task<bool> ValidateSlotCondition(SlotDropItem slot, ItemCell droppedItem)
    {
        if (droppedItem.runtimeItemData is not { Kind.assemblyItemData: not null } item
            || !await NotificationHelper.CheckAndConfirmImportantItem(GameFeature.DISMANTLE, item)
            || item.Kind.itemType == ItemType.ASSEMBLED_ITEM && !await building.question.Confirm(item, DescribeParts(item)))
            return false;
        Send(new TriggerAudio(droppedSound));
        if (await SendRequest(() => DismantleRequests.PostDismantleAddItem(building.PlayerBuildingId, DismantleTab.FRAME, item.playerItemId, SlotNumber),
            isBehindCurtain: true) is null)
            return false;
        // closes the storage list, so that one tap too many on the last part doesn't select the next frame
        inventory.Close();
        return true;
    }

    /// <summary>Returns a text with the number and the total price of the parts of a finished vehicle, which gives one part of each kind.</summary>
    static string DescribeParts(RuntimeItemData vehicle)
    {
        var (parts, items) = (vehicle.Kind.assemblyItemData!.parts, DataContainers.Get<DatabaseItemsScriptable>());
        return TextFormat.Fill(StringTables.Get(Texts.Dismantle, "scrap_parts"), parts.Length,
            DismantleConfirmation.FormatPrice(parts.Sum(part => items.GetItemById(part.itemConfigId)!.Data.price)));
    }

    /// <summary>Collects the parts of one kind, which fly into the storage. Other gains are shown when they have arrived.</summary>
    async Task CollectItem(DismantleItemStoredComponent part)
    {
        Feedback.SetStopGameUpdateParticleFeedback(true);
        PostDismantleFrameCollectResponse? answer;
        try
        {
            answer = await SendRequest(() => DismantleRequests.PostDismantleFrameCollect(building.PlayerBuildingId,
                SlotNumber, part.GetItemConfigId), show: false);
        }
        finally
        {
            Feedback.SetStopGameUpdateParticleFeedback(false);
        }
        if (answer is null)
            return;
        if (answer.itemsCollected.Length == 0 || IsDestroyed)
            Send(new TriggerCheckAndUpdate());
        else
            Fly(part, answer.itemsCollected.Length, part.picture.Object.Position, itemTopHud.GetIconPosition(), static reward =>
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
        withAd ? AdLocations.HurryFrameDismantling : "", SlotNumber));

    /// <summary>Sends a request and shows its result. Only one request runs at a time.</summary>
    async Task<T?> SendRequest<T>(Func<Task<WebResult<T>>> request, bool isBehindCurtain = false, bool show = true) where T : GetDismantleInfoResponse
    {
        T? answer = null;
        pausedCheckUpdate = true;
        try
        {
            await building.SendRequest(async () =>
            {
                if (isBehindCurtain)
                    await ChangeBehindCurtain(Change);
                else
                    await Change();
                return answer is not null;
            });
        }
        finally
        {
            pausedCheckUpdate = false;
        }
        return answer;

        async Task Change()
        {
            var mounted = GetNotDismantledItems();
            answer = await Record.SendRequest(request());
            if (answer is null || IsDestroyed)
                return;
            Record.SetSelectedSlot(SlotNumber);
            // after the player has paid to shorten the wait, all parts that are due come off at once
            RemoveParts(mounted.AsSpan(0, Math.Max(0, mounted.Length - GetNotDismantledItems().Length)));
            if (!show)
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
