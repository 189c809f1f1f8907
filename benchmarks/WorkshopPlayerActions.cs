namespace Bench;

/// <summary>The actions by which a simulated player uses workshops. The player takes finished items out, and puts in the most valuable items that need
/// work.</summary>
static class WorkshopPlayerActions
{
    const double TapMinutes = 0.08;

    /// <summary>The number of bricks and tools that the player wants to have in stock.</summary>
    const int DesiredBricks = 150, DesiredTools = 60;

    public static IEnumerable<SimulatedPlayerAction> Steps =>
    [
        new(21, CleanItems) { HandlesNewItems = true },
        new(22, RepairItems) { HandlesNewItems = true },
        new(23, AppraiseItems) { HandlesNewItems = true },
        new(24, DismantleItems) { HandlesNewItems = true },
    ];

    static readonly Workshop laundry = new(BuildingType.CLEANING, EndpointType.GetCleaningInfo)
    {
        GetSlots = static response => ((GetCleaningResponse)response).playerCleaning!.slots,
        CollectItem = static (simulation, slot) => simulation.TryRequest(EndpointType.PostCollectCleaning, slot, TapMinutes),
        AddItem = static (simulation, item) => simulation.TryRequest(EndpointType.PostAddItemCleaning, item, TapMinutes),
    };

    static readonly Workshop repairShop = new(BuildingType.REPAIRSHOP, EndpointType.GetRepairShopInfo)
    {
        GetSlots = static response => ((ResponseGetRepairShop)response).playerRepairShop!.slots,
        CollectItem = CollectRepairedItem,
        AddItem = static (simulation, item) => simulation.TryRequest(EndpointType.PostItemToRepairShop, new RepairItemRequest
        {
            playerBuildingId = item.playerBuildingId,
            slotNumber = item.slotNumber,
            playerItemId = item.playerItemId,
            id = "coins",
        }, TapMinutes),
    };

    static readonly Workshop college = new(BuildingType.COLLEGE, EndpointType.GetCollegeInfo)
    {
        GetSlots = static response => ((ResponseGetCollege)response).playerCollege!.slots,
        CollectItem = static (simulation, slot) => simulation.TryRequest(EndpointType.PostCollegeCollectItem, slot, TapMinutes),
        AddItem = static (simulation, item) => simulation.TryRequest(EndpointType.PostItemToCollege, item, TapMinutes),
    };

    static readonly Workshop scrapyard = new(BuildingType.DISMANTLE, EndpointType.GetDismantleInfo)
    {
        GetSlots = static response => ((GetDismantleInfoResponse)response).playerDismantle!.itemDismantle!.slots,
        CollectItem = CollectMaterials,
        AddItem = static (simulation, item) => simulation.TryRequest(EndpointType.PostDismantleAdd, new DismantleItemRequest
        {
            playerBuildingId = item.playerBuildingId,
            slotNumber = item.slotNumber,
            playerItemId = item.playerItemId,
            tab = DismantleTab.ITEM,
        }, TapMinutes),
        TakesCheapestItems = true,
    };

    static bool CleanItems(SimulatedPlayer simulation) => UseWorkshop(simulation, laundry, item =>
    {
        if (item.state != ItemState.DIRTY)
            return false;

        var price = simulation.Settings.Get<SettingsCleaningScriptable>().Data.GetPriceToCleaningItem(item);
        return simulation.CanAfford([Currencies.CreateCost(CurrencyType.SC, price)]);
    });

    static bool RepairItems(SimulatedPlayer simulation) => UseWorkshop(simulation, repairShop, item =>
    {
        var rarity = item.itemConfig!.Data.rarity;
        if (item.state != ItemState.BROKEN || rarity < Rarity.UNCOMMON)
            return false;

        var toolCount = simulation.Settings.Get<SettingsRepairShopScriptable>().Data.GetRepairMaterialCostByRarity(rarity);
        return simulation.CanAfford([Currencies.CreateCost(CurrencyType.SC, item.price)])
            && simulation.Player.Wallet.GetAmountMaterial(CurrencyType.TOOL) >= toolCount;
    });

    /// <summary>Reveals whether the repair has succeeded, and takes the item out.</summary>
    static bool CollectRepairedItem(SimulatedPlayer simulation, RequestWithWorkshopSlot slot)
    {
        var request = new CollectRepairedItemRequest { playerBuildingId = slot.playerBuildingId, slotNumber = slot.slotNumber };
        return simulation.TryRequest(EndpointType.PostRepairResult, slot, TapMinutes)
            && simulation.TryRequest(EndpointType.PostRepairCollectItem, request, TapMinutes);
    }

    static bool AppraiseItems(SimulatedPlayer simulation) => UseWorkshop(simulation, college, item =>
        item.state == ItemState.NORMAL && item.GetAppraisalStatus(simulation.Settings.Economy) == AppraisalStatus.UNAPPRAISED);

