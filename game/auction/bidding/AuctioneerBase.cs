namespace Vantor;

/// <summary>The base of all auctioneers. Runs the bidding for one storage unit after the other.</summary>
public abstract class AuctioneerBase : AuctionActor
{
    public AddressableScriptableReference<RuntimeGameplayScriptable> gameplayScriptable = new();
    public AddressableScriptableReference<SettingsClassicAuctionGameplayScriptable> settingsScriptable = new();
    public FeedbacksSystem? auctioneerOpenedFeedback, auctioneerClosedFeedback;

    protected bool playerPassed, autoBidding;
    protected List<int> maxBidForBots = [];

    protected ClassicAuctionUnitModel auctionUnitModel { get; private set; } = null!;

    /// <summary>
    /// True if the player has declined to bid for this unit and automatic bidding is off. The rivals then bid quickly until the unit is sold.
    /// </summary>
    protected bool IsBiddingSpedUp => playerPassed && !autoBidding;

    protected override void OnCreated()
    {
        base.OnCreated();
        listeners
            .Add<OnAuctionBid>(OnAuctionBid)
            .Add<OnAuctionPlayerPassed>(OnAuctionPlayerPassed)
            // restarts the countdown after a power-up, because the player couldn't bid while it was in use
            .Add<OnPowerUpFinished>(_ => RestartCountdownIfPlayerCanBid())
            // when a rival has kicked the player out, a page opens on which the player can pay to return. Restarts the countdown when this page closes, because
            // the player couldn't bid meanwhile
            .Add<OnPlayerKickedViewClosed>(_ => RestartCountdownIfPlayerCanBid())
            // restarts the countdown after a purchase in the store. Only a purchase changes the wallet while the auction is paused.
            .Add<OnWalletUpdated>(_ =>
            {
                if (IsPaused)
                    RestartCountdownIfPlayerCanBid();
            });
    }

    void RestartCountdownIfPlayerCanBid()
    {
        if (!IsBiddingSpedUp && gameplayScriptable.Value.Data.bidderPlayer is { BidIsAvailable: true })
            RestartCountdown();
    }

    /// <summary>Restarts the auctioneer's current countdown, so that a player who was interrupted has time to bid.</summary>
    protected abstract void RestartCountdown();

    public virtual void Initialize(ClassicAuctionUnitModel auctionUnitModel, List<int> maxBidForBots)
    {
        this.auctionUnitModel = auctionUnitModel;
        this.maxBidForBots = maxBidForBots;
        playerPassed = autoBidding = false;
    }

    /// <summary>Opens the bidding for the storage unit and announces the opening price.</summary>
    public virtual void StartAuction()
    {
        SetInitialBidValue();
        Send(new OnAuctionOpened());
        auctioneerOpenedFeedback?.PlayFeedbacks();
        AnnounceNextBidValue();
    }

    public void SetInitialBidValue() =>
        auctionUnitModel.SetNextBidValue(gameplayScriptable.Value.Data.initialValues[auctionUnitModel.unitIndex], isInitialValue: true);

    public void AnnounceNextBidValue() => Send(new OnAuctionNextBidAnnounced(auctionUnitModel.nextBidValue));

    public void SetNextBidValue() => auctionUnitModel.SetNextBidValue(CalculateNextBidValue());

    protected abstract void OnAuctionBid(OnAuctionBid e);

    protected virtual void OnAuctionPlayerPassed(OnAuctionPlayerPassed e)
    {
        playerPassed = e.passed;
        autoBidding = e.autoBidding;
    }

    protected abstract int CalculateNextBidValue();

    protected virtual int GetIncrementForValue(int value) => settingsScriptable.Value.Data.GetIncrementForValue(value);

    public void PauseAuction(AuctionPauseSettings settings) => settings.Trigger();

    public void CloseAuction()
    {
        Send(new OnAuctionClosed(auctionUnitModel.lastBidder, auctionUnitModel.lastBidValue, auctionUnitModel));
        auctioneerClosedFeedback?.PlayFeedbacks();
    }
}
