using Vantor.Assemble;

namespace Tests.Game.Workshops;

public sealed class AssemblyHallJourneyTests() : WorkshopJourneyTest(SamplePlayerProgress.Full)
{
    /// <summary>The character's speech bubble that is currently open, or null.</summary>
    static CharacterDialogView? CurrentDialog => World.Current.Scenes.FindAll<GenericCharacterDialog>()
        .Select(static talk => talk.currentCharacterDialogView).FirstOrDefault(static view => view is not null);

    [Theory]
    [InlineData(FrameType.VEHICLE, "roadster_frame", "red_roadster")]
    [InlineData(FrameType.AIRCRAFT, "biplane_frame", "barnstormer_biplane")]
    [InlineData(FrameType.WATERCRAFT, "sailboat_frame", "island_sailboat")]
    public void Vehicle_can_be_assembled_from_a_frame_and_collected(FrameType frameType, string frameItemId, string vehicleItemId)
    {
        // leaves the player one item of each kind, so that most parts of the vehicle have to be bought
        StartInCityWith(static state => (state.playerStatus.level, state.playerWallet.sc, state.playerInventory.itemsData) =
            (50, 100_000, [.. state.playerInventory.itemsData.DistinctBy(static item => item.itemConfigId)]));
        var before = StoredItems.Count(item => item.itemConfigId == vehicleItemId);
        HelperCity.GoDirectlyTo(RuntimeAssembleScriptable.GetHall(frameType).FindBuilding()!.playerBuildingId, true, true);
        var menu = WaitForWorkshop<AssembleBuildingMenu>();
        if (menu.extraSlotsAvailable)
        {
            menu.SelectSlot(0);
            RunSteps(60);
        }
        var frames = menu.Object.GetInBranch<AssembleSelectFramesMenu>()!;
        Press(frames.inventory.uiItemList.optionalItemScrollView!.myItems.First(cell => cell.runtimeItemData!.itemConfigId == frameItemId));
        var analysis = menu.Object.GetInBranch<AssembleFrameAnalysisMenu>(withInactive: true)!;
        RunUntil(() => analysis.frameAnalysisResultPopup.hasEntered);
        RunSteps(60);
        // adds a missing part to the storage while the result is open, as if it came from a mystery box
        AssemblePartCell GetFirstMissingPart() => analysis.partsHolder.GetList()[0].Get<AssemblePartCell>()!;
        var owned = GetFirstMissingPart().txtPrice.Content;
        var newPart = DataContainers.Get<DatabaseItemsScriptable>().CreateRuntimeItemById(GetFirstMissingPart().ItemConfigId);
        StoredItems.Add(newPart);
        Send(new OnPlayerDataChanged());
        Assert.NotEqual(owned, GetFirstMissingPart().txtPrice.Content);
        StoredItems.Remove(newPart);
        Send(new OnPlayerDataChanged());
        analysis.CloseAnalysis();
        RunSteps(60);
        // the manager can be hired now, because there is work; the offer must wait until the player returns, instead of opening between two taps
        Assert.Equal((true, false),
            (menu.managerController.managerIcon.buttonUI.button!.CanBeTapped, menu.managerController.popUpManager.transition.hasEntered));
        while (!IsCityIdle)
            GoBack();
        HelperCity.GoDirectlyTo(RuntimeAssembleScriptable.GetHall(frameType).FindBuilding()!.playerBuildingId, true, true);
        menu = WaitForWorkshop<AssembleBuildingMenu>();
        Assert.True(menu.managerController.popUpManager.transition.hasEntered);
        menu.managerController.popUpManager.ClosePopUp();
        menu.SelectSlot(menu.RuntimeAssembleData.slots!.FindIndex(static slot => slot.HasItem()));

        var parts = menu.Object.GetInBranch<AssembleFrameAssemblingMenu>(withInactive: true)!;
        RunUntil(() => parts.partsListHolder.GetList().Count == menu.CurrentSlot!.parts.Count);
        RunSteps(30);
        var cells = parts.partsListHolder.GetList().ConvertAll(static element => element.Get<AssemblePartCell>()!);
        // adds the last part of one kind and taps the next kind, which must stay selected
        var lacking = cells.FindAll(cell => menu.CurrentSlot!.GetNecessaryPartAmount(cell.ItemConfigId).missing > 0);
        foreach (var tapped in (Component[])[lacking[0].itemCellButton, lacking[0].button, lacking[1].itemCellButton])
        {
            Press(tapped);
            RunSteps(20);
        }
        RunSteps(50);
        Assert.True(lacking[1].extraGroupTransition.hasEntered);
        foreach (var part in cells)
            while (menu.CurrentSlot!.GetNecessaryPartAmount(part.ItemConfigId).missing is > 0 and var missing)
            {
                if (!part.extraGroupTransition.hasEntered)
                    Press(part.itemCellButton);
                RunSteps(20);
                var isOwned = part.button.Object.IsActiveInHierarchy;
                for (var taps = isOwned ? 1 : 2; taps > 0; taps--)
                    Press(isOwned ? part.button : part.hcButton);
                RunUntil(() => menu.CurrentSlot!.GetNecessaryPartAmount(part.ItemConfigId).missing < missing);
                RunSteps(70);
                Assert.Equal(missing - 1, menu.CurrentSlot!.GetNecessaryPartAmount(part.ItemConfigId).missing);
                // after the last owned part, no button with a price may appear at the position of the tapped one
                Assert.False(isOwned && part.hcButton.Object.IsActiveInHierarchy);
            }
        Assert.True(Array.TrueForAll(menu.spawnedFrame!.parts, static part => part.isAssembled));

        Press(parts.startAssembleCostButton);
        RunUntil(() => parts.assembleInProgressPanel.hasEntered);
        Assert.False(menu.hallRoom.IsOpen);
        RunSteps(40);
        Press(parts.hurryUpHCButton);
        var reveal = menu.Object.GetInBranch<AssembleFrameRevealingMenu>(withInactive: true)!;
        RunUntil(() => reveal.Object.IsActiveInHierarchy);
        RunSteps(60);
        // leaves no room in the storage; the vehicle must stay in the hall, and the question about collecting it must appear again
        var (storage, storageLimit) = (Player.playerInventory, Player.playerInventory.itemsLimitCount);
        storage.itemsLimitCount = storage.itemsData.Count;
        RunUntil(static () => CurrentDialog is { acceptButton.button.CanBeTapped: true });
        Press(CurrentDialog!.acceptButton);
        RunUntil(static () => Pages.GetCurrentPopup() == "IN_INVENTORY_IS_FULL");
        RunSteps(60);
        Assert.Null(CurrentDialog);
        Send(new TriggerClosePopup(closeAllPopups: true));
        RunSteps(60);
        Assert.NotNull(CurrentDialog);
        storage.itemsLimitCount = storageLimit;
        reveal.DoReveal();
        RunUntil(() => reveal.revealPopup.hasEntered);
        // the vehicle must appear complete and in its own colours
        Assert.Equal((vehicleItemId, "", false),
            (menu.spawnedFrame!.bodyModel!.ModelName, menu.spawnedFrame.bodyModel.SkinName, menu.spawnedFrame.supportBlocks!.IsActiveSelf));
        RunSteps(60);
        RunWithRefusal("assemble/collect-item", () => reveal.CollectNewItem().Forget());
        reveal.CollectNewItem().Forget();
        RunUntil(() => StoredItems.Count(item => item.itemConfigId == vehicleItemId) == before + 1);
        RunSteps(60);
        Assert.False(menu.CurrentSlot!.HasItem());

        // builds a second vehicle in the same hall, which only one type of hall can test
        if (frameType != FrameType.VEHICLE)
            return;
        var second = StoredItems.First(static item => item.Definition is { itemType: ItemType.FRAME, assemblyItemData.frameType: FrameType.VEHICLE });
        RunUntil(() => !reveal.Object.IsActiveInHierarchy);
        RunSteps(60);
        WaitForTask(menu.StartFrameAnalysis(menu.CurrentSlot.slotNumber, second));
        foreach (var part in menu.CurrentSlot.parts.Select(static part => part.itemConfigId).ToArray())
            while (menu.CurrentSlot.GetNecessaryPartAmount(part).missing > 0)
                WaitForTask(menu.BuyPartForFrame(part, ""));
        WaitForTask(menu.StartFrameAssemble());
        WaitForTask(menu.HurryUpAssembling(false, ""));
        menu.GoToFrameAssembleComplete();
        RunSteps(60);
        reveal = menu.Object.GetInBranch<AssembleFrameRevealingMenu>()!;
        reveal.DoReveal();
        RunUntil(() => reveal.revealPopup.hasEntered);
        WaitForTask(reveal.CollectNewItem());
        Assert.False(menu.CurrentSlot.HasItem());
    }

