namespace Vantor;

/// <summary>The base of the pages of workshops: a row of machines, and a storage list from which items are dragged onto them.</summary>
public abstract partial class WorkshopMenu<TMachine, TSlot> : ItemSlotsMenu, ISlotManager
    where TMachine : WorkshopSlotController, new() where TSlot : WorkshopSlotData, new()
{
    public Text? dialogText;
    public PlayAudioData addItemSound = new();

    readonly List<TMachine> machines = [];
    WorkshopRoom room = null!;
    string? shownSpeech;

    public IReadOnlyList<TMachine> Machines => machines;

    protected abstract PlayerWorkshopData<TSlot> Record { get; }

    protected abstract (PurchasableValueSlot[] Prices, int RentalLimit) SlotTerms { get; }

    protected abstract GameFeature Feature { get; }

    /// <summary>The tutorial that explains these machines. None if there isn't one.</summary>
    protected virtual TutorialStageType WorkshopTutorial => TutorialStageType.None;

    /// <summary>The benefit of the building that determines the number of slots.</summary>
    protected virtual BenefitType SlotBenefit => BenefitType.SLOTS;

    static PlayerInventoryData Items => DataContainers.Get<RuntimePlayerInventoryScriptable>().Data;

    /// <summary>Clears the record and loads it from the server.</summary>
    protected abstract Task LoadRecord(string playerBuildingId);

    /// <summary>Links a machine to this page.</summary>
    protected abstract void LinkMachine(TMachine machine);

    public override Task Load()
    {
        DataContainers.Get<RuntimePreloadScriptable>().Data.LoadBuildingDependencies(buildingType);
        return LoadRecord(GetBuildingId(buildingType) ?? throw new InvalidOperationException($"The player has no {buildingType}"));
    }

    public override void FillMenu()
    {
        base.FillMenu();
        Refresh();
        // the page may have been rebuilt after a change of language, while a machine was open
        if (room.IsShowingMachine)
            ReturnToRow();
        row.scroll.Position = new(0, 1);
        OpenOrCloseDrawer();
        if (WorkshopTutorial != TutorialStageType.None)
            Send(new TriggerTargetReferencesTutorial(Object, "", WorkshopTutorial, [OptionalTutorial.FirstStep]));
    }

    /// <summary>Returns the text key of what the worker says now. An empty string hides the speech bubble.</summary>
    protected virtual string GetSpeech(bool isReady, bool isWorking) => "";

    /// <summary>Applies the benefits of the building's level to the record.</summary>
    protected virtual void SetBenefits(Func<BenefitType, float> valueOf) { }

    public override void Exit()
    {
        base.Exit();
        inventory.Close();
    }

    public override void Refresh()
    {
        if (GetBuilding(buildingType) is { } building && building.GetBuildingData() is { } level)
            SetBenefits(benefit => level.GetBenefitValue(building.minorLevel, benefit));
        var record = Record;
        while (machines.Count > record.slots.Count)
        {
            // removes the machine together with its slot
            machines[^1].machine.Show(null, TimeSpan.Zero);
            machines[^1].machine.Object.SetActive(false);
            machines[^1].Object.Destroy();
            machines.RemoveAt(machines.Count - 1);
        }
        for (var index = 0; index < record.slots.Count; index++)
        {
            if (index == machines.Count)
            {
                machines.Add(BuildMachine(room.GetMachine(index)));
                LinkMachine(machines[index]);
            }
            machines[index].Fill(record.slots[index].slotNumber);
        }
        ShowMoreSlots(record.boughtSlots, SlotTerms.Prices, SlotTerms.RentalLimit, record.GetAmountRentedSlots());
        inventory.LastFill?.Invoke();
    }

    protected override void OnStep()
    {
        // any answer of the server may have removed an expired rented slot
        if (machines.Count != Record.slots.Count)
            Refresh();
        var (slots, visibleSlots) = (row.Slots.Children, 0);
        for (var index = 0; index < slots.Count; index++)
            visibleSlots += slots[index].ActiveSelf ? 1 : 0;
        row.frontPlaceCount = machines.Count;
        room.SetMachineCounts(machines.Count, visibleSlots - machines.Count);
        UpdateSpeech();
    }

    void UpdateSpeech()
    {
        if (dialogText is null)
            return;
        var (isReady, isWorking) = (false, false);
        foreach (var machine in machines)
        {
            isReady |= machine.machine.State == MachineState.Ready;
            isWorking |= !machine.slotDropItem.IsFree;
        }
        // the worker is silent while a tutorial speaks
        var speech = HelperCore.HasTutorial() ? "" : GetSpeech(isReady, isWorking);
        if (speech == shownSpeech)
            return;
        shownSpeech = speech;
        dialogText.Object.Parent!.SetActive(speech.Length > 0);
        if (speech.Length > 0)
            dialogText.Localized(new(Texts.Workshops, speech));
    }

    /// <summary>Sends a request. Only one runs at a time; further ones are ignored.</summary>
    public Task<bool> SendRequest(Func<Task<bool>> request) => requests.Run(request);

    /// <summary>Sends a request that puts an item into a machine, and plays a sound if it succeeds.</summary>
    protected async Task<bool> SendAddRequest(Func<Task<bool>> request)
    {
        if (!await SendRequest(request))
            return false;
        Send(new TriggerAudio(addItemSound));
        return true;
    }

    /// <summary>Sends a request that takes an item out of a machine. If it succeeds, the notes about the item are deleted.</summary>
    protected async Task<bool> SendCollectRequest(RuntimeItemData? item, Func<Task<bool>> request)
    {
        if (!await SendRequest(request))
            return false;
        if (item is not null)
            DataContainers.Get<RuntimeSlotsMetadata>().Data.ResetMetadata(Feature, item.playerItemId);
        Refresh();
        return true;
    }

    public bool CanCollectItem() => Items.HasSpace();

    /// <summary>Hides the controls and moves the camera to a machine that is about to open. Null returns to the whole row.</summary>
    public void ShowMachine(WorkshopMachine? machine)
    {
        var wasClose = room.IsShowingMachine;
        room.ShowMachine(machine);
        if (machine is not null)
            controls.DoTween(false);
        else if (wasClose)
            // the controls appear when the camera is back, because only then they are over their machines
            CallLater(WorkshopMachine.TrembleSeconds, () =>
            {
                if (!room.IsShowingMachine)
                    controls.DoTween(true);
            });
    }

    /// <summary>Returns to the whole row, and closes the hoods over items that weren't collected.</summary>
    public void ReturnToRow()
    {
        ShowMachine(null);
        foreach (var machine in machines)
        {
            if (machine.machine.State == MachineState.Ready)
                machine.machine.CloseHood();
            machine.UpdateSlotState();
        }
    }

    // --- slots, for others

    public override SlotDropItem? GetEmptySlot() => machines.Find(static machine => machine.slotDropItem.IsFree)?.slotDropItem;

    public SlotDropItem? GetSlotDropItem(int slotNumber) => machines.Find(machine => machine.slotNumber == slotNumber)?.slotDropItem;

    public SlotDropItem? GetSlotDropItem(string itemConfigId) =>
        machines.Find(machine => machine.slotDropItem.GetItemCell()?.runtimeItemData?.itemConfigId == itemConfigId)?.slotDropItem;

    public SlotDropItem GetSlotByIndex(int index) => machines[index].slotDropItem;
}
