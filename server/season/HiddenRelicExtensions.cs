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
            if (settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(pinId)?.mapPinType != MapPinType.SEASON
                || settings.Get<SettingsSeasonPassScriptable>().Data.GetCurrentSeason(now) is not { } season)
                return;

            var missingRelics = season.relicItems.Select(static relic => relic.itemConfigId)
                .Where(itemConfigId => !player.DiscoveredItemCatalog.kinds.ContainsKey(itemConfigId)).ToList();
            foreach (var unit in lot.units)
                if (missingRelics.Count > 0 && player.Random.NextSingle() < RelicProbability)
                {
                    var itemConfigId = player.Random.Pick(missingRelics);
                    missingRelics.Remove(itemConfigId);
                    lotFactory.PutItemIntoStorageUnit(unit, itemConfigId, now);
                }
        }
    }
}
