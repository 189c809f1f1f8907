namespace Vantor.Server;

/// <summary>The slots of one pawnshop at a given time, with the items for sale and the buyers' offers.</summary>
sealed class PawnshopSlots
{
    readonly Player player;
    readonly Settings settings;
    readonly DateTime now;
    readonly BuildingSaveData building;
    readonly PawnshopState state;
    readonly float timeBenefit;
    readonly ManagerDiscount managerDiscount;

    public PawnshopSlots(Player player, string playerBuildingId, Settings settings, DateTime now)
    {
        this.player = player;
        this.settings = settings;
        this.now = now;
        building = player.GetUsableBuilding(BuildingType.PAWNSHOP, playerBuildingId, settings);
        var level = building.GetBuildingData()!;
        timeBenefit = level.GetBenefitValue(building.minorLevel, BenefitType.TIME) / 100;
        managerDiscount = HireableManager.AllManagers.OfType<HireablePawnshopManager>().First().GetDiscountFromManager(player, settings, now);
        state = player.Get<PawnshopsRecord>().GetOrAddState(building);
        state.AddMissingOwnedSlots(building, BenefitType.SLOTS);
        foreach (var slot in state.slots)
            slot.item?.itemConfig = settings.Get<DatabaseItemsScriptable>().GetItemById(slot.item.itemConfigId);
    }

    SettingsPawnshopData Rules => settings.Get<SettingsPawnshopScriptable>().Data;

    /// <summary>The slot with this number; null if the player doesn't have it, for example because its rent has ended.</summary>
    public PawnShopSlotData? this[int slotNumber] => state.slots.Find(slot => slot.slotNumber == slotNumber);

    public IEnumerable<PawnShopSlotData> FreeSlots => state.slots.Where(static slot => slot.item is null);

    public PawnShopSlotData? FindSlotOfItem(string playerItemId) => state.slots.Find(slot => slot.item?.playerItemId == playerItemId);

    /// <summary>The price of the next slot that the player can buy; null if the pawnshop has no room for it.</summary>
    public CostData? NextSlotPrice => state.GetNextSlotPrice(building, BenefitType.SLOTS, Rules.purchasableSlots);

    public void AddBoughtSlot()
    {
        state.boughtSlots++;
        state.AddMissingOwnedSlots(building, BenefitType.SLOTS);
    }

    public bool CanRentSlot => state.CanRentSlot(Rules.rentalSlotsLimit);

    public void RentSlot() => state.RentSlot(Rules.rentalSlotsLimit, now);

    /// <summary>Puts an item into a slot, where it waits for the first buyer.</summary>
    public void PlaceItem(PawnShopSlotData slot, RuntimeItemData item)
    {
        item.itemConfig = settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId);
        slot.item = item;
        slot.offer = new() { character = -1, endTime = now + managerDiscount.ShortenWaitingTime(Rules.GetTimeByItemData(item, timeBenefit) ?? TimeSpan.Zero) };
    }

    /// <summary>For the tutorial: lets the first buyer come after 3 seconds and offer about 10 % more than the item's price.</summary>
    public void HurryTutorialBuyer(PawnShopSlotData slot) => (slot.offer!.endTime, slot.offer.priceDiff) = (now.AddSeconds(3), 0.1f);

    /// <summary>Returns whether the slot is still waiting for its next buyer.</summary>
    public bool IsWaitingForBuyer(PawnShopSlotData slot) => slot.offer?.endTime > now + UsableBuildingExtensions.ClientClockTolerance;

    /// <summary>Creates an offer from a new buyer. It differs from the offer that the player has just seen, and no other slot has the same buyer.</summary>
    /// <param name="offerType">The kind of offer; null for a random one.</param>
    public void CreateOffer(PawnShopSlotData slot, OfferTaxRateData? offerType = null)
    {
        var item = slot.item!;
        // leaves out Ava, because she is the pawnshop's manager
        var newCharacters = settings.Get<SettingsPawnshopScriptable>().characters.Index().Where(static one => one.Item != CharacterType.AVA)
            .Select(static one => one.Index).Except(state.slots.Select(static one => one.offer?.character ?? -1)).ToArray();
        var promisedRate = slot.offer is { HasBuyer: false, priceDiff: > 0 and var higherRate } ? higherRate : 0;
        var previousRate = slot.offer is { HasBuyer: true, priceDiff: var rate } ? rate : float.NaN;

        // until the player has completed the pawnshop's tutorial, all buyers offer more than the item's price
        var isInTutorial = !player.GetReadOnly<PlayerTutorialData>().CheckTutorialHasCompleted(TutorialStageType.Pawnshop);
        offerType ??= promisedRate > 0 ? Rules.offerTaxRate.MinBy(one => MathF.Abs(one.rate - promisedRate))!
            : player.Random.PickWeighted(
                [.. Rules.offerTaxRate.Where(one => one.rate != previousRate && (one.rate > 0 || !isInTutorial))], static one => one.percent);
        slot.offer = new()
        {
            offerId = NewPlayerFactory.CreateRandomObjectId(),
            value = offerType.GetValue(item.price),
            priceDiff = offerType.rate,
            character = player.Random.Pick(newCharacters),
            endTime = now + Rules.GetOfferTime(item, timeBenefit),
        };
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

    /// <summary>Returns the pawnshop's data for the client. Offers that are due are created only here, so that the player has the full time to accept
    /// them.</summary>
    public PlayerPawnshopSaveDate ToClientData()
    {
        foreach (var slot in state.slots)
            if (slot.item is not null && !IsWaitingForBuyer(slot))
                CreateOffer(slot);
        return new()
        {
            playerBuildingId = state.playerBuildingId,
            boughtSlots = state.boughtSlots,
            pawnshopSlots = [.. state.RemoveExpiredSlotsAndGetOthers(now)],
        };
    }
}
