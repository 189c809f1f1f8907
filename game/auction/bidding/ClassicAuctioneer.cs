namespace Vantor;

/// <summary>Sells each storage unit to the highest bidder: going once, going twice, sold.</summary>
public class ClassicAuctioneer : AuctioneerBase
{
    const string CountDownToEndAuction = "CountDownToEndAuction", DelayedAnnounceNextBidValue = "DelayedAnnounceNextBidValue";
    const float StepSecondsAfterPass = 0.1f, StepSecondsDuringAutoBid = 0.5f, LastChanceSeconds = 1;

    public FeedbacksSystem? auctioneerGoingOnceFeedback, auctioneerGoingTwiceFeedback;

    /// <summary>The player's bid button. It is looked up in the scene when it is first needed.</summary>
    public BidButton? bidButton;

    /// <summary>True if a new player must be shown the bid button before the unit is sold.</summary>
    bool forcePlayerBid;

    /// <summary>True from "going once" until the next bid or the sale.</summary>
    bool isClosing;

    AuctioneerTimes Times => settingsScriptable.Value.Data.auctioneerTimes;

    protected override void OnCreated()
    {
        base.OnCreated();
        // restarts the countdown when the highest bidder is kicked out. The bid stays valid, but the others get time to outbid it.
        listeners.Add<TriggerAuctionKickBidder>(e =>
        {
            if (e.bidderIndex == auctionUnitModel.lastBidder)
                RestartBidding();
        });
    }

    public override void StartAuction()
    {
        base.StartAuction();
        forcePlayerBid = HelperCore.GetCurrentTutorial() is TutorialStageType.FirstAuction or TutorialStageType.Haul
            || gameplayScriptable.Value.Data.forceBidAuction;
    }

    protected override int CalculateNextBidValue() => auctionUnitModel.lastBidValue + GetIncrementForValue(auctionUnitModel.lastBidValue);

    protected override void OnAuctionBid(OnAuctionBid e) => RestartBidding();

    protected override void RestartCountdown()
    {
        if (isClosing)
            RestartBidding();
    }

    void RestartBidding()
    {
        isClosing = false;
        StopRoutine(CountDownToEndAuction);
        StartRoutine(DelayedAnnounceNextBidValue, AnnounceNextPriceAfterDelay());
    }

    protected override void OnAuctionPlayerPassed(OnAuctionPlayerPassed e)
    {
        base.OnAuctionPlayerPassed(e);
        if (!e.passed)
            return;

        StopRoutine(DelayedAnnounceNextBidValue);
        StartRoutine(CountDownToEndAuction, CountDownToSale());
    }

    float GetDuration(float normalSeconds, bool normalSpeedIfAutoBidding) => (playerPassed, autoBidding) switch
    {
        (false, _) => normalSeconds,
        (_, true) => normalSpeedIfAutoBidding ? normalSeconds : StepSecondsDuringAutoBid,
        _ => StepSecondsAfterPass,
    };

    IEnumerator AnnounceNextPriceAfterDelay()
    {
        // sets the next price before the delay, because other listeners of OnAuctionBid need it immediately
        SetNextBidValue();
        yield return WaitForSecondsWithPause(GetDuration(Times.announceNextBidValue, normalSpeedIfAutoBidding: false));
        AnnounceNextBidValue();
        if (!IsBiddingSpedUp)
            HelperCore.TriggerAudio(AudioList.AUCTIONEER_WHO);
        StartRoutine(CountDownToEndAuction, CountDownToSale());
    }

    IEnumerator CountDownToSale()
    {
        if (forcePlayerBid)
            FindBidButton()?.CancelForceClick();
        yield return Wait(Times.countOnce);
        isClosing = true;
        Send(new OnAuctionGoingOnce(auctionUnitModel.lastBidder, auctionUnitModel.lastBidValue));
        if (!IsBiddingSpedUp)
            auctioneerGoingOnceFeedback?.PlayFeedbacks();
        yield return Wait(Times.countTwice);
        Send(new OnAuctionGoingTwice(auctionUnitModel.lastBidder, auctionUnitModel.lastBidValue));
        if (!IsBiddingSpedUp)
            auctioneerGoingTwiceFeedback?.PlayFeedbacks();
        if (forcePlayerBid && !auctionUnitModel.lastBidderIsPlayer
            && gameplayScriptable.Value.Data.bidderPlayer is { CanBid: true } && FindBidButton() is { } button)
            yield return button.ForceClick(static () => HelperCore.HasTutorial());
        yield return Wait(Times.closeAuction);
        Send(new OnLastChanceToBid());
        if (Array.Exists(gameplayScriptable.Value.Data.bidderBots, static bot => bot.CanBid || bot.preparingKick))
            yield return WaitForSecondsWithPause(LastChanceSeconds);
        isClosing = false;
        CloseAuction();

        WaitForSecondsWithPause Wait(float seconds) => WaitForSecondsWithPause(GetDuration(seconds, normalSpeedIfAutoBidding: true));
    }

    BidButton? FindBidButton() => bidButton ??= World.Scenes.Find<BidButton>(withInactive: true);
}
