namespace Vantor.Server;

/// <summary>Handles requests under "cleaning/": the laundry, where dirty items get back their full price.</summary>
public sealed class CleaningFamily : WorkshopFamily<PlayerLaundries, Laundry, CleaningSlotData>
{
    public CleaningFamily(Settings settings) : base(settings, BuildingType.CLEANING)
    {
        Get<BuildingInsideRequest>(EndpointType.GetCleaningInfo, (player, request, now) => new GetCleaningResponse { playerCleaning = Tell(Open(player, request.playerBuildingId).Place, now) });
        Post<WorkshopItemRequest>(EndpointType.PostAddItemCleaning, AddItem);
        Post<WorkshopHurryRequest>(EndpointType.PostHurryUpCleaning, (player, request, now) => new CleaningSlotResponse { cleaningSlot = HurryUp(player, request, now) });
        Post<WorkshopSlotRequest>(EndpointType.PostCollectCleaning, Collect);
        Post<BuildingInsideRequest>(EndpointType.PostBuySlotCleaning, (player, request, now) => new GetCleaningResponse { playerCleaning = Tell(BuySlot(player, request.playerBuildingId), now) });
        Post<RentSlotRequest>(EndpointType.PostRentSlotCleaning, (player, request, now) => new GetCleaningResponse { playerCleaning = Tell(RentSlot(player, request.playerBuildingId, now), now) });
    }

    SettingsCleaningData Rules => Settings.Get<SettingsCleaningScriptable>().Data;

    protected override (PurchasableValueSlot[] Prices, int RentalLimit) Places => (Rules.purchasableSlots, Rules.rentalSlotsLimit);

    CleaningSlotResponse AddItem(Player player, WorkshopItemRequest request, DateTime now) => new()
    {
        cleaningSlot = Add(player, request, now, (_, _, item) =>
        {
            Refusal.Unless(item.state == ItemState.DIRTY, "The item is clean");
            player.Pay([Currencies.CreateCost(CurrencyType.SC, Rules.GetPriceToCleaningItem(item))]);
            return TimeSpan.FromSeconds(Rules.GetCleaningTimeByRarity(item.itemConfig!.Data.rarity));
        }),
    };

    CleaningCollectSlotResponse Collect(Player player, WorkshopSlotRequest request, DateTime now)
    {
        var place = Open(player, request.playerBuildingId).Place;
        var item = TakeOut(place.Find(request.slotNumber), now);
        item.state = ItemState.NORMAL;
        Settings.Get<DatabaseItemsScriptable>().ValueAnew(item);
        player.TakeBack(item);
        GiveExperience(player, Rules.defaultXp);
        player.Report(new ItemCleaned(item));
        return new() { playerCleaning = Tell(place, now), collectedItem = item };
    }

    static PlayerCleaningData Tell(Laundry place, DateTime now) => place.Tell<PlayerCleaningData, CleaningSlotData>(now);
}

[PlayerRecord("Laundries")]
public sealed class PlayerLaundries : BuildingPlaces<Laundry>;

public sealed class Laundry : WorkshopPlace<CleaningSlotData>;
