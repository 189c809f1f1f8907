namespace Vantor.Server;

/// <summary>The slots of one pawnshop at a given time, with the items for sale and the buyers' offers.</summary>
sealed class PawnshopSlots
{
    /// <summary>The value of <see cref="PawnshopOfferData.character"/> while there is no buyer.</summary>
    const int NoCharacter = -1;

    readonly Player player;
    readonly Settings settings;
    readonly DateTime now;
    readonly BuildingSaveData building;
    readonly PawnshopState state;

    /// <summary>The factor for all waiting times. It depends on the building's level.</summary>
    readonly float waitingTimeFactor;

    /// <summary>The pawnshop's manager shortens the wait for an item's first buyer.</summary>
    readonly ManagerDiscount managerDiscount;

    public PawnshopSlots(Player player, string playerBuildingId, Settings settings, DateTime now)
    {
        this.player = player;
        this.settings = settings;
        this.now = now;

        building = player.GetUsableBuilding(BuildingType.PAWNSHOP, playerBuildingId, settings);
        waitingTimeFactor = building.GetBenefitFactor(BenefitType.TIME);
        managerDiscount = HireablePawnshopManager.Instance.GetDiscountFromManager(player, settings, now);

        state = player.Get<PawnshopsRecord>().GetOrAddState(building);
        state.AddMissingOwnedSlots(building, BenefitType.SLOTS);

        // items are stored without the settings of their kind
        foreach (var slot in state.slots)
            slot.item?.itemConfig = settings.Get<DatabaseItemsScriptable>().GetItemById(slot.item.itemConfigId);
    }

    SettingsPawnshopData Rules => settings.Get<SettingsPawnshopScriptable>().Data;

    public IEnumerable<PawnShopSlotData> FreeSlots => state.slots.Where(static slot => slot.item is null);

    /// <summary>Returns the slot with this number; null if the player doesn't have it, for example because its rent has ended.</summary>
    public PawnShopSlotData? FindSlot(int slotNumber) => state.slots.Find(slot => slot.slotNumber == slotNumber);

    public PawnShopSlotData? FindSlotOfItem(string playerItemId) => state.slots.Find(slot => slot.item?.playerItemId == playerItemId);

    /// <summary>Returns the slot with this number if it has this offer from a buyer, and otherwise null.</summary>
    public PawnShopSlotData? FindSlotWithOffer(int slotNumber, string offerId)
    {
        var slot = FindSlot(slotNumber);
        var hasOffer = slot?.offer is { HasBuyer: true } && slot.offer.offerId == offerId;
        return hasOffer ? slot : null;
    }

    /// <summary>The price of the next slot that the player can buy; null if the pawnshop has no room for it.</summary>
    public CostData? NextSlotPrice => state.GetNextSlotPrice(building, BenefitType.SLOTS, Rules.purchasableSlots);

    public void AddBoughtSlot() => state.AddBoughtSlot(building, BenefitType.SLOTS);

    public bool CanRentSlot => state.CanRentSlot(Rules.rentalSlotsLimit);

    public void RentSlot() => state.RentSlot(Rules.rentalSlotsLimit, now);

    /// <summary>Puts an item into a slot, where it waits for the first buyer.</summary>
    public void PlaceItem(PawnShopSlotData slot, RuntimeItemData item)
    {
        item.itemConfig = settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId);
        slot.item = item;

