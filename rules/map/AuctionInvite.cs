namespace Vantor.RuntimeData;

/// <summary>An invitation to the auctions of one pin.</summary>
public class AuctionInvite
{
    public int unitsWonTarget;
    public int unitsWon;
    public string pinConfigId = "";
    public DateTime? endDateTime;

    /// <summary>The letter has yet to be shown, unless this device remembers that the player has read it.</summary>
    [JsonIgnore] public bool showInvite = true;

    public virtual void UpdateValues(AuctionInvite newValue)
    {
        unitsWonTarget = newValue.unitsWonTarget;
        unitsWon = newValue.unitsWon;
        pinConfigId = newValue.pinConfigId;
        endDateTime = newValue.endDateTime;
    }

    public virtual DateTime? GetEndDateTime() => endDateTime;

    /// <summary>Whether it has ended; one without an end has.</summary>
    public bool CheckEndDateTime(DateTime now) => GetEndDateTime() is not { } end || end < now;

    public bool HasAuctionInvite(DateTime now) => pinConfigId.Length > 0 && !CheckEndDateTime(now);
}
