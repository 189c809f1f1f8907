namespace Vantor.Server;

/// <summary>Handles requests under "cleaning/". The laundry cleans dirty items, which then have their full price again.</summary>
public sealed class CleaningEndpoints : WorkshopEndpoints<LaundriesRecord, LaundryState, CleaningSlotData>
{
    public CleaningEndpoints(Settings settings) : base(settings, BuildingType.CLEANING)
    {
        Get<BuildingInteriorRequest>(EndpointType.GetCleaningInfo,
            (player, request, now) => new GetCleaningResponse { playerCleaning = Tell(OpenWorkshop(player, request.playerBuildingId).Workshop, now) });
        Post<WorkshopItemRequest>(EndpointType.PostAddItemCleaning, AddItem);
        Post<WorkshopHurryRequest>(EndpointType.PostHurryUpCleaning,
            (player, request, now) => new CleaningSlotResponse { cleaningSlot = HurryUp(player, request, now) });
        Post<WorkshopSlotRequest>(EndpointType.PostCollectCleaning, Collect);
        Post<BuildingInteriorRequest>(EndpointType.PostBuySlotCleaning,
            (player, request, now) => new GetCleaningResponse { playerCleaning = Tell(BuySlot(player, request.playerBuildingId), now) });
        Post<RentSlotRequest>(EndpointType.PostRentSlotCleaning,
            (player, request, now) => new GetCleaningResponse { playerCleaning = Tell(RentSlot(player, request.playerBuildingId, now), now) });
    }

    SettingsCleaningData Rules => Settings.Get<SettingsCleaningScriptable>().Data;

    protected override (PurchasableValueSlot[] Prices, int RentalLimit) SlotTerms => (Rules.purchasableSlots, Rules.rentalSlotsLimit);

    CleaningSlotResponse AddItem(Player player, WorkshopItemRequest request, DateTime now) => new()
    {
        cleaningSlot = AddItemToSlot(player, request, now, (_, _, item) =>
        {
            ApiException.ThrowUnless(item.state == ItemState.DIRTY, "The item is clean");
            player.Pay([Currencies.CreateCost(CurrencyType.SC, Rules.GetPriceToCleaningItem(item))]);
            return TimeSpan.FromSeconds(Rules.GetCleaningTimeByRarity(item.itemConfig!.Data.rarity));
        }),
    };

    CleaningCollectSlotResponse Collect(Player player, WorkshopSlotRequest request, DateTime now)
    {
        var workshop = OpenWorkshop(player, request.playerBuildingId).Workshop;
        var item = RemoveFinishedItem(workshop.FindSlot(request.slotNumber), now);
        item.state = ItemState.NORMAL;
        Settings.Get<DatabaseItemsScriptable>().UpdateValue(item);
        player.ReturnItem(item);
        GiveExperience(player, Rules.defaultXp);
        player.Report(new ItemCleanedEvent(item));
        return new() { playerCleaning = Tell(workshop, now), collectedItem = item };
    }

    static PlayerCleaningData Tell(LaundryState workshop, DateTime now) => workshop.ToClientData<PlayerCleaningData, CleaningSlotData>(now);
}

[PlayerRecord("Laundries")]
public sealed class LaundriesRecord : BuildingsRecord<LaundryState>;

public sealed class LaundryState : WorkshopState<CleaningSlotData>;
