namespace Vantor;

/// <summary>Base of the pages in the rooms of workshops: a row of machines, and the drawer from which finds are dragged onto them.</summary>
public abstract partial class WorkshopMenu<TMachine, TSlot> : PlacesMenu, ISlotManager where TMachine : WorkshopSlotController, new() where TSlot : WorkshopSlotData, new()
{
    public Text? dialogText;
    public PlayAudioData addItemSound = new();

    readonly List<TMachine> machines = [];
    WorkshopRoom room = null!;
    string? said;

    public IReadOnlyList<TMachine> Machines => machines;

    protected abstract PlayerWorkshopData<TSlot> Record { get; }

    protected abstract (PurchasableValueSlot[] Prices, int RentalLimit) Places { get; }

    protected abstract GameFeature Feature { get; }

    /// <summary>Speaks of the machines here; None where nobody does.</summary>
    protected virtual TutorialStageType Lesson => TutorialStageType.None;

    /// <summary>The benefit that counts the places.</summary>
    protected virtual BenefitType SlotBenefit => BenefitType.SLOTS;

    static PlayerInventoryData Items => Containers.Get<RuntimePlayerInventoryScriptable>().Data;

    /// <summary>Forgets the record, and fetches it anew.</summary>
    protected abstract Task LoadRecord(string playerBuildingId);

    /// <summary>Tells a machine where it belongs.</summary>
    protected abstract void Own(TMachine machine);

    public override Task Load()
    {
        Containers.Get<RuntimePreloadScriptable>().Data.LoadBuildingDependencies(buildingType);
        return LoadRecord(GetBuildingId(buildingType) ?? throw new InvalidOperationException($"The player has no {buildingType}"));
    }

    public override void FillMenu()
    {
        base.FillMenu();
        Refresh();
        // a machine may have been open when the page was built anew in another language
        if (room.IsClose)
            CoverAgain();
        row.scroll.Position = new(0, 1);
        OpenDrawer();
        if (Lesson != TutorialStageType.None)
            Send(new TriggerTargetReferencesTutorial(Object, "", Lesson, [DoorStage.FirstStep]));
    }

    /// <summary>What somebody who works here says now, by its key; empty for nothing.</summary>
    protected virtual string GetSpeech(bool isReady, bool isWorking) => "";

    /// <summary>Takes over what the building's level does for the work.</summary>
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
            // its machine goes with the place
            machines[^1].machine.Show(null, TimeSpan.Zero);
            machines[^1].machine.Object.SetActive(false);
            machines[^1].Object.Destroy();
            machines.RemoveAt(machines.Count - 1);
        }
        for (var index = 0; index < record.slots.Count; index++)
        {
            if (index == machines.Count)
            {
                machines.Add(BuildMachine(room.MachineAt(index)));
                Own(machines[index]);
            }
            machines[index].Fill(record.slots[index].slotNumber);
        }
        ShowFurtherPlaces(record.boughtSlots, Places.Prices, Places.RentalLimit, record.GetAmountRentedSlots());
        inventory.LastFill?.Invoke();
    }

    protected override void OnStep()
    {
        // any answer may tell that the day of a rented place is over
        if (machines.Count != Record.slots.Count)
            Refresh();
        var (slots, seen) = (row.Slots.Children, 0);
        for (var index = 0; index < slots.Count; index++)
            seen += slots[index].ActiveSelf ? 1 : 0;
        row.inFront = machines.Count;
        room.SetPlaces(machines.Count, seen - machines.Count);
        Speak();
    }

    void Speak()
    {
        if (dialogText is null)
            return;
        var (isReady, isWorking) = (false, false);
        foreach (var machine in machines)
        {
            isReady |= machine.machine.State == MachineState.Ready;
            isWorking |= !machine.slotDropItem.IsFree;
        }
        // nobody says two things at a time
        var speech = HelperCore.HasTutorial() ? "" : GetSpeech(isReady, isWorking);
        if (speech == said)
            return;
        said = speech;
        dialogText.Object.Parent!.SetActive(speech.Length > 0);
        if (speech.Length > 0)
            dialogText.Localized(new(Texts.Workshops, speech));
    }

    /// <summary>Sends one request after another: what is tapped while one runs does nothing.</summary>
    public Task<bool> Ask(Func<Task<bool>> request) => requests.Do(request);

    /// <summary>The same for a find that goes into a machine.</summary>
    protected async Task<bool> AskToAdd(Func<Task<bool>> request)
    {
        if (!await Ask(request))
            return false;
        Send(new TriggerAudio(addItemSound));
        return true;
    }

    /// <summary>The same for one that comes out, whose notes are no longer needed.</summary>
    protected async Task<bool> AskToCollect(RuntimeItemData? item, Func<Task<bool>> request)
    {
        if (!await Ask(request))
            return false;
        if (item is not null)
            Containers.Get<RuntimeSlotsMetadata>().Data.ResetMetadata(Feature, item.playerItemId);
        Refresh();
        return true;
    }

    public bool CanCollectItem() => Items.HasSpace();

    /// <summary>Leaves everything aside but the machine that is about to be opened.</summary>
    public void LookAt(WorkMachine? machine)
    {
        var wasClose = room.IsClose;
        room.LookAt(machine);
        if (machine is not null)
            controls.DoTween(false);
        else if (wasClose)
            // the slots stand over their machines only when the camera is back
            CallLater(WorkMachine.BreathSeconds, () =>
            {
                if (!room.IsClose)
                    controls.DoTween(true);
            });
    }

    /// <summary>Goes back to the row, and lowers the hoods over what was looked at and left there.</summary>
    public void CoverAgain()
    {
        LookAt(null);
        foreach (var machine in machines)
        {
            if (machine.machine.State == MachineState.Ready)
                machine.machine.Cover();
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
