using Vantor.Assemble;

namespace Tests.Game.Workshops;

/// <summary>Tests all workshops while the server restarts during the work.</summary>
public sealed class WorkshopServerRestartTests : WorkshopJourneyTest
{
    [Fact]
    public void Workshop_items_and_costs_count_exactly_once_if_the_server_restarts()
    {
        var laundry = StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        var (owned, coins) = (StoredItems.Select(static item => item.playerItemId).ToHashSet(), Player.playerWallet.sc);
        var washed = ProcessWithServerRestart(laundry.inventory, laundry.Machines[0]);
        Press(laundry.Machines[0].readyButton.button);
        RunUntil(() => laundry.cleaningCollectItemView.page.isPageEnabled);
        RunSteps(150);
        Press(laundry.cleaningCollectItemView.collectItemButton.button);
        LeaveWhenCollected(laundry.Machines[0]);
        coins -= laundry.GetPriceToCleaningItem(washed);

        var (repair, tools) = (EnterWorkshop<RepairShopController>(BuildingType.REPAIRSHOP), Player.playerWallet.GetAmountMaterial(CurrencyType.TOOL));
        var bench = repair.Machines[0];
        var broken = repair.inventory.uiItemList.optionalItemScrollView.myItems[0];
        tools -= DataContainers.Get<SettingsRepairShopScriptable>().Data.GetRepairMaterialCostByRarity(broken.runtimeItemData!.Definition.rarity);
        Press(broken);
        RunUntil(() => repair.chanceOfSuccessView.page.isPageEnabled);
        RunSteps(40);
        Press(repair.chanceOfSuccessView.buttonsContainer.GetAllInBranch<ChanceSucccessButtonUI>().Last().costButton.buttonUI.button);
        RunUntil(() => bench.machine.State == WorkshopMachineState.Working);
        RestartServer();
        FinishForGems(bench);
        Press(bench.readyButton.button);
        RunUntil(() => repair.resultView.page.isPageEnabled);
        RunSteps(60);
        Press(repair.resultView.collectItemButton.button);
        LeaveWhenCollected(bench);
        Assert.Equal((coins, tools), (Player.playerWallet.sc, Player.playerWallet.GetAmountMaterial(CurrencyType.TOOL)));

        var college = EnterWorkshop<CollegeController>(BuildingType.COLLEGE);
        ProcessWithServerRestart(college.inventory, college.Machines[0]);
        Press(college.Machines[0].readyButton.button);
        var verdict = DataContainers.Get<RuntimeCollegeScriptable>().Data.GetSlot(1)!.appraisalResult!.finalStatus;
        var state = college.revealMenu.Object.GetAllInBranch<CollegeRevealState>(withInactive: true).Single(state => state.status == verdict);
        RunUntil(() => state.stamp.IsActiveInHierarchy);
        RunSteps(90);
        Press(state.collectButton.button);
        LeaveWhenCollected(college.Machines[0]);
        Assert.Equal(coins, Player.playerWallet.sc);

        // tests the press of the scrapyard, which turns an item into tools and bricks
        var scrapyard = EnterWorkshop<DismantleBuildingMenu>(BuildingType.DISMANTLE);
        var waste = StoredItems.First(static item => item.Definition is { itemType: ItemType.NORMAL });
        WaitForTask(scrapyard.AddItem(1, waste));
        scrapyard.Refresh();
        RestartServer();
        FinishForGems(scrapyard.Machines[0]);
        TakeAllMaterials(scrapyard.Machines[0]);
        LeaveWhenCollected(scrapyard.Machines[0]);

        var hall = EnterWorkshop<AssembleBuildingMenu>(BuildingType.ASSEMBLE);
        hall.SelectSlot(0);
        RunSteps(60);
        var frame = StoredItems.First(static item => item.itemConfigId == "roadster_frame");
        WaitForTask(hall.StartFrameAnalysis(hall.RuntimeAssembleData.slots![0].slotNumber, frame));
        owned.ExceptWith([waste.playerItemId, frame.playerItemId]);
        foreach (var part in hall.CurrentSlot!.GetNecessaryAmountsAllParts())
            for (var missing = part.missing; missing > 0; missing--)
            {
                var mounted = StoredItems.FirstOrDefault(item => item.itemConfigId == part.itemConfigId);
                owned.Remove(mounted?.playerItemId ?? "");
                WaitForTask(mounted is null ? hall.BuyPartForFrame(part.itemConfigId, "") : hall.AddPartToFrame(mounted));
            }
        tools = Player.playerWallet.GetAmountMaterial(CurrencyType.TOOL);
        WaitForTask(hall.StartFrameAssemble());
        RestartServer();
        WaitForTask(hall.HurryUpAssembling(false, ""));
        RunUntil(() => AssembleBuildingMenu.GetStatus(hall.CurrentSlot) == AssembleSlot.AssembleStatus.WAITING_TO_REVEAL);
        // collects the vehicle with a direct request, as if its response had been lost, and then again by the page
        WaitForTask(AssembleRequests.PostAssembleCollectItem(hall.PlayerBuildingId, hall.CurrentSlot!.slotNumber));
        WaitForTask(hall.CollectNewItem());
        Assert.False(hall.RuntimeAssembleData.HasAnyItem());
        foreach (var cost in AssembleBuildingMenu.AssembleConfigData.finalCost)
            (coins, tools) = cost.currencySubType == CurrencyType.SC ? (coins - cost.price, tools) : (coins, tools - cost.price);
        Assert.Equal((coins, tools), (Player.playerWallet.sc, Player.playerWallet.GetAmountMaterial(CurrencyType.TOOL)));
        owned.Add(
            StoredItems.Single(item => item.itemConfigId == frame.Definition.assemblyItemData!.newItemId && !owned.Contains(item.playerItemId)).playerItemId);

        var itemIdsOnServer = ServerPlayer.playerInventory.itemsData.Select(static item => item.playerItemId).ToArray();
        Assert.Equal(owned.Order(), itemIdsOnServer.Order());
        Assert.Equal(itemIdsOnServer.Order(), StoredItems.Select(static item => item.playerItemId).Order());
    }

    /// <summary>Puts an item into a machine, restarts the server, and pays for the remaining time.</summary>
    RuntimeItemData ProcessWithServerRestart(NewInventory drawer, WorkshopSlotController machine)
    {
        var item = PutFirstItemIntoMachine(drawer, machine);
        RestartServer();
        FinishForGems(machine);
        return item;
    }

    void LeaveWhenCollected(WorkshopSlotController machine)
    {
        RunUntil(() => machine.machine.State == WorkshopMachineState.Free);
        RunSteps(60);
        LeaveWorkshop();
    }
}
