namespace Vantor.Server;

/// <summary>Handles requests under "pawnshop/": items are put up for sale, and buyers make offers. Requests that no longer fit, for example for a replaced
/// offer, change nothing and cost nothing.</summary>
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
        var counter = Open(player, request, now);
        if (counter.Find(request.playerItemId) is null && counter[request.slotNumber] is { item: null } free)
        {
            counter.PlaceItem(free, player.RemoveItem(request.playerItemId));
            if (request.ftue == TutorialStageType.Pawnshop && !player.Get<PlayerTutorialData>().CheckTutorialHasCompleted(TutorialStageType.Pawnshop))
                counter.HurryFirstBuyer(free);
        }
        return new() { playerPawnshop = counter.ToClientData(), addedItem = counter.Find(request.playerItemId)?.item };
    }

    ResponsePostRemoveItemPawnshop RemoveItem(Player player, RemovePawnshopItemRequest request, DateTime now)
    {
        var counter = Open(player, request, now);
        RuntimeItemData? item = null;
        if (counter[request.slotNumber] is { item: not null } slot)
        {
            player.Pay(Rules.pawnshopCancelOffer.GetCost(request.currencySubType)
                ?? throw ApiException.Conflict($"Nothing is taken back for {request.currencySubType}"), AdLocations.TakeItemBack, settings, now);
            item = PawnshopCounter.RemoveItem(slot);
            player.ReturnItem(item);
        }
        return new() { playerPawnshop = counter.ToClientData(), removedItem = item };
    }

    ResponsePostHurryUpPawnshop HurryUp(Player player, HurryUpPawnshopRequest request, DateTime now)
    {
        var counter = Open(player, request, now);
        // the player can buy a better offer even if the time of the current one has just run out
        if (counter[request.slotNumber] is { item: not null, offer: { } offer } slot
            && (offer.HasBuyer ? Rules.GetBetterOffer(offer) : null) is var better && (offer.HasBuyer ? better is not null : counter.IsWaiting(slot)))
        {
            player.PayToShorten(offer.endTime!.Value, request.boughtAD, AdLocations.NextBuyer, TimeSpan.MaxValue, settings, now);
            counter.CreateOffer(slot, better);
        }
        return new() { playerPawnshop = counter.ToClientData() };
    }

    /// <summary>Sells an item for the current offer. The offer stays valid until the client gets a new one, even if its time has run out.</summary>
    ResponsePostAcceptOfferPawnshop AcceptOffer(Player player, AcceptPawnshopOfferRequest request, DateTime now)
    {
        var counter = Open(player, request, now);
        PawnshopOfferData? taken = null;
        if (counter[request.slotNumber] is { offer: { HasBuyer: true } offer } slot && offer.offerId == request.offerId)
        {
            taken = offer;
            var item = PawnshopCounter.RemoveItem(slot);
            player.AddToWallet(CurrencyType.SC, offer.value!.Value);
            if (Array.Find(Rules.offerTaxRate, kind => kind.rate == offer.priceDiff)?.reward is { } reward)
                player.Give([reward], settings, now);
            player.Report(new ItemSoldEvent(item, offer.value.Value, offer.priceDiff));
        }
        return new() { playerPawnshop = counter.ToClientData(), pawnshopOfferSlot = taken };
    }

    ResponsePostBuySlotPawnshop BuySlot(Player player, BuildingInteriorRequest request, DateTime now)
    {
        var counter = Open(player, request, now);
        if (counter.NextSlotPrice is { } price)
        {
            player.Pay([price]);
            counter.AddBoughtSlot();
        }
        return new() { playerPawnshop = counter.ToClientData() };
    }

    PostPawnshopRentSlotResponse RentSlot(Player player, RentPawnshopSlotRequest request, DateTime now)
    {
        var counter = Open(player, request, now);
        if (counter.CanRentSlot)
        {
            player.PayWithAd(AdLocations.GetSlotRentalId(BuildingType.PAWNSHOP), settings, now);
            counter.RentSlot();
        }
        return new() { playerPawnshop = counter.ToClientData() };
    }
}
