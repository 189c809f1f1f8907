using Tests.Game.City;

namespace Tests.Game.Auction;

/// <summary>Measures how long an auction takes if the player doesn't skip any animation.</summary>
public sealed class AuctionDurationTests : AuctionGameTest
{
    double ElapsedSeconds => Clock.GetElapsedTime(0).TotalSeconds;

    [Fact]
    public void Auction_with_two_units_lasts_at_most_three_and_a_half_minutes()
    {
        StartInCity();
        GiveMoneyAndEnergy();

        // measures how long the rivals go on bidding after the player has passed
        var passTime = 0.0;
        var secondsFromPassToSale = 0.0;
        EventManager.Instance.AddListener<OnAuctionPlayerPassed>(_ => passTime = ElapsedSeconds);
        EventManager.Instance.AddListener<OnAuctionClosed>(_ => secondsFromPassToSale = ElapsedSeconds - passTime);

        // wins the first unit, and passes the second, without skipping anything
        neverSkipsAnimations = true;
        EnterAuction();
        var startTime = ElapsedSeconds;
        PlayUntilBackInCity(wantsUnit: static unit => unit == 0);

        // an auction of less than a minute would mean that the game has left something out
        const double shortestTime = 60, longestTime = 3.5 * 60;
        Assert.InRange(ElapsedSeconds - startTime, shortestTime, longestTime);

        // a player who has passed must not wait long for the rivals
        Assert.InRange(secondsFromPassToSale, 0, 8);
    }

    [Fact]
    public void Tap_on_the_screen_shortens_the_auctioneers_inspection_announcement()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction();
        PlayUntilPage(AuctionPageNames.Inspect);
        var startTime = ElapsedSeconds;

        RunSeconds(0.6f);
        TapMiddleOfScreen();

        // the inspection must begin soon after the tap; it has begun when the player can skip it
        RunUntil(() => FindButton("skip") is not null);
        Assert.InRange(ElapsedSeconds - startTime, 0.6, 1.2);
    }

    [Fact]
    public void Skipping_a_rivals_item_collection_shows_the_unit_result_within_five_seconds()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        var saleTime = 0.0;
        EventManager.Instance.AddListener<OnAuctionClosed>(_ => saleTime = ElapsedSeconds);
        EnterAuction();

        // leaves the first unit to a rival, and skips the collection of its items
        PlayUntil(IsUnitResultOpen, wantsUnit: static _ => false);
        var secondsFromSaleToResult = ElapsedSeconds - saleTime;

        // the player must have a second to read the auctioneer's last words
        const double readingSeconds = 1, longestWait = 4.4;
        Assert.InRange(secondsFromSaleToResult, readingSeconds, longestWait);

        bool IsUnitResultOpen() => World.Scenes.Find<AuctionCollectView>()?.unitResultsView.resultsPage.isPageEnabled == true;
    }

    [Fact]
    public void Tapping_while_the_haul_car_leaves_sells_no_items()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction();
        PlayUntilPage(AuctionPageNames.Haul, wantsUnit: static _ => true);

        // loads the car until it leaves; no page is open during this animation
        const string noPage = "";
        PlayUntilPage(noPage, wantsUnit: static _ => true);
        RunSeconds(0.5f);

        // a tap doesn't shorten the animation. Afterwards, the player chooses how to sell the remaining items
        TapMiddleOfScreen();
        RunSteps(12);
        Assert.Equal(noPage, Pages.currentPage);
        RunUntil(static () => Pages.currentPage == AuctionPageNames.HaulChoice);

        // a tap just afterwards must choose nothing, so the page must stay open
        TapMiddleOfScreen();
        RunSteps(12);
        Assert.Equal(AuctionPageNames.HaulChoice, Pages.currentPage);
    }
}
