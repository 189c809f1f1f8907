namespace Vantor;

/// <summary>A participant in the bidding: the player or a rival.</summary>
public abstract class Bidder : AuctionActor
{
    public AddressableScriptableReference<RuntimeGameplayScriptable> gameplayScriptable = new();

    /// <summary>True if this bidder can only make the first bid for a storage unit, and can't outbid others.</summary>
    public bool singleBidPerUnit;

    /// <summary>The sound that plays with each bid of this bidder.</summary>
    public FeedbacksSystem? auctionBidFeedback;

    protected bool playerPassed, autoBidding;

    /// <summary>The index of this bidder in the auction. Rivals come first, the player is last.</summary>
    public int bidderIndex { get; private set; }

    /// <summary>How often this bidder was kicked out of the bidding.</summary>
    public int totalKicksReceived { get; set; }

    public ClassicAuctionUnitModel? auctionUnitModel { get; private set; }

    /// <summary>True after this bidder was kicked out of the bidding, until the current storage unit is sold.</summary>
    public bool kicked { get; private set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        listeners.Add<OnAuctionClosed>(_ => SetKicked(false));
    }

    public void Initialize(int bidderIndex, ClassicAuctionUnitModel auctionUnitModel)
    {
        this.bidderIndex = bidderIndex;
        this.auctionUnitModel = auctionUnitModel;
        playerPassed = autoBidding = false;
    }

    /// <summary>True if the rules allow this bidder to bid now. Doesn't check the bidder's money.</summary>
    protected bool IsAllowedToBid
    {
        get
        {
            if (auctionUnitModel is null || kicked)
                return false;

            var hasHighestBid = auctionUnitModel.lastBidder == bidderIndex;
            var isTooLate = singleBidPerUnit && auctionUnitModel.WasBiddenOn;
            return !hasHighestBid && !isTooLate;
        }
    }

    public virtual bool CanBid => IsAllowedToBid;

    public void MakeBid(bool isPlayer)
    {
        if (!CanBid)
            return;

        auctionUnitModel!.MakeBid(this, isPlayer);
        auctionBidFeedback?.PlayFeedbacks();
    }

    public void SetKicked(bool value) => kicked = value;
}
