namespace Vantor;

/// <summary>Someone who bids: the player or a rival.</summary>
public abstract class Bidder : AuctionActor
{
    public AddressableScriptableReference<RuntimeGameplayScriptable> gameplayScriptable = new();

    /// <summary>May only open the bidding for a unit.</summary>
    public bool singleBidPerUnit;

    /// <summary>Heard with each of his bids.</summary>
    public FeedbacksSystem? auctionBidFeedback;

    protected bool playerPassed, autoBidding;

    /// <summary>The rivals come first, then the player.</summary>
    public int bidderIndex { get; private set; }

    /// <summary>How often he was thrown out.</summary>
    public int totalKicksReceived { get; set; }

    public ClassicAuctionUnitModel? auctionUnitModel { get; private set; }

    /// <summary>Out of the present unit.</summary>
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

    /// <summary>Nobody tops himself.</summary>
    protected bool MayBid => auctionUnitModel is { } unit && unit.lastBidder != bidderIndex && !kicked && !(singleBidPerUnit && unit.WasBiddenOn);

    public virtual bool CanBid => MayBid;

    public void MakeBid(bool isPlayer)
    {
        if (!CanBid)
            return;
        auctionUnitModel!.MakeBid(this, isPlayer);
        auctionBidFeedback?.PlayFeedbacks();
    }

    public void SetKicked(bool value) => kicked = value;
}
