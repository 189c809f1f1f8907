namespace Vantor;

/// <summary>Extension methods that evaluate the settings of a map pin for the current player, time and language.</summary>
public static class MapPinDataExtensions
{
    extension(GameplayPinData pin)
    {
        // --- auctions

        /// <summary>Returns the map pin's auction with this number, or null if there is none. The numbers begin with 1.</summary>
        public SettingsAuctionData? FindAuction(int number) => pin.GetAuctionByOrder(number).Auction?.auction;

        /// <summary>Returns the map pin's last auction, or null if there is none.</summary>
        /// <param name="mustBePlayable">True to consider only auctions whose requirements the player meets.</param>
        public SettingsAuctionData? FindLastAuction(bool mustBePlayable) => pin.GetLastUnlockedPinAuctionOrder(needUnlocked: mustBePlayable).Auction?.auction;

        /// <summary>Returns the first of the map pin's auctions whose requirements the player meets, or null if there is none.</summary>
        public SettingsAuctionData? FindFirstPlayableAuction() => pin.GetFirstUnlockedAuctionByOrder(needUnlocked: true).Auction?.auction;

        /// <summary>Returns the pin's last auction and its number. Returns null and -1 if there is none.</summary>
        /// <param name="needUnlocked">True to consider only auctions whose requirements the player meets.</param>
        public (int Order, MapPinAuctionData? Auction) GetLastUnlockedPinAuctionOrder(bool needUnlocked)
        {
            var offers = pin.auctionsData.Where(offer => !needUnlocked || offer.auction?.IsPlayable() == true);
            var lastOffer = offers.MaxBy(static offer => offer.order);
            return (lastOffer?.order ?? -1, lastOffer);
        }

        /// <summary>Returns the pin's first auction and its number. Returns null and -1 if there is none.</summary>
        /// <param name="needUnlocked">True to consider only auctions whose requirements the player meets.</param>
        /// <param name="ignoreSubTypes">The types of requirements that the player needn't meet.</param>
        public (int Order, MapPinAuctionData? Auction) GetFirstUnlockedAuctionByOrder(bool needUnlocked,
            IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null)
        {
            var offers = pin.auctionsData.Where(offer => !needUnlocked || offer.auction?.IsPlayable(ignoreSubTypes) == true);
            var firstOffer = offers.MinBy(static offer => offer.order);
            return (firstOffer?.order ?? -1, firstOffer);
        }

        public bool MultiAuctionsTypeGameplayCanPlay() => pin.auctionsData.Exists(static offer => offer.auction?.IsPlayable() == true);

        public bool CheckMultiAuctionsCanPlayByOrder(int order) => pin.GetAuctionByOrder(order).Auction?.auction?.IsPlayable() == true;

        /// <summary>
        /// Returns whether the player can enter one of the map pin's auctions now. The pin must be unlocked, its tasks must be done and the auction must not
        /// have a waiting time.
        /// </summary>
        public bool CanEnterAnyAuction()
        {
            var isUnlocked = GameData.Player.mapPinsData.playerPins.HasAccessToPin(pin);
            if (!isUnlocked)
                return false;

            // a Big 5 pin sells its items one after the other, and each item has tasks
            var isBig5Pin = pin.mapPinType == MapPinType.BIG_FIVE;
            if (isBig5Pin && !Big5CollectionItem.GetNextItem(pin).CanBeWon)
                return false;

            return pin.auctionsData.Exists(static offer => offer.auction?.IsPlayable() == true && !IsWaitingForNextEntry(offer));
        }

        /// <summary>Returns all items that can appear in the map pin's auction with the highest order, if the player has the given level.</summary>
        public List<SettingsItemScriptable> GetAllPossibleAuctionItems(int level)
        {
            var lastAuction = pin.FindLastAuction(mustBePlayable: false);
            if (lastAuction is null)
                return [];

            return [.. lastAuction.GetAvailableAuctionItems(level).Values.OfType<SettingsItemScriptable>()];
        }

        /// <summary>Returns how much money the auctions of a storage pin require, or null for other pins. The settings store this as the tracking ID.</summary>
        public InvestmentType? GetInvestmentType() => Enum.TryParse<InvestmentType>(pin.trackingId, out var investment) ? investment : null;

        // --- collection

        /// <summary>Returns the collection whose items the map pin sells, or null if it sells no collection. A season's relics count as a collection.</summary>
        public CollectionData? GetCollection() => pin.mapPinType == MapPinType.SEASON
            ? CurrentSeasonRelicCollection.Collection
            : GameData.CollectionSettings.GetCollectionDataById(pin.trackingId);

