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

        // each of these methods uses one workshop, restarts the server there during the work, and updates the expected items, coins and tools
        CleanItem(laundry);
        RepairItem();
        AssertExpectedCurrencies();
        AppraiseItem();
        AssertExpectedCurrencies();
        ScrapItem();

        // the materials from the scrapyard can contain tools, so these are counted again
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
        var item = FinishFirstItemWithServerRestart(laundry.inventory, machine);
        var cleaningPrice = laundry.GetPriceToCleaningItem(item);
        expectedCoins -= cleaningPrice;

        OpenCleanedItem(laundry);
        Press(laundry.cleaningCollectItemView.collectItemButton.button);
        WaitUntilCollectedAndLeave(machine);
    }

    void RepairItem()
    {
        var repairShop = EnterWorkshop<RepairShopController>(BuildingType.REPAIRSHOP);
        var machine = repairShop.Machines[0];

        // each repair costs some tools
        var item = SelectFirstItemForRepair(repairShop);
        var toolCost = GameData.RepairShopSettings.GetRepairMaterialCostByRarity(item.Definition.rarity);
        expectedTools -= toolCost;

        // restarts the server during the repair
        ChooseSafeRepair(repairShop);
        RunUntil(() => machine.machine.State == WorkshopMachineState.Working);
        RestartServer();
        FinishForGems(machine);

        // collects the repaired item
        OpenFinishedMachine(machine);
        RunUntil(() => repairShop.resultView.page.isPageEnabled);
        RunSeconds(1);
        Press(repairShop.resultView.collectItemButton.button);
        WaitUntilCollectedAndLeave(machine);
    }

    void AppraiseItem()
    {
        var college = EnterWorkshop<CollegeController>(BuildingType.COLLEGE);
        var machine = college.Machines[0];
        FinishFirstItemWithServerRestart(college.inventory, machine);

        var resultPage = OpenAppraisalResult(college);
        Press(resultPage.collectButton.button);
        WaitUntilCollectedAndLeave(machine);
    }

    /// <summary>Turns an item into materials in the scrapyard.</summary>
    void ScrapItem()
    {
        var scrapyard = EnterWorkshop<DismantleBuildingMenu>(BuildingType.DISMANTLE);
        var machine = scrapyard.Machines[0];

        // puts an item into the machine; the player doesn't get it back
        var item = StoredItems.First(static item => item.Definition is { itemType: ItemType.NORMAL });
        WaitForTask(scrapyard.AddItem(machine.slotNumber, item));
        scrapyard.Refresh(); // shows the item in the machine
        expectedItemIds.Remove(item.playerItemId);

        // restarts the server during the work
        RestartServer();
        FinishForGems(machine);
        TakeAllMaterials(machine);
        WaitUntilCollectedAndLeave(machine);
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

        CollectCarTwice(hall, carConfigId: frame.Definition.assemblyItemData!.newItemId);
    }

    /// <summary>Collects the finished car with a direct request, as if its response had been lost, and then again with the page. The player must get only one
    /// car.</summary>
    void CollectCarTwice(AssembleBuildingMenu hall, string carConfigId)
    {
        WaitForTask(AssembleRequests.PostAssembleCollectItem(hall.PlayerBuildingId, hall.CurrentSlot!.slotNumber));
        WaitForTask(hall.CollectNewItem());
        Assert.False(hall.RuntimeAssembleData.HasAnyItem());

        var newCar = StoredItems.Single(item => item.itemConfigId == carConfigId && !expectedItemIds.Contains(item.playerItemId));
        expectedItemIds.Add(newCar.playerItemId);
    }

    /// <summary>Adds a part from the storage to the car, or buys it for gems if the player owns none.</summary>
    void AddPart(AssembleBuildingMenu hall, string partConfigId)
    {
        var ownPart = StoredItems.Find(item => item.itemConfigId == partConfigId);
        if (ownPart is null)
        {
            // without an ad, the part costs gems
            WaitForTask(hall.BuyPartForFrame(partConfigId, adLocation: ""));
            return;
        }

        // the part is in the car from now on, and no longer in the storage
        expectedItemIds.Remove(ownPart.playerItemId);
        WaitForTask(hall.AddPartToFrame(ownPart));
    }

    /// <summary>Puts the first item into a machine, restarts the server during the work, and pays gems for the remaining time.</summary>
    RuntimeItemData FinishFirstItemWithServerRestart(NewInventory drawer, WorkshopSlotController machine)
    {
        var item = PutFirstItemIntoMachine(drawer, machine);
        RestartServer();
        FinishForGems(machine);
        return item;
    }

    void WaitUntilCollectedAndLeave(WorkshopSlotController machine)
    {
        RunUntilMachineIsFree(machine);
        RunSeconds(1);
        LeaveWorkshop();
    }
}
