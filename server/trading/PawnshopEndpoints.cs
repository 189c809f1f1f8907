namespace Vantor.Server;

/// <summary>Handles requests under "pawnshop/". Players put items up for sale, and buyers make offers. A request that no longer fits, for example for a
/// replaced offer, changes nothing and costs nothing.</summary>
public sealed class PawnshopEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public PawnshopEndpoints(Settings settings)
    {
        this.settings = settings;
        Get<BuildingInteriorRequest>(EndpointType.GetPawnshopInfo,
            (player, request, now) => new GetPawnshopResponse { playerPawnshop = Open(player, request, now).ToClientData() });
        Post<AddPawnshopItemRequest>(EndpointType.PostPawnshopAddItem, AddItem);
        Post<RemovePawnshopItemRequest>(EndpointType.PostPawnshopRemoveItem, RemoveItem);
        Post<HurryUpPawnshopRequest>(EndpointType.PostPawnshopHurryUpOffer, HurryUp);
        Post<AcceptPawnshopOfferRequest>(EndpointType.PostPawnshopAcceptOffer, AcceptOffer);
        Post<BuildingInteriorRequest>(EndpointType.PostPawnshopBuySlot, BuySlot);
        Post<RentPawnshopSlotRequest>(EndpointType.PostPawnshopRentSlot, RentSlot);
    }

    SettingsPawnshopData Rules => settings.Get<SettingsPawnshopScriptable>().Data;

    PawnshopCounter Open(Player player, BuildingInteriorRequest request, DateTime now) => new(player, request.playerBuildingId, settings, now);

    ResponsePostAddItemPawnshop AddItem(Player player, AddPawnshopItemRequest request, DateTime now)
    {
        var slots = Open(player, request, now);
        if (slots.Find(request.playerItemId) is null && slots[request.slotNumber] is { item: null } freeSlot)
        {
            slots.PlaceItem(freeSlot, player.RemoveItem(request.playerItemId));
            if (request.ftue == TutorialStageType.Pawnshop && !player.Get<PlayerTutorialData>().CheckTutorialHasCompleted(TutorialStageType.Pawnshop))
                slots.HurryFirstBuyer(freeSlot);
        }
        return new() { playerPawnshop = slots.ToClientData(), addedItem = slots.Find(request.playerItemId)?.item };
    }

    ResponsePostRemoveItemPawnshop RemoveItem(Player player, RemovePawnshopItemRequest request, DateTime now)
    {
        var slots = Open(player, request, now);
        RuntimeItemData? item = null;
        if (slots[request.slotNumber] is { item: not null } slot)
        {
            player.Pay(Rules.pawnshopCancelOffer.GetCost(request.currencySubType)
                ?? throw ApiException.Conflict($"Nothing is taken back for {request.currencySubType}"), AdLocations.TakeItemBack, settings, now);
            item = PawnshopCounter.RemoveItem(slot);
            player.ReturnItem(item);
        }
        return new() { playerPawnshop = slots.ToClientData(), removedItem = item };
    }

    ResponsePostHurryUpPawnshop HurryUp(Player player, HurryUpPawnshopRequest request, DateTime now)
    {
        var slots = Open(player, request, now);
        // sells a better offer, or a faster wait for the next buyer; a better offer is possible even if the time of the current one has just run out
        if (slots[request.slotNumber] is { item: not null, offer: { } offer } slot
            && (offer.HasBuyer ? Rules.GetBetterOffer(offer) : null) is var betterOffer && (offer.HasBuyer ? betterOffer is not null : slots.IsWaiting(slot)))
        {
            player.PayToShorten(offer.endTime!.Value, request.boughtAD, AdLocations.NextBuyer, TimeSpan.MaxValue, settings, now);
            slots.CreateOffer(slot, betterOffer);
        }
        return new() { playerPawnshop = slots.ToClientData() };
    }

    /// <summary>Sells an item for the current offer. The offer stays valid until the client receives a new one, even if its time has run out.</summary>
    ResponsePostAcceptOfferPawnshop AcceptOffer(Player player, AcceptPawnshopOfferRequest request, DateTime now)
    {
        var slots = Open(player, request, now);
        PawnshopOfferData? acceptedOffer = null;
        if (slots[request.slotNumber] is { offer: { HasBuyer: true } offer } slot && offer.offerId == request.offerId)
        {
            acceptedOffer = offer;
            var item = PawnshopCounter.RemoveItem(slot);
            player.AddToWallet(CurrencyType.SC, offer.value!.Value);
            if (Array.Find(Rules.offerTaxRate, offerType => offerType.rate == offer.priceDiff)?.reward is { } reward)
                player.Give([reward], settings, now);
            player.Report(new ItemSoldEvent(item, offer.value.Value, offer.priceDiff));
        }
        return new() { playerPawnshop = slots.ToClientData(), pawnshopOfferSlot = acceptedOffer };
    }

    ResponsePostBuySlotPawnshop BuySlot(Player player, BuildingInteriorRequest request, DateTime now)
    {
        var slots = Open(player, request, now);
        if (slots.NextSlotPrice is { } price)
        {
            player.Pay([price]);
            slots.AddBoughtSlot();
        }
        return new() { playerPawnshop = slots.ToClientData() };
    }

    PostPawnshopRentSlotResponse RentSlot(Player player, RentPawnshopSlotRequest request, DateTime now)
    {
        var slots = Open(player, request, now);
        if (slots.CanRentSlot)
        {
            player.PayWithAd(AdLocations.GetSlotRentalId(BuildingType.PAWNSHOP), settings, now);
            slots.RentSlot();
        }
        return new() { playerPawnshop = slots.ToClientData() };
    }
}
