namespace Vantor;

/// <summary>Chooses at random which rival may bid first, each time a price is announced.</summary>
public class NextBidderSystem : AuctionActor
{
    public AddressableScriptableReference<RuntimeGameplayScriptable> gameplayScriptable = new();

    /// <summary>The rivals who can pay the announced price, each with the probability of being chosen.</summary>
    readonly List<(BidderBot Bot, float Probability)> biddingBots = [];
    BidderBot? nextBidder;

    public bool CanNextBidderBid => nextBidder is { CanBid: true };

    public bool IsNextBidder(BidderBot bot) => nextBidder == bot;

    protected override void OnCreated()
    {
        base.OnCreated();
        gameplayScriptable.Value.Data.nextBidderSystem = this;
        listeners.Add<OnAuctionNextBidAnnounced>(_ => ChooseNextBidder());
    }

    void ChooseNextBidder()
    {
        biddingBots.Clear();
        foreach (var bot in gameplayScriptable.Value.Data.bidderBots)
            if (bot.CanBid)
                biddingBots.Add((bot, bot.moodData.chanceToBidNext));

        nextBidder = biddingBots.Count > 0 ? RandomUtils.GetRandomFromDistribution(biddingBots) : null;
    }
}
