namespace Tests.Game.Workshops;

public sealed class ScrapyardJourneyTests : WorkshopJourneyTest
{
    [Fact]
    public void Scrapyard_turns_items_into_materials_and_frames_into_parts()
    {
        var menu = StartInWorkshop<DismantleBuildingMenu>(BuildingType.DISMANTLE);
        var materialsBefore = Player.playerWallet.GetAllMaterialsAmount();
        PutItemsIntoAllPresses(menu);

        // the work must go on while another tab is open
        var press = menu.Machines[0];
        ShowTab(menu, DismantleTab.FRAME);
        ShowTab(menu, DismantleTab.ITEM);
        Assert.False(press.timerUI.IsStopped());

        // the player must get exactly the promised materials, although there is no room for them at first
        var promisedMaterials = menu.PressData.slots[0].rewards!.Sum(static reward => reward.amount);
        FinishForGems(press);
        CheckFullMaterialStorage(press);
        TakeAllMaterials(press);
        RunUntil(() => press.machine.State == WorkshopMachineState.Free);
        RunSeconds(1);
        Assert.Equal(materialsBefore + promisedMaterials, Player.playerWallet.GetAllMaterialsAmount());

        // dismantles a vehicle frame in the other tab
        ShowTab(menu, DismantleTab.FRAME);
        var itemCountBefore = StoredItems.Count;
        CheckValuableVehiclesNeedConfirmation(menu);
        DismantleFirstFrame(menu);

        // the parts must replace the frame, which has left the storage
        Assert.True(StoredItems.Count >= itemCountBefore);
        LeaveWorkshop();
    }

    void PutItemsIntoAllPresses(DismantleBuildingMenu menu)
    {
        PutFirstItemIntoMachine(menu.inventory, menu.Machines[0]);
        foreach (var press in menu.Machines.Skip(1))
        {
            // waits until the drawer has closed the gap that the last item has left
            RunSteps(40);
            Assert.True(menu.inventory.IsOpen());
            PutFirstItemIntoMachine(menu.inventory, press);
        }

        // the drawer must only stay open if another slot can be rented
        RunSteps(20);
        Assert.Equal(menu.slotsComponent.rentSlot!.IsAvailableToRent(), menu.inventory.IsOpen());
    }

    /// <summary>Checks that a popup opens if the player takes materials from a press while there is no room for them.</summary>
    void CheckFullMaterialStorage(SlotDismantleItem press)
    {
        var materials = Player.playerWallet.materialsWallet;
        var materialLimit = materials.materialsLimitCount;
        materials.materialsLimitCount = Player.playerWallet.GetAllMaterialsAmount();
        Press(press.dismantleMaterialRewardComponents.First(static reward => reward.Object.IsActiveSelf).collectBt.button);
        RunSeconds(0.5f);
        Assert.Equal("IN_MATERIAL_INVENTORY_IS_FULL", Pages.GetCurrentPopup());
        materials.materialsLimitCount = materialLimit;
        GoBack();
    }

    /// <summary>
    /// Selects a valuable frame and a finished vehicle, and cancels both times. They need a confirmation, because they are worth more than their parts.
    /// </summary>
    void CheckValuableVehiclesNeedConfirmation(DismantleBuildingMenu menu)
    {
        var drawer = menu.dismantleFrameMenu.inventory;
        var itemCount = StoredItems.Count;
        Assert.True(drawer.Object.IsActiveInHierarchy);
        foreach (var type in (ItemType[])[ItemType.FRAME, ItemType.ASSEMBLED_ITEM])
        {
            // the most valuable vehicles are at the end
            var cell = GetItemCells(drawer).Last(cell => cell.runtimeItemData!.Definition.itemType == type);
            drawer.uiItemList.optionalItemScrollView.ScrollToCell(cell);
            RunSeconds(1);

            // the tap must open a question
            Press(cell);
            RunUntil(() => menu.confirmationPopup.IsOpen);
            RunSteps(40);

            // the player must keep the vehicle after closing the question
            GoBack();
            Assert.Equal(itemCount, StoredItems.Count);
            Assert.False(menu.confirmationPopup.IsOpen);
            Assert.True(drawer.Object.IsActiveInHierarchy);
        }
    }

