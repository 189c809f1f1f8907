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

    /// <summary>Pauses the player's first Dutch auction when a rival is about to bid, so that the player can bid first.</summary>
    protected override IEnumerator RunMidAuctionTutorial()
    {
        if (!HelperCore.CheckTutorial(TutorialStageType.DutchAuction) || Gameplay.currentUnitIndex > 0)
            yield break;
        var rivalWantsToBid = new WaitForEvent<OnBidderWantsToBid>();
        var auctionClosed = new WaitForEvent<OnAuctionClosed>();
        while (rivalWantsToBid.keepWaiting && auctionClosed.keepWaiting)
            yield return null;
        rivalWantsToBid.Cancel();
        auctionClosed.Cancel();
        if (rivalWantsToBid.gameEvent is not { } rival || !bidderPlayer.CanBid || !HelperCore.CheckTutorial(TutorialStageType.DutchAuction))
            yield break;
        var tutorialController = GameData.Get<RuntimePlayerTutorialScriptable>().currentTutorialController;
        Send(new TriggerTargetReferencesTutorial(View.GetBidderGameObject(rival.bidder.bidderIndex), TutorialStageType.DutchAuction, FocusRivalStepName));
        tutorialController?.GetTutorial(TutorialId.Create(TutorialStageType.DutchAuction))?.SetState(FocusRivalStepName);
        IsPausedForTutorial = true;
        for (var until = World.Time.ScaledSeconds + MaxPauseSeconds;
            World.Time.ScaledSeconds < until && tutorialController?.IsStepRunningOrAhead(TutorialStageType.DutchAuction, FocusRivalStepName) == true;)
            yield return null;
        IsPausedForTutorial = false;
    }

    /// <summary>
    /// Lowers the price until a rival would pay it, and sells the storage unit at that price: to the player if autoWin is true, otherwise to the rival.
    /// </summary>
    protected override void SimulateSkippedAuction(bool autoWin, ClassicAuctionUnitModel unit)
    {
        for (auctioneer.SetInitialBidValue(); unit.nextBidValue >= 1; auctioneer.SetNextBidValue())
            if (Array.Find(Gameplay.bidderBots, static bot => bot.CanBid) is { } bot)
            {
                unit.MakeBidWithoutEvent(autoWin ? bidderPlayer : bot, isPlayer: autoWin);
                return;
            }
    }
}
