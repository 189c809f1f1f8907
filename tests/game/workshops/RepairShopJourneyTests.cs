namespace Tests.Game.Workshops;

public sealed class RepairShopJourneyTests : WorkshopJourneyTest
{
    static (int Coins, int Gems, int Tools) OwnedCurrencies =>
        (Player.playerWallet.sc, Player.playerWallet.hc, Player.playerWallet.GetAmountMaterial(CurrencyType.TOOL));

    [Fact]
    public void Repair_starts_only_after_the_player_pays_for_a_chance_of_success()
    {
        var menu = StartInWorkshop<RepairShopController>(BuildingType.REPAIRSHOP);
        var (machine, popup, owned) = (menu.Machines[0], menu.chanceOfSuccessView, OwnedCurrencies);
        var cell = menu.inventory.uiItemList.optionalItemScrollView.myItems[0];
        var item = cell.runtimeItemData!;
        Press(cell);
        RunUntil(() => popup.page.isPageEnabled);
        RunSteps(40);
        GoBack();
        RunSteps(40);
        Assert.Equal((false, true, owned), (popup.page.isPageEnabled, machine.slotDropItem.IsFree, OwnedCurrencies));
        Assert.Contains(menu.inventory.uiItemList.optionalItemScrollView.myItems, itemCell => itemCell.runtimeItemData == item);
        Assert.True(cell.itemUI!.itemInfoButton!.IsActiveInHierarchy);

        cell = menu.inventory.uiItemList.optionalItemScrollView.myItems[0];
        item = cell.runtimeItemData!;

        Press(cell);
        RunUntil(() => popup.page.isPageEnabled);
        RunSteps(40);
        // no message about the item may appear behind the popup, because the item isn't in the machine yet
        Assert.Empty(menu.inventory.draggingParent.GetAllInBranch<TextualFeedbackFX>());
        Press(popup.buttonsContainer.GetAllInBranch<ChanceSucccessButtonUI>().Last().costButton.buttonUI.button);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Working);
        Assert.DoesNotContain(StoredItems, ownItem => ownItem.playerItemId == item.playerItemId);
        RunUntil(() => menu.inventory.draggingParent.GetAllInBranch<TextualFeedbackFX>().Count == 1);
        FinishForGems(machine);

        Press(machine.readyButton.button);
        RunUntil(() => menu.resultView.page.isPageEnabled);
        RunSteps(60);
        Press(menu.resultView.collectItemButton.button);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Free);
        Assert.Equal(ItemState.NORMAL, StoredItems.Single(ownItem => ownItem.playerItemId == item.playerItemId).state);
        RunSteps(60);
        LeaveWorkshop();
    }

    [Fact]
    public void Throwing_away_an_item_after_a_failed_repair_requires_a_confirmation()
    {
        var menu = StartInWorkshop<RepairShopController>(BuildingType.REPAIRSHOP);
        var machine = menu.Machines[0];
        var slot = DataContainers.Get<RuntimeRepairShopScriptable>().Data.GetSlotData(machine.slotNumber)!;
        (slot.item, slot.endTime) = (StoredItems.Find(static item => item.state == ItemState.BROKEN), GameTimeController.GetServerCurrentTime().AddSeconds(-1));
        DataContainers.Get<RuntimeRepairShopScriptable>().Data.SetSelectedSlot(machine.slotNumber);
        menu.OpenResultView();
        RunSteps(90);
        for (var answerNumber = 0; answerNumber < 2; answerNumber++)
        {
            Press(menu.resultView.removeItemButton.button);
            RunUntil(static () => Pages.GetCurrentPopup() == RepairPageResultController.ThrowAwayPopupName);
            RunSteps(60);
            Assert.True(menu.resultView.page.isPageEnabled);
            GoBack();
            RunSteps(60);
        }
        // leaves no room in the storage; the game must say so, instead of offering gems for the repair
        (Player.playerWallet.hc, Player.playerInventory.itemsLimitCount) = (0, StoredItems.Count);
        Send(new TriggerUpdateAllUpdatableValueEvent());
        menu.OpenResultView();
        RunSteps(90);
        Press(menu.resultView.costRepairItemButton.buttonUI.button);
        RunUntil(static () => Pages.HasPopupOpen);
        Assert.Equal((InventoryFullPopup.PageName, true), (Pages.GetCurrentPopup(), slot.HasItem()));
        // presses the popup's button that leads to the storage
        RunSteps(60);
        Press(World.Scenes.FindObject("to storage")!.GetInBranch<Button>()!);
        WaitForPage(CityPages.BuildingRadialMenu);
        Assert.Equal(BuildingType.DEPOSIT, City.SelectedBuilding?.GetBuildingType());
    }

    [Fact]
    public void Missing_tools_for_a_repair_can_be_bought_with_gems()
    {
        StartInCityWith(static state =>
        {
            (state.playerStatus.level, state.playerWallet.hc) = (14, 200);
            state.playerWallet.materialsWallet.materialsData.Find(static material => material.currencyType == CurrencyType.TOOL)!.value = 0;
        });
        var menu = EnterWorkshop<RepairShopController>(BuildingType.REPAIRSHOP);
        Press(menu.inventory.uiItemList.optionalItemScrollView.myItems[0]);
        RunUntil(static () => Pages.GetCurrentPopup() == StorePageNames.BuyMore);
        RunSteps(60);
        Press(World.Scenes.Find<StoreBuyMorePopup>()!.hcButton);
        RunUntil(static () => !Pages.HasPopupOpen);
        RunSteps(60);
        var wallet = ServerPlayer.playerWallet;
        Assert.Equal((OwnedCurrencies.Gems, OwnedCurrencies.Tools), (wallet.hc, wallet.GetAmountMaterial(CurrencyType.TOOL)));
        Assert.True(OwnedCurrencies is { Gems: < 200, Tools: > 0 });
        Press(menu.inventory.uiItemList.optionalItemScrollView.myItems[0]);
        RunUntil(() => menu.chanceOfSuccessView.page.isPageEnabled);
    }
}