        // this offer has no buyer yet, and only says when one comes
        var waitingTime = Rules.GetTimeByItemData(item, waitingTimeFactor) ?? TimeSpan.Zero;
        slot.offer = new() { character = NoCharacter, endTime = now + managerDiscount.ShortenWaitingTime(waitingTime) };
    }

    /// <summary>For the tutorial: lets the first buyer come after 3 seconds and offer about 10 % more than the item's price.</summary>
    public void HurryTutorialBuyer(PawnShopSlotData slot)
    {
        slot.offer!.endTime = now.AddSeconds(3);
        slot.offer.priceDiff = 0.1f;
    }

    /// <summary>Returns whether <see cref="HurryTutorialBuyer"/> has already chosen the price difference of the next offer. Otherwise, the difference is 0
    /// until a buyer comes.</summary>
    static bool HasPriceDifferenceFromTutorial(PawnshopOfferData? offer) => offer is { HasBuyer: false, priceDiff: > 0 };

    /// <summary>Returns whether the slot is still waiting for its next buyer.</summary>
    public bool IsWaitingForBuyer(PawnShopSlotData slot) => slot.offer?.endTime > now + UsableBuildingExtensions.ClientClockTolerance;

    /// <summary>Creates an offer from a new buyer, who isn't the buyer of the slot's previous offer or of another slot.</summary>
    /// <param name="offerType">The type of offer; null for a random one.</param>
    public void ReplaceOffer(PawnShopSlotData slot, OfferTaxRateData? offerType = null)
    {
        var item = slot.item!;
        var isInTutorial = !player.GetReadOnly<PlayerTutorialData>().CheckTutorialHasCompleted(TutorialStageType.Pawnshop);
        offerType ??= ChooseOfferType(previousOffer: slot.offer, isInTutorial);
        slot.offer = new()
        {
            offerId = NewPlayerFactory.CreateRandomObjectId(),
            value = offerType.GetValue(item.price),
            priceDiff = offerType.rate,
            character = player.Random.Pick(FindAvailableBuyers()),
            endTime = now + Rules.GetOfferDuration(item, waitingTimeFactor),
        };
    }

    /// <summary>Returns the indexes of all characters who aren't buyers in this pawnshop now.</summary>
    int[] FindAvailableBuyers()
    {
        var characters = settings.Get<SettingsPawnshopScriptable>().characters;
        var currentBuyers = state.slots.Select(static slot => slot.offer?.character).ToArray();

        // leaves out Ava, because she is the pawnshop's manager
        return [.. Enumerable.Range(0, characters.Length).Where(index => characters[index] != CharacterType.AVA && !currentBuyers.Contains(index))];
    }

    /// <summary>Chooses at random how far the next offer is above or below the item's price. It differs from the offer that the player has just seen.</summary>
    OfferTaxRateData ChooseOfferType(PawnshopOfferData? previousOffer, bool isInTutorial)
    {
        if (HasPriceDifferenceFromTutorial(previousOffer))
            return Rules.offerTaxRate.MinBy(type => MathF.Abs(type.rate - previousOffer!.priceDiff))!;

        IEnumerable<OfferTaxRateData> possibleTypes = Rules.offerTaxRate;
        if (previousOffer is { HasBuyer: true })
            possibleTypes = possibleTypes.Where(type => type.rate != previousOffer.priceDiff);

        // in the tutorial, all buyers offer more than the item's price
        if (isInTutorial)
            possibleTypes = possibleTypes.Where(static type => type.rate > 0);

        return player.Random.PickWeighted([.. possibleTypes], static type => type.percent);
    }

    /// <summary>Empties a slot.</summary>
    /// <returns>The item that was in the slot.</returns>
    public static RuntimeItemData RemoveItem(PawnShopSlotData slot)
    {
        var item = slot.item!;
        slot.item = null;
        slot.offer = null;
        return item;
    }

    /// <summary>Creates all offers that are due, and returns the pawnshop's data for the client. Offers aren't created earlier, so that the player has the full
    /// time to accept them.</summary>
    public PlayerPawnshopSaveDate UpdateOffersAndGetClientData()
    {
        foreach (var slot in state.slots)
            if (slot.item is not null && !IsWaitingForBuyer(slot))
                ReplaceOffer(slot);

        return new()
        {
            playerBuildingId = state.playerBuildingId,
            boughtSlots = state.boughtSlots,
            pawnshopSlots = [.. state.RemoveExpiredSlotsAndGetOthers(now)],
        };
    }
}
