namespace Tests.Game.Workshops;

public sealed class ScrapyardJourneyTests : WorkshopJourneyTest
{
    [Fact]
    public void Scrapyard_turns_items_into_materials_and_frames_into_parts()
    {
        var menu = StartInWorkshop<DismantleBuildingMenu>(BuildingType.DISMANTLE);
        var press = menu.Machines[0];
        var before = Player.playerWallet.GetAllMaterialsAmount();
        PutFirstItemIntoMachine(menu.inventory, press);
        foreach (var other in menu.Machines.Skip(1))
        {
            // waits until the list has closed the gap that the item has left
            RunSteps(40);
            Assert.True(menu.inventory.IsOpen());
            PutFirstItemIntoMachine(menu.inventory, other);
        }
        RunSteps(20);
        // the list of items must only stay open if another slot can be rented
        Assert.Equal(menu.slotsComponent.rentSlot!.IsAvailableToRent(), menu.inventory.IsOpen());
        ShowTab(menu, DismantleTab.FRAME);
        ShowTab(menu, DismantleTab.ITEM);
        Assert.False(press.timerUI.IsStopped());
        var promised = menu.PressData.slots[0].rewards!.Sum(static reward => reward.amount);
        FinishForGems(press);
        // leaves no room for the materials; a message about this must appear at the press
        var materialLimit = Player.playerWallet.materialsWallet.materialsLimitCount;
        Player.playerWallet.materialsWallet.materialsLimitCount = Player.playerWallet.GetAllMaterialsAmount();
        Press(press.dismantleMaterialRewardComponents.First(static reward => reward.Object.IsActiveSelf).collectBt.button);
        RunSteps(30);
        Assert.Equal("IN_MATERIAL_INVENTORY_IS_FULL", Pages.GetCurrentPopup());
        Player.playerWallet.materialsWallet.materialsLimitCount = materialLimit;
        GoBack();
        TakeAllMaterials(press);
        RunUntil(() => press.machine.State == WorkshopMachineState.Free);
        RunSteps(60);
        Assert.Equal(before + promised, Player.playerWallet.GetAllMaterialsAmount());

        ShowTab(menu, DismantleTab.FRAME);
        var (crane, owned) = (menu.dismantleFrameMenu, StoredItems.Count);
        Assert.True(crane.inventory.Object.IsActiveInHierarchy);
        // selects a valuable frame and a finished vehicle, which need a confirmation, because they are worth more than their parts
        foreach (var type in (ItemType[])[ItemType.FRAME, ItemType.ASSEMBLED_ITEM])
        {
            var list = crane.inventory.uiItemList.optionalItemScrollView;
            var cell = list.myItems.Last(cell => cell.runtimeItemData!.Definition.itemType == type);
            list.ScrollToCell(cell);
            RunSteps(60);
            Press(cell);
            RunUntil(() => menu.confirmationPopup.IsOpen);
            RunSteps(40);
            GoBack();
            Assert.Equal((owned, false, true), (StoredItems.Count, menu.confirmationPopup.IsOpen, crane.inventory.Object.IsActiveInHierarchy));
        }
        crane.inventory.uiItemList.optionalItemScrollView.ScrollToCell(crane.inventory.uiItemList.optionalItemScrollView.myItems[0]);
        RunSteps(60);
        Press(crane.inventory.uiItemList.optionalItemScrollView.myItems[0]);
        RunUntil(() => crane.mainPanel.IsActiveInHierarchy);
        RunSteps(60);
        Assert.Equal(owned - 1, StoredItems.Count);
        // lets a part come off the vehicle while another tab is open; the vehicle must then be shown without it
        var parts = DataContainers.Get<RuntimeDismantleScriptable>().Data.currentFrameSlot!.partsSalvaged;
        ShowTab(menu, DismantleTab.ITEM);
        parts[0].salvageAt = GameTimeController.GetServerCurrentTime();
        ShowTab(menu, DismantleTab.FRAME);
        Assert.Equal(parts.Length - 1, World.Scenes.Find<AssembledItemView>()!.parts.Count(static part => part.isAssembled));
        Press(crane.hcHurryUpButton.buttonUI.button);
        RunUntil(() => crane.completedContent.IsActiveInHierarchy);
        RunSteps(60);
        while (crane.PartCells.FirstOrDefault(static part => part.Object.IsActiveInHierarchy && part.collectBt.button.IsInteractable) is { } part)
        {
            Press(part.collectBt.button);
            RunUntil(() => !part.Object.IsActiveInHierarchy || !part.collectBt.button.IsInteractable);
            RunSteps(60);
        }
        RunUntil(() => crane.slotContent.IsActiveInHierarchy);
        Assert.True(StoredItems.Count >= owned);
        LeaveWorkshop();
    }

