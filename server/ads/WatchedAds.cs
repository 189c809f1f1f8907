namespace Vantor.Server;

/// <summary>The player paid with an ad.</summary>
public sealed record AdWatched(string Location) : Fact;

/// <summary>What a watched ad pays for says which place offered it: a request can't charge another one.</summary>
public static class AdPayments
{
    extension(Player player)
    {
        /// <summary>Counts an ad, or refuses the operation.</summary>
        public void PayWithAd(string location, Settings settings, DateTime now) =>
            Refusal.Unless(player.TryPayWithAd(location, settings, now), $"No ad is offered now at {location}");

        /// <summary>The same for what must not be refused.</summary>
        public bool TryPayWithAd(string location, Settings settings, DateTime now)
        {
            if (settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(location) is not { } rules)
                return false;
            var places = player.Get<WatchedAds>().places;
            var state = places.Find(place => place.adControlId == location);
            if (state is null)
                places.Add(state = new() { adControlId = location });
            // the player's clock may be a little ahead
            var soon = now + BuildingsAtWork.Patience;
            if (!state.Use(rules, soon, settings.GetNextReset(soon)))
                return false;
            player.Report(new AdWatched(location));
            return true;
        }

        /// <summary>Takes a price that may be an ad.</summary>
        public void Pay(CostData cost, string adLocation, Settings settings, DateTime now)
        {
            if (cost.currencySubType == CurrencyType.AD_WATCH)
                player.PayWithAd(adLocation, settings, now);
            else
                player.Pay([cost]);
        }

        /// <summary>Lets gems end a wait, or an ad take a part of it.</summary>
        /// <returns>When it ends now.</returns>
        public DateTime Shorten(DateTime end, bool withAd, string adLocation, TimeSpan byAd, Settings settings, DateTime now)
        {
            if (withAd)
                player.PayWithAd(adLocation, settings, now);
            else
                player.Pay([settings.Economy.GetMinutesCostData(end, now)!]);
            return withAd && end - now > byAd ? end - byAd : now;
        }
    }
}
