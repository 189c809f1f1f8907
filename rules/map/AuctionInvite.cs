namespace Vantor.RuntimeData;

/// <summary>An invitation to the auctions of one pin.</summary>
public class AuctionInvite
{
    public int unitsWonTarget;
    public int unitsWon;
    public string pinConfigId = "";
    public DateTime? endDateTime;

    /// <summary>The letter has yet to be shown.</summary>
    [JsonIgnore] public bool showInvite;
}