    /// <summary>Hangs the cheapest frame on the crane, pays gems for the remaining time, and collects all parts.</summary>
    void DismantleFirstFrame(DismantleBuildingMenu menu)
    {
        var crane = menu.dismantleFrameMenu;
        var itemCountBefore = StoredItems.Count;

        // selects the first frame in the drawer, which must leave the storage
        var frameCell = GetItemCells(crane.inventory)[0];
        crane.inventory.uiItemList.optionalItemScrollView.ScrollToCell(frameCell);
        RunSeconds(1);
        Press(frameCell);
        RunUntil(() => crane.mainPanel.IsActiveInHierarchy);
        RunSeconds(1);
        Assert.Equal(itemCountBefore - 1, StoredItems.Count);

        // lets a part come off the vehicle while another tab is open; the vehicle must then be shown without it
        var parts = GameData.Scrapyard.currentFrameSlot!.partsSalvaged;
        ShowTab(menu, DismantleTab.ITEM);
        parts[0].salvageAt = GameTimeController.GetServerCurrentTime();
        ShowTab(menu, DismantleTab.FRAME);
        Assert.Equal(parts.Length - 1, World.Scenes.Find<AssembledItemView>()!.parts.Count(static part => part.isAssembled));

        // pays gems for the remaining time
        Press(crane.hcHurryUpButton.buttonUI.button);
        RunUntil(() => crane.completedContent.IsActiveInHierarchy);
        RunSeconds(1);

        // collects one part after the other, after which the crane must be free again
        while (crane.PartCells.FirstOrDefault(CanCollect) is { } partCell)
        {
            Press(partCell.collectBt.button);
            RunUntil(() => !CanCollect(partCell));
            RunSeconds(1);
        }

        RunUntil(() => crane.slotContent.IsActiveInHierarchy);

        static bool CanCollect(DismantleItemStoredComponent partCell) => partCell.Object.IsActiveInHierarchy && partCell.collectBt.button.IsInteractable;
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
        AssertQuestionBeforeDismantling(displayedItem, expectedQuestionKey: "important_later", isGivenAway: false);
        AssertQuestionBeforeDismantling(missingItem, expectedQuestionKey: "important_text", isGivenAway: false);
        AssertQuestionBeforeDismantling(missingItem, expectedQuestionKey: "important_text", isGivenAway: true);

        // the scrapyard must not ask again after the player has agreed once
        Assert.True(NotificationHelper.CheckAndConfirmImportantItem(GameFeature.DISMANTLE, missingItem).IsCompletedSuccessfully);

        // the drawer must not offer a great find that its collection still lacks
        var greatFind = items.CreateRuntimeItemById("jade_frog");
        Player.playerInventory.AddItem(greatFind);
        Assert.Null(menu.inventory.uiItemList.GetItemCellByItem(greatFind));

        void AssertQuestionBeforeDismantling(RuntimeItemData item, string expectedQuestionKey, bool isGivenAway)
        {
            var confirmation = NotificationHelper.CheckAndConfirmImportantItem(GameFeature.DISMANTLE, item);
            RunUntilPopupOpens(ImportantItemConfirmationView.PageName);
            RunSteps(40);
            var question = StringTables.Get(TextTables.Rewards, expectedQuestionKey);
            Assert.Contains(ImportantItemPopup!.Object.GetAllInBranch<Text>(), text => text.Content == question);

            AnswerImportantItemPopup(isGivenAway);
            Assert.Equal(isGivenAway, WaitForTask(confirmation));
            RunSteps(40);
        }
    }

    [Fact]
    public void Empty_rented_scrapyard_slot_is_removed_after_its_rent_expires()
    {
        var menu = StartInWorkshop<DismantleBuildingMenu>(BuildingType.DISMANTLE);

        // rents a slot for a day, as if the player had watched an ad
        var ownSlotCount = menu.Machines.Count;
        var rentSlot = menu.slotsComponent.rentSlot!;
        rentSlot.OnFullAdWatchedCallback(new(rentSlot.GetAdLocation(), AdType.VIDEO, isWatchedUntilEnd: true));
        RunUntil(() => menu.Machines.Count > ownSlotCount);
        RunSeconds(1.5f);
        LeaveWorkshop();

        // just before the end of the 24 hours, the slot must still be there
        SpendTimeInBackground(TimeSpan.FromHours(23.9));
        menu = EnterWorkshop<DismantleBuildingMenu>(BuildingType.DISMANTLE);
        Assert.Equal(ownSlotCount + 1, menu.Machines.Count);

        // after that, it must disappear with the next response of the server
        Clock.Advance(TimeSpan.FromMinutes(12));
        PutFirstItemIntoMachine(menu.inventory, menu.Machines[0]);
        RunSteps(2);
        Assert.Equal(ownSlotCount, menu.Machines.Count);
    }

    void ShowTab(DismantleBuildingMenu menu, DismantleTab tab)
    {
        Press(menu.tabGroup.GetTab($"{tab}")!.Object.Get<Button>()!);
        RunSteps(80);
    }
}
