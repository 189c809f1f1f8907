namespace Vantor;

/// <summary>Runs a bid-or-pass auction. For each storage unit, the player gets one offer: outbid the rivals, or pass.</summary>
public class BidOrPassGameplayController : ClassicAuctionGameplayController
{
    const string READY_AUCTION = "ready_auction";

    BidOrPassGameplayView OfferView => (BidOrPassGameplayView)View;

    public override IEnumerator Run()
    {
        ModifyMaxBids();
        return base.Run();
    }

    /// <summary>Gives all rivals the same price limit in each storage unit: the highest one among them.</summary>
    void ModifyMaxBids() => Gameplay.maxBidForBots = Gameplay.maxBidForBots.ConvertAll(static limits =>
    {
        var highestLimit = limits.DefaultIfEmpty().Max();
        return Enumerable.Repeat(highestLimit, limits.Count).ToList();
    });

    /// <summary>Skips the inspection of the storage unit.</summary>
    protected override IEnumerator DoInspect()
    {
        yield break;
    }

    protected override bool HasBotKick() => false;

    protected override IEnumerator DoAuction(ClassicAuctionUnitModel unit, int unitIndex, bool skipCollect)
    {
        yield return new WaitTutorialState(TutorialStageType.BidOrPass, "EndBidOrPassApresentation");
        yield return IntroduceOffer(unit);

        // starts to listen before the offer is made, because the answer may come in the same frame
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
        yield return SellUnit(unit, decision.gameEvent!.endType);

        Send(new TriggerChangePage(AuctionPageNames.Transition));
        ReduceSCAndAddItems(unit);
        if (unit.WasBiddenOn && !skipCollect)
            yield return Collect(new TriggerAuctionCollect { onlyUnitIndex = unitIndex });
    }

    /// <summary>Shows the rivals and the auctioneer, and lets the rivals bid against each other. The player is then offered the next price.</summary>
    IEnumerator IntroduceOffer(ClassicAuctionUnitModel unit)
    {
        OfferView.ResetAuctioneer();
        unit.unitView!.ShiftCameraBesidePanels(leftWidth: BidOrPassGameplayView.AuctioneerWidth, rightWidth: ClassicAuctionGameplayView.RivalColumnWidth);
        View.ShowPlayingPage();
        yield return new WaitSeconds(0.7f);

        // all rivals look thoughtful, and one of them says something
        var thinkingRival = World.Random.Next(Gameplay.bidderBots.Length);
        Send(new OnBidOrPassAuctionOpened(thinkingRival));
        yield return new WaitSeconds(2);

        View.UpdateAuctioneerText(StringTables.GetNextWording(TextTables.Auction, READY_AUCTION), ExpressionAuctioneer.NEUTRAL, ignoreExtraAnimation: true);
        yield return new WaitSeconds(1.5f);

        // calculates all bids of the rivals at once, as in an auction that the player skips. The player doesn't bid
        SimulateSkippedAuction(autoWin: false, unit);
    }

    /// <summary>Sells the storage unit to the player if the offer was accepted, and otherwise to a rival. Waits for the animation of the result.</summary>
    IEnumerator SellUnit(ClassicAuctionUnitModel unit, BidOrPassEndType endType)
    {
        if (endType == BidOrPassEndType.PLAYER_BID)
        {
            unit.MakeBidWithoutEvent(bidderPlayer, isPlayer: true);
            var soldAnimationFinished = new WaitForEvent<OnAuctionSoldAnimationFinished>();
            auctioneer.CloseAuction();
            yield return soldAnimationFinished;
        }
        else
        {
            // the rival who has bid last pays the price that was offered to the player
            unit.ForceExtraBid();
            yield return OfferView.EndBidOrPassAnimation(endType);
        }
    }
}
