namespace Vantor.Server;

/// <summary>Handles requests under "pawnshop/". Players put items up for sale, and buyers make offers. A request that no longer fits, for example for a
/// replaced offer, changes nothing and costs nothing.</summary>
public sealed class PawnshopEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public PawnshopEndpoints(Settings settings)
    {
        this.settings = settings;
        MapGet<BuildingInteriorRequestBase>(EndpointType.GetPawnshopInfo, EnterPawnshop);
        MapPost<AddPawnshopItemRequest>(EndpointType.PostPawnshopAddItem, AddItem);
        MapPost<RemovePawnshopItemRequest>(EndpointType.PostPawnshopRemoveItem, RemoveItem);
        MapPost<HurryUpPawnshopRequest>(EndpointType.PostPawnshopHurryUpOffer, BuyNextOffer);
        MapPost<AcceptPawnshopOfferRequest>(EndpointType.PostPawnshopAcceptOffer, AcceptOffer);
        MapPost<BuildingInteriorRequestBase>(EndpointType.PostPawnshopBuySlot, BuySlot);
        MapPost<RentPawnshopSlotRequest>(EndpointType.PostPawnshopRentSlot, RentSlot);
    }

    SettingsPawnshopData Rules => settings.Get<SettingsPawnshopScriptable>().Data;

    PawnshopSlots OpenPawnshop(Player player, BuildingInteriorRequestBase request, DateTime now) => new(player, request.playerBuildingId, settings, now);

    GetPawnshopResponse EnterPawnshop(Player player, BuildingInteriorRequestBase request, DateTime now)
    {
        var slots = OpenPawnshop(player, request, now);
        return new() { playerPawnshop = slots.UpdateOffersAndGetClientData() };
    }

    /// <summary>Moves an item from the storage to a free slot, where it waits for a buyer.</summary>
    ResponsePostAddItemPawnshop AddItem(Player player, AddPawnshopItemRequest request, DateTime now)
    {
        var slots = OpenPawnshop(player, request, now);
        var slot = slots.FindSlot(request.slotNumber);
        var isAlreadyForSale = slots.FindSlotOfItem(request.playerItemId) is not null;
        if (slot is { item: null } && !isAlreadyForSale)
        {
            var item = player.RemoveItem(request.playerItemId);
            slots.PlaceItem(slot, item);

            var isInTutorial = request.ftue == TutorialStageType.Pawnshop
                && !player.Get<PlayerTutorialData>().CheckTutorialHasCompleted(TutorialStageType.Pawnshop);
            if (isInTutorial)
                slots.HurryTutorialBuyer(slot);
        }

        return new()
        {
            playerPawnshop = slots.UpdateOffersAndGetClientData(),
            addedItem = slots.FindSlotOfItem(request.playerItemId)?.item,
        };
    }

    /// <summary>Returns an item that isn't sold yet to the storage, for a price.</summary>
    ResponsePostRemoveItemPawnshop RemoveItem(Player player, RemovePawnshopItemRequest request, DateTime now)
    {
        var slots = OpenPawnshop(player, request, now);
        var slot = slots.FindSlot(request.slotNumber);
        if (slot?.item is null)
            return new() { playerPawnshop = slots.UpdateOffersAndGetClientData() };

        var price = Rules.pawnshopCancelOffer.GetCost(request.currencySubType)
            ?? throw ApiException.Conflict($"Nothing is taken back for {request.currencySubType}");
        player.PayWithCurrencyOrAd(price, AdLocationIds.TakeItemBack, settings, now);

        var item = PawnshopSlots.RemoveItem(slot);
        player.ReturnItemToStorage(item);
        return new() { playerPawnshop = slots.UpdateOffersAndGetClientData(), removedItem = item };
    }

    /// <summary>Sells the player a visit of the next buyer, who comes immediately. If a buyer is already there, the next one makes a better offer.</summary>
    ResponsePostHurryUpPawnshop BuyNextOffer(Player player, HurryUpPawnshopRequest request, DateTime now)
    {
        var slots = OpenPawnshop(player, request, now);
        var slot = slots.FindSlot(request.slotNumber);
        if (slot?.item is null || slot.offer is null)
            return new() { playerPawnshop = slots.UpdateOffersAndGetClientData() };

        var currentOffer = slot.offer;
        var isWaitingForFirstBuyer = !currentOffer.HasBuyer && slots.IsWaitingForBuyer(slot);

        // even an expired offer can be replaced by a better one, because the player may still see it
        var betterOfferType = currentOffer.HasBuyer ? Rules.FindBetterOffer(currentOffer) : null;
        if (isWaitingForFirstBuyer || betterOfferType is not null)
        {
            player.PayToEndWait(currentOffer.endTime!.Value, request.boughtAD, AdLocationIds.NextBuyer, settings, now);
            slots.ReplaceOffer(slot, betterOfferType);
        }

        return new() { playerPawnshop = slots.UpdateOffersAndGetClientData() };
    }

    /// <summary>Sells an item for the current offer. The offer stays valid until the client receives a new one, even if its time has run out.</summary>
    ResponsePostAcceptOfferPawnshop AcceptOffer(Player player, AcceptPawnshopOfferRequest request, DateTime now)
    {
        var slots = OpenPawnshop(player, request, now);
        var slot = slots.FindSlotWithOffer(request.slotNumber, request.offerId);
        if (slot is null)
            return new() { playerPawnshop = slots.UpdateOffersAndGetClientData() };

        var offer = slot.offer!;
        var item = PawnshopSlots.RemoveItem(slot);
        player.AddToWallet(CurrencyType.SC, offer.value!.Value);

        var additionalReward = FindOfferType(offer)?.reward;
        if (additionalReward is not null)
            player.GiveRewards([additionalReward], settings, now);

        player.ReportEvent(new PawnshopItemSoldEvent(item, offer.value.Value, offer.priceDiff));
        return new() { playerPawnshop = slots.UpdateOffersAndGetClientData(), pawnshopOfferSlot = offer };
    }

    /// <summary>Returns the type of an offer. Each type has its own difference from the item's price.</summary>
    OfferTaxRateData? FindOfferType(PawnshopOfferData offer) => Array.Find(Rules.offerTaxRate, type => type.rate == offer.priceDiff);

    ResponsePostBuySlotPawnshop BuySlot(Player player, BuildingInteriorRequestBase request, DateTime now)
    {
        var slots = OpenPawnshop(player, request, now);
        if (slots.NextSlotPrice is { } price)
        {
            player.PayCosts([price]);
            slots.AddBoughtSlot();
        }

        return new() { playerPawnshop = slots.UpdateOffersAndGetClientData() };
    }

    PostPawnshopRentSlotResponse RentSlot(Player player, RentPawnshopSlotRequest request, DateTime now)
    {
        var slots = OpenPawnshop(player, request, now);
        if (slots.CanRentSlot)
        {
            player.PayWithAd(AdLocationIds.GetSlotRentalId(BuildingType.PAWNSHOP), settings, now);
            slots.RentSlot();
        }

        return new() { playerPawnshop = slots.UpdateOffersAndGetClientData() };
    }
}
