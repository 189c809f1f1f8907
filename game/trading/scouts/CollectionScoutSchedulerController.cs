namespace Vantor.Scout;

/// <summary>Lets the scout offer a search for the missing items of a collection, if an auction for this collection contained none of them.</summary>
public sealed class CollectionScoutSchedulerController : Component
{
    readonly Listeners listeners = new();

    protected override void OnCreated() => listeners.Add<OnGetAuction>(CheckAuctionItems);

    protected override void OnDestroyed() => listeners.RemoveAll();

    static void CheckAuctionItems(OnGetAuction auction)
    {
        if (auction.selectedPinData is not { mapPinType: MapPinType.COLLECTION } pin)
            return;

        var collectionId = pin.trackingId;
        var collection = GameData.CollectionSettings.GetCollectionDataById(collectionId);
        if (collection is null)
            return;

        // if the player hasn't started the collection yet, all of its items are missing
        var startedCollection = GameData.Collections.GetCollectionSaveByCollectionId(collectionId);
        var missingItemIds = startedCollection?.GetEmptySlotItems() ?? collection.GetItems();
        var containsMissingItem = auction.auctionUnitsData.units.Exists(unit => unit.items.Exists(item => missingItemIds.Contains(item.itemConfigId)));
        if (containsMissingItem)
            return;

        var offerText = StringTables.Get(TextTables.Collection, "scout_offer_after_auction");
        Schedule(new ScoutItemsCollection(collectionId) { overrideBuyScoutText = offerText });
    }

    /// <summary>Opens the scout's popup with the offer of a search as soon as possible, unless the popup has already opened a short time ago.</summary>
    public static void Schedule(ScoutItemsBase scout)
    {
        if (!scout.CanSchedulerScoutPopup())
            return;

        GameData.Get<RuntimeScoutScriptable>().SelectSearch(scout, ScoutFactory.CITY_BUILDING_LOCATION);
        scout.SaveLastDateSchedulePopup();

        // the popup opens as soon as the player is in the city
        EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(ScoutFactory.SCOUT_POPUP, canAccumulate: false));
    }
}
