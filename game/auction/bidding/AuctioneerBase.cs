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
            .Add<OnAuctionPlayerPassed>(OnAuctionPlayerPassed);

        // after each of these interruptions, the player gets time to bid again
        listeners
            .Add<OnPowerUpFinished>(_ => RestartCountdownIfPlayerCanBid())
            .Add<OnPlayerKickedViewClosed>(_ => RestartCountdownIfPlayerCanBid())
            .Add<OnWalletUpdated>(_ => RestartCountdownAfterPurchase());
    }

    void RestartCountdownAfterPurchase()
    {
        // while the auction is paused, only a purchase in the store changes the wallet
        if (IsPaused)
            RestartCountdownIfPlayerCanBid();
    }

    /// <summary>Restarts the countdown after an interruption, unless the player can't bid or doesn't want to.</summary>
    void RestartCountdownIfPlayerCanBid()
    {
        var canPlayerBid = gameplayScriptable.Value.Data.bidderPlayer is { BidIsAvailable: true };
        if (canPlayerBid && !IsBiddingSpedUp)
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

    public void SetInitialBidValue()
    {
        var openingPrice = gameplayScriptable.Value.Data.initialValues[auctionUnitModel.unitIndex];
        auctionUnitModel.SetNextBidValue(openingPrice, isInitialValue: true);
    }

    public void AnnounceNextBidValue() => Send(new OnAuctionNextBidAnnounced(auctionUnitModel.nextBidValue));

    public void SetNextBidValue() => auctionUnitModel.SetNextBidValue(CalculateNextBidValue());

    /// <summary>Raises the price by one step, or lowers it in a Dutch auction.</summary>
    public void GoToNextPrice() => SetNextBidValue();

    protected abstract void OnAuctionBid(OnAuctionBid e);

    protected virtual void OnAuctionPlayerPassed(OnAuctionPlayerPassed e)
    {
        playerPassed = e.passed;
        autoBidding = e.autoBidding;
    }

    protected abstract int CalculateNextBidValue();

    /// <summary>Returns the difference between this price and the next one.</summary>
    protected virtual int GetIncrementForValue(int value) => settingsScriptable.Value.Data.GetIncrementForValue(value);

    public void PauseAuction(AuctionPauseSettings settings) => settings.Trigger();

    public void CloseAuction()
    {
        Send(new OnAuctionClosed(auctionUnitModel.lastBidder, auctionUnitModel.lastBidValue, auctionUnitModel));
        auctioneerClosedFeedback?.PlayFeedbacks();
    }
}
