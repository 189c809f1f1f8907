namespace Vantor;

/// <summary>The crane of the scrapyard: a frame hangs there and loses part after part.</summary>
public partial class DismantleFrameMenu : Component
{
    const int SlotNumber = 1;

    static readonly SorterItemsSettings frames = new()
    {
        possibleItemTypes = ItemTypeFlag.FRAME | ItemTypeFlag.ASSEMBLED_ITEM,
        sorterDictionary = { [ItemSorter.PRICE] = new(false, 0) },
    };

    public SlotDropItem mainSlotDropFrame = null!;
    public NewInventory inventory = null!;
    public CostButtonUI hcHurryUpButton = null!;
    public TimerUI runningTimer = null!;
    public Text itemName = null!;
    public SceneObject mainPanel = null!, slotContent = null!, storedContent = null!, completedContent = null!;
    public PlayAudioData droppedSound = new() { audioClip = AudioList.DISMANTLE_RELEASE, audioType = AudioType.SFX }, partSound = new() { audioClip = AudioList.SCRAPYARD_PART_OFF, audioType = AudioType.SFX };

    readonly List<DismantleItemStoredComponent> dismantleItemStoredComponents = [];
    ScrapYard yard = null!;
    DismantleBuildingMenu building = null!;
    AssembledItemView? spawnedFrame;
    string hanging = "";
    bool pausedCheckUpdate = true;

    static RuntimeDismantleData Record => Containers.Get<RuntimeDismantleScriptable>().Data;

    static DateTime Now => GameTimeController.GetServerCurrentTime();

    RuntimeItemData? Frame => Record.currentFrameSlot is { } slot && slot.HasItem() ? slot.item : null;

    public IReadOnlyList<DismantleItemStoredComponent> Parts => dismantleItemStoredComponents;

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

    /// <summary>Shows the frame, and what has come off it.</summary>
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
                dismantleItemStoredComponents[index].Fill(Containers.Get<DatabaseItemsScriptable>().GetItemById(plan.parts[index].itemConfigId)!.Data);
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
        SetFrameItem(frame).Forget();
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
        hcHurryUpButton.FillCheckTimeHcCostButton(() => DoHcHurryUp().Forget(), StringTables.Get(Texts.Base, "hurry_up"), slot.endTime);
        hcHurryUpButton.SetSourcePage(canGoToStore: true, sourcePage: "");
    }

    /// <summary>A frame hangs there in primer, a vehicle in its colours; both only with the parts that they still lose.</summary>
    async Task SetFrameItem(RuntimeItemData? frame)
    {
        if (hanging != (frame?.playerItemId ?? ""))
        {
            hanging = frame?.playerItemId ?? "";
            spawnedFrame?.Object.Destroy();
            spawnedFrame = null;
            if (frame?.Kind.assemblyItemData is not { } plan)
                return;
            var isFrame = frame.Kind.itemType == ItemType.FRAME;
            var vehicle = await Vehicles.Load(yard.place, plan, isFrame ? plan.newItemId : frame.itemConfigId);
            if (vehicle is null || IsDestroyed || hanging != frame.playerItemId)
            {
                vehicle?.Object.Destroy();
                return;
            }
            spawnedFrame = vehicle;
            vehicle.SetItemData(frame, hidden: false);
            vehicle.SetMaterial(isFrame ? ItemState.BROKEN : ItemState.NORMAL, hideItem: false, onlyShadow: false);
            yard.Hang(vehicle);
            spawnedFrame.SetEnabledParts(GetNotDismantledItems());
        }
    }

    static IEnumerable<string> GetNotDismantledItems() => Record.currentFrameSlot!.partsSalvaged.Where(static part => part.salvageAt > Now).Select(static part => part.part);

    protected override void OnStep()
    {
        if (pausedCheckUpdate || Frame is null || Record.currentFramePartSalvaged is not { } next || next.salvageAt > Now)
            return;
        Send(new TriggerAssemblePartFeedback(next.part, TriggerAssemblePartFeedback.AssembleFeedbackType.DISMANTLE));
        Send(new TriggerAudio(partSound));
        Record.SetNextValidPart();
        CheckCurrentState();
    }

    /// <summary>One drop sends one request, whoever else tells of it.</summary>
    async Task<bool> ValidateSlotCondition(SlotDropItem slot, ItemCell droppedItem)
    {
        if (droppedItem.runtimeItemData is not { Kind.assemblyItemData: not null } item || !await NotificationHelper.CheckAndConfirmImportantItem(GameFeature.DISMANTLE, item)
            || !await Ask(() => Record.Ask(DismantleRequests.PostDismantleAddItem(building.PlayerBuildingId, DismantleTab.FRAME, item.playerItemId, SlotNumber))))
            return false;
        // whoever taps once too often after the last part must not give away the next frame
        inventory.Close();
        Send(new TriggerAudio(droppedSound));
        return true;
    }

    Task CollectItem(string itemConfigId) => Ask(() => Record.Ask(DismantleRequests.PostDismantleFrameCollect(building.PlayerBuildingId, SlotNumber, itemConfigId)));

    Task DoHcHurryUp() => Ask(() => Record.Ask(DismantleRequests.PostDismantleFrameHurryUp(building.PlayerBuildingId, false, "", SlotNumber)));

    async Task<bool> Ask<T>(Func<Task<T?>> request) where T : GetDismantleInfoResponse
    {
        pausedCheckUpdate = true;
        if (!await building.Ask(async () => await request() is not null))
        {
            pausedCheckUpdate = false;
            return false;
        }
        Record.SetSelectedSlot(SlotNumber);
        TakeOffMissed();
        SetCurrentSlot();
        pausedCheckUpdate = false;
        return true;
    }

    /// <summary>What came off all at once goes without a flight.</summary>
    void TakeOffMissed()
    {
        if (spawnedFrame is not null && Frame?.playerItemId == hanging && !Record.HasPartSavage)
            spawnedFrame.SetEnabledParts([]);
    }
}
