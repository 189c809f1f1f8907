namespace Vantor;

/// <summary>Runs a Dutch auction: the price of each unit falls until somebody bids.</summary>
public class DutchGameplayController : ClassicAuctionGameplayController
{
    /// <summary>The tutorial step that points at the rival who is about to bid.</summary>
    public const string FocusRivalStep = "Dialogue4FocusBot";

    const float LongestBreath = 6;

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
        var (wish, end) = (new WaitForEvent<OnBidderWantsToBid>(), new WaitForEvent<OnAuctionClosed>());
        while (wish.keepWaiting && end.keepWaiting)
            yield return null;
        wish.Cancel();
        end.Cancel();
        if (wish.gameEvent is not { } rival || !bidderPlayer.CanBid || !HelperCore.CheckTutorial(TutorialStageType.DutchAuction))
            yield break;
        var guide = DataContainers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController;
        Send(new TriggerTargetReferencesTutorial(View.GetBidderGameObject(rival.bidder.bidderIndex), "", TutorialStageType.DutchAuction, [FocusRivalStep]));
        guide?.GetTutorial(TutorialId.Create(TutorialStageType.DutchAuction))?.SetState(FocusRivalStep);
        IsPausedForTutorial = true;
        for (var until = World.Time.Now + LongestBreath; World.Time.Now < until && guide?.IsPlaying(TutorialStageType.DutchAuction, FocusRivalStep) == true;)
            yield return null;
        IsPausedForTutorial = false;
    }

    /// <summary>Lowers the price until a rival would pay it, and sells the unit. With autoWin, the player buys it at that price.</summary>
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
