using Microsoft.AspNetCore.Http;

namespace Bench;

/// <summary>Simulates a player who sells items in the pawnshop. One item is kept for each empty slot of a collection.</summary>
sealed class PawnshopSeller(Settings settings)
{
    /// <summary>The player goes to the pawnshop with new items, and when no other action is possible.</summary>
    public static IEnumerable<SimulatedPlayerAction> Steps => [new(100, SellItems) { HandlesNewItems = true }];

    static bool SellItems(SimulatedPlayer life)
    {
        life.PassMinutes(life.GetState<PawnshopSeller>().SellItems(life.Player, life.Now, life.CanAfford));
        return false;
    }

    /// <summary>The longest time that the player stays at the counter in one visit.</summary>
    static readonly TimeSpan maxVisitTime = TimeSpan.FromSeconds(75);

    /// <summary>Time that a single action at the counter takes.</summary>
    static readonly TimeSpan actionTime = TimeSpan.FromSeconds(2);

    readonly FeatureEndpoints[] families = [.. EndpointPipeline.CreateEndpoints(settings)];
    readonly Dictionary<string, Operation> counter = new PawnshopEndpoints(settings).Operations.ToDictionary(static operation => operation.Path);
    readonly HashSet<string> forSale = [];
    Player player = null!;
    DateTime now;

    public int SoldCount { get; private set; }
    public double Worth { get; private set; }
    public double Earned { get; private set; }
    public double Minutes { get; private set; }

    /// <summary>Number of items offered for sale, because no collection needs them.</summary>
    public int OfferedCount => forSale.Count;

    SettingsPawnshopData Rules => settings.Get<SettingsPawnshopScriptable>().Data;

    /// <returns>The minutes that the visit took.</returns>
    public double SellItems(Player player, DateTime start, Func<CostData[], bool> canSpare)
    {
        if (player.City.buildingsData.Find(static building => building is { buildingType: BuildingType.PAWNSHOP, cityBuildingStatus: BuildingStatus.NORMAL })
            is not { playerBuildingId: var playerBuildingId })
            return 0;
        (this.player, now) = (player, start);
        var end = start + maxVisitTime;
        var shop = Look();
        if (Array.Find(Rules.purchasableSlots, slot => slot.slotNumber == shop.boughtSlots + 1) is { } next && canSpare([next.price]))
            shop = Ask(EndpointType.PostPawnshopBuySlot, new { playerBuildingId });
        while (true)
        {
            foreach (var slot in shop.pawnshopSlots!)
            {
                if (slot is { item: { } item, offer: { HasBuyer: true } offer } && (offer.priceDiff >= 0 || item.itemConfig!.Data.rarity == Rarity.COMMON))
                {
                    (SoldCount, Worth, Earned) = (SoldCount + 1, Worth + item.price, Earned + offer.value!.Value);
                    now += actionTime;
                    Ask(EndpointType.PostPawnshopAcceptOffer, new { playerBuildingId, slot.slotNumber, offer.offerId });
                }
                if (slot.item is null && Choose(end - now) is { } find)
                    Ask(EndpointType.PostPawnshopAddItem, new { playerBuildingId, slot.slotNumber, find.playerItemId });
            }
            shop = Look();
            var due = shop.pawnshopSlots!.Min(static slot => slot.offer?.endTime);
            if (due is null || due + actionTime > end)
                break;
            now = due > now ? due.Value : now + actionTime;
        }
        Minutes += (now - start).TotalMinutes;
        return (now - start).TotalMinutes;

        PlayerPawnshopSaveDate Look() => Ask(EndpointType.GetPawnshopInfo, null, playerBuildingId);
    }

    PlayerPawnshopSaveDate Ask(EndpointType endpoint, object? body, string playerBuildingId = "") =>
        ((GetPawnshopResponse)families.Run(player, now, () => counter[EndpointPaths.GetPath(endpoint)!].Answer(player,
            new RequestContext(new HeaderDictionary { ["playerBuildingId"] = playerBuildingId },
                Encoding.UTF8.GetBytes(GameJson.Write(body ?? new object())), now)))).playerPawnshop!;

    /// <summary>
    /// Returns the most valuable item that sells before the visit ends, or else the most valuable of all, which sells while the player is away.
    /// </summary>
    RuntimeItemData? Choose(TimeSpan left)
    {
        var finds = GetItemsForSale(player);
        forSale.UnionWith(finds.Select(static find => find.playerItemId));
        return finds.Where(find => Rules.GetTimeByItemData(find, 1) < left).MaxBy(static find => find.price) ?? finds.MaxBy(static find => find.price);
    }

    /// <summary>Returns the player's items that no empty slot of a collection needs.</summary>
    public List<RuntimeItemData> GetItemsForSale(Player player)
    {
        var needed = settings.Get<SettingsCollectionsScriptable>().Data.collections.Where(static collection => collection.IsEnable())
            .SelectMany(static collection => collection.slotsData).CountBy(static slot => slot.itemConfigId).ToDictionary();
        List<RuntimeItemData> others = [];
        foreach (var find in player.Inventory.itemsData.OrderBy(static find => find.state))
        {
            find.itemConfig ??= settings.Get<DatabaseItemsScriptable>().GetItemById(find.itemConfigId);
            if (needed.GetValueOrDefault(find.itemConfigId) > 0)
                needed[find.itemConfigId]--;
            else
                others.Add(find);
        }
        return others;
    }
}
