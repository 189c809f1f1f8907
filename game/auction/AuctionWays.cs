using Vantor.App;

namespace Vantor;

/// <summary>The routes by which the game's --page switch opens the pages of an auction, from the first unit to the drive home.</summary>
public sealed class AuctionWays : IPageWays
{
    const float Patience = 0.2f, RivalsCome = 2.5f;

    static readonly string[] waysOn = ["skip", "collect all", "skip collect", "skip all", "go on", "continue"];

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    public IEnumerable<PageWay> Ways =>
    [
        Way("looking around", "coast_1", static async () =>
        {
            await PlayUntil(static () => Pages.currentPage == AuctionPages.Inspect);
            await Wait.Seconds(RivalsCome);
        }),
        Way("bidding", "coast_1", Bid),
        Way("play over an auction", "coast_1", static async () =>
        {
            await Bid();
            Send(new TriggerShowAd(AdType.VIDEO, AdLocations.Entry));
            await Wait.Seconds(6);
        }),
        Way("shown the door", "coast_1", static async () =>
        {
            await PlayUntil(static () => Pages.currentPage == AuctionPages.Auction);
            new AuctionPauseSettings { pauseEverything = true }.Trigger();
            var view = World.Current.Scenes.Find<PlayerKickedView>(withInactive: true)!;
            view.Fill();
            view.DoPageOpen();
        }),
        Way("bid or pass", "bid_or_pass_1", Bid),
        Way("falling price", "dutch_1", Bid),
        Way("quiz", "guess_1", static () => PlayUntil(static () => Pages.currentPage == QuizPages.Game)),
        Way("finds to take", "coast_1", async () =>
        {
            await PlayUntil(static () => World.Current.Scenes.Find<AuctionCollectController>() is { isPlayerCollecting: true });
            await Wait.Seconds(RivalsCome);
        }),
        Way("unit won", "coast_1", static () => PlayUntil(IsUnitShown)),
        Way("unit lost", "coast_1", static () => PlayUntil(IsUnitShown, bids: false)),
        Way("results", "coast_1", static () => PlayUntil(static () => Pages.currentPage == AuctionPages.Results)),
        Haul("haul", 3, ""),
        Haul("haul_full", 20, ""),
        Haul("haul_confirmation", 2, HaulConfirmation.PageName),
        Haul("car_upgrade", 0, HaulCarUpgradePopup.PageName),
        Haul("car_increased", 0, HaulCarIncreasedPopup.PageName),
        Haul("car_offers", 0, HaulCarSlotsIAPView.PageName),
        Way("haul_choice", "coast_1", static async () =>
        {
            await PlayUntil(static () => Pages.currentPage == AuctionPages.Haul);
            Send(new TriggerChangePage(AuctionPages.HaulChoice));
        }),
        Way(PowerUpBundleOffer.PageName, "coast_1", static async () =>
        {
            await Bid();
            World.Current.Scenes.Find<PowerUpBundleOffer>(withInactive: true)!.Fill("power_up_bundle_classic", "");
            Send(new TriggerOpenPopup(PowerUpBundleOffer.PageName));
        }),
        Way(PowerUpGuides.Kick, "coast_1", static async () =>
        {
            await Bid();
            Send(new TriggerOpenPopup(PowerUpGuides.Kick));
        }),
    ];

    /// <summary>Creates a route into an auction, with a player who has enough money to outbid every rival.</summary>
    static PageWay Way(string name, string auction, Func<Task> go) => new(name, async () =>
    {
        await AuctionScripts.Enter(auction);
        await go();
    }) { Prepare = static player => (player.playerWallet.sc, player.playerWallet.energy) = (1_000_000, 100) };

    static async Task Bid()
    {
        await PlayUntil(static () => Pages.currentPage == AuctionPages.Auction);
        await Wait.Seconds(RivalsCome);
    }

    /// <param name="loaded">The number of items to put on the car.</param>
    static PageWay Haul(string name, int loaded, string popup) => Way(name, "coast_1", async () =>
    {
        await PlayUntil(static () => Pages.currentPage == AuctionPages.Haul);
        await Wait.Seconds(RivalsCome);
        var controller = World.Current.Scenes.Find<HaulController>()!;
        var haul = Containers.Get<RuntimeHaulScriptable>().Data;
        foreach (var item in haul.GetAllItemsSorted().Take(loaded))
        {
            if (!haul.HasSpaceOnCar)
                break;
            controller.OnItemClicked(item);
            await Wait.Seconds(Patience);
        }
        if (popup == HaulConfirmation.PageName)
            controller.TryToLeaveHaul();
        else if (popup.Length > 0)
            Send(new TriggerOpenPopup(popup));
    });

    static bool IsUnitShown() => World.Current.Scenes.Find<UnitResultsView>() is { resultsPage.isPageEnabled: true };

    /// <summary>Presses the buttons that lead on, until the condition is met.</summary>
    /// <param name="bids">True bids for every unit, false passes.</param>
    static async Task PlayUntil(Func<bool> isDone, bool bids = true)
    {
        for (; !isDone(); await Wait.Seconds(Patience))
            if (Pages.currentPage == AuctionPages.Inspect)
                World.Current.Scenes.Find<AuctionInspectView>()!.Skip();
            else if (Pages.currentPage == AuctionPages.CameraAnimation)
                Send(new TriggerSkipAuctionCameraAnimation(true));
            else if (FindWayOn(bids) is { } way)
                way.Click();
            else if (Pages.HasPopupOpen)
                Send(new TriggerClosePopup(closeAllPopups: true));
    }

    static Button? FindWayOn(bool bids)
    {
        var buttons = World.Current.Scenes.FindAll<Button>().FindAll(static button => button is { Interactable: true, IsWithinReach: true });
        return waysOn.Append(bids ? "bid" : "pass").Select(name => buttons.Find(button => button.Object.Name == name)).FirstOrDefault(static button => button is not null);
    }
}