    [Fact]
    public void Assembly_uses_the_cheapest_of_several_matching_parts()
    {
        StartInCityWith(static state =>
        {
            var (items, storage) = (DataContainers.Get<DatabaseItemsScriptable>(), state.playerInventory.itemsData);
            storage.RemoveAll(static item => item.itemConfigId == "radial_engine");
            storage.Add(items.CreateRuntimeItem("precious", "radial_engine", default, appraisalStatus: AppraisalStatus.SPECIAL_EDITION));
            storage.Add(items.CreateRuntimeItem("broken", "radial_engine", default, ItemState.BROKEN));
        });
        HelperCity.GoDirectlyTo(RuntimeAssembleScriptable.GetHall(FrameType.AIRCRAFT).FindBuilding()!.playerBuildingId, true, true);
        var menu = WaitForWorkshop<AssembleBuildingMenu>();
        menu.SelectSlot(0);
        WaitForTask(menu.StartFrameAnalysis(menu.CurrentSlot!.slotNumber, StoredItems.First(static item => item.itemConfigId == "biplane_frame")));
        menu.GoToFrameAssemble();
        RunSteps(60);
        WaitForTask(menu.Object.GetInBranch<AssembleFrameAssemblingMenu>()!.AddPart("radial_engine"));
        Assert.Equal("precious", StoredItems.Single(static item => item.itemConfigId == "radial_engine").playerItemId);
    }

