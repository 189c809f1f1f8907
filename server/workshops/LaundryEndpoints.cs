namespace Vantor.Server;

/// <summary>Handles requests under "cleaning/". The laundry cleans dirty items, which then have their full price again.</summary>
public sealed class LaundryEndpoints : WorkshopEndpoints<LaundriesRecord, LaundryState, CleaningSlotData>
{
    public LaundryEndpoints(Settings settings) : base(settings, BuildingType.CLEANING)
    {
        MapGet<BuildingInteriorRequestBase>(EndpointType.GetCleaningInfo,
            (player, request, now) =>
                new GetCleaningResponse { playerCleaning = CreateClientData(OpenWorkshop(player, request.playerBuildingId).Workshop, now) });
        MapPost<AddWorkshopItemRequest>(EndpointType.PostAddItemCleaning, AddItem);
        MapPost<HurryUpWorkshopRequest>(EndpointType.PostHurryUpCleaning,
            (player, request, now) => new CleaningSlotResponse { cleaningSlot = HurryUp(player, request, now) });
        MapPost<RequestWithWorkshopSlot>(EndpointType.PostCollectCleaning, CollectItem);
        MapPost<BuildingInteriorRequestBase>(EndpointType.PostBuySlotCleaning,
            (player, request, now) => new GetCleaningResponse { playerCleaning = CreateClientData(BuySlot(player, request.playerBuildingId), now) });
        MapPost<RentWorkshopSlotRequest>(EndpointType.PostRentSlotCleaning,
            (player, request, now) => new GetCleaningResponse { playerCleaning = CreateClientData(RentSlot(player, request.playerBuildingId, now), now) });
    }

    SettingsCleaningData Rules => Settings.Get<SettingsCleaningScriptable>().Data;

    protected override (PurchasableValueSlot[] Prices, int RentalLimit) SlotPrices => (Rules.purchasableSlots, Rules.rentalSlotsLimit);

    CleaningSlotResponse AddItem(Player player, AddWorkshopItemRequest request, DateTime now) => new()
    {
        cleaningSlot = AddItemToSlot(player, request, now, (_, _, item) =>
        {
            ApiException.ThrowUnless(item.state == ItemState.DIRTY, "The item is clean");
            player.PayCosts([Currencies.CreateCost(CurrencyType.SC, Rules.GetPriceToCleaningItem(item))]);
            return TimeSpan.FromSeconds(Rules.GetCleaningTimeByRarity(item.itemConfig!.Data.rarity));
        }),
    };

    CleaningCollectSlotResponse CollectItem(Player player, RequestWithWorkshopSlot request, DateTime now)
    {
        var workshop = OpenWorkshop(player, request.playerBuildingId).Workshop;
        var item = RemoveFinishedItem(workshop.GetSlot(request.slotNumber), now);
        item.state = ItemState.NORMAL;
        Settings.Get<DatabaseItemsScriptable>().UpdateValue(item);
        player.ReturnItemToStorage(item);
        GiveExperience(player, Rules.defaultXp);
        player.ReportEvent(new ItemCleanedEvent(item));
        return new() { playerCleaning = CreateClientData(workshop, now), collectedItem = item };
    }

    static PlayerCleaningData CreateClientData(LaundryState workshop, DateTime now) => workshop.ToClientData<PlayerCleaningData, CleaningSlotData>(now);
}

[PlayerRecord("Laundries")]
public sealed class LaundriesRecord : BuildingStatesRecord<LaundryState>;

public sealed class LaundryState : WorkshopState<CleaningSlotData>;
