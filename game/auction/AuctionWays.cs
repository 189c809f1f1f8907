using Vantor.App;

namespace Vantor;

/// <summary>What can be seen while units are sold.</summary>
public sealed class AuctionWays : IPageWays
{
    const float Patience = 0.2f, RivalsCome = 2.5f;

    public IEnumerable<PageWay> Ways => [Bidding("bidding", "coast_1"), Bidding("bid or pass", "bid_or_pass_1"), Bidding("falling price", "dutch_1")];

    static PageWay Bidding(string name, string auction) => new(name, async () =>
    {
        var pages = Containers.Get<RuntimePagesScriptable>().Data;
        Send(new OnAuctionEnterButtonPressed(auction, Containers.Get<DatabaseAuctionsScriptable>().GetAuctionById(auction)!, hasDiscount: false, nameof(CurrencyType.ENERGY)));
        while (pages.currentPage != AuctionPages.Auction)
        {
            if (pages.HasPopupOpen)
                Send(new TriggerClosePopup(closeAllPopups: true));
            else if (pages.currentPage == AuctionPages.Inspect)
                World.Current.Scenes.Find<AuctionInspectView>()!.Skip();
            else if (pages.currentPage == AuctionPages.CameraAnimation)
                Send(new TriggerSkipAuctionCameraAnimation(true));
            await Wait.Seconds(Patience);
        }
        await Wait.Seconds(RivalsCome);
    });
}
