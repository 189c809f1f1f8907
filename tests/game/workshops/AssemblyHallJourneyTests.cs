using Vantor.Assemble;

namespace Tests.Game.Workshops;

public sealed class AssemblyHallJourneyTests() : WorkshopJourneyTest(SamplePlayerProgress.Full)
{
    /// <summary>The speech bubble in which a character asks the player to reveal a finished vehicle. Null while it is closed.</summary>
    static CharacterDialogView? RevealQuestion => World.Current.Scenes.FindAll<GenericCharacterDialog>()
        .Select(static talk => talk.currentCharacterDialogView).FirstOrDefault(static view => view is not null);

    /// <summary>Waits until the player can answer the question.</summary>
    void WaitForRevealQuestion() => RunUntil(static () => RevealQuestion is { acceptButton.button.CanBeTapped: true });

    AssembleBuildingMenu EnterHall(FrameType vehicleType)
    {
        var hall = RuntimeAssembleScriptable.GetHall(vehicleType).FindBuilding()!;
        HelperCity.GoDirectlyTo(hall.playerBuildingId, moveCamera: true, openBuildingDirectly: true);
        return WaitForWorkshop<AssembleBuildingMenu>();
    }

    /// <summary>Closes the offer to hire a manager, which opens by itself.</summary>
    static void CloseManagerOffer(AssembleBuildingMenu menu) => menu.managerController.popUpManager.ClosePopUp();

    /// <summary>Taps a vehicle frame in the drawer, which puts the frame into the selected slot.</summary>
    void PressFrame(AssembleBuildingMenu menu, string frameItemId)
    {
        var drawer = menu.Object.GetInBranch<AssembleSelectFramesMenu>()!.inventory;
        Press(GetItemCells(drawer).First(cell => cell.runtimeItemData!.itemConfigId == frameItemId));
    }

    /// <summary>Returns how many parts of this kind the vehicle in the selected slot still needs.</summary>
    static int CountMissingParts(AssembleBuildingMenu menu, string partId) => menu.CurrentSlot!.GetNecessaryPartAmount(partId).missing;

    /// <summary>True if the panel above a cell is open. It contains the button that adds or buys a part of this kind.</summary>
    static bool IsPanelOpen(AssemblePartCell cell) => cell.extraGroupTransition.hasEntered;

    [Theory]
    [InlineData(FrameType.VEHICLE, "roadster_frame", "red_roadster")]
    [InlineData(FrameType.AIRCRAFT, "biplane_frame", "barnstormer_biplane")]
    [InlineData(FrameType.WATERCRAFT, "sailboat_frame", "island_sailboat")]
    public void Vehicle_can_be_assembled_from_a_frame_and_collected(FrameType frameType, string frameItemId, string vehicleItemId)
    {
        StartWithOneItemOfEachKind();
        var menu = EnterHall(frameType);
        PutFrameIntoSlot(menu, frameItemId);
        menu = ReturnToHallWithManagerOffer(menu, frameType);
        AssembleVehicleForGems(menu);

        // the player must be able to reveal the finished vehicle only if the storage has room for it
        var revealMenu = menu.Object.GetInBranch<AssembleFrameRevealingMenu>(withInactive: true)!;
        RunUntil(() => revealMenu.Object.IsActiveInHierarchy);
        RunSeconds(1);
        CheckRevealNeedsStorageSpace();

        // the vehicle must appear complete and in its own colours
        revealMenu.DoReveal();
        RunUntilShown(revealMenu.revealPopup);
        Assert.Equal(vehicleItemId, menu.spawnedFrame!.bodyModel!.ModelName);
        Assert.Equal("", menu.spawnedFrame.bodyModel.SkinName);
        Assert.False(menu.spawnedFrame.supportBlocks!.IsActiveSelf);
        RunSeconds(1);

        // when the player has collected the vehicle, the slot must be free. One type of hall also tests whether the slot is usable again
        CollectVehicle(revealMenu, vehicleItemId);
        Assert.False(menu.CurrentSlot!.HasItem());
        if (frameType == FrameType.VEHICLE)
            AssembleAnotherCar(menu, revealMenu);
    }