    [Fact]
    public void Dismantling_an_item_that_a_collection_needs_requires_a_confirmation()
    {
        var menu = StartInWorkshop<DismantleBuildingMenu>(BuildingType.DISMANTLE);
        var item = DataContainers.Get<DatabaseItemsScriptable>().CreateRuntimeItemById("squeezebox");
        // tests a guitar, which the collection already contains, and an instrument that it still needs
        foreach (var (itemConfigId, reason, buttonName) in ((string, string, string)[])[("acoustic_guitar", "important_later", "important_no"),
            ("squeezebox", "important_text", "important_no"), ("squeezebox", "important_text", "important_yes")])
        {
            item = DataContainers.Get<DatabaseItemsScriptable>().CreateRuntimeItemById(itemConfigId);
            var question = NotificationHelper.CheckAndConfirmImportantItem(GameFeature.DISMANTLE, item);
            RunUntil(static () => Pages.GetCurrentPopup() == ImportantItemConfirmationView.PageName);
            RunSteps(40);
            Assert.Contains(ImportantItemPopup!.Object.GetAllInBranch<Text>(), text => text.Content.ToString() == StringTables.Get(TextTables.Rewards, reason));
            Press(ImportantItemPopup!.Object.GetAllInBranch<ButtonUI>().First(button => button.Object.Name == buttonName).button);
            Assert.Equal(buttonName == "important_yes", WaitForTask(question));
            RunSteps(40);
        }
        Assert.True(NotificationHelper.CheckAndConfirmImportantItem(GameFeature.DISMANTLE, item).IsCompletedSuccessfully);

        // the list mustn't offer a great find that its collection still lacks
        var greatFind = DataContainers.Get<DatabaseItemsScriptable>().CreateRuntimeItemById("jade_frog");
        Player.playerInventory.AddItem(greatFind);
        Assert.Null(menu.inventory.uiItemList.GetItemCellByItem(greatFind));
    }

    [Fact]
    public void Empty_rented_scrapyard_slot_is_removed_after_its_rent_expires()
    {
        var menu = StartInWorkshop<DismantleBuildingMenu>(BuildingType.DISMANTLE);
        var (ownSlots, rent) = (menu.Machines.Count, menu.slotsComponent.rentSlot!);
        rent.OnFullAdWatchedCallback(new(rent.GetAdLocation(), AdType.VIDEO, isWatchedUntilEnd: true));
        RunUntil(() => menu.Machines.Count > ownSlots);
        RunSteps(90);
        LeaveWorkshop();
        SpendTimeInBackground(TimeSpan.FromHours(23.9));
        menu = EnterWorkshop<DismantleBuildingMenu>(BuildingType.DISMANTLE);
        Assert.Equal(ownSlots + 1, menu.Machines.Count);
        Clock.Advance(TimeSpan.FromMinutes(12));
        PutFirstItemIntoMachine(menu.inventory, menu.Machines[0]);
        RunSteps(2);
        Assert.Equal(ownSlots, menu.Machines.Count);
    }

    void ShowTab(DismantleBuildingMenu menu, DismantleTab tab)
    {
        Press(menu.tabGroup.GetTab($"{tab}")!.Object.Get<Button>()!);
        RunSteps(80);
    }
}
