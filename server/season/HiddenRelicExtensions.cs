namespace Vantor.Server;

/// <summary>Puts relics, the special items of a season, into the season's auctions. The player finds each relic there, and nowhere else.</summary>
public static class HiddenRelicExtensions
{
    /// <summary>The probability that a storage unit contains a relic.</summary>
    const float RelicProbability = 0.35f;

    extension(Player player)
    {
        /// <summary>Puts relics that the player hasn't found yet into the units of a season auction. Does nothing in other auctions.</summary>
        public void AddHiddenRelics(AuctionUnitsData lot, string pinId, AuctionLotFactory lotFactory, Settings settings, DateTime now)
        {
            var pin = settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(pinId);
            var season = settings.Get<SettingsSeasonPassScriptable>().Data.GetCurrentSeason(now);
            if (season is null || pin?.mapPinType != MapPinType.SEASON)
                return;

            var relicIds = season.relicItems.Select(static relic => relic.itemConfigId);
            var missingRelicIds = relicIds.Where(relicId => !player.DiscoveredItemCatalog.kinds.ContainsKey(relicId)).ToList();
            foreach (var unit in lot.units)
            {
                if (missingRelicIds.Count == 0)
                    break;

                var hidesRelic = player.Random.NextSingle() < RelicProbability;
                if (!hidesRelic)
                    continue;

                var relicId = player.Random.Pick(missingRelicIds);
                missingRelicIds.Remove(relicId);
                lotFactory.PutItemIntoStorageUnit(unit, relicId, now);
            }
        }
    }
}
