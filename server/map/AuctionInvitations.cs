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
        var hasLastInvitationEnded = invite.pinConfigId.Length > 0;
        if (hasLastInvitationEnded)
        {
            invite.unitsWon = 0;
            invite.pinConfigId = "";
            invite.endDateTime = null;
        }

        invite.unitsWonTarget = UnitsPerInvitation;
        invite.unitsWon += wonStorageUnits;
        if (invite.unitsWon < UnitsPerInvitation)
            return;

        var possiblePins = FindPinsForInvitation(player, settings, now);
        if (possiblePins.Count == 0)
            return;

        invite.pinConfigId = player.Random.Pick(possiblePins).id;
        invite.endDateTime = now.AddHours(ValidHours);
    }

    /// <summary>Returns the map pins to which the player can be invited: those with an auction that the player can enter, and whose collection the player
    /// hasn't completed yet.</summary>
    static List<GameplayPinData> FindPinsForInvitation(Player player, Settings settings, DateTime now)
    {
        var pins = settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData;
        return pins.FindAll(pin => pin is { enableOnMap: true, mapPinType: MapPinType.BIG_FIVE_COLLECTION }
            && player.Get<CollectionsRecord>().GetTimesCompleted(pin.trackingId) == 0
            && player.MeetsRequirementsOfAnyAuction(pin, settings, now));
    }
}
