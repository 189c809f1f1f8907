namespace Vantor.Server;

/// <summary>Handles requests under "pawnshop/": items are put up for sale, and buyers make offers. Requests that no longer fit, for example for a replaced
/// offer, change nothing and cost nothing.</summary>
public sealed class PawnshopFamily : Family
{
    readonly Settings settings;

    public PawnshopFamily(Settings settings)
    {
        this.settings = settings;
        Get<BuildingInsideRequest>(EndpointType.GetPawnshopInfo, (player, request, now) => new GetPawnshopResponse { playerPawnshop = Open(player, request, now).Show() });
        Post<AddPawnshopItemRequest>(EndpointType.PostPawnshopAddItem, AddItem);
        Post<RemovePawnshopItemRequest>(EndpointType.PostPawnshopRemoveItem, RemoveItem);
        Post<HurryUpPawnshopRequest>(EndpointType.PostPawnshopHurryUpOffer, HurryUp);
        Post<AcceptPawnshopOfferRequest>(EndpointType.PostPawnshopAcceptOffer, AcceptOffer);
        Post<BuildingInsideRequest>(EndpointType.PostPawnshopBuySlot, BuySlot);
        Post<RentPawnshopSlotRequest>(EndpointType.PostPawnshopRentSlot, RentSlot);
    }

    SettingsPawnshopData Rules => settings.Get<SettingsPawnshopScriptable>().Data;

    Counter Open(Player player, BuildingInsideRequest request, DateTime now) => new(player, request.playerBuildingId, settings, now);

    ResponsePostAddItemPawnshop AddItem(Player player, AddPawnshopItemRequest request, DateTime now)
    {
        var counter = Open(player, request, now);
        if (counter.Find(request.playerItemId) is null && counter[request.slotNumber] is { item: null } free)
        {
            counter.Lay(free, player.HandOver(request.playerItemId));
            if (request.ftue == TutorialStageType.Pawnshop && !player.Get<PlayerTutorialData>().CheckTutorialHasCompleted(TutorialStageType.Pawnshop))
                counter.Hurry(free);
        }
        return new() { playerPawnshop = counter.Show(), addedItem = counter.Find(request.playerItemId)?.item };
    }

    ResponsePostRemoveItemPawnshop RemoveItem(Player player, RemovePawnshopItemRequest request, DateTime now)
    {
        var counter = Open(player, request, now);
        RuntimeItemData? item = null;
        if (counter[request.slotNumber] is { item: not null } slot)
        {
            player.Pay(Rules.pawnshopCancelOffer.GetCost(request.currencySubType) ?? throw Refusal.Forbidden($"Nothing is taken back for {request.currencySubType}"), AdLocations.TakeBack, settings, now);
            item = Counter.Clear(slot);
            player.TakeBack(item);
        }
        return new() { playerPawnshop = counter.Show(), removedItem = item };
    }

    ResponsePostHurryUpPawnshop HurryUp(Player player, HurryUpPawnshopRequest request, DateTime now)
    {
        var counter = Open(player, request, now);
        // the player can buy a better offer even if the time of the current one has just run out
        if (counter[request.slotNumber] is { item: not null, offer: { } offer } slot
            && (offer.IsOnTable ? Rules.GetBetterOffer(offer) : null) is var better && (offer.IsOnTable ? better is not null : counter.IsWaiting(slot)))
        {
            player.Shorten(offer.endTime!.Value, request.boughtAD, AdLocations.NextBuyer, TimeSpan.MaxValue, settings, now);
            counter.CallBuyer(slot, better);
        }
        return new() { playerPawnshop = counter.Show() };
    }

    /// <summary>Sells an item for the current offer. The offer stays valid until the client gets a new one, even if its time has run out.</summary>
    ResponsePostAcceptOfferPawnshop AcceptOffer(Player player, AcceptPawnshopOfferRequest request, DateTime now)
    {
        var counter = Open(player, request, now);
        PawnshopOfferData? taken = null;
        if (counter[request.slotNumber] is { offer: { IsOnTable: true } offer } slot && offer.offerId == request.offerId)
        {
            taken = offer;
            var item = Counter.Clear(slot);
            player.AddToWallet(CurrencyType.SC, offer.value!.Value);
            if (Array.Find(Rules.offerTaxRate, kind => kind.rate == offer.priceDiff)?.reward is { } reward)
                player.Give([reward], settings, now);
            player.Report(new FindSold(item, offer.value.Value, offer.priceDiff));
        }
        return new() { playerPawnshop = counter.Show(), pawnshopOfferSlot = taken };
    }

    ResponsePostBuySlotPawnshop BuySlot(Player player, BuildingInsideRequest request, DateTime now)
    {
        var counter = Open(player, request, now);
        if (counter.NextSlotPrice is { } price)
        {
            player.Pay([price]);
            counter.GrowBySlot();
        }
        return new() { playerPawnshop = counter.Show() };
    }

    PostPawnshopRentSlotResponse RentSlot(Player player, RentPawnshopSlotRequest request, DateTime now)
    {
        var counter = Open(player, request, now);
        if (counter.CanRent)
        {
            player.PayWithAd(AdLocations.PlaceIn(BuildingType.PAWNSHOP), settings, now);
            counter.Rent();
        }
        return new() { playerPawnshop = counter.Show() };
    }
}
