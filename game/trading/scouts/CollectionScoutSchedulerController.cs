namespace Vantor.Scout;

/// <summary>Lets the scout offer a search for the missing items of a collection, if an auction for this collection contained none of them.</summary>
public sealed class CollectionScoutSchedulerController : Component
{
    readonly Listeners listeners = new();

    protected override void OnCreated() => listeners.Add<OnGetAuction>(OfferSearchIfAuctionLacksItems);

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Called when the player enters an auction. If the auction is for a collection, but contains none of its missing items, the scout offers to
    /// search for them.</summary>
    static void OfferSearchIfAuctionLacksItems(OnGetAuction auction)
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
        var auctionItems = auction.auctionUnitsData.units.SelectMany(static unit => unit.items);
        var containsMissingItem = auctionItems.Any(item => missingItemIds.Contains(item.itemConfigId));
        if (containsMissingItem)
            return;

        // the scout mentions the auction
        var offerText = StringTables.Get(TextTables.Collection, "scout_offer_after_auction");
        Schedule(new ScoutItemsCollection(collectionId) { overrideBuyScoutText = offerText });
    }

    /// <summary>
    /// Lets the scout offer a search as soon as the player is in the city. Does nothing if the scout's popup has already opened by itself a short time ago.
    /// </summary>
    public static void Schedule(ScoutItemsBase search)
    {
        if (!search.CanOpenPopupByItself())
            return;

        GameData.Get<RuntimeScoutScriptable>().SelectSearch(search, ScoutFactory.CITY_BUILDING_LOCATION);
        search.StartPauseUntilNextPopup();
        RuntimeScoutScriptable.OpenPopupInCity();
    }
}
