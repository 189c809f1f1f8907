namespace Vantor.Scout;

/// <summary>Lets the scout offer a search for the missing items of a collection, if an auction for this collection contained none of them.</summary>
public sealed class CollectionScoutSchedulerController : Component
{
    readonly Listeners listeners = new();

    protected override void OnCreated() => listeners.Add<OnGetAuction>(CheckAuctionItems);

    protected override void OnDestroyed() => listeners.RemoveAll();

    static void CheckAuctionItems(OnGetAuction auction)
    {
        if (auction.selectedPinData is not { mapPinType: MapPinType.COLLECTION } pin
            || GameData.CollectionSettings.GetCollectionDataById(pin.trackingId) is not { } collection)
            return;

        var missingItems = GameData.Collections.GetCollectionSaveByCollectionId(pin.trackingId)?.GetEmptySlotItems()
            ?? collection.GetItems();
        if (!auction.auctionUnitsData.units.Exists(unit => unit.items.Exists(item => missingItems.Contains(item.itemConfigId))))
            Schedule(new ScoutItemsCollection(pin.trackingId) { overrideBuyScoutText = StringTables.Get(TextTables.Collection, "scout_offer_after_auction") });
    }

    public static void Schedule(ScoutItemsBase scout)
    {
        if (!scout.CanSchedulerScoutPopup())
            return;

        GameData.Get<RuntimeScoutScriptable>().SelectSearch(scout, ScoutFactory.CITY_BUILDING_LOCATION);
        scout.SaveLastDateSchedulePopup();
        EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(ScoutFactory.SCOUT_POPUP, canAccumulate: false));
    }
}
