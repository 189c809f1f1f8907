namespace Vantor.Server;

/// <summary>The player has watched an ad, to pay for something or to get its reward.</summary>
public sealed record AdWatchedEvent(string Location) : PlayerEvent;

/// <summary>Lets players pay by watching ads. The server decides which ad location an operation uses, so that a request can't use up another location's
/// limit.</summary>
public static class AdPaymentExtensions
{
    extension(Player player)
    {
        /// <summary>Counts a watched ad. Throws <see cref="ApiException"/> if the location offers no ad now.</summary>
        public void PayWithAd(string location, Settings settings, DateTime now) =>
            ApiException.ThrowUnless(player.TryPayWithAd(location, settings, now), $"No ad is offered now at {location}");

        /// <summary>Counts a watched ad. Returns false if the location offers no ad now.</summary>
        public bool TryPayWithAd(string location, Settings settings, DateTime now)
        {
            if (settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(location) is not { } rules)
                return false;
            var places = player.Get<WatchedAds>().places;
            var state = places.Find(place => place.adControlId == location);
            if (state is null)
                places.Add(state = new() { adControlId = location });
            // a cooldown that is about to end counts as over, because the client's clock may be slightly ahead
            var soon = now + WorkingBuildingExtensions.ClockTolerance;
            if (!state.TryUse(rules, soon, settings.GetNextReset(soon)))
                return false;
            player.Report(new AdWatchedEvent(location));
            return true;
        }

        /// <summary>Takes a price, which is either an amount of a currency or a watched ad.</summary>
        public void Pay(CostData cost, string adLocation, Settings settings, DateTime now)
        {
            if (cost.currencySubType == CurrencyType.AD_WATCH)
                player.PayWithAd(adLocation, settings, now);
            else
                player.Pay([cost]);
        }

        /// <summary>Shortens a wait: hard currency ends it at once, a watched ad takes a given time off it.</summary>
        /// <returns>The new end of the wait.</returns>
        public DateTime PayToShorten(DateTime end, bool withAd, string adLocation, TimeSpan timeOffByAd, Settings settings, DateTime now)
        {
            if (withAd)
                player.PayWithAd(adLocation, settings, now);
            else
                player.Pay([settings.Economy.GetMinutesCostData(end, now)!]);
            return withAd && end - now > timeOffByAd ? end - timeOffByAd : now;
        }
    }
}
