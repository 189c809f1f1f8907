namespace Vantor.Server;

/// <summary>Handles requests under "repairshop/". The repair shop repairs broken items. If a repair fails, the item is lost, unless the player pays to keep
/// it.</summary>
public sealed class RepairShopEndpoints : WorkshopEndpoints<RepairShopsRecord, RepairShopState, RepairSlotState>
{
    public RepairShopEndpoints(Settings settings) : base(settings, BuildingType.REPAIRSHOP)
    {
        MapGet<BuildingInteriorRequestBase>(EndpointType.GetRepairShopInfo, GetRepairShop);
        MapPost<RepairItemRequest>(EndpointType.PostItemToRepairShop, AddItem);
        MapPost<RequestWithWorkshopSlot>(EndpointType.PostRepairResult, GetResult);
        MapPost<CollectRepairedItemRequest>(EndpointType.PostRepairCollectItem, CollectItem);
        MapPost<HurryUpWorkshopRequest>(EndpointType.PostRepairHurryUpItem, HurryUpItem);
        MapPost<BuildingInteriorRequestBase>(EndpointType.PostBuySlotRepairShop, BuyRepairShopSlot);
        MapPost<RentWorkshopSlotRequest>(EndpointType.PostRentSlotRepairShop, RentRepairShopSlot);
    }

    SettingsRepairShopData Rules => Settings.Get<SettingsRepairShopScriptable>().Data;

    protected override (PurchasableValueSlot[] Prices, int RentalLimit) SlotPrices => (Rules.purchasableSlots, Rules.rentalSlotsLimit);

    ResponseGetRepairShop GetRepairShop(Player player, BuildingInteriorRequestBase request, DateTime now)
    {
        var repairShop = OpenWorkshop(player, request.playerBuildingId).Workshop;
        return new() { playerRepairShop = CreateClientData(repairShop, now) };
    }

    ReponsePostItemToRepairShop AddItem(Player player, RepairItemRequest request, DateTime now)
    {
        var usedSlot = AddItemToSlot(player, request, now,
            (building, slot, item) => StartRepair(player, building, slot, item, successRateId: request.id, now));
        return new() { repairSlot = usedSlot };
    }

    /// <summary>Takes the price for repairing an item, stores the probability of success, and returns how long the repair takes.</summary>
    /// <param name="successRateId">The id of the <see cref="SuccessRate"/> that the player has chosen.</param>
    TimeSpan StartRepair(Player player, BuildingSaveData building, RepairSlotState slot, RuntimeItemData item, string successRateId, DateTime now)
    {
        ApiException.ThrowUnless(item.state == ItemState.BROKEN, "The item isn't broken");
        var successRate = Rules.FindSuccessRate(successRateId) ?? throw ApiException.NotFound("There is no such chance");
        PayForRepair(player, item, successRate, now);

        slot.hasResult = false;
        slot.chance = successRate.GetSuccessProbability(building.GetBenefitFactor(BenefitType.DROPRATE));
        player.ReportEvent(new RepairStartedEvent(item));
        return Rules.GetRepairTimeByRarity(item.itemConfig!.Data.rarity, building.GetBenefitFactor(BenefitType.TIME));
    }

    /// <summary>Takes the tools for a repair, and the additional price of a better chance of success.</summary>
    void PayForRepair(Player player, RuntimeItemData item, SuccessRate successRate, DateTime now)
    {
        var toolAmount = Rules.GetRepairMaterialCostByRarity(item.itemConfig!.Data.rarity);
        player.PayCosts([Currencies.CreateCost(CurrencyType.TOOL, toolAmount)]);

        var hasAdditionalPrice = successRate.costSubType != CurrencyType.NONE;
        if (hasAdditionalPrice)
        {
            var additionalPrice = Currencies.CreateCost(successRate.costSubType, successRate.GetPrice(item));
            player.PayWithCurrencyOrAd(additionalPrice, AdLocationIds.BetterRepairChance, Settings, now);
        }
    }

    /// <summary>Returns the result of a finished repair. The first request chooses the result at random. A player's first repair always succeeds.</summary>
    ResponseRepairResult GetResult(Player player, RequestWithWorkshopSlot request, DateTime now)
    {
        var slot = OpenWorkshop(player, request.playerBuildingId).Workshop.GetSlot(request.slotNumber);
        ThrowUnlessReady(slot, now);
        if (slot.hasResult)
            return new() { repairshopSlot = slot };

        var repairShops = player.Get<RepairShopsRecord>();
        var isFirstRepair = !repairShops.hasMended;
        var isLucky = player.Random.NextSingle() < slot.chance;
        var hasSucceeded = isLucky || isFirstRepair;
        slot.item!.state = hasSucceeded ? ItemState.NORMAL : ItemState.BROKEN;
        Settings.Get<DatabaseItemsScriptable>().UpdateValue(slot.item);

        slot.hasResult = true;
        repairShops.hasMended = true;
        return new() { repairshopSlot = slot };
    }

    /// <summary>Returns a repaired item to the storage. If the repair has failed, the item is lost, unless the player pays to keep the broken item.</summary>
    ResponseCollectItem CollectItem(Player player, CollectRepairedItemRequest request, DateTime now)
    {
        var repairShop = OpenWorkshop(player, request.playerBuildingId).Workshop;
        var slot = repairShop.GetSlot(request.slotNumber);
        ApiException.ThrowUnless(slot.hasResult, "Nobody has looked at the result yet");

        var item = RemoveFinishedItem(slot, now);
        slot.hasResult = false;
        var isRepaired = item.state == ItemState.NORMAL;
        if (isRepaired)
        {
            player.ReturnItemToStorage(item);
            player.ReportEvent(new ItemRepairedEvent(item));
        }
        else if (request.payToCollect)
        {
            player.PayCosts([Currencies.CreateCost(CurrencyType.HC, Rules.taxToCollect)]);
            player.ReturnItemToStorage(item);
        }

        return new() { playerRepairShop = CreateClientData(repairShop, now), collectedItem = item };
    }

    ResponseHurryUpItem HurryUpItem(Player player, HurryUpWorkshopRequest request, DateTime now) =>
        new() { repairshopSlot = HurryUp(player, request, now) };

    ResponseGetRepairShop BuyRepairShopSlot(Player player, BuildingInteriorRequestBase request, DateTime now)
    {
        var repairShop = BuySlot(player, request.playerBuildingId);
        return new() { playerRepairShop = CreateClientData(repairShop, now) };
    }

    ResponseGetRepairShop RentRepairShopSlot(Player player, RentWorkshopSlotRequest request, DateTime now)
    {
        var repairShop = RentSlot(player, request.playerBuildingId, now);
        return new() { playerRepairShop = CreateClientData(repairShop, now) };
    }

    static PlayerRepairShopData CreateClientData(RepairShopState repairShop, DateTime now) =>
        repairShop.ToClientData<PlayerRepairShopData, RepairShopSlotData>(now);
}

[PlayerRecord("RepairShops")]
public sealed class RepairShopsRecord : BuildingStatesRecord<RepairShopState>
{
    /// <summary>True after the player's first repair.</summary>
    public bool hasMended;
}

public sealed class RepairShopState : WorkshopState<RepairSlotState>;

/// <summary>A slot of the repair shop, with data that isn't sent to the client.</summary>
public sealed class RepairSlotState : RepairShopSlotData
{
    /// <summary>True once it is decided whether the repair has succeeded.</summary>
    public bool hasResult;
}
