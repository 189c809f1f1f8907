namespace Vantor;

/// <summary>Runs the bidding for one unit at a time.</summary>
public abstract class AuctioneerBase : AuctionActor
{
    public AddressableScriptableReference<RuntimeGameplayScriptable> gameplayScriptable = new();
    public AddressableScriptableReference<SettingsClassicAuctionGameplayScriptable> settingsScriptable = new();
    public FeedbacksSystem? auctioneerOpenedFeedback, auctioneerClosedFeedback;

    protected bool playerPassed, autoBidding;
    protected List<int> maxBidForBots = [];

    protected ClassicAuctionUnitModel auctionUnitModel { get; private set; } = null!;

    /// <summary>True once the player has passed and doesn't bid automatically. The rivals then finish the unit quickly.</summary>
    protected bool IsSpeedUp => playerPassed && !autoBidding;

    protected override void OnCreated()
    {
        base.OnCreated();
        listeners
            .Add<OnAuctionBid>(OnAuctionBid)
            .Add<OnAuctionPlayerPassed>(OnAuctionPlayerPassed)
            // the countdown starts again after the player has bought a power-up, returned from a kick or paid in the store, so that no unit is lost meanwhile
            .Add<OnPowerUpFinished>(_ => RestartCountdownIfPlayerCanBid())
            .Add<OnPlayerKickedViewClosed>(_ => RestartCountdownIfPlayerCanBid())
            .Add<OnWalletUpdated>(_ =>
            {
                if (IsPaused)
                    RestartCountdownIfPlayerCanBid();
            });
    }

    void RestartCountdownIfPlayerCanBid()
    {
        if (!IsSpeedUp && gameplayScriptable.Value.Data.bidderPlayer is { BidIsAvailable: true })
            RestartCountdown();
    }

    /// <summary>Restarts the countdown, so that a player who was interrupted has time to bid.</summary>
    protected abstract void RestartCountdown();

    public virtual void Initialize(ClassicAuctionUnitModel auctionUnitModel, List<int> maxBidForBots)
    {
        this.auctionUnitModel = auctionUnitModel;
        this.maxBidForBots = maxBidForBots;
        playerPassed = autoBidding = false;
    }

    /// <summary>Opens the bidding. The unit stays open until somebody bids or the player passes.</summary>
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