    /// <summary>Starts with a rich player who owns only one item of each kind, and therefore must buy most parts of a vehicle.</summary>
    void StartWithOneItemOfEachKind() => StartInCityWith(static state =>
    {
        state.playerStatus.level = 50;
        state.playerWallet.Coins = 100_000;
        state.playerInventory.itemsData = [.. state.playerInventory.itemsData.DistinctBy(static item => item.itemConfigId)];
    });

    /// <summary>Leaves the hall and enters it again. The offer to hire a manager must open only then, and not while the player is working.</summary>
    AssembleBuildingMenu ReturnToHallWithManagerOffer(AssembleBuildingMenu menu, FrameType vehicleType)
    {
        // the player could already hire a manager with this button
        Assert.True(menu.managerController.managerIcon.buttonUI.button!.CanBeTapped);
        Assert.False(menu.managerController.popUpManager.transition.hasEntered);

        ReturnToCity();
        menu = EnterHall(vehicleType);
        Assert.True(menu.managerController.popUpManager.transition.hasEntered);
        CloseManagerOffer(menu);
        return menu;
    }

    /// <summary>Collects a revealed vehicle. The server refuses this once, after which it must still be possible.</summary>
    void CollectVehicle(AssembleFrameRevealingMenu revealMenu, string vehicleItemId)
    {
        var countBefore = CountOwnedVehicles();
        RunWithRefusal("assemble/collect-item", () => revealMenu.CollectNewItem().Forget());
        revealMenu.CollectNewItem().Forget();
        RunUntil(() => CountOwnedVehicles() == countBefore + 1);
        RunSeconds(1);

        int CountOwnedVehicles() => StoredItems.Count(item => item.itemConfigId == vehicleItemId);
    }

    /// <summary>Puts a vehicle frame into a free slot. The game then lists the missing parts; checks this list and closes it.</summary>
    void PutFrameIntoSlot(AssembleBuildingMenu menu, string frameItemId)
    {
        // a hall with several slots shows the player's frames only after a slot has been selected
        if (menu.extraSlotsAvailable)
        {
            menu.SelectSlot(0);
            RunSeconds(1);
        }

        PressFrame(menu, frameItemId);

        var missingPartsPage = menu.Object.GetInBranch<AssembleFrameAnalysisMenu>(withInactive: true)!;
        RunUntilShown(missingPartsPage.frameAnalysisResultPopup);
        RunSeconds(1);
        CheckListCountsNewPart(missingPartsPage);
        missingPartsPage.CloseAnalysis();
        RunSeconds(1);
    }

    /// <summary>Adds all missing parts to the frame in the hall, starts the assembly, and pays gems for the remaining time.</summary>
    void AssembleVehicleForGems(AssembleBuildingMenu menu)
    {
        // selects the slot with the frame, and waits until the page shows all kinds of parts
        var slotIndex = menu.RuntimeAssembleData.slots!.FindIndex(static slot => slot.HasItem());
        menu.SelectSlot(slotIndex);
        var partsMenu = menu.Object.GetInBranch<AssembleFrameAssemblingMenu>(withInactive: true)!;
        RunUntil(() => partsMenu.partsListHolder.GetList().Count == menu.CurrentSlot!.parts.Count);
        RunSeconds(0.5f);

        // the vehicle must be complete when all parts have been added
        AddAllParts(menu, partsMenu);
        Assert.True(Array.TrueForAll(menu.spawnedFrame!.parts, static part => part.isAssembled));

        // starts the assembly; the closed gate of the hall must now hide the vehicle
        Press(partsMenu.startAssembleCostButton);
        RunUntilShown(partsMenu.assembleInProgressPanel);
        Assert.False(menu.hallRoom.ShouldGateBeOpen);
        RunSteps(40);

        // pays gems for the remaining time
        Press(partsMenu.hurryUpHCButton);
    }

