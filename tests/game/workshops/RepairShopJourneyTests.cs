namespace Tests.Game.Workshops;

public sealed class RepairShopJourneyTests : WorkshopJourneyTest
{
    /// <summary>What a repair can cost.</summary>
    static (int Coins, int Gems, int Tools) OwnedCurrencies =>
        (Player.playerWallet.Coins, Player.playerWallet.Gems, Player.playerWallet.GetAmountMaterial(CurrencyType.TOOL));

    [Fact]
    public void Repair_starts_only_after_the_player_pays_for_a_chance_of_success()
    {
        var menu = StartInWorkshop<RepairShopController>(BuildingType.REPAIRSHOP);
        var machine = menu.Machines[0];
        CheckRepairCanBeCancelled(menu);

        // no message about the item may appear behind the popup, because the item isn't in the machine yet
        var item = SelectFirstItemForRepair(menu);
        Assert.Empty(menu.inventory.draggingParent.GetAllInBranch<TextualFeedbackFX>());

        // the repair must start with the payment
        ChooseSafeRepair(menu);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Working);
        Assert.DoesNotContain(StoredItems, ownItem => ownItem.playerItemId == item.playerItemId);
        RunUntil(() => menu.inventory.draggingParent.GetAllInBranch<TextualFeedbackFX>().Count == 1);
        FinishForGems(machine);

        // the player must get the repaired item back
        OpenFinishedMachine(machine);
        RunUntil(() => menu.resultView.page.isPageEnabled);
        RunSeconds(1);
        Press(menu.resultView.collectItemButton.button);
        RunUntilMachineIsFree(machine);
        Assert.Equal(ItemState.NORMAL, StoredItems.Single(ownItem => ownItem.playerItemId == item.playerItemId).state);
        RunSeconds(1);
        LeaveWorkshop();
    }

    /// <summary>Selects an item, and closes the popup without choosing a repair. The item must return to the drawer, and nothing must be paid.</summary>
    void CheckRepairCanBeCancelled(RepairShopController menu)
    {
        var currenciesBefore = OwnedCurrencies;
        var firstCell = GetItemCells(menu.inventory)[0];
        var item = SelectFirstItemForRepair(menu);
        GoBack();
        RunSteps(40);
        Assert.False(menu.chanceOfSuccessView.page.isPageEnabled);
        Assert.True(menu.Machines[0].slotDropItem.IsFree);

        Assert.Equal(currenciesBefore.Coins, OwnedCurrencies.Coins);
        Assert.Equal(currenciesBefore.Gems, OwnedCurrencies.Gems);
        Assert.Equal(currenciesBefore.Tools, OwnedCurrencies.Tools);

        // the item must be in the list again, and its cell must have the button for details
        Assert.Contains(GetItemCells(menu.inventory), cell => cell.runtimeItemData == item);
        Assert.True(firstCell.itemUI!.itemInfoButton!.IsActiveInHierarchy);
    }

    [Fact]
    public void Throwing_away_an_item_after_a_failed_repair_requires_a_confirmation()
    {
        var menu = StartInWorkshop<RepairShopController>(BuildingType.REPAIRSHOP);
        var slot = FailRepairInFirstMachine(menu);
        menu.OpenResultView();
        RunSeconds(1.5f);

        // the question must appear again if the player has closed it without an answer
        for (var questions = 0; questions < 2; questions++)
        {
            Press(menu.resultView.removeItemButton.button);
            RunUntilPopupOpens(RepairPageResultController.ThrowAwayPopupName);
            RunSeconds(1);
            Assert.True(menu.resultView.page.isPageEnabled);
            GoBack();
            RunSeconds(1);
        }

        // the player tries to save the item for gems, but has neither gems nor storage space. The game must mention the full storage first
        Player.playerWallet.Gems = 0;
        Player.playerInventory.itemsLimitCount = StoredItems.Count;
        Send(new TriggerUpdateAllUpdatableValueEvent());
        menu.OpenResultView();
        RunSeconds(1.5f);
        Press(menu.resultView.costRepairItemButton.buttonUI.button);
        RunUntil(static () => Pages.HasPopupOpen);
        Assert.Equal(InventoryFullPopup.PageName, Pages.GetCurrentPopup());
        Assert.True(slot.HasItem());

        // the popup's button must lead to the storage
        RunSeconds(1);
        Press("to storage");
        WaitForPage(CityPages.BuildingRadialMenu);
        Assert.Equal(BuildingType.DEPOSIT, City.SelectedBuilding?.GetBuildingType());
    }

    /// <summary>Puts an item that is still broken into the first machine, with a repair that ended a second ago. Selects and returns the slot.</summary>
    static RepairShopSlotData FailRepairInFirstMachine(RepairShopController menu)
    {
        var repairShop = GameData.RepairShop;
        var slotNumber = menu.Machines[0].slotNumber;
        var slot = repairShop.GetSlotData(slotNumber)!;
        slot.item = StoredItems.Find(static item => item.state == ItemState.BROKEN);
        slot.endTime = GameTimeController.GetServerCurrentTime().AddSeconds(-1);
        repairShop.SetSelectedSlot(slotNumber);
        return slot;
    }

    [Fact]
    public void Missing_tools_for_a_repair_can_be_bought_with_gems()
    {
        // the player has gems, but no tools
        const int InitialGems = 200;
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 14;
            state.playerWallet.Gems = InitialGems;
            state.playerWallet.materialsWallet.materialsData.Find(static material => material.currencyType == CurrencyType.TOOL)!.value = 0;
        });
        var menu = EnterWorkshop<RepairShopController>(BuildingType.REPAIRSHOP);

        // a tap on the first item must offer the missing tools, which the player buys
        Press(GetItemCells(menu.inventory)[0]);
        RunUntilPopupOpens(StorePageNames.MissingCurrency);
        RunSeconds(1);
        Press(World.Scenes.Find<StoreBuyMorePopup>()!.hcButton);
        RunUntil(static () => !Pages.HasPopupOpen);
        RunSeconds(1);

        // the purchase must have changed gems into tools, in the game and on the server
        var serverWallet = ServerPlayer.playerWallet;
        Assert.Equal(OwnedCurrencies.Gems, serverWallet.Gems);
        Assert.Equal(OwnedCurrencies.Tools, serverWallet.GetAmountMaterial(CurrencyType.TOOL));
        Assert.True(OwnedCurrencies.Gems < InitialGems);
        Assert.True(OwnedCurrencies.Tools > 0);

        // with these tools, the player must be able to choose a repair of the same item
        Press(GetItemCells(menu.inventory)[0]);
        RunUntil(() => menu.chanceOfSuccessView.page.isPageEnabled);
    }
}
