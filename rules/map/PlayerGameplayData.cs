namespace Vantor.RuntimeData;

/// <summary>The auctions that a player has used.</summary>
[PlayerRecord("PlayerGameplayData")]
public class PlayerGameplayData
{
    public List<AuctionData> auctionsData = [];
    public List<MapPinStateData> mapPinsData = [];
    public AuctionInvite? auctionInvite;
}
