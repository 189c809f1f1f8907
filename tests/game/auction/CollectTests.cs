namespace Tests.Game.Auction;

/// <summary>What the player sees while his finds come out of a unit.</summary>
public sealed class CollectTests : AuctionGameTest
{
    [Fact]
    public void Who_skips_just_before_his_finds_are_shown_has_only_his_profit_before_him()
    {
        Begin();
        Enrich();
        // it belongs to a collection, and lies in no box
        Auction.forcedItems = [new() { itemConfigId = "felt_slippers", price = 40 }];
        Enter();
        PlayUntil(static () => World.Current.Scenes.Find<AuctionCollectView>() is { collectAllButton.button: { Interactable: true, IsWithinReach: true } }, static _ => true);
        var view = World.Scenes.Find<AuctionCollectView>()!;
        Rest(30);
        Press(view.collectAllButton);
        Assert.True(view.collectingAll);
        RunUntil(static () => Auction.GetCurrentUnit().GetItemViews().TrueForAll(static one => one.IsBoxWithItem || one.box is not null || !one.Object.ActiveSelf));
        Press(view.skipButton);
        RunUntil(() => view.unitResultsView.resultsPage.isPageEnabled);
        Rest(200);
        Assert.False(Pages.HasPopupOpen);
    }
}
