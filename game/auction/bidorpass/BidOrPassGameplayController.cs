namespace Vantor;

/// <summary>Runs a bid-or-pass auction. For each storage unit, the player gets one offer: outbid the rivals, or pass.</summary>
public class BidOrPassGameplayController : ClassicAuctionGameplayController
{
    const string READY_AUCTION = "ready_auction", TutorialExplanationStep = "EndBidOrPassApresentation";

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
        yield return new WaitTutorialState(TutorialStageType.BidOrPass, TutorialExplanationStep);
        yield return IntroduceOffer(unit);

        // starts to listen before the offer is made, because the answer may come in the same frame
        var decision = new WaitForEvent<OnAuctionBidOrPass>();
        MakeOffer();
        yield return decision;

        HideOffer();
        yield return SellUnit(unit, decision.gameEvent!.endType);

        // until now, the auctioneer stood beside the items
        unit.unitView!.ResetCameraShift();

        Send(new TriggerChangePage(AuctionPageNames.Transition));
        SettlePurchaseIfPlayerWon(unit);
        if (unit.WasBiddenOn && !skipCollect)
            yield return Collect(new TriggerAuctionCollect { onlyUnitIndex = unitIndex });
    }

    /// <summary>Names the price, and shows the buttons for the player's answer. The time for the answer begins.</summary>
    void MakeOffer()
    {
        auctioneer.AnnounceNextBidValue();
        OfferView.ShowBidOrPassPage();
        OfferView.StartTimer();
        Send(new OnBidOrPassStartTimer());
    }

    void HideOffer()
    {
        OfferView.StopTimer();
        View.HidePlayingPage();
        OfferView.HideBidOrPassPage();
    }

    /// <summary>Shows the rivals and the auctioneer, and lets the rivals bid against each other. The player is then offered the next price.</summary>
    IEnumerator IntroduceOffer(ClassicAuctionUnitModel unit)
    {
        const float entranceSeconds = 0.2f, arrivalSeconds = 0.45f, speechSeconds = 0.75f;

        OfferView.ResetAuctioneer();
        unit.unitView!.ShiftCameraBesidePanels(leftWidth: BidOrPassGameplayView.AuctioneerWidth, rightWidth: ClassicAuctionGameplayView.RivalColumnWidth);
        View.ShowPlayingPage();
        yield return new WaitSeconds(entranceSeconds);

        // all rivals look thoughtful, and one of them says something while the auctioneer arrives
        var speakingRival = World.Random.Next(Gameplay.bidderBots.Length);
        Send(new OnBidOrPassAuctionOpened(speakingRival));
        OfferView.ShowAuctioneer();
        yield return new WaitSeconds(arrivalSeconds);

        var announcement = StringTables.GetNextWording(TextTables.Auction, READY_AUCTION);
        View.UpdateAuctioneerText(announcement, ExpressionAuctioneer.NEUTRAL, ignoreExtraAnimation: true);
        yield return new WaitSeconds(speechSeconds);
        RunBiddingAtOnce(autoWin: false, unit);
    }

    /// <summary>Sells the storage unit to the player if the offer was accepted, and otherwise to a rival. Waits for the animation of the result.</summary>
    IEnumerator SellUnit(ClassicAuctionUnitModel unit, BidOrPassEndType endType)
    {
        var hasPlayerAccepted = endType == BidOrPassEndType.PLAYER_BID;
        if (hasPlayerAccepted)
            yield return SellToPlayer(unit);
        else
        {
            SellToLastRival(unit);
            yield return OfferView.EndBidOrPassAnimation(endType);
        }
    }

    IEnumerator SellToPlayer(ClassicAuctionUnitModel unit)
    {
        unit.MakeBidWithoutEvent(bidderPlayer, isPlayer: true);
        var soldAnimationFinished = new WaitForEvent<OnAuctionSoldAnimationFinished>();
        auctioneer.CloseAuction();
        yield return soldAnimationFinished;
    }

    /// <summary>Sells the storage unit to the rival who has bid last, at the price that was offered to the player.</summary>
    static void SellToLastRival(ClassicAuctionUnitModel unit) => unit.ForceExtraBid();
}
