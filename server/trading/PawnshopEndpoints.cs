namespace Vantor.Server;

/// <summary>Handles requests under "pawnshop/". Players put items up for sale, and buyers make offers. A request that no longer fits, for example for a
/// replaced offer, changes nothing and costs nothing.</summary>
public sealed class PawnshopEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public PawnshopEndpoints(Settings settings)
    {
        this.settings = settings;
        MapGet<BuildingInteriorRequestBase>(EndpointType.GetPawnshopInfo,
            (player, request, now) => new GetPawnshopResponse { playerPawnshop = OpenPawnshop(player, request, now).ToClientData() });
        MapPost<AddPawnshopItemRequest>(EndpointType.PostPawnshopAddItem, AddItem);
        MapPost<RemovePawnshopItemRequest>(EndpointType.PostPawnshopRemoveItem, RemoveItem);
        MapPost<HurryUpPawnshopRequest>(EndpointType.PostPawnshopHurryUpOffer, HurryUp);
        MapPost<AcceptPawnshopOfferRequest>(EndpointType.PostPawnshopAcceptOffer, AcceptOffer);
        MapPost<BuildingInteriorRequestBase>(EndpointType.PostPawnshopBuySlot, BuySlot);
        MapPost<RentPawnshopSlotRequest>(EndpointType.PostPawnshopRentSlot, RentSlot);
    }

    SettingsPawnshopData Rules => settings.Get<SettingsPawnshopScriptable>().Data;

    PawnshopSlots OpenPawnshop(Player player, BuildingInteriorRequestBase request, DateTime now) => new(player, request.playerBuildingId, settings, now);

    ResponsePostAddItemPawnshop AddItem(Player player, AddPawnshopItemRequest request, DateTime now)
    {
        var slots = OpenPawnshop(player, request, now);
        if (slots.FindSlotOfItem(request.playerItemId) is null && slots[request.slotNumber] is { item: null } freeSlot)
        {
            slots.PlaceItem(freeSlot, player.RemoveItem(request.playerItemId));
            if (request.ftue == TutorialStageType.Pawnshop && !player.Get<PlayerTutorialData>().CheckTutorialHasCompleted(TutorialStageType.Pawnshop))
                slots.HurryTutorialBuyer(freeSlot);
        }

        return new() { playerPawnshop = slots.ToClientData(), addedItem = slots.FindSlotOfItem(request.playerItemId)?.item };
    }

    ResponsePostRemoveItemPawnshop RemoveItem(Player player, RemovePawnshopItemRequest request, DateTime now)
    {
        var slots = OpenPawnshop(player, request, now);
        RuntimeItemData? item = null;
        if (slots[request.slotNumber] is { item: not null } slot)
        {
            player.PayWithCurrencyOrAd(Rules.pawnshopCancelOffer.GetCost(request.currencySubType)
                ?? throw ApiException.Conflict($"Nothing is taken back for {request.currencySubType}"), AdLocationIds.TakeItemBack, settings, now);
            item = PawnshopSlots.RemoveItem(slot);
            player.ReturnItemToStorage(item);
        }

        return new() { playerPawnshop = slots.ToClientData(), removedItem = item };
    }

    ResponsePostHurryUpPawnshop HurryUp(Player player, HurryUpPawnshopRequest request, DateTime now)
    {
        var slots = OpenPawnshop(player, request, now);
        // the player pays for a better offer or, if no buyer has come yet, for skipping the wait; the slot has an offer object in both cases;
        // an offer that has just expired can still be replaced with a better one
        if (slots[request.slotNumber] is { item: not null, offer: { } offer } slot
            && (offer.HasBuyer ? Rules.GetBetterOffer(offer) : null) is var betterOffer
            && (offer.HasBuyer ? betterOffer is not null : slots.IsWaitingForBuyer(slot)))
        {
            player.PayAndGetNewWaitEnd(offer.endTime!.Value, request.boughtAD, AdLocationIds.NextBuyer, TimeSpan.MaxValue, settings, now);
            slots.CreateOffer(slot, betterOffer);
        }

        return new() { playerPawnshop = slots.ToClientData() };
    }

    /// <summary>Sells an item for the current offer. The offer stays valid until the client receives a new one, even if its time has run out.</summary>
    ResponsePostAcceptOfferPawnshop AcceptOffer(Player player, AcceptPawnshopOfferRequest request, DateTime now)
    {
        var slots = OpenPawnshop(player, request, now);
        PawnshopOfferData? acceptedOffer = null;
        if (slots[request.slotNumber] is { offer: { HasBuyer: true } offer } slot && offer.offerId == request.offerId)
        {
            acceptedOffer = offer;
            var item = PawnshopSlots.RemoveItem(slot);
            player.AddToWallet(CurrencyType.SC, offer.value!.Value);
            if (Array.Find(Rules.offerTaxRate, offerType => offerType.rate == offer.priceDiff)?.reward is { } reward)
                player.GiveRewards([reward], settings, now);
            player.ReportEvent(new PawnshopItemSoldEvent(item, offer.value.Value, offer.priceDiff));
        }

        return new() { playerPawnshop = slots.ToClientData(), pawnshopOfferSlot = acceptedOffer };
    }

    ResponsePostBuySlotPawnshop BuySlot(Player player, BuildingInteriorRequestBase request, DateTime now)
    {
        var slots = OpenPawnshop(player, request, now);
        if (slots.NextSlotPrice is { } price)
        {
            player.PayCosts([price]);
            slots.AddBoughtSlot();
        }

        return new() { playerPawnshop = slots.ToClientData() };
    }

    PostPawnshopRentSlotResponse RentSlot(Player player, RentPawnshopSlotRequest request, DateTime now)
    {
        var slots = OpenPawnshop(player, request, now);
        if (slots.CanRentSlot)
        {
            player.PayWithAd(AdLocationIds.GetSlotRentalId(BuildingType.PAWNSHOP), settings, now);
            slots.RentSlot();
        }

        return new() { playerPawnshop = slots.ToClientData() };
    }
}
