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
        var playerBuildingId = GetBuildingId(buildingType) ?? throw new InvalidOperationException($"The player has no {buildingType}");
        return LoadWorkshopData(playerBuildingId);
    }

    /// <summary>Shows the workshop's machines and the storage list, when the page opens.</summary>
    public override void FillMenu()
    {
        base.FillMenu();
        Refresh();

        // the page may have been rebuilt while the camera showed a single machine
        if (room.IsShowingMachine)
            ShowMachineRow();

        var leftEndOfRow = new Vector2(0, 1);
        slotRow.scroll.ScrollPosition = leftEndOfRow;
        OpenOrCloseDrawer();

        // the first step of the tutorial points at a slot of this page
        if (WorkshopTutorial != TutorialStageType.None)
            Send(new TriggerTargetReferencesTutorial(Object, WorkshopTutorial, OptionalTutorial.FirstStepName));
    }

    /// <summary>Returns the text key of what the worker says. An empty string hides the speech balloon.</summary>
    protected virtual string GetSpeechKey(bool isReady, bool isWorking) => "";

    /// <summary>Applies the benefits of the building's level to the workshop's data.</summary>
    protected virtual void SetBenefits(Func<BenefitType, float> getBenefitValue) { }

    public override void Exit()
    {
        base.Exit();
        inventory.Close();
    }

    /// <summary>Updates the machines and the storage list to the workshop's current data.</summary>
    public override void Refresh()
    {
        ApplyBenefitsOfLevel();

        var workshop = WorkshopData;
        while (machines.Count > workshop.slots.Count)
            RemoveLastMachine();
        for (var index = 0; index < workshop.slots.Count; index++)
        {
            if (index == machines.Count)
                AddMachine();
            machines[index].Fill(workshop.slots[index].slotNumber);
        }

        ShowExtraSlots(workshop.boughtSlots, SlotPrices.Prices, SlotPrices.RentalLimit, rentedSlots: workshop.GetAmountRentedSlots());
        inventory.LastFill?.Invoke();
    }

    void ApplyBenefitsOfLevel()
    {
        var building = GetBuilding(buildingType);
        if (building?.GetBuildingData() is { } levelData)
            SetBenefits(benefit => levelData.GetBenefitValue(building.minorLevel, benefit));
    }

    void AddMachine()
    {
        var machine = BuildMachineControls(room.GetOrBuildMachine(machines.Count));
        machines.Add(machine);
        LinkMachineControls(machine);
    }

    /// <summary>Empties and hides the last machine, because its slot no longer exists.</summary>
    void RemoveLastMachine()
    {
        var controlsOfMachine = machines[^1];
        controlsOfMachine.machine.ShowSlot(null, TimeSpan.Zero);
        controlsOfMachine.machine.Object.SetActive(false);
        controlsOfMachine.Object.Destroy();
        machines.RemoveAt(machines.Count - 1);
    }

    protected override void OnStep()
    {
        // the server's responses no longer contain a rented slot after its rent has expired
        var hasSlotCountChanged = machines.Count != WorkshopData.slots.Count;
        if (hasSlotCountChanged)
            Refresh();
        foreach (var machineControls in machines)
            machineControls.CheckTimeWhileHidden();

        // behind the player's machines, the room shows one covered machine for each slot that is for sale
        slotRow.frontRowSlotCount = machines.Count;
        room.SetMachineCounts(ownedCount: machines.Count, coveredCount: CountSlotsForSale());
        HideControlsOfCoveredMachine();
        UpdateSpeech();
    }

    /// <summary>Hides the controls of a new machine until the sheet has flown away.</summary>
    void HideControlsOfCoveredMachine()
    {
        var scale = room.IsSheetFlyingAway ? 0.001f : 1;
        var newestControls = machines[^1].Object;
        if (newestControls.LocalScale.X != scale)
            newestControls.LocalScale = new(scale);
    }

    /// <summary>Returns how many slots the player can buy or rent now.</summary>
    int CountSlotsForSale()
    {
        // the row shows the player's own slots, and then those for sale
        var slots = slotRow.SlotsParent.Children;
        var visibleCount = 0;
        for (var index = 0; index < slots.Count; index++)
            if (slots[index].IsActiveSelf)
                visibleCount++;

        var ownCount = machines.Count;
        return visibleCount - ownCount;
    }

    /// <summary>Updates what the worker says. Some workshops have no speech balloon.</summary>
    void UpdateSpeech()
    {
        if (dialogText is null)
            return;

        var speechKey = ChooseSpeechKey();
        if (speechKey == shownSpeechKey)
            return;

        shownSpeechKey = speechKey;
        var hasSpeech = speechKey.Length > 0;
        var speechBalloon = dialogText.Object.Parent!;
        speechBalloon.SetActive(hasSpeech);
        if (hasSpeech)
            dialogText.Localize(new(TextTables.WorkshopsTableName, speechKey));
    }

    string ChooseSpeechKey()
    {
        // the worker says nothing during a tutorial, because another character is speaking
        if (HelperCore.HasTutorial())
            return "";

        var isAnyReady = false;
        var isAnyInUse = false;
        foreach (var machineControls in machines)
        {
            isAnyReady |= machineControls.machine.State == WorkshopMachineState.Finished;
            isAnyInUse |= !machineControls.slotDropItem.IsFree;
        }

        return GetSpeechKey(isAnyReady, isAnyInUse);
    }

    /// <summary>Sends a request to the server and returns its result. Does nothing while another request is running, and then returns false or null.</summary>
    public Task<T?> SendRequest<T>(Func<Task<T>> request) => requestRunner.RunUnlessBusy(request);

    /// <summary>Sends a request that puts an item into a machine, and plays a sound if it succeeds.</summary>
    protected async Task<bool> SendAddRequest(Func<Task<bool>> request)
    {
        var isAdded = await SendRequest(request);
        if (isAdded)
            Send(new TriggerAudio(addItemSound));
        return isAdded;
    }

    /// <summary>Sends a request that takes an item out of a machine. If it succeeds, the item flies to the counter of stored items.</summary>
    /// <param name="card">The card that shows the item on the result page.</param>
    protected async Task<bool> SendCollectRequest(RuntimeItemData? item, UIItemCard card, Func<Task<bool>> request)
    {
        // the rewards appear as soon as the server has answered
        room.StartRewardsAboveMachine();
        var isCollected = await SendRequest(request);
        if (!isCollected)
            return false;

        if (item is not null)
            FinishCollecting(item, card.itemIcon!);
        Refresh();
        return true;
    }

    /// <summary>Lets the picture of a collected item fly to the counter of stored items. Also deletes the analytics notes about the work on it.</summary>
    void FinishCollecting(RuntimeItemData item, Image cardPicture)
    {
        GameData.SlotMetadata.ResetMetadata(Feature, item.playerItemId);

        // after a failed repair, the player may have thrown the item away
        var isInStorage = GameData.Inventory.itemsData.Exists(stored => stored.playerItemId == item.playerItemId);
        if (isInStorage)
            storageCounter.ReceiveItem(item.itemConfigId, cardPicture);
    }

    public bool CanCollectItem() => GameData.Inventory.HasSpace();

    /// <summary>Moves the camera to a machine and hides the controls. If the machine is null, shows the whole row again.</summary>
    public void ShowMachine(WorkshopMachine? machine)
    {
        var wasShowingMachine = room.IsShowingMachine;
        room.ShowMachine(machine);
        if (machine is not null)
            controls.Hide();
        else if (wasShowingMachine)
            // until the camera has moved back from the machine, the controls would appear in the wrong places
            CallLater(WorkshopRoom.CloseUpBlendSeconds, ShowControlsOfMachineRow);
    }

    /// <summary>Shows the controls again, unless the player has opened another machine in the meantime.</summary>
    void ShowControlsOfMachineRow()
    {
        if (!room.IsShowingMachine)
            controls.Show();
    }

    /// <summary>Shows the whole row again, and closes the hoods of machines whose item wasn't collected.</summary>
    public void ShowMachineRow()
    {
        ShowMachine(null);
        foreach (var machineControls in machines)
        {
            if (machineControls.machine.State == WorkshopMachineState.Finished)
                machineControls.machine.CloseHood();
            machineControls.UpdateSlotState();
        }
    }

    // --- slots, for others

    public override SlotDropItem? GetEmptySlot() => machines.Find(static machine => machine.slotDropItem.IsFree)?.slotDropItem;

    public SlotDropItem? GetSlotDropItem(int slotNumber) => machines.Find(machine => machine.slotNumber == slotNumber)?.slotDropItem;

    public SlotDropItem? GetSlotDropItem(string itemConfigId) =>
        machines.Find(machine => machine.slotDropItem.GetItemCell()?.runtimeItemData?.itemConfigId == itemConfigId)?.slotDropItem;

    public SlotDropItem GetSlotByIndex(int index) => machines[index].slotDropItem;
}
