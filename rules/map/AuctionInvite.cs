namespace Vantor.RuntimeData;

/// <summary>An invitation to the auctions of one pin.</summary>
public class AuctionInvite
{
    public int unitsWonTarget;
    public int unitsWon;
    public string pinConfigId = "";
    public DateTime? endDateTime;

    /// <summary>True if the player still has to see the invitation. The device remembers which invitation the player has read.</summary>
    [JsonIgnore] public bool showInvite = true;

    public virtual void UpdateValues(AuctionInvite newValue)
    {
        unitsWonTarget = newValue.unitsWonTarget;
        unitsWon = newValue.unitsWon;
        pinConfigId = newValue.pinConfigId;
        endDateTime = newValue.endDateTime;
    }

    public virtual DateTime? GetEndDateTime() => endDateTime;

    /// <summary>Returns true if the invitation has expired. Invitations without an end date count as expired.</summary>
    public bool CheckEndDateTime(DateTime now) => GetEndDateTime() is not { } end || end < now;

    public bool HasAuctionInvite(DateTime now) => pinConfigId.Length > 0 && !CheckEndDateTime(now);
}
