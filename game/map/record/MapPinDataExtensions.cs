namespace Vantor;

/// <summary>Extension methods that evaluate the settings of a map pin for the current player, time and language.</summary>
public static class MapPinDataExtensions
{
    extension(GameplayPinData pin)
    {
        // --- auctions

        /// <summary>Returns the pin's last auction and its number. Returns null and -1 if there is none.</summary>
        /// <param name="needUnlocked">True to consider only auctions whose requirements the player meets.</param>
        public (int Order, MapPinAuctionData? Auction) GetLastUnlockedPinAuctionOrder(bool needUnlocked) =>
            pin.auctionsData.Where(offer => !needUnlocked || offer.auction?.IsPlayable() == true).MaxBy(static offer => offer.order) is { } last
                ? (last.order, last)
                : (-1, null);

        public (int Order, MapPinAuctionData? Auction) GetFirstUnlockedAuctionByOrder(bool needUnlocked,
            IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null) =>
            pin.auctionsData.Where(offer => !needUnlocked || offer.auction?.IsPlayable(ignoreSubTypes) == true).MinBy(static offer => offer.order) is { } first
                ? (first.order, first)
                : (-1, null);

        public bool MultiAuctionsTypeGameplayCanPlay() => pin.auctionsData.Exists(static offer => offer.auction?.IsPlayable() == true);

        public bool CheckMultiAuctionsCanPlayByOrder(int order) => pin.GetAuctionByOrder(order).Auction?.auction?.IsPlayable() == true;

        /// <summary>
        /// Returns whether the player can enter one of the map pin's auctions now. The pin must be unlocked, its tasks must be done and the auction must not
        /// have a waiting time.
        /// </summary>
        public bool CanEnterAnyAuction()
        {
            var player = GameData.Player;
            return player.mapPinsData.playerPins.HasAccessToPin(pin) && (pin.mapPinType != MapPinType.BIG_FIVE || Big5CollectionItem.GetNextItem(pin).CanBeWon)
                && pin.auctionsData.Exists(offer => offer.auction is { } auction && auction.IsPlayable()
                    && player.playerGameplayData.GetAuctionData(offer.auctionId)?.IsCooldown(auction.GetLargestNumEntries(),
                        GameTimeController.GetServerCurrentTime()) != true);
        }

        /// <summary>Returns all items that can appear in the map pin's auction with the highest order, if the player has the given level.</summary>
        public List<SettingsItemScriptable> GetAllPossibleAuctionItems(int level) =>
            [.. pin.GetLastUnlockedPinAuctionOrder(needUnlocked: false).Auction?.auction
                ?.GetAvailableAuctionItems(level).Values.OfType<SettingsItemScriptable>() ?? []];

        // --- collection

        public CollectionData? GetCollection() => pin.mapPinType == MapPinType.SEASON ? CurrentSeasonRelicCollection.Collection
            : GameData.CollectionSettings.GetCollectionDataById(pin.trackingId);

        public string GetCollectionName() =>
            pin.mapPinType == MapPinType.SEASON ? CurrentSeasonRelicCollection.CollectionName : HelperCore.GetLocalizedCollection(pin.trackingId);

        /// <summary>
        /// Returns a flag for each item of the map pin's collection. In the season's collection, the flag is true if the player has ever found the item. In
        /// other collections, it is true if the item is placed there, or if the collection can't be completed again.
        /// </summary>
        public bool[] GetFoundCollectionItemFlags()
        {
            var isSeason = pin.mapPinType == MapPinType.SEASON;
            var record = GameData.Collections.GetCollectionSaveByCollectionId(pin.trackingId);
            return [.. (pin.GetCollection()?.slotsData ?? []).Select((slot, index) => isSeason
                ? GameData.Catalog.HasDiscoveredItem(slot.itemConfigId)
                : record is not null && (record.HasCompletedMaxTimes() || record.SlotItemHasPlaced(index + 1)))];
        }

        // --- time

        /// <summary>Gets the time at which the map pin opens or disappears, for a countdown. Returns false if neither is planned.</summary>
        public bool TryGetTimer(GameplayLocalPinSaveData? record, out PinTimer timer)
        {
            var now = GameTimeController.GetServerCurrentTime();
            timer = new(PinTimerType.NONE, default);
            if (record?.appearedDate is null)
                return false;

            if (pin.timeToPlay >= now)
                timer = new(PinTimerType.STARTS_IN, pin.timeToPlay.Value);
            else if (record.enabledDate is not null && (pin.timeToHide >= now ? pin.timeToHide : record.durationTime) is { } end && end >= now)
                timer = new(PinTimerType.ENDS_IN, end);
            return timer.pinTimerType != PinTimerType.NONE;
        }

        // --- names

        /// <summary>
        /// Returns the short name of the map pin's place, such as its city, or null if the pin has no place. For the pin of the season, returns the season's
        /// name.
        /// </summary>
        public string? GetShortNameByLocationPlace() =>
            pin.mapPinType == MapPinType.SEASON && CurrentSeasonRelicCollection.CollectionName is { Length: > 0 } season ? season
            : pin.cityPlace == CityPlace.NONE ? null
            : pin.cityLocation == CityLocation.NONE ? HelperCore.GetLocalizedHouse(pin) : HelperCore.GetLocalizedCity(pin);

        public string? GetFullNameByLocationPlace() =>
            pin.mapPinType == MapPinType.SEASON || pin.cityPlace == CityPlace.NONE || pin.cityLocation == CityLocation.NONE ? pin.GetShortNameByLocationPlace()
            : HelperCore.GetLocalizedPlace(pin);
    }
}

/// <summary>A countdown that a map pin shows: its kind and the time at which it ends.</summary>
public readonly record struct PinTimer(PinTimerType pinTimerType, DateTime dateTime);