    /// <summary>Checks that the list of missing parts counts a part that the player receives while the list is open, for example from a mystery box.</summary>
    static void CheckListCountsNewPart(AssembleFrameAnalysisMenu missingPartsPage)
    {
        // gives the player a part of the first kind in the list, which must change the number of owned parts there
        var textBefore = GetOwnedCountText();
        var newPart = GameData.Items.CreateRuntimeItemById(GetFirstCell().ItemConfigId);
        StoredItems.Add(newPart);
        UpdateList();
        Assert.NotEqual(textBefore, GetOwnedCountText());

        // removes the part again, because the server doesn't know it
        StoredItems.Remove(newPart);
        UpdateList();

        static void UpdateList() => Send(new OnPlayerDataChanged());

        // this list shows the number of owned parts where other lists show the price
        string GetOwnedCountText() => GetFirstCell().txtPrice.Content;

        // each update fills the list again, so the cell must be found anew
        AssemblePartCell GetFirstCell() => missingPartsPage.partsHolder.GetList()[0].Get<AssemblePartCell>()!;
    }

    /// <summary>Adds all missing parts to the vehicle. Uses the player's own parts first, and buys the others.</summary>
    void AddAllParts(AssembleBuildingMenu menu, AssembleFrameAssemblingMenu partsMenu)
    {
        var partCells = partsMenu.partsListHolder.GetList().ConvertAll(static element => element.Get<AssemblePartCell>()!);

        // adds the first part, and selects the next kind of part at once
        var incompleteCells = partCells.FindAll(cell => CountMissingParts(menu, cell.ItemConfigId) > 0);
        AddPartAndSelectNextKind(incompleteCells[0], incompleteCells[1]);

        // adds all other parts
        foreach (var cell in partCells)
            while (CountMissingParts(menu, cell.ItemConfigId) > 0)
                AddPart(menu, cell);
    }

    /// <summary>Adds a part to the vehicle, and selects another kind of part before this one has been mounted. The other kind must stay selected.</summary>
    void AddPartAndSelectNextKind(AssemblePartCell cell, AssemblePartCell nextCell)
    {
        SelectKind(cell);
        var addPartButton = cell.button;
        Press(addPartButton);
        RunSteps(20);

        // the panel above the next cell must still be open when the part has been mounted
        SelectKind(nextCell);
        RunSteps(50);
        Assert.True(IsPanelOpen(nextCell));

        void SelectKind(AssemblePartCell partCell)
        {
            Press(partCell.itemCellButton);
            RunSteps(20);
        }
    }

    /// <summary>Adds one part of this kind to the vehicle. Buys it for gems if the player owns none.</summary>
    void AddPart(AssembleBuildingMenu menu, AssemblePartCell cell)
    {
        var missingBefore = CountMissingParts(menu, cell.ItemConfigId);

        // a tap on the cell opens the panel above it
        if (!IsPanelOpen(cell))
            Press(cell.itemCellButton);
        RunSteps(20);

        // the panel shows one of these two buttons
        var addOwnPartButton = cell.button;
        var buyPartButton = cell.hcButton;
        var ownsPart = addOwnPartButton.Object.IsActiveInHierarchy;
        if (ownsPart)
            Press(addOwnPartButton);
        else
        {
            // a double tap must buy only one part
            Press(buyPartButton);
            Press(buyPartButton);
        }

        RunUntil(() => CountMissingParts(menu, cell.ItemConfigId) < missingBefore);
        RunSteps(70); // until the part has been mounted
        Assert.Equal(missingBefore - 1, CountMissingParts(menu, cell.ItemConfigId));

        // the buy button must not appear in place of the tapped button, because the player could tap there again
        if (ownsPart)
            Assert.False(buyPartButton.Object.IsActiveInHierarchy);
    }

