namespace Tests.Game.Workshops;

public sealed class ScrapyardJourneyTests : WorkshopJourneyTest
{
    [Fact]
    public void Scrapyard_turns_items_into_materials_and_frames_into_parts()
    {
        var menu = StartInWorkshop<DismantleBuildingMenu>(BuildingType.DISMANTLE);
        TurnItemIntoMaterials(menu);

        // the other tab is for vehicles and their frames
        ShowTab(menu, DismantleTab.FRAME);
        CheckValuableVehiclesNeedConfirmation(menu);
        TurnFirstFrameIntoParts(menu);
        LeaveWorkshop();
    }

    /// <summary>Puts an item into each machine, finishes the first machine for gems, and collects its materials.</summary>
    void TurnItemIntoMaterials(DismantleBuildingMenu menu)
    {
        var materialsBefore = Player.playerWallet.GetAllMaterialsAmount();
        PutItemsIntoAllMachines(menu);

        // the work must go on while another tab is open
        var machine = menu.Machines[0];
        ShowTab(menu, DismantleTab.FRAME);
        ShowTab(menu, DismantleTab.ITEM);
        Assert.False(machine.timerUI.IsStopped());

        // the player must get exactly the promised materials, although there is no room for them at first
        var promisedMaterials = menu.PressData.GetSlot(machine.slotNumber)!.rewards!.Sum(static reward => reward.amount);
        FinishForGems(machine);
        CheckFullMaterialStorage(machine);
        TakeAllMaterials(machine);
        RunUntilMachineIsFree(machine);
        RunSeconds(1);
        Assert.Equal(materialsBefore + promisedMaterials, Player.playerWallet.GetAllMaterialsAmount());
    }

    void PutItemsIntoAllMachines(DismantleBuildingMenu menu)
    {
        PutFirstItemIntoMachine(menu.inventory, menu.Machines[0]);
        foreach (var machine in menu.Machines.Skip(1))
        {
            // waits until the drawer has closed the gap that the last item has left
            RunSteps(40);
            Assert.True(menu.inventory.IsOpen());
            PutFirstItemIntoMachine(menu.inventory, machine);
        }

        // no machine is free now, so the drawer must close, unless the player can rent another machine
        RunSteps(20);
        var canRentMachine = menu.slotsComponent.rentSlot!.IsAvailableToRent();
        Assert.Equal(canRentMachine, menu.inventory.IsOpen());
    }

    /// <summary>Checks that a popup opens if the player takes materials from a machine while there is no room for them.</summary>
    void CheckFullMaterialStorage(SlotDismantleItem machine)
    {
        // leaves no room for more materials
        var materialStorage = Player.playerWallet.materialsWallet;
        var originalLimit = materialStorage.materialsLimitCount;
        materialStorage.materialsLimitCount = Player.playerWallet.GetAllMaterialsAmount();

        Press(FindMaterial(machine)!.collectBt.button);
        RunSeconds(0.5f);
        Assert.Equal("IN_MATERIAL_INVENTORY_IS_FULL", Pages.GetCurrentPopup());

        materialStorage.materialsLimitCount = originalLimit;
        GoBack();
    }

    /// <summary>Checks that the game asks for a confirmation before it dismantles a valuable frame or a finished vehicle. Cancels both times.</summary>
    void CheckValuableVehiclesNeedConfirmation(DismantleBuildingMenu menu)
    {
        var drawer = menu.dismantleFrameMenu.inventory;
        var itemCountBefore = StoredItems.Count;
        Assert.True(drawer.Object.IsActiveInHierarchy);
        foreach (var type in (ItemType[])[ItemType.FRAME, ItemType.ASSEMBLED_ITEM])
        {
            // the drawer is sorted by price, so the last item of each type is the most valuable
            var cell = GetItemCells(drawer).Last(cell => cell.runtimeItemData!.Definition.itemType == type);
            drawer.uiItemList.optionalItemScrollView.ScrollToCell(cell);
            RunSeconds(1);

            // a tap on the item must open the popup that asks for the confirmation
            Press(cell);
            RunUntil(() => menu.confirmationPopup.IsOpen);
            RunSteps(40);

            // closes this popup; the player must still have the item, and see the drawer
            GoBack();
            Assert.False(menu.confirmationPopup.IsOpen);
            Assert.Equal(itemCountBefore, StoredItems.Count);
            Assert.True(drawer.Object.IsActiveInHierarchy);
        }
    }

    /// <summary>Hangs the cheapest frame on the crane, pays gems for the remaining time, and collects all parts.</summary>
    void TurnFirstFrameIntoParts(DismantleBuildingMenu menu)
    {
        // the frame must leave the storage
        var crane = menu.dismantleFrameMenu;
        var itemCountWithoutFrame = StoredItems.Count - 1;
        HangFirstFrameOnCrane(crane);
        Assert.Equal(itemCountWithoutFrame, StoredItems.Count);
        CheckRemovedPartIsHidden(menu);

        // pays gems for the remaining time
        Press(crane.hcHurryUpButton.buttonUI.button);
        RunUntil(() => crane.completedContent.IsActiveInHierarchy);
        RunSeconds(1);

        // collects one part after the other
        while (crane.PartCells.FirstOrDefault(CanCollect) is { } partCell)
        {
            Press(partCell.collectBt.button);
            RunUntil(() => !CanCollect(partCell));
            RunSeconds(1);
        }

        // the crane must be free again, and the player must own at least one new part
        RunUntil(() => crane.slotContent.IsActiveInHierarchy);
        Assert.True(StoredItems.Count > itemCountWithoutFrame);

        static bool CanCollect(DismantleItemStoredComponent partCell) => partCell.Object.IsActiveInHierarchy && partCell.collectBt.button.IsInteractable;
    }

