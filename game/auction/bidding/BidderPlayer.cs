namespace Vantor;

/// <summary>The player as one of the bidders.</summary>
public class BidderPlayer : Bidder
{
    public AddressableScriptableReference<RuntimePlayerWalletScriptable> runtimePlayerWallet = new();

    public bool HasMoneyToBid => auctionUnitModel is { } unit && runtimePlayerWallet.Value.Data.Coins >= unit.nextBidValue;

    /// <summary>True if the rules allow the player to bid now, even if the money isn't enough.</summary>
    public bool BidIsAvailable => IsAllowedToBid;

    public override bool CanBid => IsAllowedToBid && HasMoneyToBid;

    public int GetBidValue() => auctionUnitModel!.nextBidValue;
}