    /// <summary>Collects the materials of dismantled items. Dismantles further items, as long as bricks or tools are missing.</summary>
    static bool DismantleItems(SimulatedPlayer simulation)
    {
        var wallet = simulation.Player.Wallet;
        var hasSpace = wallet.GetAmountEmptySpaceMaterials() > 0;
        if (!hasSpace)
            return false;

        var needsMaterials = wallet.GetAmountMaterial(CurrencyType.BRICK) < DesiredBricks || wallet.GetAmountMaterial(CurrencyType.TOOL) < DesiredTools;
        return UseWorkshop(simulation, scrapyard, needsWork: CanDismantle);

        bool CanDismantle(RuntimeItemData item) => needsMaterials && item.itemConfig!.Data.itemType is ItemType.NORMAL or ItemType.PART;
    }

    /// <summary>Collects the bricks and the tools of a dismantled item. Returns whether there was at least one of them.</summary>
    static bool CollectMaterials(SimulatedPlayer simulation, RequestWithWorkshopSlot slot)
    {
        var hasCollected = false;
        foreach (var material in (CurrencyType[])[CurrencyType.BRICK, CurrencyType.TOOL])
        {
            var request = new CollectDismantledMaterialRequest
            {
                playerBuildingId = slot.playerBuildingId,
                slotNumber = slot.slotNumber,
                materialType = material,
            };
            hasCollected |= simulation.TryRequest(EndpointType.GetDismantleCollectItem, request, TapMinutes);
        }

        return hasCollected;
    }

    /// <summary>Takes finished items out of a workshop, and fills its empty slots with items that need work. Returns whether there was anything to
    /// do.</summary>
    static bool UseWorkshop(SimulatedPlayer simulation, Workshop workshop, Func<RuntimeItemData, bool> needsWork)
    {
        if (simulation.FindWorkingBuildingId(workshop.Type) is not { } playerBuildingId)
            return false;

        var response = simulation.SendRequest(workshop.InfoEndpoint, headers: new() { ["playerBuildingId"] = playerBuildingId });
        if (response is null)
            return false;

        var hasWorked = false;
        foreach (var slot in workshop.GetSlots(response).ToArray())
        {
            // this also changes the slot here, because the server runs in the same program
            if (slot.IsReady(simulation.Now))
                hasWorked |= workshop.CollectItem(simulation, new() { playerBuildingId = playerBuildingId, slotNumber = slot.slotNumber });

            if (slot.HasItem())
                continue;

            var newItem = ChooseItem(simulation, workshop, needsWork);
            if (newItem is not null)
                hasWorked |= workshop.AddItem(simulation,
                    new() { playerBuildingId = playerBuildingId, slotNumber = slot.slotNumber, playerItemId = newItem.playerItemId });
        }

        return hasWorked;
    }

    /// <summary>Returns the next item for a workshop. The player keeps items for collections out of it, unless a mission asks for clean items.</summary>
    static RuntimeItemData? ChooseItem(SimulatedPlayer simulation, Workshop workshop, Func<RuntimeItemData, bool> needsWork)
    {
        var unneededItems = simulation.GetState<PawnshopSeller>().GetUnneededItems(simulation.Player);
        var isMissionForLaundry = workshop.Type == BuildingType.CLEANING && GoalPlayerActions.IsMissionFor(simulation, MissionType.CLEAN_X_ITEMS);
        var possibleItems = isMissionForLaundry ? simulation.Player.Inventory.itemsData : unneededItems;
        var suitableItems = possibleItems.Where(needsWork);
        return workshop.TakesCheapestItems ? suitableItems.MinBy(static item => item.price) : suitableItems.MaxBy(static item => item.price);
    }

    /// <summary>The requests that a kind of workshop uses.</summary>
    /// <param name="InfoEndpoint">The request that reads the workshop's slots.</param>
    sealed record Workshop(BuildingType Type, EndpointType InfoEndpoint)
    {
        /// <summary>Returns the slots from the response to <see cref="InfoEndpoint"/>.</summary>
        public required Func<object, IEnumerable<WorkshopSlotData>> GetSlots { get; init; }

        /// <summary>Takes a finished item out of its slot. Returns false if the server refuses it.</summary>
        public required Func<SimulatedPlayer, RequestWithWorkshopSlot, bool> CollectItem { get; init; }

        /// <summary>Puts an item into an empty slot. Returns false if the server refuses it.</summary>
        public required Func<SimulatedPlayer, AddWorkshopItemRequest, bool> AddItem { get; init; }

        /// <summary>True if the player puts the cheapest items in first, and not the most valuable ones.</summary>
        public bool TakesCheapestItems { get; init; }
    }
}
