namespace Vantor;

/// <summary>Sells each storage unit to the highest bidder: going once, going twice, sold.</summary>
public class ClassicAuctioneer : AuctioneerBase
{
    const string CountDownRoutine = "CountDownToEndAuction", AnnouncementRoutine = "DelayedAnnounceNextBidValue";
    const float StepSecondsAfterPass = 0.1f, StepSecondsDuringAutoBid = 0.5f, LastChanceSeconds = 1;

    /// <summary>The steps of the countdown after the player has passed and no rival can bid any more. The player must have time to read the last bid.</summary>
    const float LastStepSecondsAfterPass = 0.5f;

    /// <summary>The longest step of the countdown if nobody can outbid the player any more.</summary>
    const float MaxUndisputedStepSeconds = 1;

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

        // when the highest bidder is kicked out, the bid stays valid, but the others get time to outbid it
        listeners.Add<TriggerAuctionKickBidder>(e =>
        {
            if (e.bidderIndex == auctionUnitModel.lastBidder)
                RestartBidding();
        });
    }

    public override void StartAuction()
    {
        base.StartAuction();

        // the player needs won items for the rest of these tutorials
        var needsWonItems = HelperCore.GetCurrentTutorial() is TutorialStageType.FirstAuction or TutorialStageType.Haul;
        forcePlayerBid = needsWonItems || gameplayScriptable.Value.Data.forceBidAuction;
    }

    protected override int CalculateNextBidValue() => auctionUnitModel.lastBidValue + GetIncrementForValue(auctionUnitModel.lastBidValue);

    protected override void OnAuctionBid(OnAuctionBid e) => RestartBidding();

    protected override void RestartCountdown()
    {
        if (isClosing)
            RestartBidding();
    }

    /// <summary>Announces the next price and starts a new countdown to the sale.</summary>
    void RestartBidding()
    {
        isClosing = false;
        StopRoutine(CountDownRoutine);
        StartRoutine(AnnouncementRoutine, AnnounceNextPriceAfterDelay());
    }

    protected override void OnAuctionPlayerPassed(OnAuctionPlayerPassed e)
    {
        base.OnAuctionPlayerPassed(e);

        // a player who bids automatically has passed, too
        var pressesBidButton = !e.passed;
        if (pressesBidButton)
            return;

        // the player needs no time to press the bid button, so the countdown to the sale begins at once
        StopRoutine(AnnouncementRoutine);
        StartRoutine(CountDownRoutine, CallTwiceAndSell());
    }

    /// <summary>Returns how long to wait before the next price is announced. The wait is shorter if the player doesn't press the bid button.</summary>
    float GetAnnouncementDelaySeconds()
    {
        if (!playerPassed)
            return Times.announceNextBidValue;

        return autoBidding ? StepSecondsDuringAutoBid : StepSecondsAfterPass;
    }

    IEnumerator AnnounceNextPriceAfterDelay()
    {
        // sets the next price before the delay, because other listeners of OnAuctionBid need it immediately
        GoToNextPrice();
        yield return WaitForSecondsWithPause(GetAnnouncementDelaySeconds());

        AnnounceNextBidValue();
        if (!IsBiddingSpedUp)
            HelperCore.TriggerAudio(AudioList.AUCTIONEER_WHO);
        StartRoutine(CountDownRoutine, CallTwiceAndSell());
    }

    /// <summary>Announces "going once" and "going twice", and then sells the storage unit. The next bid stops this countdown.</summary>
    IEnumerator CallTwiceAndSell()
    {
        // an earlier countdown may have been stopped while it pointed at the bid button
        if (forcePlayerBid)
            StopPointingAtBidButton();

        yield return WaitForCountdownStep(Times.countOnce);
        isClosing = true;
        Send(new OnAuctionGoingOnce(auctionUnitModel.lastBidder, auctionUnitModel.lastBidValue));
        if (!IsBiddingSpedUp)
            auctioneerGoingOnceFeedback?.PlayFeedbacks();

        yield return WaitForCountdownStep(Times.countTwice);
        Send(new OnAuctionGoingTwice(auctionUnitModel.lastBidder, auctionUnitModel.lastBidValue));
        if (!IsBiddingSpedUp)
            auctioneerGoingTwiceFeedback?.PlayFeedbacks();

        if (forcePlayerBid)
            yield return PointAtBidButton();

        yield return WaitForCountdownStep(Times.closeAuction);
        yield return GiveRivalsLastChance();
        isClosing = false;
        CloseAuction();
    }

    WaitForSecondsWithPause WaitForCountdownStep(float seconds)
    {
        if (IsBiddingSpedUp)
            return WaitForSecondsWithPause(IsAnyRivalActive ? StepSecondsAfterPass : LastStepSecondsAfterPass);

        var isUndisputed = auctionUnitModel.lastBidderIsPlayer && !IsAnyRivalActive;
        return WaitForSecondsWithPause(isUndisputed ? MathF.Min(seconds, MaxUndisputedStepSeconds) : seconds);
    }

    /// <summary>True if a rival can still bid, or is about to kick the player out.</summary>
    bool IsAnyRivalActive => Array.Exists(gameplayScriptable.Value.Data.bidderBots, static bot => bot.CanBid || bot.preparingKick);

    /// <summary>Points at the bid button until a new player has pressed it. Does nothing if the player can't bid.</summary>
    IEnumerator PointAtBidButton()
    {
        var canPlayerBid = gameplayScriptable.Value.Data.bidderPlayer is { CanBid: true };
        if (auctionUnitModel.lastBidderIsPlayer || !canPlayerBid)
            yield break;

        if (FindBidButton() is { } button)
            yield return button.ForceClick(isTutorialActive: static () => HelperCore.HasTutorial());
    }

    void StopPointingAtBidButton() => FindBidButton()?.CancelForceClick();

    /// <summary>Waits for a moment before the sale if a rival can still bid, or is about to kick the player out.</summary>
    IEnumerator GiveRivalsLastChance()
    {
        Send(new OnLastChanceToBid());
        if (IsAnyRivalActive)
            yield return WaitForSecondsWithPause(LastChanceSeconds);
    }

    BidButton? FindBidButton() => bidButton ??= World.Scenes.Find<BidButton>(withInactive: true);
}
