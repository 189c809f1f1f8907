using Tests.Game.City;

namespace Tests.Game.Auction;

/// <summary>Measures how long an auction takes if the player doesn't skip any animation.</summary>
public sealed class AuctionDurationTests : AuctionGameTest
{
    [Fact]
    public void Auction_with_two_units_lasts_at_most_three_and_a_half_minutes()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        var (passed, wait) = (0.0, 0.0);
        EventManager.Instance.AddListener<OnAuctionPlayerPassed>(_ => passed = ElapsedSeconds);
        EventManager.Instance.AddListener<OnAuctionClosed>(_ => wait = ElapsedSeconds - passed);
        EnterAuction();
        var start = ElapsedSeconds;
        neverSkipsAnimations = true;
        PlayUntil(static () => IsBackInCity, static unit => unit == 0);
        Assert.InRange(ElapsedSeconds - start, 60, 210);
        Assert.InRange(wait, 0, 8);
    }

    [Fact]
    public void Tap_on_the_screen_shortens_the_auctioneers_inspection_announcement()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Inspect, static _ => false);
        var start = ElapsedSeconds;
        RunSteps(36);
        World.Tap(new(World.Ui.ScreenSizeInPixels / 2, 0));
        RunUntil(() => World.Scenes.FindAll<Button>().Exists(static button => button is { Object.Name: "skip", CanBeTapped: true }));
        Assert.InRange(ElapsedSeconds - start, 0.6, 1.2);
    }

    [Fact]
    public void Skipping_a_rivals_item_collection_shows_the_unit_result_within_five_seconds()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        var hammer = 0.0;
        EventManager.Instance.AddListener<OnAuctionClosed>(_ => hammer = ElapsedSeconds);
        EnterAuction();
        PlayUntil(() => World.Scenes.Find<AuctionCollectView>()?.unitResultsView.resultsPage.isPageEnabled == true, static _ => false);
        Assert.InRange(ElapsedSeconds - hammer, 1, 4.4);
    }

    [Fact]
    public void Tapping_while_the_haul_car_leaves_sells_no_items()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Haul, static _ => true);
        PlayUntil(static () => Pages.currentPage.Length == 0, static _ => true);
        RunSteps(30);
        for (var tap = 0; tap < 2; tap++)
        {
            World.Tap(new(World.Ui.ScreenSizeInPixels / 2, 0));
            RunSteps(12);
            Assert.Equal(AuctionPageNames.HaulChoice, Pages.currentPage);
        }
    }

    double ElapsedSeconds => Clock.GetElapsedTime(0).TotalSeconds;
}