    [Fact]
    public void Selling_a_frame_reopens_the_hall_gate_and_shows_all_slots()
    {
        var menu = StartInWorkshop<AssembleBuildingMenu>(BuildingType.ASSEMBLE);
        var slots = menu.RuntimeAssembleData.slots!;
        slots[^1].frame = null;
        menu.SelectSlot(0);
        RunSteps(60);
        // taps two slots; the next vehicle frame must be put into the slot that was tapped last
        foreach (var slotNumber in (int[])[slots[^1].slotNumber, slots[0].slotNumber])
        {
            Press(World.Scenes.FindObject($"place {slotNumber}")!.Get<SlotDropItem>()!);
            RunSteps(30);
            Assert.Equal(slotNumber, menu.RuntimeAssembleData.currentSelectedSlot);
        }
        WaitForTask(menu.StartFrameAnalysis(menu.RuntimeAssembleData.currentSelectedSlot,
            StoredItems.First(static item => item.itemConfigId == "roadster_frame")));
        menu.GoToFrameAssemble();
        RunSteps(60);
        WaitForTask(menu.SellFrame());
        RunSteps(60);
        Assert.True(menu.hallRoom.IsOpen);
        // each slot must have its own sign, also after the return to the list of slots
        var signs = menu.Object.GetInBranch<AssembleSelectFramesMenu>()!.baySlotRow.SlotsParent.Children
            .Select(static sign => sign.Rect!.WorldBounds.Centre.X).ToArray();
        Assert.Equal(slots.Count, signs.Distinct().Count());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Assemble_vehicles_task_opens_the_hall_with_a_vehicle_in_progress(bool hasAllParts)
    {
        StartInCity();
        var cars = RuntimeAssembleScriptable.GetHall(FrameType.VEHICLE).Data.slots!;
        var boats = RuntimeAssembleScriptable.GetHall(FrameType.WATERCRAFT).Data.slots!;
        (boats[0].frame, boats[0].assembleEndTime) = (cars[^1].frame, hasAllParts ? cars[^1].assembleEndTime : null);
        (cars[^1].frame, cars[^1].assembleEndTime) = (null, null);
        new AssembleXVehicles().GoTo(50);
        WaitForWorkshop<AssembleBuildingMenu>();
        Assert.Equal("IN_ASSEMBLE_WATERCRAFT", Pages.currentPage);
    }

    [Fact]
    public void Question_about_a_finished_vehicle_is_hidden_by_popups_and_on_leaving()
    {
        var menu = StartInWorkshop<AssembleBuildingMenu>(BuildingType.ASSEMBLE);
        menu.managerController.popUpManager.ClosePopUp();
        RunSteps(60);
        var bays = menu.RuntimeAssembleData.slots!;
        var built = bays.Find(static slot => slot.assembleEndTime is not null)!;
        // opens a popup before the vehicle is finished; the question about collecting the vehicle must not cover it
        foreach (var openPopup in (Action[])[menu.OpenUpgradeView, () => Press(World.Scenes.FindObject("in gold")!.Get<Button>()!)])
        {
            built.assembleEndTime = GameTimeController.GetServerCurrentTime().AddSeconds(4);
            menu.SelectSlot(bays.IndexOf(built));
            RunSteps(120);
            openPopup();
            RunSteps(200);
            Assert.Null(CurrentDialog);
            GoBack();
            RunUntil(static () => CurrentDialog is { acceptButton.button.CanBeTapped: true });
            RunSteps(60);
        }
        // the same applies if the popup is opened after the question has appeared
        menu.OpenUpgradeView();
        RunSteps(60);
        Assert.Null(CurrentDialog);
        GoBack();
        RunUntil(static () => CurrentDialog is { acceptButton.button.CanBeTapped: true });
        RunSteps(60);
        Press(CurrentDialog!.acceptButton);
        // leaves the slot while the vehicle still drives out
        RunSteps(50);
        GoBack();
        // leaves the hall only one slot; the back key must then lead to the city directly
        bays.RemoveAll(slot => slot != built);
        menu.SelectSlot(0);
        RunUntil(static () => CurrentDialog is { acceptButton.button.CanBeTapped: true });
        Press(World.Scenes.FindObject("leave")!.GetInBranch<Button>()!);
        RunUntil(static () => IsCityIdle);
        RunSteps(60);
        Assert.Null(CurrentDialog);
    }

    [Fact]
    public void Escape_returns_to_the_hall_slots_when_the_storage_is_full()
    {
        var menu = StartInWorkshop<AssembleBuildingMenu>(BuildingType.ASSEMBLE);
        menu.managerController.popUpManager.ClosePopUp();
        var bays = menu.RuntimeAssembleData.slots!;
        var built = bays.Find(static slot => slot.assembleEndTime is not null)!;
        built.assembleEndTime = GameTimeController.GetServerCurrentTime();
        Player.playerInventory.itemsLimitCount = StoredItems.Count;
        menu.SelectSlot(bays.IndexOf(built));
        RunUntil(static () => CurrentDialog is { acceptButton.button.CanBeTapped: true });
        RunSteps(60);
        Press(Key.Enter);
        Assert.Equal("IN_INVENTORY_IS_FULL", Pages.GetCurrentPopup());
        GoBack();
        // the question about collecting the vehicle must appear again
        Assert.NotNull(CurrentDialog);
        GoBack();
        Assert.Equal(("ASSEMBLE_SLOTS", null), (menu.subPages.currentSubPage, CurrentDialog));
    }

    [Fact]
    public void Upgrading_an_assembly_hall_from_inside_shows_the_completion_popup()
    {
        StartInCityWith(static state =>
        {
            (state.playerStatus.level, state.playerWallet.sc, state.playerWallet.hc) = (50, 9_000_000, 90_000);
            state.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 5_000);
            var hall = RuntimeAssembleScriptable.GetHall(FrameType.VEHICLE).FindBuilding()!;
            state.playerCity.buildingsData.Find(building => building.playerBuildingId == hall.playerBuildingId)!.minorLevel =
                hall.GetBuildingData()!.GetLastMinorLevel();
        });
        var menu = EnterWorkshop<AssembleBuildingMenu>(BuildingType.ASSEMBLE);
        menu.managerController.popUpManager.ClosePopUp();
        menu.GoToSelectFrames();
        RunSteps(60);
        var level = RuntimeAssembleScriptable.GetHall(FrameType.VEHICLE).FindBuilding()!.level;
        menu.OpenUpgradeView();
        RunUntil(static () => Pages.GetCurrentPopup() == CityPages.UpgradePopup);
        RunSteps(90);
        var rise = World.Scenes.Find<UpgradeBuildingView>()!.majorUpgradeView;
        Press(rise.completeBtTransition.hasEntered ? rise.completeBtTransition : rise.costBtTransition);
        RunUntil(() => rise.hurryUpBtTransition.hasEntered);
        RunSteps(90);
        Press(rise.hurryUpBt);
        RunUntil(() => rise.readyBtTransition.hasEntered);
        RunSteps(90);
        Press(rise.readyBtTransition);
        RunUntil(static () => Pages.GetCurrentPopup() == CityPages.UpgradeCompleted);
        Assert.Equal(level + 1, RuntimeAssembleScriptable.GetHall(FrameType.VEHICLE).FindBuilding()!.level);
    }

