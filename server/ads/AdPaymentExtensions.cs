namespace Vantor.Server;

/// <summary>Reported when the player has watched an ad, to pay for something or to get a reward.</summary>
public sealed record AdWatchedEvent(string AdLocationId) : PlayerEvent;

/// <summary>Lets players pay by watching ads. Each place in the game where ads are offered has its own daily limit.
/// Therefore, the server decides which place a request belongs to, and not the client.</summary>
public static class AdPaymentExtensions
{
    extension(Player player)
    {
        /// <summary>Counts a watched ad. Throws <see cref="ApiException"/> if this ad location offers no ad now.</summary>
        public void PayWithAd(string adLocationId, Settings settings, DateTime now) =>
            ApiException.ThrowUnless(player.TryPayWithAd(adLocationId, settings, now), $"No ad is offered now at {adLocationId}");

        /// <summary>Counts a watched ad. Returns false if this ad location offers no ad now.</summary>
        public bool TryPayWithAd(string adLocationId, Settings settings, DateTime now)
        {
            var limits = settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(adLocationId);
            if (limits is null)
                return false;

            // a cooldown that ends within a second counts as over, because the client's clock may be slightly ahead
            var clientTime = now + UsableBuildingExtensions.ClientClockTolerance;
            var adState = FindOrAddAdState(player.Get<WatchedAdsRecord>().places, adLocationId);
            var isCounted = adState.TryCountWatchedAd(limits, clientTime, nextReset: settings.GetNextDayStart(now));
            if (!isCounted)
                return false;

            player.ReportEvent(new AdWatchedEvent(adLocationId));
            return true;
        }

        /// <summary>Takes a price, which is either an amount of a currency or a watched ad.</summary>
        public void PayWithCurrencyOrAd(CostData cost, string adLocationId, Settings settings, DateTime now)
        {
            if (cost.currencySubType == CurrencyType.AD_WATCH)
                player.PayWithAd(adLocationId, settings, now);
            else
                player.PayCosts([cost]);
        }

        /// <summary>Takes the payment for ending a wait immediately, either in gems or by a watched ad.</summary>
        public void PayToEndWait(DateTime waitEnd, bool isPaidWithAd, string adLocationId, Settings settings, DateTime now) =>
            player.PayAndGetNewWaitEnd(waitEnd, isPaidWithAd, adLocationId, reductionByAd: TimeSpan.MaxValue, settings, now);

        /// <summary>Takes the payment for a shorter wait. Gems end the wait immediately. A watched ad shortens it by
        /// <paramref name="reductionByAd"/>.</summary>
        /// <returns>The new end of the wait.</returns>
        public DateTime PayAndGetNewWaitEnd(DateTime waitEnd, bool isPaidWithAd, string adLocationId, TimeSpan reductionByAd, Settings settings, DateTime now)
        {
            if (!isPaidWithAd)
            {
                var priceInGems = settings.Economy.GetMinutesCostData(waitEnd, now)!;
                player.PayCosts([priceInGems]);
                return now;
            }

            player.PayWithAd(adLocationId, settings, now);
            var isWaitOver = waitEnd - now <= reductionByAd;
            return isWaitOver ? now : waitEnd - reductionByAd;
        }
    }

    /// <summary>Returns the state of the ads at one place in the game. If there is none yet, adds one.</summary>
    static RewardedAdState FindOrAddAdState(List<RewardedAdState> adStates, string adLocationId)
    {
        var knownState = adStates.Find(state => state.adControlId == adLocationId);
        if (knownState is not null)
            return knownState;

        var newState = new RewardedAdState { adControlId = adLocationId };
        adStates.Add(newState);
        return newState;
    }
}
