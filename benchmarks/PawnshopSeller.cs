using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>Simulates a player who sells items in the pawnshop. The player keeps one item for each empty slot of a collection.</summary>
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
    DateTime now;

    public int SoldCount { get; private set; }
    public double TotalValue { get; private set; }
    public double EarnedCoins { get; private set; }
    public double SpentMinutes { get; private set; }

    /// <summary>The number of items that the player wants to sell, because no collection needs them.</summary>
    public int OfferedCount => offeredItemIds.Count;

    SettingsPawnshopData Rules => settings.Get<SettingsPawnshopScriptable>().Data;

    /// <returns>The minutes that the visit took.</returns>
    public double SellItems(Player player, DateTime start, Func<CostData[], bool> canAfford)
    {
        if (player.City.buildingsData.Find(static building => building is { buildingType: BuildingType.PAWNSHOP, cityBuildingStatus: BuildingStatus.NORMAL })
            is not { playerBuildingId: var playerBuildingId })
            return 0;

        this.player = player;
        now = start;
        var end = start + maxVisitTime;
        var shop = GetPawnshop();
        if (Array.Find(Rules.purchasableSlots, slot => slot.slotNumber == shop.boughtSlots + 1) is { } nextSlot && canAfford([nextSlot.price]))
            shop = SendRequest(EndpointType.PostPawnshopBuySlot, new { playerBuildingId });
        while (true)
        {
            foreach (var slot in shop.pawnshopSlots!)
            {
                if (slot is { item: { } item, offer: { HasBuyer: true } offer } && (offer.priceDiff >= 0 || item.itemConfig!.Data.rarity == Rarity.COMMON))
                {
                    (SoldCount, TotalValue, EarnedCoins) = (SoldCount + 1, TotalValue + item.price, EarnedCoins + offer.value!.Value);
                    now += actionTime;
                    SendRequest(EndpointType.PostPawnshopAcceptOffer, new { playerBuildingId, slot.slotNumber, offer.offerId });
                }

                if (slot.item is null && ChooseItemToSell(end - now) is { } newItem)
                    SendRequest(EndpointType.PostPawnshopAddItem, new { playerBuildingId, slot.slotNumber, newItem.playerItemId });
            }

            shop = GetPawnshop();
            var nextOffer = shop.pawnshopSlots!.Min(static slot => slot.offer?.endTime);
            if (nextOffer is null || nextOffer + actionTime > end)
                break;
            now = nextOffer > now ? nextOffer.Value : now + actionTime;
        }

        SpentMinutes += (now - start).TotalMinutes;
        return (now - start).TotalMinutes;

        PlayerPawnshopSaveDate GetPawnshop() => SendRequest(EndpointType.GetPawnshopInfo, null, playerBuildingId);
    }

    PlayerPawnshopSaveDate SendRequest(EndpointType endpoint, object? body, string playerBuildingId = "") =>
        ((GetPawnshopResponse)endpoints.RunOperationWithFeatureUpdates(player, now, () => pawnshopOperations[EndpointPaths.GetPath(endpoint)!].Handler(player,
            new ApiRequest(new HeaderDictionary { ["playerBuildingId"] = playerBuildingId },
                Encoding.UTF8.GetBytes(GameJson.Serialize(body ?? new object())), now)))).playerPawnshop!;

    /// <summary>Returns the most valuable item that a buyer takes before the visit ends. If there is none, returns the most valuable item of all, which is sold
    /// while the player is away.</summary>
    RuntimeItemData? ChooseItemToSell(TimeSpan remainingTime)
    {
        var items = GetItemsForSale(player);
        offeredItemIds.UnionWith(items.Select(static item => item.playerItemId));
        return items.Where(item => Rules.GetTimeByItemData(item, 1) < remainingTime).MaxBy(static item => item.price) ?? items.MaxBy(static item => item.price);
    }

    /// <summary>Returns the player's items that no empty slot of a collection needs.</summary>
    public List<RuntimeItemData> GetItemsForSale(Player player)
    {
        var neededCounts = settings.Get<SettingsCollectionsScriptable>().Data.collections.Where(static collection => collection.IsEnable())
            .SelectMany(static collection => collection.slotsData).CountBy(static slot => slot.itemConfigId).ToDictionary();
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