    /// <summary>Checks that the player can't reveal a finished vehicle while the storage is full.
    /// The character, who asks the player to reveal it, must then ask again.</summary>
    void CheckRevealNeedsStorageSpace()
    {
        // leaves no room in the storage
        var storage = Player.playerInventory;
        var originalLimit = storage.itemsLimitCount;
        storage.itemsLimitCount = storage.itemsData.Count;

        // accepts the question, which must open a popup about the full storage
        WaitForRevealQuestion();
        Press(RevealQuestion!.acceptButton);
        RunUntilPopupOpens(InventoryFullPopup.PageName);
        RunSeconds(1);
        Assert.Null(RevealQuestion);

        // the question must appear again when this popup has closed
        Send(new TriggerClosePopup(closeAllPopups: true));
        RunSeconds(1);
        Assert.NotNull(RevealQuestion);
        storage.itemsLimitCount = originalLimit;
    }

    /// <summary>Assembles and collects another car in the same slot. Calls the page's methods directly, because the buttons are tested already.</summary>
    void AssembleAnotherCar(AssembleBuildingMenu menu, AssembleFrameRevealingMenu revealMenu)
    {
        // puts another car frame into the slot, when the page of the last vehicle has closed
        var frame = StoredItems.First(static item => item.Definition is { itemType: ItemType.FRAME, assemblyItemData.frameType: FrameType.VEHICLE });
        RunUntil(() => !revealMenu.Object.IsActiveInHierarchy);
        RunSeconds(1);
        WaitForTask(menu.StartFrameAnalysis(menu.CurrentSlot!.slotNumber, frame));

        // buys all missing parts for gems, because no ad is named
        var partIds = menu.CurrentSlot.parts.Select(static part => part.itemConfigId).ToArray();
        foreach (var partId in partIds)
            while (CountMissingParts(menu, partId) > 0)
                WaitForTask(menu.BuyPartForFrame(partId, adLocation: ""));

        // starts the assembly, and pays gems for the remaining time
        WaitForTask(menu.StartFrameAssemble());
        WaitForTask(menu.HurryUpAssembling(isAd: false, adControlId: ""));
        menu.GoToFrameAssembleComplete();
        RunSeconds(1);

        // reveals and collects the finished car, after which the slot must be free
        revealMenu.DoReveal();
        RunUntilShown(revealMenu.revealPopup);
        WaitForTask(revealMenu.CollectNewItem());
        Assert.False(menu.CurrentSlot.HasItem());
    }

    [Fact]
    public void Assembly_uses_the_cheapest_of_several_matching_parts()
    {
        // the player owns exactly two engines, of which the broken one is cheaper
        StartInCityWith(static state =>
        {
            var items = GameData.Items;
            var storage = state.playerInventory.itemsData;
            storage.RemoveAll(static item => item.itemConfigId == "radial_engine");
            storage.Add(items.CreateRuntimeItem("precious", "radial_engine", acquired: default, appraisalStatus: AppraisalStatus.SPECIAL_EDITION));
            storage.Add(items.CreateRuntimeItem("broken", "radial_engine", acquired: default, ItemState.BROKEN));
        });

        var menu = EnterHall(FrameType.AIRCRAFT);
        menu.SelectSlot(0);
        StartAssembling(menu, "biplane_frame");

        // the aircraft must get the broken engine, so that the precious one is left in the storage
        var partsMenu = menu.Object.GetInBranch<AssembleFrameAssemblingMenu>()!;
        WaitForTask(partsMenu.AddPart("radial_engine"));
        Assert.Equal("precious", StoredItems.Single(static item => item.itemConfigId == "radial_engine").playerItemId);
    }

    /// <summary>Puts a frame into the selected slot, and opens the page where the player adds parts to it.</summary>
    void StartAssembling(AssembleBuildingMenu menu, string frameItemId)
    {
        var frame = StoredItems.First(item => item.itemConfigId == frameItemId);
        WaitForTask(menu.StartFrameAnalysis(menu.CurrentSlot!.slotNumber, frame));
        menu.GoToFrameAssemble();
        RunSeconds(1);
    }

