namespace Vantor;

/// <summary>Runs a Dutch auction, in which the price of each storage unit falls until somebody bids.</summary>
public class DutchGameplayController : ClassicAuctionGameplayController
{
    /// <summary>The name of the tutorial step that points at the rival who is about to bid.</summary>
    public const string FocusRivalStepName = "Dialogue4FocusBot";

    const float MaxPauseSeconds = 6;

    public override IEnumerator Run()
    {
        Send(new OnDutchAuctionStarted());
        yield return WaitEndOfFrame.Instance;
        yield return base.Run();
    }

    protected override string GetKickPowerUpId() => "expellerBoot";

    protected override bool HasBotKick() => false;

    static bool IsTutorialRunning => HelperCore.CheckTutorial(TutorialStageType.DutchAuction);

    /// <summary>Pauses the player's first Dutch auction when a rival is about to bid, so that the player can bid first.</summary>
    protected override IEnumerator RunMidAuctionTutorial()
    {
        var isFirstUnit = Gameplay.currentUnitIndex == 0;
        if (!IsTutorialRunning || !isFirstUnit)
            yield break;

        // waits for the first of these two events
        var rivalWantsToBid = new WaitForEvent<OnBidderWantsToBid>();
        var auctionClosed = new WaitForEvent<OnAuctionClosed>();
        while (!rivalWantsToBid.eventOccurred && !auctionClosed.eventOccurred)
            yield return null;
        rivalWantsToBid.Cancel();
        auctionClosed.Cancel();

        // the auction may be closed without a rival's bid, and the tutorial may have ended meanwhile
        var rival = rivalWantsToBid.gameEvent?.bidder;
        if (rival is not null && bidderPlayer.CanBid && IsTutorialRunning)
            yield return PointAtRival(rival);
    }

    /// <summary>Pauses the auction while the tutorial points at the rival who is about to bid, but not for longer than a few seconds.</summary>
    IEnumerator PointAtRival(Bidder rival)
    {
        var tutorials = GameData.Get<RuntimePlayerTutorialScriptable>().currentTutorialController;
        StartPointing(tutorials, rival);

        IsPausedForTutorial = true;
        var endTime = World.Time.ScaledSeconds + MaxPauseSeconds;
        while (World.Time.ScaledSeconds < endTime && IsPointing(tutorials))
            yield return null;
        IsPausedForTutorial = false;
    }

    /// <summary>Tells the tutorial which portrait belongs to the rival, and then starts the step that points at it.</summary>
    void StartPointing(TutorialController? tutorials, Bidder rival)
    {
        var portrait = View.GetBidderGameObject(rival.bidderIndex);
        Send(new TriggerTargetReferencesTutorial(portrait, TutorialStageType.DutchAuction, FocusRivalStepName));
        tutorials?.GetTutorial(TutorialId.Create(TutorialStageType.DutchAuction))?.SetState(FocusRivalStepName);
    }

    static bool IsPointing(TutorialController? tutorials) =>
        tutorials?.IsStepRunningOrAhead(TutorialStageType.DutchAuction, FocusRivalStepName) == true;

    /// <summary>
    /// Lowers the price until a rival would pay it, and sells the storage unit at that price: to the player if autoWin is true, otherwise to the rival.
    /// </summary>
    protected override void SimulateSkippedAuction(bool autoWin, ClassicAuctionUnitModel unit)
    {
        auctioneer.SetInitialBidValue();
        while (unit.nextBidValue >= 1)
        {
            var payingBot = Array.Find(Gameplay.bidderBots, static bot => bot.CanBid);
            if (payingBot is not null)
            {
                unit.MakeBidWithoutEvent(autoWin ? bidderPlayer : payingBot, isPlayer: autoWin);
                return;
            }

            auctioneer.GoToNextPrice();
        }
    }
}
