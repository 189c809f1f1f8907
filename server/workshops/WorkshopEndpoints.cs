namespace Vantor.Server;

/// <summary>Base class for the request handlers of workshops. The player puts an item into a free slot, waits, and then collects the changed item.</summary>
/// <typeparam name="TRecord">The record that contains all workshops of this type that a player has.</typeparam>
public abstract class WorkshopEndpoints<TRecord, TWorkshop, TSlot>(Settings settings, BuildingType type) : FeatureEndpoints
    where TRecord : BuildingStatesRecord<TWorkshop>, new() where TWorkshop : WorkshopState<TSlot>, new() where TSlot : WorkshopSlotData, new()
{
    protected Settings Settings => settings;

    protected abstract (PurchasableValueSlot[] Prices, int RentalLimit) SlotPrices { get; }

    /// <summary>The building benefit that sets the number of slots.</summary>
    protected virtual BenefitType SlotBenefit => BenefitType.SLOTS;

    /// <summary>Returns by how much a watched ad shortens the wait in a slot.</summary>
    protected virtual TimeSpan GetReductionByAd(TSlot slot) => TimeSpan.FromMinutes(settings.Economy.adWorkshopMinutes);

    /// <summary>Returns the player's building and its workshop, with all slots that the player owns.</summary>
    protected (BuildingSaveData Building, TWorkshop Workshop) OpenWorkshop(Player player, string playerBuildingId)
    {
        var building = player.GetUsableBuilding(type, playerBuildingId, settings);
        var workshop = player.Get<TRecord>().GetOrAddState(building);
        workshop.AddMissingOwnedSlots(building, SlotBenefit);

        // tells the client how many minutes of waiting one watched ad saves
        foreach (var slot in workshop.slots)
            if (slot.HasItem())
                slot.adHurryReductionTime = (float)GetReductionByAd(slot).TotalMinutes;

        return (building, workshop);
    }

    /// <summary>Moves an item from the storage to a free slot. Repeated requests change nothing.</summary>
    /// <param name="startWork">Checks the item, charges the player, and returns how long the work takes.</param>
    protected TSlot AddItemToSlot(Player player, AddWorkshopItemRequest request, DateTime now,
        Func<BuildingSaveData, TSlot, RuntimeItemData, TimeSpan> startWork)
    {
        var (building, workshop) = OpenWorkshop(player, request.playerBuildingId);
        var slot = workshop.GetSlot(request.slotNumber);
        var isAlreadyThere = slot.HasItem() && slot.item!.playerItemId == request.playerItemId;
        if (isAlreadyThere)
            return slot;

        ApiException.ThrowUnless(!slot.HasItem(), "The place is taken");

        var item = player.RemoveItem(request.playerItemId);
        settings.Get<DatabaseItemsScriptable>().AdjustItemReference(item);
        slot.endTime = now + startWork(building, slot, item);
        slot.item = item;
        slot.adHurryReductionTime = (float)GetReductionByAd(slot).TotalMinutes;
        return slot;
    }

    /// <summary>Shortens the work on the item in a slot, for a price. If the item is already finished, does nothing.</summary>
    protected TSlot HurryUp(Player player, HurryUpWorkshopRequest request, DateTime now)
    {
        var slot = OpenWorkshop(player, request.playerBuildingId).Workshop.GetSlot(request.slotNumber);
        ApiException.ThrowUnless(slot.HasItem(), "The place is empty");
        if (slot.TimeIsUp(now))
            return slot;

        slot.endTime = player.PayAndGetNewWaitEnd(slot.endTime!.Value, request.boughtAD,
            AdLocationIds.GetHurryUpId(type), GetReductionByAd(slot), settings, now);
        return slot;
    }

    protected static void ThrowUnlessReady(TSlot slot, DateTime now) =>
        ApiException.ThrowUnless(slot.IsReady(now + UsableBuildingExtensions.ClientClockTolerance), "Nothing is ready there");

    /// <summary>Removes a finished item from its slot and returns it. Throws <see cref="ApiException"/> if it isn't ready.</summary>
    protected static RuntimeItemData RemoveFinishedItem(TSlot slot, DateTime now)
    {
        ThrowUnlessReady(slot, now);
        var item = slot.item!;
        slot.item = null;
        slot.endTime = null;
        return item;
    }

    /// <summary>Sells one more slot to the player. Throws <see cref="ApiException"/> if the building's level doesn't allow it.</summary>
    protected TWorkshop BuySlot(Player player, string playerBuildingId)
    {
        var (building, workshop) = OpenWorkshop(player, playerBuildingId);
        var price = workshop.GetNextSlotPrice(building, SlotBenefit, SlotPrices.Prices)
            ?? throw ApiException.Conflict("No further place is for sale");
        player.PayCosts([price]);
        workshop.AddBoughtSlot(building, SlotBenefit);
        return workshop;
    }

    /// <summary>Rents one more slot to the player, who pays for it with an ad. If too many slots are rented already, does nothing.</summary>
    protected TWorkshop RentSlot(Player player, string playerBuildingId, DateTime now)
    {
        var workshop = OpenWorkshop(player, playerBuildingId).Workshop;
        if (workshop.CanRentSlot(SlotPrices.RentalLimit))
        {
            player.PayWithAd(AdLocationIds.GetSlotRentalId(type), settings, now);
            workshop.RentSlot(SlotPrices.RentalLimit, now);
        }

        return workshop;
    }

    protected void GiveExperience(Player player, float amount) => settings.Get<SettingsPlayerLevelScriptable>().Data.AddExperience(player.Status, (int)amount);
}