    [Fact]
    public void Vehicle_can_be_revealed_when_its_assembly_ends_while_the_player_watches()
    {
        var menu = StartInWorkshop<AssembleBuildingMenu>(BuildingType.ASSEMBLE);
        var bays = menu.hallRoom.bays;

        // the last bay contains a vehicle whose assembly has started
        menu.SelectSlot(menu.RuntimeAssembleData.slots!.Count - 1);
        RunUntil(() => bays.IsShowingWork);
        RunSeconds(1);

        WaitForTask(menu.FinishAssemblyForGems());
        var revealMenu = menu.Object.GetInBranch<AssembleFrameRevealingMenu>(withInactive: true)!;
        RunUntil(() => revealMenu.Object.IsActiveInHierarchy);
        RunSeconds(1);
        revealMenu.DoReveal();
        RunUntilShown(revealMenu.revealPopup);

        // the covered vehicle must have disappeared behind the gate
        Assert.True(menu.ShownVehicle!.Object.IsActiveInHierarchy);
        Assert.Null(World.Scenes.FindObject("cloth"));
    }

    [Fact]
    public void Selling_a_frame_reopens_the_hall_gate_and_shows_all_slots()
    {
        var menu = StartInWorkshop<AssembleBuildingMenu>(BuildingType.ASSEMBLE);

        // frees the last slot, which contains a vehicle
        var slots = menu.RuntimeAssembleData.slots!;
        slots[^1].frame = null;
        menu.SelectSlot(0);
        RunSeconds(1);

        // a tap must select its slot, even if another slot is selected already
        AssertTapSelectsSlot(menu, slots[^1].slotNumber);
        AssertTapSelectsSlot(menu, slots[0].slotNumber);

        // after the frame has been sold, the gate must be open, and the player must be able to hire a manager
        StartAssembling(menu, "roadster_frame");
        WaitForTask(menu.SellFrame());
        RunSeconds(1);
        Assert.True(menu.hallRoom.ShouldGateBeOpen);
        Assert.True(menu.managerController.IsOfferVisible);

        // each slot must have its own sign, also after the return to the list of slots
        var signPositions = menu.Object.GetInBranch<AssembleSelectFramesMenu>()!.baySlotRow.SlotsParent.Children
            .Select(static sign => sign.Rect!.WorldBounds.Centre.X).ToArray();
        Assert.Equal(slots.Count, signPositions.Distinct().Count());
    }

