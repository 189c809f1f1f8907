using Vantor.App;

namespace Vantor;

/// <summary>Opens the pages of an auction, from the first storage unit to the drive home, for the game's command line option --page.</summary>
public sealed class AuctionPageRoutes : IPageRoutes
{
    const float StepSeconds = 0.2f, RivalArrivalSeconds = 2.5f;

    static readonly string[] continueButtonNames = ["skip", "collect all", "skip collect", "skip all", "go on", "continue"];

    public IEnumerable<PageRoute> Routes =>
    [
        CreateAuctionRoute("looking around", "coast_1", static async () =>
        {
            await PlayUntil(static () => GameData.Pages.currentPage == AuctionPageNames.Inspect);
            await Wait.Seconds(RivalArrivalSeconds);
        }),
        CreateAuctionRoute("bidding", "coast_1", PlayUntilBidding),
        CreateAuctionRoute("play over an auction", "coast_1", static async () =>
        {
            await PlayUntilBidding();
            Send(new TriggerShowAd(AdType.VIDEO, AdLocationIds.AuctionEntryDiscount));
            await Wait.Seconds(6);
        }),
        CreateAuctionRoute("shown the door", "coast_1", static async () =>
        {
            await PlayUntil(static () => GameData.Pages.currentPage == AuctionPageNames.Auction);
            new AuctionPauseSettings { pauseEverything = true }.Trigger();
            var view = World.Current.Scenes.Find<PlayerKickedView>(withInactive: true)!;
            view.Fill();
            view.DoPageOpen();
        }),
        CreateAuctionRoute("bid or pass", "bid_or_pass_1", PlayUntilBidding),
        CreateAuctionRoute("falling price", "dutch_1", PlayUntilBidding),
        CreateAuctionRoute("quiz", "guess_1", static () => PlayUntil(static () => GameData.Pages.currentPage == GuessThePricePageNames.GamePage)),
        CreateAuctionRoute("finds to take", "coast_1", async () =>
        {
            await PlayUntil(static () => World.Current.Scenes.Find<AuctionCollectController>() is { isPlayerCollecting: true });
            await Wait.Seconds(RivalArrivalSeconds);
        }),
        CreateAuctionRoute("unit won", "coast_1", static () => PlayUntil(IsUnitResultShown)),
        CreateAuctionRoute("unit lost", "coast_1", static () => PlayUntil(IsUnitResultShown, shouldBid: false)),
        CreateAuctionRoute("results", "coast_1", static () => PlayUntil(static () => GameData.Pages.currentPage == AuctionPageNames.Results)),
        CreateHaulRoute("haul", 3, ""),
        CreateHaulRoute("haul_full", 20, ""),
        CreateHaulRoute("haul_confirmation", 2, LeaveItemsBehindPopup.PageName),
        CreateHaulRoute("car_upgrade", 0, HaulCarUpgradePopup.PageName),
        CreateHaulRoute("car_increased", 0, HaulCarIncreasedPopup.PageName),
        CreateHaulRoute("car_offers", 0, HaulCarSlotsIAPView.PageName),
        CreateAuctionRoute("haul_choice", "coast_1", static async () =>
        {
            await PlayUntil(static () => GameData.Pages.currentPage == AuctionPageNames.Haul);
            Send(new TriggerChangePage(AuctionPageNames.HaulChoice));
        }),
        CreateAuctionRoute(PowerUpBundleOffer.PageName, "coast_1", static async () =>
        {
            await PlayUntilBidding();
            World.Current.Scenes.Find<PowerUpBundleOffer>(withInactive: true)!.Fill("power_up_bundle_classic", "");
            Send(new TriggerOpenPopup(PowerUpBundleOffer.PageName));
        }),
        CreateAuctionRoute(PowerUpGuidePopups.KickBidderGuidePageName, "coast_1", static async () =>
        {
            await PlayUntilBidding();
            Send(new TriggerOpenPopup(PowerUpGuidePopups.KickBidderGuidePageName));
        }),
    ];

    /// <summary>Creates a route that enters an auction and then opens one of its pages. The player gets enough money to outbid every rival.</summary>
    static PageRoute CreateAuctionRoute(string name, string auctionId, Func<Task> openPage) => new(name, async () =>
    {
        await AuctionTutorialScript.EnterAuction(auctionId);
        await openPage();
    })
    { PrepareTestPlayer = static player => (player.playerWallet.Coins, player.playerWallet.energy) = (1_000_000, 100) };

    static async Task PlayUntilBidding()
    {
        await PlayUntil(static () => GameData.Pages.currentPage == AuctionPageNames.Auction);
        await Wait.Seconds(RivalArrivalSeconds);
    }

    /// <param name="itemCount">The number of items to put on the car.</param>
    static PageRoute CreateHaulRoute(string name, int itemCount, string popupPage) => CreateAuctionRoute(name, "coast_1", async () =>
    {
        await PlayUntil(static () => GameData.Pages.currentPage == AuctionPageNames.Haul);
        await Wait.Seconds(RivalArrivalSeconds);
        var controller = World.Current.Scenes.Find<HaulController>()!;
        var haul = GameData.Haul;
        foreach (var item in haul.GetAllItemsSorted().Take(itemCount))
        {
            if (!haul.HasSpaceOnCar)
                break;
            controller.OnItemClicked(item);
            await Wait.Seconds(StepSeconds);
        }

        if (popupPage == LeaveItemsBehindPopup.PageName)
            controller.TryToLeaveHaul();
        else if (popupPage.Length > 0)
            Send(new TriggerOpenPopup(popupPage));
    });

    static bool IsUnitResultShown() => World.Current.Scenes.Find<UnitResultsView>() is { resultsPage.isPageEnabled: true };

    /// <summary>Presses buttons and closes popups on behalf of the player, until isDone returns true.</summary>
    /// <param name="shouldBid">True to bid for every storage unit, false to decline to bid.</param>
    static async Task PlayUntil(Func<bool> isDone, bool shouldBid = true)
    {
        for (; !isDone(); await Wait.Seconds(StepSeconds))
            if (GameData.Pages.currentPage == AuctionPageNames.Inspect)
                World.Current.Scenes.Find<AuctionInspectView>()!.Skip();
            else if (GameData.Pages.currentPage == AuctionPageNames.CameraAnimation)
                Send(new TriggerSkipAuctionCameraAnimation(true));
            else if (FindContinueButton(shouldBid) is { } continueButton)
                continueButton.Click();
            else if (GameData.Pages.HasPopupOpen)
                Send(new TriggerClosePopup(closeAllPopups: true));
    }

    static Button? FindContinueButton(bool shouldBid)
    {
        var buttons = World.Current.Scenes.FindAll<Button>().FindAll(static button => button is { IsInteractable: true, CanBeTapped: true });
        return continueButtonNames.Append(shouldBid ? "bid" : "pass").Select(name => buttons.Find(button => button.Object.Name == name))
            .FirstOrDefault(static button => button is not null);
    }
}
