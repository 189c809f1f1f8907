namespace Vantor.Server;

/// <summary>Invites players who have won many storage units to a special auction, which sells items of a Big 5 collection.</summary>
static class AuctionInvitations
{
    const int MinLevel = 10, UnitsPerInvitation = 12, ValidHours = 12;

    /// <summary>Counts won storage units towards the next invitation. While an invitation is active, no units are counted.</summary>
    public static void CountStorageUnitsTowardsInvitation(Player player, int wonStorageUnits, Settings settings, DateTime now)
    {
        var record = player.Get<PlayerGameplayData>();
        if (player.Status.level < MinLevel || wonStorageUnits <= 0 || record.HasAuctionInvite(now))
            return;

        var invite = record.auctionInvite ??= new();
        if (invite.pinConfigId.Length > 0)
        {
            invite.unitsWon = 0;
            invite.pinConfigId = "";
            invite.endDateTime = null;
        }

        invite.unitsWonTarget = UnitsPerInvitation;
        invite.unitsWon += wonStorageUnits;
        if (invite.unitsWon < UnitsPerInvitation)
            return;

        var progress = new PlayerProgress(player, settings);
        var playerData = player.ReadMainRecords(now);
        var auctions = settings.Get<DatabaseAuctionsScriptable>();
        var possiblePins = settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData
            .FindAll(pin => pin is { enableOnMap: true, mapPinType: MapPinType.BIG_FIVE_COLLECTION }
                && player.Get<CollectionsRecord>().GetTimesCompleted(pin.trackingId) == 0
                && pin.auctionsData.Exists(offer => auctions.GetAuctionById(offer.auctionId)?.IsPlayable(playerData, progress, now) == true));
        if (possiblePins.Count == 0)
            return;

        invite.pinConfigId = possiblePins[player.Random.Next(possiblePins.Count)].id;
        invite.endDateTime = now.AddHours(ValidHours);
    }
}
