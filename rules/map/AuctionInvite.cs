namespace Vantor.RuntimeData;

/// <summary>An invitation to the auctions at one pin of the map.</summary>
public class AuctionInvite
{
    public int unitsWonTarget;
    public int unitsWon;
    public string pinConfigId = "";
    public DateTime? endDateTime;

    /// <summary>True until the client has checked whether to open the page with this invitation. This isn't saved, so it is true again after a restart.
    /// The client remembers separately which invitation the player has read.</summary>
    [JsonIgnore]
    public bool showInvite = true;

    public virtual void UpdateValues(AuctionInvite newValue)
    {
        unitsWonTarget = newValue.unitsWonTarget;
        unitsWon = newValue.unitsWon;
        pinConfigId = newValue.pinConfigId;
        endDateTime = newValue.endDateTime;
    }

    public virtual DateTime? GetEndDateTime() => endDateTime;

    /// <summary>Returns true if the invitation has expired. An invitation without an end date counts as expired, too.</summary>
    public bool CheckEndDateTime(DateTime now)
    {
        var end = GetEndDateTime();
        return end is null || end < now;
    }

    public bool HasAuctionInvite(DateTime now) => pinConfigId.Length > 0 && !CheckEndDateTime(now);
}
