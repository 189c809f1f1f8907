namespace Vantor.RuntimeData;

/// <summary>What the server stores about a player's map: the auctions that were entered, the progress at each pin, and the current invitation.</summary>
[PlayerRecord("PlayerGameplayData")]
public class PlayerGameplayData
{
    public List<AuctionData> auctionsData = [];
    public List<MapPinStateData> mapPinsData = [];
    public AuctionInvite? auctionInvite;

    // --- auctions

    public AuctionData? GetAuctionData(string auctionId) => auctionsData.Find(auction => auction.auctionId == auctionId);

    /// <summary>Checks whether the player has ever entered this auction.</summary>
    public bool HasAuctionData(string auctionId) => GetAuctionData(auctionId) is not null;

    /// <summary>Updates the list of the auctions that the player has entered. An existing object for an auction is kept and only gets the new values.</summary>
    /// <param name="newAuctions">The new data. Null entries are ignored, because some answers of the server contain no data about an auction.</param>
    public void SetAuctionData(IEnumerable<AuctionData?> newAuctions)
    {
        foreach (var newAuction in newAuctions)
        {
            if (newAuction is null)
                continue;

            if (GetAuctionData(newAuction.auctionId) is { } knownAuction)
                knownAuction.UpdateValues(newAuction);
            else
                AddAuctionData(newAuction);
        }
    }

    public void AddAuctionData(AuctionData auction) => auctionsData.Add(auction);

    // --- pins

    public MapPinStateData? GetMapPinStateData(string pinId) => mapPinsData.FindPinState(pinId);

    public bool HasMapPinStateData(string pinId) => GetMapPinStateData(pinId) is not null;

    public void SetMapPinStateData(IEnumerable<MapPinStateData?> newStates) => mapPinsData.MergeStates(newStates);

    public void AddMapPinStateData(MapPinStateData state) => mapPinsData.Add(state);

    // --- the invitation

    /// <summary>Replaces the current invitation to an auction.</summary>
    /// <param name="showInvite">True if the client must still check whether to open the page with this invitation.</param>
    public void SetAuctionInvite(AuctionInvite invite, bool showInvite)
    {
        invite.showInvite = showInvite;
        auctionInvite = invite;
    }

    public void SetEndDateAuctionInvite(DateTime date) => auctionInvite?.endDateTime = date;

    /// <summary>Must be called when the client has checked whether to open the page with the current invitation.</summary>
    public void ResetShowInvite() => auctionInvite?.showInvite = false;

    public bool HasAuctionInvite(DateTime now) => auctionInvite?.HasAuctionInvite(now) == true;

    /// <summary>Returns true if the client must still check whether to open the page with the current invitation.</summary>
    public bool HasAuctionInviteToTrigger(DateTime now) => HasAuctionInvite(now) && auctionInvite!.showInvite;

    public AuctionInvite? GetAuctionInvite() => auctionInvite;

    public string? GetAuctionInvitePinId() => auctionInvite is { pinConfigId.Length: > 0 } invite ? invite.pinConfigId : null;

    public DateTime? GetAuctionInviteEndDate() => auctionInvite?.GetEndDateTime();

    /// <summary>Returns true if the player has no invitation, or if it has expired.</summary>
    public bool CheckAuctionInviteEndDateTime(DateTime now) => auctionInvite?.CheckEndDateTime(now) ?? true;
}
