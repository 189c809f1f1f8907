namespace Vantor.Server;

/// <summary>Puts relics that the player hasn't found yet into the season's auctions. They appear nowhere else.</summary>
public static class HiddenRelicExtensions
{
    /// <summary>The probability that a unit contains a relic.</summary>
    const float Share = 0.35f;

    extension(Player player)
    {
        public void HideRelics(AuctionUnitsData lot, string pinId, AuctionLotFactory lots, Settings settings, DateTime now)
        {
            if (settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(pinId)?.mapPinType != MapPinType.SEASON
                || settings.Get<SettingsSeasonPassScriptable>().Data.GetCurrentSeason(now) is not { } season)
                return;
            var wanted = season.relicItems.Select(static relic => relic.itemConfigId).Where(kind => !player.Catalogue.kinds.ContainsKey(kind)).ToList();
            foreach (var unit in lot.units)
                if (wanted.Count > 0 && player.Random.NextSingle() < Share)
                {
                    var kind = player.Random.Pick(wanted);
                    wanted.Remove(kind);
                    lots.AddItem(unit, kind, now);
                }
        }
    }
}
