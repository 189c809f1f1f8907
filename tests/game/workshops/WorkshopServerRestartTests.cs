using Vantor.Assemble;

namespace Tests.Game.Workshops;

/// <summary>Tests all workshops while the server restarts during the work.</summary>
public sealed class WorkshopServerRestartTests : WorkshopJourneyTest
{
    /// <summary>The items that the player must own at the end.</summary>
    readonly HashSet<string> expectedItemIds = [];

    int expectedCoins, expectedTools;

    [Fact]
    public void Workshop_items_and_costs_count_exactly_once_if_the_server_restarts()
    {
        var laundry = StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        expectedItemIds.UnionWith(StoredItems.Select(static item => item.playerItemId));
        expectedCoins = Player.playerWallet.Coins;
        expectedTools = Player.playerWallet.GetAmountMaterial(CurrencyType.TOOL);

        // in each workshop, the server restarts once while the machine is working; each step adds its costs and results to the expected values
        CleanItem(laundry);
        RepairItem();
        AssertExpectedCurrencies();
        AppraiseItem();
        AssertExpectedCurrencies();
        ScrapItem();

        // counts the tools again, because the scrapyard has returned some
        expectedTools = Player.playerWallet.GetAmountMaterial(CurrencyType.TOOL);
        AssembleCar();
        AssertExpectedCurrencies();

        // the game and the server must both have exactly the expected items
        var itemIdsOnServer = ServerPlayer.playerInventory.itemsData.Select(static item => item.playerItemId).Order().ToArray();
        Assert.Equal(expectedItemIds.Order(), itemIdsOnServer);
        Assert.Equal(itemIdsOnServer, StoredItems.Select(static item => item.playerItemId).Order());
    }

    void AssertExpectedCurrencies()
    {
        Assert.Equal(expectedCoins, Player.playerWallet.Coins);
        Assert.Equal(expectedTools, Player.playerWallet.GetAmountMaterial(CurrencyType.TOOL));
    }

    void CleanItem(CleaningController laundry)
    {
        var machine = laundry.Machines[0];
        var item = ProcessWithServerRestart(laundry.inventory, machine);
        expectedCoins -= laundry.GetPriceToCleaningItem(item);

        Press(machine.readyButton.button);
        RunUntil(() => laundry.cleaningCollectItemView.page.isPageEnabled);
        RunSeconds(2.5f);
        Press(laundry.cleaningCollectItemView.collectItemButton.button);
        LeaveWhenCollected(machine);
    }

    void RepairItem()
    {
        var repairShop = EnterWorkshop<RepairShopController>(BuildingType.REPAIRSHOP);
        var machine = repairShop.Machines[0];
        var item = SelectFirstItemForRepair(repairShop);
        expectedTools -= GameData.RepairShopSettings.GetRepairMaterialCostByRarity(item.Definition.rarity);
        ChooseSafeRepair(repairShop);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Working);
        RestartServer();
        FinishForGems(machine);

        Press(machine.readyButton.button);
        RunUntil(() => repairShop.resultView.page.isPageEnabled);
        RunSeconds(1);
        Press(repairShop.resultView.collectItemButton.button);
        LeaveWhenCollected(machine);
    }

    void AppraiseItem()
    {
        var college = EnterWorkshop<CollegeController>(BuildingType.COLLEGE);
        var machine = college.Machines[0];
        ProcessWithServerRestart(college.inventory, machine);

        // the page depends on the result of the appraisal
        Press(machine.readyButton.button);
        var status = GameData.College.GetSlot(machine.slotNumber)!.appraisalResult!.finalStatus;
        var resultPage = college.revealMenu.Object.GetAllInBranch<CollegeRevealState>(withInactive: true).Single(page => page.status == status);
        RunUntil(() => resultPage.stamp.IsActiveInHierarchy);
        RunSeconds(1.5f);
        Press(resultPage.collectButton.button);
        LeaveWhenCollected(machine);
    }

    /// <summary>Turns an item into materials with a press of the scrapyard.</summary>
    void ScrapItem()
    {
        var scrapyard = EnterWorkshop<DismantleBuildingMenu>(BuildingType.DISMANTLE);
        var press = scrapyard.Machines[0];
        var item = StoredItems.First(static item => item.Definition is { itemType: ItemType.NORMAL });
        expectedItemIds.Remove(item.playerItemId);
        WaitForTask(scrapyard.AddItem(press.slotNumber, item));
        scrapyard.Refresh();
        RestartServer();
        FinishForGems(press);
        TakeAllMaterials(press);
        LeaveWhenCollected(press);
    }

    /// <summary>Assembles a car from its frame and parts, of which the player owns only some.</summary>
    void AssembleCar()
    {
        var hall = EnterWorkshop<AssembleBuildingMenu>(BuildingType.ASSEMBLE);
        hall.SelectSlot(0);
        RunSeconds(1);

        // puts the frame into the first slot, and adds all parts
        var frame = StoredItems.First(static item => item.itemConfigId == "roadster_frame");
        expectedItemIds.Remove(frame.playerItemId);
        WaitForTask(hall.StartFrameAnalysis(hall.RuntimeAssembleData.slots![0].slotNumber, frame));
        foreach (var part in hall.CurrentSlot!.GetNecessaryAmountsAllParts())
            for (var missing = part.missing; missing > 0; missing--)
                AddPart(hall, part.itemConfigId);

        // restarts the server during the assembly, and pays gems for the remaining time
        WaitForTask(hall.StartFrameAssemble());
        RestartServer();
        WaitForTask(hall.HurryUpAssembling(isAd: false, adControlId: ""));
        RunUntil(() => AssembleBuildingMenu.GetStatus(hall.CurrentSlot) == AssembleSlot.AssembleStatus.WAITING_TO_REVEAL);

        // the assembly has cost coins and tools
        foreach (var cost in AssembleBuildingMenu.AssembleConfigData.finalCost)
        {
            if (cost.currencySubType == CurrencyType.SC)
                expectedCoins -= cost.price;
            else
                expectedTools -= cost.price;
        }

        // collects the vehicle with a direct request, as if its response had been lost, and then again by the page
        WaitForTask(AssembleRequests.PostAssembleCollectItem(hall.PlayerBuildingId, hall.CurrentSlot!.slotNumber));
        WaitForTask(hall.CollectNewItem());
        Assert.False(hall.RuntimeAssembleData.HasAnyItem());

        // the player must have exactly one new car
        var carConfigId = frame.Definition.assemblyItemData!.newItemId;
        var newCar = StoredItems.Single(item => item.itemConfigId == carConfigId && !expectedItemIds.Contains(item.playerItemId));
        expectedItemIds.Add(newCar.playerItemId);
    }

    /// <summary>Adds a part from the storage to the car, or buys it for gems if the player owns none.</summary>
    void AddPart(AssembleBuildingMenu hall, string partConfigId)
    {
        var ownPart = StoredItems.Find(item => item.itemConfigId == partConfigId);
        if (ownPart is null)
        {
            WaitForTask(hall.BuyPartForFrame(partConfigId, adLocation: ""));
            return;
        }

        expectedItemIds.Remove(ownPart.playerItemId);
        WaitForTask(hall.AddPartToFrame(ownPart));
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
        RunSeconds(1);
        LeaveWorkshop();
    }
}