    void AssertTapSelectsSlot(AssembleBuildingMenu menu, int slotNumber)
    {
        Press(World.Scenes.FindObject($"place {slotNumber}")!.Get<SlotDropItem>()!);
        RunSeconds(0.5f);
        Assert.Equal(slotNumber, menu.RuntimeAssembleData.currentSelectedSlot);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Assemble_vehicles_task_opens_the_hall_with_a_vehicle_in_progress(bool hasAssemblyStarted)
    {
        StartInCity();

        // the player's only vehicle in progress is in the last slot of the hall for cars
        var carSlot = RuntimeAssembleScriptable.GetHall(FrameType.VEHICLE).Data.slots![^1];
        var boatSlot = RuntimeAssembleScriptable.GetHall(FrameType.WATERCRAFT).Data.slots![0];

        // moves this vehicle to the hall for boats; it has an end time only if its assembly has started
        boatSlot.frame = carSlot.frame;
        boatSlot.assembleEndTime = hasAssemblyStarted ? carSlot.assembleEndTime : null;
        carSlot.frame = null;
        carSlot.assembleEndTime = null;

        // the player follows the task, which must lead to the hall for boats
        var task = new AssembleXVehicles();
        task.GoTo(playerLevel: 50);
        WaitForWorkshop<AssembleBuildingMenu>();
        Assert.Equal("IN_ASSEMBLE_WATERCRAFT", Pages.currentPage);
    }

    [Fact]
    public void Question_about_a_finished_vehicle_is_hidden_by_popups_and_on_leaving()
    {
        var menu = StartInWorkshop<AssembleBuildingMenu>(BuildingType.ASSEMBLE);
        CloseManagerOffer(menu);
        RunSeconds(1);

        // when a vehicle is finished, the game asks whether to reveal it; a popup that is already open must delay this question
        AssertOpenPopupDelaysQuestion(menu, openPopup: menu.OpenUpgradeView);
        AssertOpenPopupDelaysQuestion(menu, OpenOfferForGoldenVehicle);

        // a popup that opens after the question must hide it
        menu.OpenUpgradeView();
        RunSeconds(1);
        Assert.Null(RevealQuestion);
        ClosePopupAndWaitForRevealQuestion();

        // the player must be able to leave the slot while the vehicle still drives out
        Press(RevealQuestion!.acceptButton);
        RunSteps(50);
        GoBack();

        AssertQuestionClosesOnLeavingHall(menu);

        void OpenOfferForGoldenVehicle() => Press("in gold");
    }

    /// <summary>Leaves a hall that has only one slot. The back button then leads to the city directly, where the question must not be open.</summary>
    void AssertQuestionClosesOnLeavingHall(AssembleBuildingMenu menu)
    {
        var vehicleSlot = FindVehicleInProgress(menu);
        menu.RuntimeAssembleData.slots!.RemoveAll(slot => slot != vehicleSlot);
        menu.SelectSlot(0);
        WaitForRevealQuestion();
        Press("leave");
        RunUntil(static () => IsCityIdle);
        RunSeconds(1);
        Assert.Null(RevealQuestion);
    }

    /// <summary>Returns the slot with the vehicle whose assembly has started.</summary>
    static AssembleSlot FindVehicleInProgress(AssembleBuildingMenu menu) =>
        menu.RuntimeAssembleData.slots!.Find(static slot => slot.assembleEndTime is not null)!;

    /// <summary>Opens a popup just before the vehicle is finished. The question must appear only when the popup has closed.</summary>
    void AssertOpenPopupDelaysQuestion(AssembleBuildingMenu menu, Action openPopup)
    {
        var vehicleSlot = FindVehicleInProgress(menu);
        vehicleSlot.assembleEndTime = GameTimeController.GetServerCurrentTime().AddSeconds(4);
        menu.SelectSlot(menu.RuntimeAssembleData.slots!.IndexOf(vehicleSlot));
        RunSeconds(2);
        openPopup();
        RunSteps(200);
        Assert.Null(RevealQuestion);
        ClosePopupAndWaitForRevealQuestion();
    }

    void ClosePopupAndWaitForRevealQuestion()
    {
        GoBack();
        WaitForRevealQuestion();
        RunSeconds(1);
    }

    [Fact]
    public void Escape_returns_to_the_hall_slots_when_the_storage_is_full()
    {
        var menu = StartInWorkshop<AssembleBuildingMenu>(BuildingType.ASSEMBLE);
        CloseManagerOffer(menu);

        // finishes the vehicle in progress, and leaves no room for it in the storage
        var vehicleSlot = FindVehicleInProgress(menu);
        vehicleSlot.assembleEndTime = GameTimeController.GetServerCurrentTime();
        Player.playerInventory.itemsLimitCount = StoredItems.Count;

        // selects the vehicle, after which a character asks the player to reveal it
        menu.SelectSlot(menu.RuntimeAssembleData.slots!.IndexOf(vehicleSlot));
        WaitForRevealQuestion();
        RunSeconds(1);

        // the Enter key accepts, which opens a popup about the full storage
        Press(Key.Enter);
        Assert.Equal(InventoryFullPopup.PageName, Pages.GetCurrentPopup());

        // the first Escape closes this popup, so that the question appears again
        GoBack();
        Assert.NotNull(RevealQuestion);

        // the second one leads back to the slots
        GoBack();
        Assert.Equal("ASSEMBLE_SLOTS", menu.subPages.currentSubPage);
        Assert.Null(RevealQuestion);
    }

    [Fact]
    public void Upgrading_an_assembly_hall_from_inside_shows_the_completion_popup()
    {
        StartInCityWith(PrepareMajorUpgradeOfCarHall);

        // leaves the overview of the hall, because the popup must also open over the page of a single slot
        var menu = EnterWorkshop<AssembleBuildingMenu>(BuildingType.ASSEMBLE);
        CloseManagerOffer(menu);
        menu.GoToSelectFrames();
        RunSeconds(1);

        // upgrades the hall
        var levelBefore = FindCarHall().level;
        menu.OpenUpgradeView();
        RunUntilPopupOpens(CityPages.UpgradePopup);
        RunSeconds(1.5f);
        var upgradeView = World.Scenes.Find<UpgradeBuildingView>()!.majorUpgradeView;
        StartUpgrade(upgradeView);
        FinishUpgradeForGems(upgradeView);

        // the hall must have its new level, and a popup must say so
        RunUntilPopupOpens(CityPages.UpgradeCompleted);
        Assert.Equal(levelBefore + 1, FindCarHall().level);
    }

    static BuildingSaveData FindCarHall() => RuntimeAssembleScriptable.GetHall(FrameType.VEHICLE).FindBuilding()!;

    /// <summary>Completes all minor levels of the hall for cars, so that its next upgrade is a major one. Gives the player everything that it needs.</summary>
    static void PrepareMajorUpgradeOfCarHall(PlayerData state)
    {
        PrepareForUpgrades(state);
        var hall = FindCarHall();
        var savedHall = state.playerCity.buildingsData.Find(building => building.playerBuildingId == hall.playerBuildingId)!;
        savedHall.minorLevel = hall.GetBuildingData()!.GetLastMinorLevel();
    }

    /// <summary>Starts an upgrade. Pays gems for the coins and materials that the player lacks.</summary>
    void StartUpgrade(MajorUpgradeBuildingView upgradeView)
    {
        // the page shows only one of these two buttons
        var usualButton = upgradeView.completeBtTransition;
        var payGemsButton = upgradeView.costBtTransition;
        Press(usualButton.hasEntered ? usualButton : payGemsButton);
    }

    [Fact]
    public void Adding_a_frame_or_part_can_be_retried_after_a_refusal()
    {
        var menu = StartInWorkshop<AssembleBuildingMenu>(BuildingType.ASSEMBLE);
        var slotIndex = menu.RuntimeAssembleData.slots!.FindIndex(static slot => !slot.HasItem());

        // puts a frame into a free slot. This must work as soon as the server doesn't refuse it any more
        menu = AssertRefusalLeadsToSlots("assemble/add-frame", AddFrame);
        menu = AssertRefusalLeadsToSlots("assemble/add-frame", AddFrame);
        AddFrame();
        RunUntil(() => GetSlot().frame is not null);

        // buys a part for this frame, which the server also refuses at first
        menu = AssertRefusalLeadsToSlots("assemble/purchase-part", BuyPart);
        menu = AssertRefusalLeadsToSlots("assemble/purchase-part", BuyPart);
        var partCountBefore = CountParts();
        BuyPart();
        RunUntil(() => CountParts() != partCountBefore);

        AssembleSlot GetSlot() => menu.RuntimeAssembleData.slots![slotIndex];

        int CountParts() => GetSlot().parts.Sum(static part => part.amount);

        void AddFrame()
        {
            OpenSlot(menu, slotIndex);
            PressFrame(menu, "roadster_frame");
        }

        void BuyPart()
        {
            OpenSlot(menu, slotIndex);
            var missingPart = menu.CurrentSlot!.parts.Find(part => CountMissingParts(menu, part.itemConfigId) > 0)!;
            menu.BuyPartForFrame(missingPart.itemConfigId, adLocation: "").Forget();
        }
    }

    void OpenSlot(AssembleBuildingMenu menu, int slotIndex)
    {
        CloseManagerOffer(menu);
        menu.SelectSlot(slotIndex);
        RunSeconds(1.5f);
    }

    /// <summary>Sends a request that the server refuses. Afterwards, the hall must show its list of slots, and no vehicle. Returns the hall's page.</summary>
    AssembleBuildingMenu AssertRefusalLeadsToSlots(string requestPath, Action sendRequest)
    {
        RunWithRefusal(requestPath, sendRequest);
        var menu = WaitForWorkshop<AssembleBuildingMenu>();
        Assert.Equal("ASSEMBLE_SLOTS", menu.subPages.currentSubPage);
        Assert.Null(menu.spawnedFrame);
        return menu;
    }
}
