using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>Simulates a player who sells items in the pawnshop. The player keeps one item for each slot of a collection.</summary>
sealed class PawnshopSeller(Settings settings)
{
    /// <summary>The player goes to the pawnshop with new items, and when no other action is possible.</summary>
    public static IEnumerable<SimulatedPlayerAction> Steps => [new(100, SellItems) { HandlesNewItems = true }];

    static bool SellItems(SimulatedPlayer simulation)
    {
        simulation.PassMinutes(simulation.GetState<PawnshopSeller>().SellItems(simulation.Player, simulation.Now, simulation.CanAfford));
        return false;
    }

    /// <summary>The longest time that the player stays in the pawnshop during one visit.</summary>
    static readonly TimeSpan maxVisitTime = TimeSpan.FromSeconds(75);

    /// <summary>The time that a single action in the pawnshop takes.</summary>
    static readonly TimeSpan actionTime = TimeSpan.FromSeconds(2);

    readonly FeatureEndpoints[] endpoints = [.. EndpointPipeline.CreateEndpoints(settings)];
    readonly Dictionary<string, ApiOperation> pawnshopOperations = new PawnshopEndpoints(settings).Operations.ToDictionary(static operation => operation.Path);
    readonly HashSet<string> offeredItemIds = [];
    Player player = null!;
    string playerBuildingId = "";
    PlayerPawnshopSaveDate shop = null!;
    DateTime now, visitEnd;

    public int SoldCount { get; private set; }
    public double TotalValue { get; private set; }
    public double EarnedCoins { get; private set; }
    public double SpentMinutes { get; private set; }

    /// <summary>The number of items that the player wants to sell, because no collection needs them.</summary>
    public int OfferedCount => offeredItemIds.Count;

    SettingsPawnshopData Rules => settings.Get<SettingsPawnshopScriptable>().Data;

    /// <summary>Visits the pawnshop: accepts good offers and puts new items into the empty slots, until no further buyer comes in time.</summary>
    /// <returns>The minutes that the visit took; 0 if the player has no working pawnshop.</returns>
    public double SellItems(Player player, DateTime start, Func<CostData[], bool> canAfford)
    {
        var building = player.City.buildingsData
            .Find(static building => building is { buildingType: BuildingType.PAWNSHOP, cityBuildingStatus: BuildingStatus.NORMAL });
        if (building is null)
            return 0;

        this.player = player;
        playerBuildingId = building.playerBuildingId;
        now = start;
        visitEnd = start + maxVisitTime;
        BuyNextSlot(canAfford);
        do
            UseAllSlots();
        while (WaitForNextBuyer());

        var minutes = (now - start).TotalMinutes;
        SpentMinutes += minutes;
        return minutes;
    }

    void BuyNextSlot(Func<CostData[], bool> canAfford)
    {
        shop = GetPawnshop();
        var nextSlot = Array.Find(Rules.purchasableSlots, slot => slot.slotNumber == shop.boughtSlots + 1);
        if (nextSlot is not null && canAfford([nextSlot.price]))
            shop = SendRequest(EndpointType.PostPawnshopBuySlot, new { playerBuildingId });
    }

    void UseAllSlots()
    {
        foreach (var slot in shop.pawnshopSlots!)
        {
            if (IsGoodOffer(slot))
                AcceptOffer(slot);

            if (slot.item is null && ChooseItemToSell(visitEnd - now) is { } newItem)
                SendRequest(EndpointType.PostPawnshopAddItem, new { playerBuildingId, slot.slotNumber, newItem.playerItemId });
        }

        shop = GetPawnshop();
    }

    /// <summary>Returns whether a buyer offers at least the item's value. For common items, the player accepts any offer.</summary>
    static bool IsGoodOffer(PawnShopSlotData slot)
    {
        if (slot.item is null || slot.offer is not { HasBuyer: true })
            return false;

        return slot.offer.priceDiff >= 0 || slot.item.itemConfig!.Data.rarity == Rarity.COMMON;
    }

    void AcceptOffer(PawnShopSlotData slot)
    {
        var offer = slot.offer!;
        SoldCount++;
        TotalValue += slot.item!.price;
        EarnedCoins += offer.value!.Value;

        now += actionTime;
        SendRequest(EndpointType.PostPawnshopAcceptOffer, new { playerBuildingId, slot.slotNumber, offer.offerId });
    }

    /// <summary>Moves the time to the next change of an offer. Returns false if there is none before the end of the visit.</summary>
    bool WaitForNextBuyer()
    {
        var nextOfferTime = shop.pawnshopSlots!.Min(static slot => slot.offer?.endTime);
        if (nextOfferTime is null || nextOfferTime + actionTime > visitEnd)
            return false;

        // if the change is due already, looks again after a short time
        var isDue = nextOfferTime <= now;
        now = isDue ? now + actionTime : nextOfferTime.Value;
        return true;
    }

    PlayerPawnshopSaveDate GetPawnshop() => SendRequest(EndpointType.GetPawnshopInfo, body: null, playerBuildingId);

    /// <summary>Sends a request to the server's pawnshop operations, and returns the new state of the pawnshop.</summary>
    /// <param name="buildingIdHeader">The id of the pawnshop, for requests that have it in a header and not in the body.</param>
    PlayerPawnshopSaveDate SendRequest(EndpointType endpoint, object? body, string buildingIdHeader = "")
    {
        var operation = pawnshopOperations[EndpointPaths.GetPath(endpoint)!];
        var headers = new HeaderDictionary { ["playerBuildingId"] = buildingIdHeader };
        var request = new ApiRequest(headers, Encoding.UTF8.GetBytes(GameJson.Serialize(body ?? new object())), now);
        var response = endpoints.RunOperationWithFeatureUpdates(player, now, () => operation.Handler(player, request));
        return ((GetPawnshopResponse)response).playerPawnshop!;
    }

    /// <summary>Returns the most valuable item that a buyer takes before the visit ends. If there is none, returns the most valuable item of all, which is sold
    /// while the player is away.</summary>
    RuntimeItemData? ChooseItemToSell(TimeSpan remainingTime)
    {
        var items = GetUnneededItems(player);
        offeredItemIds.UnionWith(items.Select(static item => item.playerItemId));
        var quicklySoldItems = items.Where(item => Rules.GetTimeByItemData(item, 1) < remainingTime);
        return quicklySoldItems.MaxBy(static item => item.price) ?? items.MaxBy(static item => item.price);
    }

    /// <summary>Returns the player's items without those that are kept for collections.</summary>
    public List<RuntimeItemData> GetUnneededItems(Player player)
    {
        var collections = settings.Get<SettingsCollectionsScriptable>().Data.collections.Where(static collection => collection.IsEnable());
        var neededCounts = collections.SelectMany(static collection => collection.slotsData).CountBy(static slot => slot.itemConfigId).ToDictionary();

        // begins with the items in normal condition, because collections accept only these
        List<RuntimeItemData> unneededItems = [];
        foreach (var item in player.Inventory.itemsData.OrderBy(static item => item.state))
        {
            item.itemConfig ??= settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId);
            if (neededCounts.GetValueOrDefault(item.itemConfigId) > 0)
                neededCounts[item.itemConfigId]--;
            else
                unneededItems.Add(item);
        }

        return unneededItems;
    }
}
