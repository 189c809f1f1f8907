namespace Vantor.Server;

/// <summary>Handles requests under "repairshop/". The repair shop repairs broken items. If a repair fails, the item is lost, unless the player pays to keep
/// it.</summary>
public sealed class RepairShopEndpoints : WorkshopEndpoints<RepairShopsRecord, RepairShopState, RepairSlotState>
{
    public RepairShopEndpoints(Settings settings) : base(settings, BuildingType.REPAIRSHOP)
    {
        MapGet<BuildingInteriorRequestBase>(EndpointType.GetRepairShopInfo,
            (player, request, now) =>
                new ResponseGetRepairShop { playerRepairShop = CreateClientData(OpenWorkshop(player, request.playerBuildingId).Workshop, now) });
        MapPost<RepairItemRequest>(EndpointType.PostItemToRepairShop, AddItem);
        MapPost<RequestWithWorkshopSlot>(EndpointType.PostRepairResult, GetResult);
        MapPost<CollectRepairedItemRequest>(EndpointType.PostRepairCollectItem, CollectItem);
        MapPost<HurryUpWorkshopRequest>(EndpointType.PostRepairHurryUpItem,
            (player, request, now) => new ResponseHurryUpItem { repairshopSlot = HurryUp(player, request, now) });
        MapPost<BuildingInteriorRequestBase>(EndpointType.PostBuySlotRepairShop,
            (player, request, now) => new ResponseGetRepairShop { playerRepairShop = CreateClientData(BuySlot(player, request.playerBuildingId), now) });
        MapPost<RentWorkshopSlotRequest>(EndpointType.PostRentSlotRepairShop,
            (player, request, now) => new ResponseGetRepairShop { playerRepairShop = CreateClientData(RentSlot(player, request.playerBuildingId, now), now) });
    }

    SettingsRepairShopData Rules => Settings.Get<SettingsRepairShopScriptable>().Data;

    protected override (PurchasableValueSlot[] Prices, int RentalLimit) SlotPrices => (Rules.purchasableSlots, Rules.rentalSlotsLimit);

    ReponsePostItemToRepairShop AddItem(Player player, RepairItemRequest request, DateTime now) => new()
    {
        repairSlot = AddItemToSlot(player, request, now, (building, slot, item) =>
        {
            ApiException.ThrowUnless(item.state == ItemState.BROKEN, "The item isn't broken");
            var rate = Rules.GetSuccessRate(request.id) ?? throw ApiException.NotFound("There is no such chance");
            var rarity = item.itemConfig!.Data.rarity;
            player.PayCosts(
                [new() { currencyType = EnumType.MATERIAL, currencySubType = CurrencyType.TOOL, price = Rules.GetRepairMaterialCostByRarity(rarity) }]);
            if (rate.costSubType != CurrencyType.NONE)
                player.PayWithCurrencyOrAd(Currencies.CreateCost(rate.costSubType, rate.GetPrice(item)), AdLocationIds.BetterRepairChance, Settings, now);
            var level = building.GetBuildingData()!;
            slot.hasResult = false;
            slot.chance = rate.GetSuccessProbability(level.GetBenefitValue(building.minorLevel, BenefitType.DROPRATE) / 100);
            player.ReportEvent(new RepairStartedEvent(item));
            return Rules.GetRepairTimeByRarity(rarity, level.GetBenefitValue(building.minorLevel, BenefitType.TIME) / 100);
        }),
    };

    /// <summary>Returns the result of a finished repair. The first request chooses the result at random. A player's first repair always succeeds.</summary>
    ResponseRepairResult GetResult(Player player, RequestWithWorkshopSlot request, DateTime now)
    {
        var slot = OpenWorkshop(player, request.playerBuildingId).Workshop.GetSlot(request.slotNumber);
        ThrowUnlessReady(slot, now);
        if (!slot.hasResult)
        {
            var shops = player.Get<RepairShopsRecord>();
            slot.hasResult = true;
            slot.item!.state = player.Random.NextSingle() < slot.chance || !shops.hasMended ? ItemState.NORMAL : ItemState.BROKEN;
            shops.hasMended = true;
            Settings.Get<DatabaseItemsScriptable>().UpdateValue(slot.item);
        }

        return new() { repairshopSlot = slot };
    }

    /// <summary>Returns a repaired item to the storage. If the repair has failed, the item is lost, unless the player pays to keep the broken item.</summary>
    ResponseCollectItem CollectItem(Player player, CollectRepairedItemRequest request, DateTime now)
    {
        var workshop = OpenWorkshop(player, request.playerBuildingId).Workshop;
        var slot = workshop.GetSlot(request.slotNumber);
        ApiException.ThrowUnless(slot.hasResult, "Nobody has looked at the result yet");
        var item = RemoveFinishedItem(slot, now);
        slot.hasResult = false;
        if (item.state == ItemState.NORMAL)
        {
            player.ReturnItemToStorage(item);
            player.ReportEvent(new ItemRepairedEvent(item));
        }
        else if (request.payToCollect)
        {
            player.PayCosts([Currencies.CreateCost(CurrencyType.HC, Rules.taxToCollect)]);
            player.ReturnItemToStorage(item);
        }

        return new() { playerRepairShop = CreateClientData(workshop, now), collectedItem = item };
    }

    static PlayerRepairShopData CreateClientData(RepairShopState workshop, DateTime now) =>
        workshop.ToClientData<PlayerRepairShopData, RepairShopSlotData>(now);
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
