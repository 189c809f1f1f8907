using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>How a simulated player uses workshops: takes finished items out, and puts in the most valuable items that need work.</summary>
static class WorkshopSteps
{
    const double Tap = 0.08;

    /// <summary>Number of bricks and tools that the player wants to have in stock.</summary>
    const int Bricks = 150, Tools = 60;

    public static IEnumerable<LifeStep> Steps =>
    [
        new(21, Clean) { IsForFinds = true },
        new(22, Repair) { IsForFinds = true },
        new(23, Appraise) { IsForFinds = true },
        new(24, Press) { IsForFinds = true },
    ];

    static bool Clean(Life life) => Work(life, BuildingType.CLEANING, EndpointType.GetCleaningInfo, static answer => ((GetCleaningResponse)answer).playerCleaning!.slots,
        static (life, slot) => life.Try(EndpointType.PostCollectCleaning, slot, Tap),
        find => find.state == ItemState.DIRTY && life.CanSpare([Currencies.CreateCost(CurrencyType.SC, life.Settings.Get<SettingsCleaningScriptable>().Data.GetPriceToCleaningItem(find))]),
        static (life, item) => life.Try(EndpointType.PostAddItemCleaning, item, Tap));

    static bool Repair(Life life) => Work(life, BuildingType.REPAIRSHOP, EndpointType.GetRepairShopInfo, static answer => ((ResponseGetRepairShop)answer).playerRepairShop!.slots,
        static (life, slot) => life.Try(EndpointType.PostRepairResult, slot, Tap)
            && life.Try(EndpointType.PostRepairCollectItem, new CollectRepairRequest { playerBuildingId = slot.playerBuildingId, slotNumber = slot.slotNumber }, Tap),
        find => find.state == ItemState.BROKEN && find.itemConfig!.Data.rarity >= Rarity.UNCOMMON && life.CanSpare([Currencies.CreateCost(CurrencyType.SC, find.price)])
            && life.Player.Wallet.GetAmountMaterial(CurrencyType.TOOL) >= life.Settings.Get<SettingsRepairShopScriptable>().Data.GetRepairMaterialCostByRarity(find.itemConfig.Data.rarity),
        static (life, item) => life.Try(EndpointType.PostItemToRepairShop, new RepairItemRequest { playerBuildingId = item.playerBuildingId, slotNumber = item.slotNumber, playerItemId = item.playerItemId, id = "coins" }, Tap));

    static bool Appraise(Life life) => Work(life, BuildingType.COLLEGE, EndpointType.GetCollegeInfo, static answer => ((ResponseGetCollege)answer).playerCollege!.slots,
        static (life, slot) => life.Try(EndpointType.PostCollegeCollectItem, slot, Tap),
        find => find.state == ItemState.NORMAL && find.GetAppraisalStatus(life.Settings.Economy) == AppraisalStatus.UNAPPRAISED,
        static (life, item) => life.Try(EndpointType.PostItemToCollege, item, Tap));

    /// <summary>Dismantles the cheapest items that no collection needs, as long as bricks or tools are missing.</summary>
    static bool Press(Life life)
    {
        var wallet = life.Player.Wallet;
        if (wallet.GetAmountEmptySpaceMaterials() <= 0)
            return false;
        var isNeeded = wallet.GetAmountMaterial(CurrencyType.BRICK) < Bricks || wallet.GetAmountMaterial(CurrencyType.TOOL) < Tools;
        return Work(life, BuildingType.DISMANTLE, EndpointType.GetDismantleInfo, static answer => ((GetDismantleInfoResponse)answer).playerDismantle!.itemDismantle!.slots,
            static (life, slot) => new[] { CurrencyType.BRICK, CurrencyType.TOOL }.Count(material =>
                life.Try(EndpointType.GetDismantleCollectItem, new CollectMaterialRequest { playerBuildingId = slot.playerBuildingId, slotNumber = slot.slotNumber, materialType = material }, Tap)) > 0,
            find => isNeeded && find.itemConfig!.Data.itemType is ItemType.NORMAL or ItemType.PART,
            static (life, item) => life.Try(EndpointType.PostDismantleAdd, new DismantleItemRequest { playerBuildingId = item.playerBuildingId, slotNumber = item.slotNumber, playerItemId = item.playerItemId, tab = DismantleTab.ITEM }, Tap),
            takesCheapest: true);
    }

    static bool Work(Life life, BuildingType type, EndpointType look, Func<object, IEnumerable<WorkshopSlotData>> slotsOf, Func<Life, WorkshopSlotRequest, bool> takeOut,
        Func<RuntimeItemData, bool> needsIt, Func<Life, WorkshopItemRequest, bool> putIn, bool takesCheapest = false)
    {
        if (life.FindWorking(type) is not { } playerBuildingId || life.Ask(look, null, new HeaderDictionary { ["playerBuildingId"] = playerBuildingId }) is not { } answer)
            return false;
        var hasWorked = false;
        foreach (var slot in slotsOf(answer).ToArray())
        {
            if (slot.HasItem() && slot.IsReady(life.Now))
                hasWorked |= takeOut(life, new() { playerBuildingId = playerBuildingId, slotNumber = slot.slotNumber });
            if (slot.HasItem())
                continue;
            var finds = life.Get<CounterTrade>().FindsForSale(life.Player).Where(needsIt);
            if (type == BuildingType.CLEANING && GoalSteps.AsksFor(life, MissionType.CLEAN_X_ITEMS))
                finds = life.Player.Inventory.itemsData.Where(needsIt);
            if ((takesCheapest ? finds.MinBy(static find => find.price) : finds.MaxBy(static find => find.price)) is { } find)
                hasWorked |= putIn(life, new() { playerBuildingId = playerBuildingId, slotNumber = slot.slotNumber, playerItemId = find.playerItemId });
        }
        return hasWorked;
    }
}