    [Fact]
    public void Adding_a_frame_or_part_can_be_retried_after_a_refusal()
    {
        var menu = StartInWorkshop<AssembleBuildingMenu>(BuildingType.ASSEMBLE);
        var bay = menu.RuntimeAssembleData.slots!.FindIndex(static slot => !slot.HasItem());
        foreach (var (path, act) in ((string, Action)[])[("assemble/add-frame", Lay), ("assemble/purchase-part", Mount)])
        {
            for (var times = 0; times < 2; times++)
            {
                RunWithRefusal(path, act);
                menu = WaitForWorkshop<AssembleBuildingMenu>();
                Assert.Equal(("ASSEMBLE_SLOTS", null), (menu.subPages.currentSubPage, menu.spawnedFrame));
            }
            var parts = CountParts();
            act();
            RunUntil(() => CountParts() != parts);
        }

        int CountParts() => menu.RuntimeAssembleData.slots![bay] is { frame: not null } slot ? slot.parts.Sum(static part => part.amount) : -1;

        void Open()
        {
            menu.managerController.popUpManager.ClosePopUp();
            menu.SelectSlot(bay);
            RunSteps(90);
        }

        void Lay()
        {
            Open();
            Press(menu.Object.GetInBranch<AssembleSelectFramesMenu>()!.inventory.uiItemList.optionalItemScrollView!.myItems
                .First(static cell => cell.runtimeItemData!.itemConfigId == "roadster_frame"));
        }

        void Mount()
        {
            Open();
            menu.BuyPartForFrame(menu.CurrentSlot!.parts
                .Find(part => menu.CurrentSlot.GetNecessaryPartAmount(part.itemConfigId).missing > 0)!.itemConfigId, "").Forget();
        }
    }
}