        public string GetCollectionName() =>
            pin.mapPinType == MapPinType.SEASON ? CurrentSeasonRelicCollection.CollectionName : HelperCore.GetLocalizedCollection(pin.trackingId);

        /// <summary>
        /// Returns for each item of the map pin's collection whether the player has found it. In the season's collection, this is true for items that the
        /// player has ever found. In other collections, it is true for items that are placed there.
        /// </summary>
        public bool[] GetFoundCollectionItemFlags()
        {
            var slots = pin.GetCollection()?.slotsData ?? [];
            if (pin.mapPinType == MapPinType.SEASON)
                return [.. slots.Select(static slot => GameData.Catalog.HasDiscoveredItem(slot.itemConfigId))];

            var record = GameData.Collections.GetCollectionSaveByCollectionId(pin.trackingId);
            if (record is null)
                return new bool[slots.Length];

            // after its last completion, a collection is empty, but all its items count as found
            var isFinished = record.HasCompletedMaxTimes();
            return [.. slots.Select((_, index) => isFinished || record.SlotItemHasPlaced(slotNumber: index + 1))];
        }

        // --- time

        /// <summary>Gets the time at which the map pin opens or disappears, for a countdown. Returns false if neither is planned.</summary>
        /// <param name="record">The map pin's saved state.</param>
        public bool TryGetTimer(GameplayLocalPinSaveData? record, out PinTimer timer)
        {
            timer = new(PinTimerType.NONE, default);

            // a pin that hasn't appeared on the map yet shows no timer
            if (record?.appearedDate is null)
                return false;

            var now = GameTimeController.GetServerCurrentTime();
            if (pin.timeToPlay >= now)
            {
                timer = new(PinTimerType.STARTS_IN, pin.timeToPlay.Value);
                return true;
            }

            var isUnlocked = record.enabledDate is not null;
            var end = isUnlocked ? FindEnd(pin, record, now) : null;
            if (end is null)
                return false;

            timer = new(PinTimerType.ENDS_IN, end.Value);
            return true;
        }

        // --- names

        /// <summary>Returns the name of the season, the city or the house for which the map pin stands. Returns null if the pin has no place.</summary>
        public string? GetShortNameByLocationPlace()
        {
            // for a season pin, this is the name of the season. It is empty between two seasons
            var seasonName = pin.mapPinType == MapPinType.SEASON ? pin.GetCollectionName() : "";
            if (seasonName.Length > 0)
                return seasonName;

            if (pin.cityPlace == CityPlace.NONE)
                return null;

            var isInCity = pin.cityLocation != CityLocation.NONE;
            return isInCity ? HelperCore.GetLocalizedCity(pin) : HelperCore.GetLocalizedHouse(pin);
        }

        /// <summary>Returns the name of the map pin's place with its city. For a season pin, or outside cities, returns the short name.</summary>
        public string? GetFullNameByLocationPlace()
        {
            var hasPlaceInCity = pin.cityPlace != CityPlace.NONE && pin.cityLocation != CityLocation.NONE;
            var hasNameOfSeason = pin.mapPinType == MapPinType.SEASON;
            return hasPlaceInCity && !hasNameOfSeason ? HelperCore.GetLocalizedPlace(pin) : pin.GetShortNameByLocationPlace();
        }
    }

    /// <summary>Returns when an unlocked map pin disappears: at a date from the settings, or a certain time after it was unlocked. Null if it stays.</summary>
    static DateTime? FindEnd(GameplayPinData pin, GameplayLocalPinSaveData record, DateTime now)
    {
        var end = pin.timeToHide >= now ? pin.timeToHide : record.durationTime;
        return end >= now ? end : null;
    }

    /// <summary>Returns whether the player has entered an auction as often as possible, and must wait until it can be entered again.</summary>
    static bool IsWaitingForNextEntry(MapPinAuctionData offer)
    {
        var record = GameData.Player.playerGameplayData.GetAuctionData(offer.auctionId);
        return record?.IsCooldown(offer.auction!.GetLargestNumEntries(), GameTimeController.GetServerCurrentTime()) == true;
    }
}

/// <summary>A countdown that a map pin shows: its kind and the time at which it ends.</summary>
public readonly record struct PinTimer(PinTimerType pinTimerType, DateTime dateTime);
