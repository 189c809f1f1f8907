namespace Vantor.Server;

/// <summary>Handles requests under "cleaning/". The laundry cleans dirty items, which then have their full price again.</summary>
public sealed class LaundryEndpoints : WorkshopEndpoints<LaundriesRecord, LaundryState, CleaningSlotData>
{
    public LaundryEndpoints(Settings settings) : base(settings, BuildingType.CLEANING)
    {
        MapGet<BuildingInteriorRequestBase>(EndpointType.GetCleaningInfo, GetLaundry);
        MapPost<AddWorkshopItemRequest>(EndpointType.PostAddItemCleaning, AddItem);
        MapPost<HurryUpWorkshopRequest>(EndpointType.PostHurryUpCleaning, HurryUpItem);
        MapPost<RequestWithWorkshopSlot>(EndpointType.PostCollectCleaning, CollectItem);
        MapPost<BuildingInteriorRequestBase>(EndpointType.PostBuySlotCleaning, BuyLaundrySlot);
        MapPost<RentWorkshopSlotRequest>(EndpointType.PostRentSlotCleaning, RentLaundrySlot);
    }

    SettingsCleaningData Rules => Settings.Get<SettingsCleaningScriptable>().Data;

    protected override (PurchasableValueSlot[] Prices, int RentalLimit) SlotPrices => (Rules.purchasableSlots, Rules.rentalSlotsLimit);

    GetCleaningResponse GetLaundry(Player player, BuildingInteriorRequestBase request, DateTime now)
    {
        var laundry = OpenWorkshop(player, request.playerBuildingId).Workshop;
        return new() { playerCleaning = CreateClientData(laundry, now) };
    }

    CleaningSlotResponse AddItem(Player player, AddWorkshopItemRequest request, DateTime now)
    {
        var usedSlot = AddItemToSlot(player, request, now, (_, _, item) => StartCleaning(player, item));
        return new() { cleaningSlot = usedSlot };
    }

    /// <summary>Takes the price for cleaning an item, and returns how long the cleaning takes.</summary>
    TimeSpan StartCleaning(Player player, RuntimeItemData item)
    {
        ApiException.ThrowUnless(item.state == ItemState.DIRTY, "The item is clean");

        var price = Currencies.CreateCost(CurrencyType.SC, Rules.GetPriceToCleaningItem(item));
        player.PayCosts([price]);
        return TimeSpan.FromSeconds(Rules.GetCleaningTimeByRarity(item.itemConfig!.Data.rarity));
    }

    CleaningSlotResponse HurryUpItem(Player player, HurryUpWorkshopRequest request, DateTime now) =>
        new() { cleaningSlot = HurryUp(player, request, now) };

    /// <summary>Returns a cleaned item to the storage.</summary>
    CleaningCollectSlotResponse CollectItem(Player player, RequestWithWorkshopSlot request, DateTime now)
    {
        var laundry = OpenWorkshop(player, request.playerBuildingId).Workshop;
        var slot = laundry.GetSlot(request.slotNumber);

        var item = RemoveFinishedItem(slot, now);
        item.state = ItemState.NORMAL;
        Settings.Get<DatabaseItemsScriptable>().UpdateValue(item);
        player.ReturnItemToStorage(item);

        GiveExperience(player, Rules.defaultXp);
        player.ReportEvent(new ItemCleanedEvent(item));
        return new() { playerCleaning = CreateClientData(laundry, now), collectedItem = item };
    }

    GetCleaningResponse BuyLaundrySlot(Player player, BuildingInteriorRequestBase request, DateTime now)
    {
        var laundry = BuySlot(player, request.playerBuildingId);
        return new() { playerCleaning = CreateClientData(laundry, now) };
    }

    GetCleaningResponse RentLaundrySlot(Player player, RentWorkshopSlotRequest request, DateTime now)
    {
        var laundry = RentSlot(player, request.playerBuildingId, now);
        return new() { playerCleaning = CreateClientData(laundry, now) };
    }

    static PlayerCleaningData CreateClientData(LaundryState laundry, DateTime now) => laundry.ToClientData<PlayerCleaningData, CleaningSlotData>(now);
}

[PlayerRecord("Laundries")]
public sealed class LaundriesRecord : BuildingStatesRecord<LaundryState>;

public sealed class LaundryState : WorkshopState<CleaningSlotData>;
