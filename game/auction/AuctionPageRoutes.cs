using Vantor.App;

namespace Vantor;

/// <summary>The routes by which the game's --page switch opens the pages of an auction, from the first unit to the drive home.</summary>
public sealed class AuctionPageRoutes : IPageRoutes
{
    const float StepSeconds = 0.2f, RivalArrivalSeconds = 2.5f;

    static readonly string[] continueButtonNames = ["skip", "collect all", "skip collect", "skip all", "go on", "continue"];

    static PagesData Pages => DataContainers.Get<RuntimePagesScriptable>().Data;

    public IEnumerable<PageRoute> Routes =>
    [
        CreateRoute("looking around", "coast_1", static async () =>
        {
            await PlayUntil(static () => Pages.currentPage == AuctionPages.Inspect);
            await Wait.Seconds(RivalArrivalSeconds);
        }),
        CreateRoute("bidding", "coast_1", Bid),
        CreateRoute("play over an auction", "coast_1", static async () =>
        {
            await Bid();
            Send(new TriggerShowAd(AdType.VIDEO, AdLocations.AuctionEntry));
            await Wait.Seconds(6);
        }),
        CreateRoute("shown the door", "coast_1", static async () =>
        {
            await PlayUntil(static () => Pages.currentPage == AuctionPages.Auction);
            new AuctionPauseSettings { pauseEverything = true }.Trigger();
            var view = World.Current.Scenes.Find<PlayerKickedView>(withInactive: true)!;
            view.Fill();
            view.DoPageOpen();
        }),
        CreateRoute("bid or pass", "bid_or_pass_1", Bid),
        CreateRoute("falling price", "dutch_1", Bid),
        CreateRoute("quiz", "guess_1", static () => PlayUntil(static () => Pages.currentPage == QuizPages.Game)),
        CreateRoute("finds to take", "coast_1", async () =>
        {
            await PlayUntil(static () => World.Current.Scenes.Find<AuctionCollectController>() is { isPlayerCollecting: true });
            await Wait.Seconds(RivalArrivalSeconds);
        }),
        CreateRoute("unit won", "coast_1", static () => PlayUntil(IsUnitShown)),
        CreateRoute("unit lost", "coast_1", static () => PlayUntil(IsUnitShown, shouldBid: false)),
        CreateRoute("results", "coast_1", static () => PlayUntil(static () => Pages.currentPage == AuctionPages.Results)),
        CreateHaulRoute("haul", 3, ""),
        CreateHaulRoute("haul_full", 20, ""),
        CreateHaulRoute("haul_confirmation", 2, HaulConfirmationPopup.PageName),
        CreateHaulRoute("car_upgrade", 0, HaulCarUpgradePopup.PageName),
        CreateHaulRoute("car_increased", 0, HaulCarIncreasedPopup.PageName),
        CreateHaulRoute("car_offers", 0, HaulCarSlotsIAPView.PageName),
        CreateRoute("haul_choice", "coast_1", static async () =>
        {
            await PlayUntil(static () => Pages.currentPage == AuctionPages.Haul);
            Send(new TriggerChangePage(AuctionPages.HaulChoice));
        }),
        CreateRoute(PowerUpBundleOffer.PageName, "coast_1", static async () =>
        {
            await Bid();
            World.Current.Scenes.Find<PowerUpBundleOffer>(withInactive: true)!.Fill("power_up_bundle_classic", "");
            Send(new TriggerOpenPopup(PowerUpBundleOffer.PageName));
        }),
        CreateRoute(PowerUpGuidePopups.Kick, "coast_1", static async () =>
        {
            await Bid();
            Send(new TriggerOpenPopup(PowerUpGuidePopups.Kick));
        }),
    ];

    /// <summary>Creates a route into an auction, with a player who has enough money to outbid every rival.</summary>
    static PageRoute CreateRoute(string name, string auctionId, Func<Task> openPage) => new(name, async () =>
    {
        await AuctionTutorialScripts.EnterAuction(auctionId);
        await openPage();
    }) { PreparePlayer = static player => (player.playerWallet.sc, player.playerWallet.energy) = (1_000_000, 100) };

    static async Task Bid()
    {
        await PlayUntil(static () => Pages.currentPage == AuctionPages.Auction);
        await Wait.Seconds(RivalArrivalSeconds);
    }

    /// <param name="itemCount">The number of items to put on the car.</param>
    static PageRoute CreateHaulRoute(string name, int itemCount, string popupPage) => CreateRoute(name, "coast_1", async () =>
    {
        await PlayUntil(static () => Pages.currentPage == AuctionPages.Haul);
        await Wait.Seconds(RivalArrivalSeconds);
        var controller = World.Current.Scenes.Find<HaulController>()!;
        var haul = DataContainers.Get<RuntimeHaulScriptable>().Data;
        foreach (var item in haul.GetAllItemsSorted().Take(itemCount))
        {
            if (!haul.HasSpaceOnCar)
                break;
            controller.OnItemClicked(item);
            await Wait.Seconds(StepSeconds);
        }
        if (popupPage == HaulConfirmationPopup.PageName)
            controller.TryToLeaveHaul();
        else if (popupPage.Length > 0)
            Send(new TriggerOpenPopup(popupPage));
    });

    static bool IsUnitShown() => World.Current.Scenes.Find<UnitResultsView>() is { resultsPage.isPageEnabled: true };

    /// <summary>Plays the auction by itself until the condition is met: presses the buttons that continue it and closes popups.</summary>
    /// <param name="shouldBid">True bids for every storage unit, false passes.</param>
    static async Task PlayUntil(Func<bool> isDone, bool shouldBid = true)
    {
        for (; !isDone(); await Wait.Seconds(StepSeconds))
            if (Pages.currentPage == AuctionPages.Inspect)
                World.Current.Scenes.Find<AuctionInspectView>()!.Skip();
            else if (Pages.currentPage == AuctionPages.CameraAnimation)
                Send(new TriggerSkipAuctionCameraAnimation(true));
            else if (FindContinueButton(shouldBid) is { } continueButton)
                continueButton.Click();
            else if (Pages.HasPopupOpen)
                Send(new TriggerClosePopup(closeAllPopups: true));
    }

    static Button? FindContinueButton(bool shouldBid)
    {
        var buttons = World.Current.Scenes.FindAll<Button>().FindAll(static button => button is { Interactable: true, CanBeTapped: true });
        return continueButtonNames.Append(shouldBid ? "bid" : "pass").Select(name => buttons.Find(button => button.Object.Name == name))
            .FirstOrDefault(static button => button is not null);
    }
}
