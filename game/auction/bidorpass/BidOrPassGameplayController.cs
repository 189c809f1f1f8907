namespace Vantor;

/// <summary>Runs an auction in which the player gets one offer for each unit: top the rivals' highest bid, or pass.</summary>
public class BidOrPassGameplayController : ClassicAuctionGameplayController
{
    const string READY_AUCTION = "ready_auction";

    BidOrPassGameplayView OfferView => (BidOrPassGameplayView)View;

    public override IEnumerator Run()
    {
        ModifyMaxBids();
        return base.Run();
    }

    /// <summary>Raises the limits of all rivals to the highest one in each unit.</summary>
    void ModifyMaxBids() =>
        Gameplay.maxBidForBots = Gameplay.maxBidForBots.ConvertAll(static unit => Enumerable.Repeat(unit.DefaultIfEmpty().Max(), unit.Count).ToList());

    protected override IEnumerator DoInspect()
    {
        yield break;
    }

    protected override bool HasBotKick() => false;

    protected override IEnumerator DoAuction(ClassicAuctionUnitModel unit, int unitIndex, bool skipCollect)
    {
        yield return new WaitTutorialState(TutorialStageType.BidOrPass, "EndBidOrPassApresentation");
        OfferView.ResetAuctioneer();
        unit.unitView!.ShiftCameraBetween(BidOrPassGameplayView.AuctioneerWidth, ClassicAuctionGameplayView.RivalColumnWidth);
        View.ShowPlayingPage();
        yield return new WaitSeconds(0.7f);
        Send(new OnBidOrPassAuctionOpened(World.Random.Next(Gameplay.bidderBots.Length)));
        yield return new WaitSeconds(2);
        View.UpdateAuctioneerText(StringTables.GetNextWording(Texts.Auction, READY_AUCTION), ExpressionAuctioneer.NEUTRAL, ignoreExtraAnimation: true);
        yield return new WaitSeconds(1.5f);
        SimulateSkippedAuction(autoWin: false, unit);

        // created before the offer is made, because the answer may come in the same step
        var decision = new WaitForEvent<OnAuctionBidOrPass>();
        auctioneer.AnnounceNextBidValue();
        OfferView.ShowBidOrPassPage();
        OfferView.StartTimer();
        Send(new OnBidOrPassStartTimer());
        yield return decision;
        OfferView.StopTimer();
        View.HidePlayingPage();
        OfferView.HideBidOrPassPage();
        unit.unitView!.ResetCameraShift();

        var end = decision.gameEvent!.endType;
        if (end == BidOrPassEndType.PLAYER_BID)
        {
            unit.MakeBidWithoutEvent(bidderPlayer, isPlayer: true);
            var splash = new WaitForEvent<OnAuctionSoldAnimationFinished>();
            auctioneer.CloseAuction();
            yield return splash;
        }
        else
        {
            unit.ForceExtraBid();
            yield return OfferView.EndBidOrPassAnimation(end);
        }
        Send(new TriggerChangePage(AuctionPages.Transition));
        ReduceSCAndAddItems(unit);
        // an unsold unit isn't emptied
        if (!skipCollect && unit.WasBiddenOn)
            yield return Collect(new TriggerAuctionCollect { onlyUnitIndex = unitIndex });
    }
}
