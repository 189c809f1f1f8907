namespace Vantor.Server;

/// <summary>Invites players who have won many units to an auction with items of a Big 5 collection.</summary>
static class AuctionInvitations
{
    const int FromLevel = 10, EveryUnits = 12, Hours = 12;

    /// <summary>Counts won units towards the next invitation. Counts none while an invitation is active.</summary>
    public static void CountWonUnits(Player player, int unitsWon, Settings settings, DateTime now)
    {
        var record = player.Get<PlayerGameplayData>();
        if (player.Status.level < FromLevel || unitsWon <= 0 || record.HasAuctionInvite(now))
            return;
        var invite = record.auctionInvite ??= new();
        if (invite.pinConfigId.Length > 0)
            (invite.unitsWon, invite.pinConfigId, invite.endDateTime) = (0, "", null);
        invite.unitsWonTarget = EveryUnits;
        invite.unitsWon += unitsWon;
        if (invite.unitsWon < EveryUnits)
            return;
        var progress = new AuctionProgress(player, settings);
        var (all, auctions) = (player.ReadMainRecords(now), settings.Get<DatabaseAuctionsScriptable>());
        var open = settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData
            .FindAll(pin => pin is { enableOnMap: true, mapPinType: MapPinType.BIG_FIVE_COLLECTION }
                && player.Get<CollectionsRecord>().GetTimesCompleted(pin.trackingId) == 0
                && pin.auctionsData.Exists(offer => auctions.GetAuctionById(offer.auctionId)?.IsPlayable(all, progress, now) == true));
        if (open.Count == 0)
            return;
        invite.pinConfigId = open[player.Random.Next(open.Count)].id;
        invite.endDateTime = now.AddHours(Hours);
    }
}
