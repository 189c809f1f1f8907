using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>How a simulated player uses workshops: takes finished items out, and puts in the most valuable items that need work.</summary>
static class WorkshopPlayerActions
{
    const double Tap = 0.08;

    /// <summary>Number of bricks and tools that the player wants to have in stock.</summary>
    const int Bricks = 150, Tools = 60;

    public static IEnumerable<SimulatedPlayerAction> Steps =>
    [
        new(21, Clean) { HandlesNewItems = true },
        new(22, Repair) { HandlesNewItems = true },
        new(23, Appraise) { HandlesNewItems = true },
        new(24, DismantleItem) { HandlesNewItems = true },
    ];

    static bool Clean(SimulatedPlayer life) =>
        Work(life, BuildingType.CLEANING, EndpointType.GetCleaningInfo, static answer => ((GetCleaningResponse)answer).playerCleaning!.slots,
            static (life, slot) => life.TryRequest(EndpointType.PostCollectCleaning, slot, Tap),
            find => find.state == ItemState.DIRTY
                && life.CanAfford([Currencies.CreateCost(CurrencyType.SC, life.Settings.Get<SettingsCleaningScriptable>().Data.GetPriceToCleaningItem(find))]),
            static (life, item) => life.TryRequest(EndpointType.PostAddItemCleaning, item, Tap));

    static bool Repair(SimulatedPlayer life) =>
        Work(life, BuildingType.REPAIRSHOP, EndpointType.GetRepairShopInfo, static answer => ((ResponseGetRepairShop)answer).playerRepairShop!.slots,
            static (life, slot) => life.TryRequest(EndpointType.PostRepairResult, slot, Tap)
                && life.TryRequest(EndpointType.PostRepairCollectItem,
                    new CollectRepairRequest { playerBuildingId = slot.playerBuildingId, slotNumber = slot.slotNumber }, Tap),
            find => find.state == ItemState.BROKEN && find.itemConfig!.Data.rarity >= Rarity.UNCOMMON
                && life.CanAfford([Currencies.CreateCost(CurrencyType.SC, find.price)])
                && life.Player.Wallet.GetAmountMaterial(CurrencyType.TOOL) >= life.Settings.Get<SettingsRepairShopScriptable>().Data
                    .GetRepairMaterialCostByRarity(find.itemConfig.Data.rarity),
            static (life, item) => life.TryRequest(EndpointType.PostItemToRepairShop, new RepairItemRequest
            {
                playerBuildingId = item.playerBuildingId,
                slotNumber = item.slotNumber,
                playerItemId = item.playerItemId,
                id = "coins",
            }, Tap));

    static bool Appraise(SimulatedPlayer life) =>
        Work(life, BuildingType.COLLEGE, EndpointType.GetCollegeInfo, static answer => ((ResponseGetCollege)answer).playerCollege!.slots,
            static (life, slot) => life.TryRequest(EndpointType.PostCollegeCollectItem, slot, Tap),
            find => find.state == ItemState.NORMAL && find.GetAppraisalStatus(life.Settings.Economy) == AppraisalStatus.UNAPPRAISED,
            static (life, item) => life.TryRequest(EndpointType.PostItemToCollege, item, Tap));

    /// <summary>Dismantles the cheapest items that no collection needs, as long as bricks or tools are missing.</summary>
    static bool DismantleItem(SimulatedPlayer life)
    {
        var wallet = life.Player.Wallet;
        if (wallet.GetAmountEmptySpaceMaterials() <= 0)
            return false;
        var isNeeded = wallet.GetAmountMaterial(CurrencyType.BRICK) < Bricks || wallet.GetAmountMaterial(CurrencyType.TOOL) < Tools;
        return Work(life, BuildingType.DISMANTLE, EndpointType.GetDismantleInfo,
            static answer => ((GetDismantleInfoResponse)answer).playerDismantle!.itemDismantle!.slots,
            static (life, slot) => new[] { CurrencyType.BRICK, CurrencyType.TOOL }.Count(material =>
                life.TryRequest(EndpointType.GetDismantleCollectItem,
                    new CollectMaterialRequest { playerBuildingId = slot.playerBuildingId, slotNumber = slot.slotNumber, materialType = material }, Tap)) > 0,
            find => isNeeded && find.itemConfig!.Data.itemType is ItemType.NORMAL or ItemType.PART,
            static (life, item) => life.TryRequest(EndpointType.PostDismantleAdd, new DismantleItemRequest
            {
                playerBuildingId = item.playerBuildingId,
                slotNumber = item.slotNumber,
                playerItemId = item.playerItemId,
                tab = DismantleTab.ITEM,
            }, Tap),
            takesCheapest: true);
    }

    static bool Work(SimulatedPlayer life, BuildingType type, EndpointType look, Func<object, IEnumerable<WorkshopSlotData>> slotsOf,
        Func<SimulatedPlayer, WorkshopSlotRequest, bool> takeOut,
        Func<RuntimeItemData, bool> needsIt, Func<SimulatedPlayer, WorkshopItemRequest, bool> putIn, bool takesCheapest = false)
    {
        if (life.FindWorkingBuildingId(type) is not { } playerBuildingId
            || life.SendRequest(look, null, new HeaderDictionary { ["playerBuildingId"] = playerBuildingId }) is not { } answer)
            return false;
        var hasWorked = false;
        foreach (var slot in slotsOf(answer).ToArray())
        {
            if (slot.HasItem() && slot.IsReady(life.Now))
                hasWorked |= takeOut(life, new() { playerBuildingId = playerBuildingId, slotNumber = slot.slotNumber });
            if (slot.HasItem())
                continue;
            var finds = life.GetState<PawnshopSeller>().GetItemsForSale(life.Player).Where(needsIt);
            if (type == BuildingType.CLEANING && GoalPlayerActions.IsMissionFor(life, MissionType.CLEAN_X_ITEMS))
                finds = life.Player.Inventory.itemsData.Where(needsIt);
            if ((takesCheapest ? finds.MinBy(static find => find.price) : finds.MaxBy(static find => find.price)) is { } find)
                hasWorked |= putIn(life, new() { playerBuildingId = playerBuildingId, slotNumber = slot.slotNumber, playerItemId = find.playerItemId });
        }
        return hasWorked;
    }
}
