namespace Vantor;

/// <summary>The base of the workshops' pages. It shows a row of machines, and a storage list from which the player drags items to them.</summary>
public abstract partial class WorkshopMenu<TMachine, TSlot> : ItemSlotsMenu, ISlotManager
    where TMachine : WorkshopSlotController, new() where TSlot : WorkshopSlotData, new()
{
    public Text? dialogText;
    public PlayAudioData addItemSound = new();

    readonly List<TMachine> machines = [];
    WorkshopRoom room = null!;
    string? shownSpeechKey;

    public IReadOnlyList<TMachine> Machines => machines;

    protected abstract PlayerWorkshopData<TSlot> WorkshopData { get; }

    protected abstract (PurchasableValueSlot[] Prices, int RentalLimit) SlotPrices { get; }

    protected abstract GameFeature Feature { get; }

    /// <summary>The tutorial that explains these machines; None if there isn't one.</summary>
    protected virtual TutorialStageType WorkshopTutorial => TutorialStageType.None;

    /// <summary>The benefit of the building's level that determines the number of slots.</summary>
    protected virtual BenefitType SlotCountBenefit => BenefitType.SLOTS;

    /// <summary>Clears the workshop's data and loads it from the server.</summary>
    protected abstract Task LoadWorkshopData(string playerBuildingId);

    /// <summary>Gives the controls of a machine a reference to this page.</summary>
    protected abstract void LinkMachineControls(TMachine machine);

    public override Task Load()
    {
        GameData.PreloadState.LoadBuildingDependencies(buildingType);
        return LoadWorkshopData(GetBuildingId(buildingType) ?? throw new InvalidOperationException($"The player has no {buildingType}"));
    }

    public override void FillMenu()
    {
        base.FillMenu();
        Refresh();

        // returns to the row of machines, if the page has been rebuilt while the camera showed a single machine
        if (room.IsShowingMachine)
            ShowMachineRow();
        slotRow.scroll.ScrollPosition = new(0, 1);
        OpenOrCloseDrawer();
        if (WorkshopTutorial != TutorialStageType.None)
            Send(new TriggerTargetReferencesTutorial(Object, WorkshopTutorial, OptionalTutorial.FirstStepName));
    }

    /// <summary>Returns the text key of what the worker says. An empty string hides the speech bubble.</summary>
    protected virtual string GetSpeechKey(bool isReady, bool isWorking) => "";

    /// <summary>Applies the benefits of the building's level to the workshop's data.</summary>
    protected virtual void SetBenefits(Func<BenefitType, float> getBenefitValue) { }

    public override void Exit()
    {
        base.Exit();
        inventory.Close();
    }

    public override void Refresh()
    {
        if (GetBuilding(buildingType) is { } building && building.GetBuildingData() is { } levelData)
            SetBenefits(benefit => levelData.GetBenefitValue(building.minorLevel, benefit));
        var record = WorkshopData;
        while (machines.Count > record.slots.Count)
        {
            // empties and hides the machine whose slot no longer exists
            machines[^1].machine.ShowSlot(null, TimeSpan.Zero);
            machines[^1].machine.Object.SetActive(false);
            machines[^1].Object.Destroy();
            machines.RemoveAt(machines.Count - 1);
        }

        for (var index = 0; index < record.slots.Count; index++)
        {
            if (index == machines.Count)
            {
                machines.Add(BuildMachineControls(room.GetOrBuildMachine(index)));
                LinkMachineControls(machines[index]);
            }

            machines[index].Fill(record.slots[index].slotNumber);
        }

        ShowExtraSlots(record.boughtSlots, SlotPrices.Prices, SlotPrices.RentalLimit, record.GetAmountRentedSlots());
        inventory.RefillList?.Invoke();
    }

    protected override void OnStep()
    {
        // updates the page if a slot is missing, because any response with the workshop's slots may lack a rented slot that has expired
        if (machines.Count != WorkshopData.slots.Count)
            Refresh();
        var slots = slotRow.SlotsParent.Children;
        var visibleSlots = 0;
        for (var index = 0; index < slots.Count; index++)
            visibleSlots += slots[index].IsActiveSelf ? 1 : 0;
        slotRow.frontRowSlotCount = machines.Count;
        room.SetMachineCounts(machines.Count, visibleSlots - machines.Count);
        UpdateSpeech();
    }

    void UpdateSpeech()
    {
        if (dialogText is null)
            return;

        var isReady = false;
        var isWorking = false;
        foreach (var machine in machines)
        {
            isReady |= machine.machine.State == WorkshopMachineState.Finished;
            isWorking |= !machine.slotDropItem.IsFree;
        }

        // the worker says nothing during a tutorial, because another character is speaking
        var speech = HelperCore.HasTutorial() ? "" : GetSpeechKey(isReady, isWorking);
        if (speech == shownSpeechKey)
            return;

        shownSpeechKey = speech;
        dialogText.Object.Parent!.SetActive(speech.Length > 0);
        if (speech.Length > 0)
            dialogText.Localize(new(TextTables.WorkshopsTableName, speech));
    }

    /// <summary>Sends a request to the server. Does nothing while another request is running.</summary>
    public Task<bool> SendRequest(Func<Task<bool>> request) => requestRunner.RunUnlessBusy(request);

    /// <summary>Sends a request that puts an item into a machine, and plays a sound if it succeeds.</summary>
    protected async Task<bool> SendAddRequest(Func<Task<bool>> request)
    {
        if (!await SendRequest(request))
            return false;
        Send(new TriggerAudio(addItemSound));
        return true;
    }

    /// <summary>Sends a request that takes an item out of a machine. If it succeeds, also deletes the analytics notes about the work on this item.</summary>
    protected async Task<bool> SendCollectRequest(RuntimeItemData? item, Func<Task<bool>> request)
    {
        if (!await SendRequest(request))
            return false;

        if (item is not null)
            GameData.Get<RuntimeSlotsMetadata>().Data.ResetMetadata(Feature, item.playerItemId);
        Refresh();
        return true;
    }

    public bool CanCollectItem() => GameData.Inventory.HasSpace();

    /// <summary>Moves the camera to a machine and hides the controls. If the machine is null, shows the whole row again.</summary>
    public void ShowMachine(WorkshopMachine? machine)
    {
        var wasShowingMachine = room.IsShowingMachine;
        room.ShowMachine(machine);
        if (machine is not null)
            controls.DoTween(false);
        else if (wasShowingMachine)
            // waits until the camera has moved back from the machine, because the controls would appear in the wrong places before that
            CallLater(WorkshopMachine.HoodTrembleSeconds, () =>
            {
                if (!room.IsShowingMachine)
                    controls.DoTween(true);
            });
    }

    /// <summary>Shows the whole row again, and closes the hoods of machines whose item wasn't collected.</summary>
    public void ShowMachineRow()
    {
        ShowMachine(null);
        foreach (var machine in machines)
        {
            if (machine.machine.State == WorkshopMachineState.Finished)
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
