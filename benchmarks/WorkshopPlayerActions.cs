using Microsoft.AspNetCore.Http;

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

    static bool CleanItems(SimulatedPlayer simulation) =>
        UseWorkshop(simulation, BuildingType.CLEANING, EndpointType.GetCleaningInfo, static answer => ((GetCleaningResponse)answer).playerCleaning!.slots,
            static (simulation, slot) => simulation.TryRequest(EndpointType.PostCollectCleaning, slot, TapMinutes),
            item => item.state == ItemState.DIRTY
                && simulation.CanAfford([Currencies.CreateCost(
                    CurrencyType.SC, simulation.Settings.Get<SettingsCleaningScriptable>().Data.GetPriceToCleaningItem(item))]),
            static (simulation, item) => simulation.TryRequest(EndpointType.PostAddItemCleaning, item, TapMinutes));

    static bool RepairItems(SimulatedPlayer simulation) =>
        UseWorkshop(simulation, BuildingType.REPAIRSHOP, EndpointType.GetRepairShopInfo,
            static answer => ((ResponseGetRepairShop)answer).playerRepairShop!.slots,
            static (simulation, slot) => simulation.TryRequest(EndpointType.PostRepairResult, slot, TapMinutes)
                && simulation.TryRequest(EndpointType.PostRepairCollectItem,
                    new CollectRepairedItemRequest { playerBuildingId = slot.playerBuildingId, slotNumber = slot.slotNumber }, TapMinutes),
            item => item.state == ItemState.BROKEN && item.itemConfig!.Data.rarity >= Rarity.UNCOMMON
                && simulation.CanAfford([Currencies.CreateCost(CurrencyType.SC, item.price)])
                && simulation.Player.Wallet.GetAmountMaterial(CurrencyType.TOOL) >= simulation.Settings.Get<SettingsRepairShopScriptable>().Data
                    .GetRepairMaterialCostByRarity(item.itemConfig.Data.rarity),
            static (simulation, item) => simulation.TryRequest(EndpointType.PostItemToRepairShop, new RepairItemRequest
            {
                playerBuildingId = item.playerBuildingId,
                slotNumber = item.slotNumber,
                playerItemId = item.playerItemId,
                id = "coins",
            }, TapMinutes));

    static bool AppraiseItems(SimulatedPlayer simulation) =>
        UseWorkshop(simulation, BuildingType.COLLEGE, EndpointType.GetCollegeInfo, static answer => ((ResponseGetCollege)answer).playerCollege!.slots,
            static (simulation, slot) => simulation.TryRequest(EndpointType.PostCollegeCollectItem, slot, TapMinutes),
            item => item.state == ItemState.NORMAL && item.GetAppraisalStatus(simulation.Settings.Economy) == AppraisalStatus.UNAPPRAISED,
            static (simulation, item) => simulation.TryRequest(EndpointType.PostItemToCollege, item, TapMinutes));

    /// <summary>Dismantles the cheapest items that no collection needs, as long as bricks or tools are missing.</summary>
    static bool DismantleItems(SimulatedPlayer simulation)
    {
        var wallet = simulation.Player.Wallet;
        if (wallet.GetAmountEmptySpaceMaterials() <= 0)
            return false;

        var isNeeded = wallet.GetAmountMaterial(CurrencyType.BRICK) < DesiredBricks || wallet.GetAmountMaterial(CurrencyType.TOOL) < DesiredTools;
        return UseWorkshop(simulation, BuildingType.DISMANTLE, EndpointType.GetDismantleInfo,
            static answer => ((GetDismantleInfoResponse)answer).playerDismantle!.itemDismantle!.slots,
            static (simulation, slot) => new[] { CurrencyType.BRICK, CurrencyType.TOOL }.Count(material =>
                simulation.TryRequest(EndpointType.GetDismantleCollectItem,
                    new CollectDismantledMaterialRequest { playerBuildingId = slot.playerBuildingId, slotNumber = slot.slotNumber, materialType = material },
                    TapMinutes)) > 0,
            item => isNeeded && item.itemConfig!.Data.itemType is ItemType.NORMAL or ItemType.PART,
            static (simulation, item) => simulation.TryRequest(EndpointType.PostDismantleAdd, new DismantleItemRequest
            {
                playerBuildingId = item.playerBuildingId,
                slotNumber = item.slotNumber,
                playerItemId = item.playerItemId,
                tab = DismantleTab.ITEM,
            }, TapMinutes),
            takesCheapest: true);
    }

    static bool UseWorkshop(SimulatedPlayer simulation, BuildingType type, EndpointType infoEndpoint, Func<object, IEnumerable<WorkshopSlotData>> getSlots,
        Func<SimulatedPlayer, RequestWithWorkshopSlot, bool> collectItem,
        Func<RuntimeItemData, bool> needsWork, Func<SimulatedPlayer, AddWorkshopItemRequest, bool> addItem, bool takesCheapest = false)
    {
        if (simulation.FindWorkingBuildingId(type) is not { } playerBuildingId
            || simulation.SendRequest(infoEndpoint, null, new HeaderDictionary { ["playerBuildingId"] = playerBuildingId }) is not { } response)
            return false;

        var hasWorked = false;
        foreach (var slot in getSlots(response).ToArray())
        {
            if (slot.HasItem() && slot.IsReady(simulation.Now))
                hasWorked |= collectItem(simulation, new() { playerBuildingId = playerBuildingId, slotNumber = slot.slotNumber });
            if (slot.HasItem())
                continue;
            var items = simulation.GetState<PawnshopSeller>().GetItemsForSale(simulation.Player).Where(needsWork);
            if (type == BuildingType.CLEANING && GoalPlayerActions.IsMissionFor(simulation, MissionType.CLEAN_X_ITEMS))
                items = simulation.Player.Inventory.itemsData.Where(needsWork);
            if ((takesCheapest ? items.MinBy(static item => item.price) : items.MaxBy(static item => item.price)) is { } item)
                hasWorked |= addItem(simulation, new() { playerBuildingId = playerBuildingId, slotNumber = slot.slotNumber, playerItemId = item.playerItemId });
        }

        return hasWorked;
    }
}
