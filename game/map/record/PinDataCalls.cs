namespace Vantor;

/// <summary>What a pin's settings say to this player, now and in his language.</summary>
public static class PinDataCalls
{
    extension(GameplayPinData pin)
    {
        // --- auctions

        /// <summary>The pin's last auction, perhaps of those that can be played; -1 and none without one.</summary>
        public (int Order, MapPinAuctionData? Auction) GetLastUnlockedPinAuctionOrder(bool needUnlocked) =>
            pin.auctionsData.Where(offer => !needUnlocked || offer.auction?.IsPlayable() == true).MaxBy(static offer => offer.order) is { } last ? (last.order, last) : (-1, null);

        public (int Order, MapPinAuctionData? Auction) GetFirstUnlockedAuctionByOrder(bool needUnlocked, IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null) =>
            pin.auctionsData.Where(offer => !needUnlocked || offer.auction?.IsPlayable(ignoreSubTypes) == true).MinBy(static offer => offer.order) is { } first ? (first.order, first) : (-1, null);

        public bool MultiAuctionsTypeGameplayCanPlay() => pin.auctionsData.Exists(static offer => offer.auction?.IsPlayable() == true);

        public bool CheckMultiAuctionsCanPlayByOrder(int order) => pin.GetAuctionByOrder(order).Auction?.auction?.IsPlayable() == true;

        /// <summary>Whether the player can go into one of its auctions right now: nothing is left to pay or to do before, and it isn't closed for a while.</summary>
        public bool CanEnter()
        {
            var player = Containers.Get<RuntimePlayerDataScriptable>().Data;
            return player.mapPinsData.playerPins.HasBought(pin) && (pin.mapPinType != MapPinType.BIG_FIVE || GreatFind.NextOf(pin).CanBeWon)
                && pin.auctionsData.Exists(offer => offer.auction is { } auction && auction.IsPlayable()
                    && player.playerGameplayData.GetAuctionData(offer.auctionId)?.IsCooldown(auction.GetLargestNumEntries(), GameTimeController.GetServerCurrentTime()) != true);
        }

        /// <summary>What can turn up in the pin's last auction.</summary>
        public List<SettingsItemScriptable> GetAllPossibleAuctionItems(int level) =>
            [.. pin.GetLastUnlockedPinAuctionOrder(needUnlocked: false).Auction?.auction?.GetAvailableAuctionItems(level).Values.OfType<SettingsItemScriptable>() ?? []];

        // --- the collection whose pieces it sells

        public CollectionData? GetCollection() => pin.mapPinType == MapPinType.SEASON ? SeasonSet.Current : Containers.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(pin.trackingId);

        public string GetCollectionName() => pin.mapPinType == MapPinType.SEASON ? SeasonSet.Name : HelperCore.GetLocalizedCollection(pin.trackingId);

        /// <summary>Which of its pieces are found: of a season's set what was ever seen, of others what stands in the collection now. One that is complete for good has emptied its slots, and yet lacks nothing.</summary>
        public bool[] GetFoundPieces()
        {
            var isSeason = pin.mapPinType == MapPinType.SEASON;
            var record = Containers.Get<RuntimeCollectionsScriptable>().CurrentData.GetCollectionSaveByCollectionId(pin.trackingId);
            return [.. (pin.GetCollection()?.slotsData ?? []).Select((slot, index) => isSeason
                ? Containers.Get<RuntimeCatalogScriptable>().Data.HasDiscoveredItem(slot.itemConfigId)
                : record is not null && (record.HasCompletedMaxTimes() || record.SlotItemHasPlaced(index + 1)))];
        }

        // --- time

        /// <summary>What the pin counts down to.</summary>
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

        /// <summary>None for a pin without a place. The season's pin bears the season's name.</summary>
        public string? GetShortNameByLocationPlace() =>
            pin.mapPinType == MapPinType.SEASON && SeasonSet.Name is { Length: > 0 } season ? season
            : pin.cityPlace == CityPlace.NONE ? null : pin.cityLocation == CityLocation.NONE ? HelperCore.GetLocalizedHouse(pin) : HelperCore.GetLocalizedCity(pin);

        public string? GetFullNameByLocationPlace() =>
            pin.mapPinType == MapPinType.SEASON || pin.cityPlace == CityPlace.NONE || pin.cityLocation == CityLocation.NONE ? pin.GetShortNameByLocationPlace()
            : HelperCore.GetLocalizedPlace(pin);
    }
}

/// <summary>A countdown of a pin.</summary>
public readonly record struct PinTimer(PinTimerType pinTimerType, DateTime dateTime);