    void HangFirstFrameOnCrane(DismantleFrameMenu crane)
    {
        var frameCell = GetItemCells(crane.inventory)[0];
        crane.inventory.uiItemList.optionalItemScrollView.ScrollToCell(frameCell);
        RunSeconds(1);
        Press(frameCell);
        RunUntil(() => crane.mainPanel.IsActiveInHierarchy);
        RunSeconds(1);
    }

    /// <summary>Checks that the vehicle on the crane is shown without a part that has come off while another tab was open.</summary>
    void CheckRemovedPartIsHidden(DismantleBuildingMenu menu)
    {
        var parts = GameData.Scrapyard.currentFrameSlot!.partsSalvaged;
        ShowTab(menu, DismantleTab.ITEM);
        parts[0].salvageAt = GameTimeController.GetServerCurrentTime();
        ShowTab(menu, DismantleTab.FRAME);

        var vehicle = World.Scenes.Find<AssembledItemView>()!;
        Assert.Equal(parts.Length - 1, vehicle.parts.Count(static part => part.isAssembled));
    }

    [Fact]
    public void Dismantling_an_item_that_a_collection_needs_requires_a_confirmation()
    {
        var menu = StartInWorkshop<DismantleBuildingMenu>(BuildingType.DISMANTLE);

        // an item of which the collection already contains one, and an item that is missing there
        var items = GameData.Items;
        var displayedItem = items.CreateRuntimeItemById("acoustic_guitar");
        var missingItem = items.CreateRuntimeItemById("squeezebox");

        // the question must say whether the collection already contains such an item
        AssertQuestionBeforeDismantling(displayedItem, expectedQuestionKey: "important_later", accepts: false);
        AssertQuestionBeforeDismantling(missingItem, expectedQuestionKey: "important_text", accepts: false);
        AssertQuestionBeforeDismantling(missingItem, expectedQuestionKey: "important_text", accepts: true);

        // the scrapyard must not ask again after the player has agreed once
        Assert.True(NotificationHelper.CheckAndConfirmImportantItem(GameFeature.DISMANTLE, missingItem).IsCompletedSuccessfully);

        // the drawer must not offer a great find that its collection still lacks
        var greatFind = items.CreateRuntimeItemById("jade_frog");
        Player.playerInventory.AddItem(greatFind);
        Assert.Null(menu.inventory.uiItemList.GetItemCellByItem(greatFind));
    }

    /// <summary>Asks the player for permission to dismantle an item. Checks the text of the question, and answers it.</summary>
    void AssertQuestionBeforeDismantling(RuntimeItemData item, string expectedQuestionKey, bool accepts)
    {
        // this task ends with the player's answer
        var permission = NotificationHelper.CheckAndConfirmImportantItem(GameFeature.DISMANTLE, item);
        RunUntilPopupOpens(ImportantItemConfirmationView.PageName);
        RunSteps(40);

        var expectedQuestion = StringTables.Get(TextTables.Rewards, expectedQuestionKey);
        Assert.Contains(ImportantItemPopup!.Object.GetAllInBranch<Text>(), text => text.Content == expectedQuestion);

        AnswerImportantItemPopup(accepts);
        Assert.Equal(accepts, WaitForTask(permission));
        RunSteps(40);
    }

    [Fact]
    public void Empty_rented_scrapyard_slot_is_removed_after_its_rent_expires()
    {
        var menu = StartInWorkshop<DismantleBuildingMenu>(BuildingType.DISMANTLE);

        // rents a slot for 24 hours, as if the player had watched an ad
        var ownSlotCount = menu.Machines.Count;
        var rentSlot = menu.slotsComponent.rentSlot!;
        rentSlot.OnFullAdWatchedCallback(new(rentSlot.GetAdLocation(), AdType.VIDEO, isWatchedUntilEnd: true));
        RunUntil(() => menu.Machines.Count > ownSlotCount);
        RunSeconds(1.5f);
        LeaveWorkshop();

        // just before the end of this time, the slot must still be there
        SpendTimeInBackground(TimeSpan.FromHours(23.9));
        menu = EnterWorkshop<DismantleBuildingMenu>(BuildingType.DISMANTLE);
        Assert.Equal(ownSlotCount + 1, menu.Machines.Count);

        // the rent ends; putting an item into a machine sends a request, and with its response, the slot must disappear
        Clock.Advance(TimeSpan.FromMinutes(12));
        PutFirstItemIntoMachine(menu.inventory, menu.Machines[0]);
        RunSteps(2);
        Assert.Equal(ownSlotCount, menu.Machines.Count);
    }

    [Fact]
    public void Press_finishes_its_item_on_time_while_the_player_looks_at_the_crane()
    {
        var menu = StartInWorkshop<DismantleBuildingMenu>(BuildingType.DISMANTLE);
        var press = menu.Machines[0];
        PutFirstItemIntoMachine(menu.inventory, press);
        RunSteps(20);
        ShowTab(menu, DismantleTab.FRAME);

        var workEnd = menu.PressData.GetSlot(press.slotNumber)!.endTime!.Value;
        Clock.Advance(workEnd - GameTimeController.GetServerCurrentTime());
        RunSteps(2);
        Assert.Equal(WorkshopMachineState.Finished, press.machine.State);
    }

    void ShowTab(DismantleBuildingMenu menu, DismantleTab tab)
    {
        Press(menu.tabGroup.GetTab($"{tab}")!.Object.Get<Button>()!);
        RunSteps(80);
    }
}
