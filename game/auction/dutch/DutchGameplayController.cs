namespace Vantor;

/// <summary>Sells each unit by a falling price.</summary>
public class DutchGameplayController : ClassicAuctionGameplayController
{
    public override IEnumerator Run()
    {
        Send(new OnDutchAuctionStarted());
        yield return WaitEndOfFrame.One;
        yield return base.Run();
    }

    protected override string GetKickPowerUpId() => "expellerBoot";

    protected override bool HasBotKick() => false;

    /// <summary>The price waits for whoever sees it fall for the first time.</summary>
    protected override IEnumerator RunMidAuctionTutorial()
    {
        if (!HelperCore.CheckTutorial(TutorialStageType.DutchAuction) || Gameplay.currentUnitIndex > 0)
            yield break;
        new AuctionPauseSettings { pauseEverything = true }.Trigger();
        yield return new WaitTutorialState(TutorialStageType.DutchAuction, "UnlockInputs");
        CheckPageAndPopups();
    }

    /// <summary>The highest price that anybody pays ends it, as it would with everybody at his place.</summary>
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
