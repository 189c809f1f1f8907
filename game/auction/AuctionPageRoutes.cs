using Vantor.App;

namespace Vantor;

/// <summary>Opens the pages of an auction, from the first storage unit to the drive home, for the game's command line option --page.</summary>
public sealed class AuctionPageRoutes : IPageRoutes
{
    const float StepSeconds = 0.2f;

    /// <summary>How long the animations take with which a page opens, such as the arrival of the rivals.</summary>
    const float PageOpeningSeconds = 2.5f;

    static readonly string[] continueButtonNames = ["skip", "collect all", "skip collect", "skip all", "go on", "continue"];

    public IEnumerable<PageRoute> Routes =>
    [
        CreateAuctionRoute("looking around", "coast_1", static () => PlayUntilPageIsComplete(AuctionPageNames.Inspect)),
        CreateAuctionRoute("bidding", "coast_1", PlayUntilBidding),
        CreateAuctionRoute("play over an auction", "coast_1", ShowAdDuringAuction),
        CreateAuctionRoute("shown the door", "coast_1", ShowKickOfPlayer),
        CreateAuctionRoute("bid or pass", "bid_or_pass_1", PlayUntilBidding),
        CreateAuctionRoute("falling price", "dutch_1", PlayUntilBidding),
        CreateAuctionRoute("quiz", "guess_1", static () => PlayUntilPage(GuessThePricePageNames.GamePage)),
        CreateAuctionRoute("finds to take", "coast_1", ShowItemsToCollect),
        CreateAuctionRoute("unit won", "coast_1", static () => PlayUntil(IsUnitResultShown)),
        CreateAuctionRoute("unit lost", "coast_1", static () => PlayUntil(IsUnitResultShown, shouldBid: false)),
        CreateAuctionRoute("results", "coast_1", static () => PlayUntilPage(AuctionPageNames.Results)),
        CreateHaulRoute("haul", itemCount: 3),
        CreateHaulRoute("haul_full", itemCount: 20),
        CreateHaulRoute("haul_confirmation", itemCount: 2, LeaveItemsBehindPopup.PageName),
        CreateHaulRoute("car_upgrade", itemCount: 0, HaulCarUpgradePopup.PageName),
        CreateHaulRoute("car_increased", itemCount: 0, HaulCarIncreasedPopup.PageName),
        CreateHaulRoute("car_offers", itemCount: 0, HaulCarSlotsIAPView.PageName),
        CreateAuctionRoute("haul_choice", "coast_1", ShowHaulChoice),
        CreateAuctionRoute(PowerUpBundleOffer.PageName, "coast_1", ShowPowerUpBundle),
        CreateAuctionRoute(PowerUpGuidePopups.KickBidderGuidePageName, "coast_1", ShowKickGuide),
    ];

    /// <summary>Creates a route that enters an auction and then opens one of its pages.</summary>
    static PageRoute CreateAuctionRoute(string name, string auctionId, Func<Task> openPage)
    {
        return new(name, EnterAuctionAndOpenPage) { PrepareTestPlayer = GiveMoneyAndEnergy };

        async Task EnterAuctionAndOpenPage()
        {
            await AuctionTutorialScript.EnterAuction(auctionId);
            await openPage();
        }

        // the player can pay for the entry and outbid every rival
        static void GiveMoneyAndEnergy(PlayerData player)
        {
            player.playerWallet.Coins = 1_000_000;
            player.playerWallet.energy = 100;
        }
    }

    /// <param name="itemCount">The number of items to put on the car. Fewer if the car is full before.</param>
    /// <param name="popupPage">The popup to open on the page where the player loads the car. Empty for none.</param>
    static PageRoute CreateHaulRoute(string name, int itemCount, string popupPage = "") => CreateAuctionRoute(name, "coast_1", async () =>
    {
        await PlayUntilPageIsComplete(AuctionPageNames.Haul);
        var controller = World.Current.Scenes.Find<HaulController>()!;
        await LoadCar(controller, itemCount);

        // the controller must open this popup, because it also chooses the text and the items on it
        if (popupPage == LeaveItemsBehindPopup.PageName)
            controller.TryToLeaveHaul();
        else if (popupPage.Length > 0)
            Send(new TriggerOpenPopup(popupPage));
    });

    /// <summary>Puts this number of items on the car, or fewer if the car is full before.</summary>
    static async Task LoadCar(HaulController controller, int itemCount)
    {
        foreach (var item in GameData.Haul.GetAllItemsSorted().Take(itemCount))
        {
            if (!GameData.Haul.HasSpaceOnCar)
                return;

            // a click on an item puts it on the car
            controller.OnItemClicked(item);
            await Wait.Seconds(StepSeconds);
        }
    }

    // --- opening the pages

    static async Task ShowAdDuringAuction()
    {
        await PlayUntilBidding();
        Send(new TriggerShowAd(AdType.VIDEO, AdLocationIds.AuctionEntryDiscount));
        await Wait.Seconds(6);
    }

    /// <summary>Shows the page that appears when a rival has kicked the player out of the bidding.</summary>
    static async Task ShowKickOfPlayer()
    {
        await PlayUntilPage(AuctionPageNames.Auction);
        new AuctionPauseSettings { pauseEverything = true }.Trigger();
        var view = World.Current.Scenes.Find<PlayerKickedView>(withInactive: true)!;
        view.Fill();
        view.DoPageOpen();
    }

    static async Task ShowItemsToCollect()
    {
        await PlayUntil(static () => World.Current.Scenes.Find<AuctionCollectController>() is { isPlayerCollecting: true });
        await Wait.Seconds(PageOpeningSeconds);
    }

    static async Task ShowHaulChoice()
    {
        await PlayUntilPage(AuctionPageNames.Haul);
        Send(new TriggerChangePage(AuctionPageNames.HaulChoice));
    }

    static async Task ShowPowerUpBundle()
    {
        await PlayUntilBidding();
        World.Current.Scenes.Find<PowerUpBundleOffer>(withInactive: true)!.Fill("power_up_bundle_classic", extraInfo: "");
        Send(new TriggerOpenPopup(PowerUpBundleOffer.PageName));
    }

    static async Task ShowKickGuide()
    {
        await PlayUntilBidding();
        Send(new TriggerOpenPopup(PowerUpGuidePopups.KickBidderGuidePageName));
    }

    static bool IsUnitResultShown() => World.Current.Scenes.Find<UnitResultsView>() is { resultsPage.isPageEnabled: true };

    // --- playing up to a page

    static Task PlayUntilBidding() => PlayUntilPageIsComplete(AuctionPageNames.Auction);

    /// <summary>Plays until a page opens, then waits until everything on it has appeared.</summary>
    static async Task PlayUntilPageIsComplete(string pageName)
    {
        await PlayUntilPage(pageName);
        await Wait.Seconds(PageOpeningSeconds);
    }

    static Task PlayUntilPage(string pageName) => PlayUntil(() => GameData.Pages.currentPage == pageName);

    /// <summary>Presses buttons and closes popups on behalf of the player, until isDone returns true.</summary>
    /// <param name="shouldBid">True to bid for every storage unit, false to decline to bid.</param>
    static async Task PlayUntil(Func<bool> isDone, bool shouldBid = true)
    {
        while (!isDone())
        {
            PlayOneStep(shouldBid);
            await Wait.Seconds(StepSeconds);
        }
    }

    /// <summary>Does what leads on from the current page: skips an animation, presses a button, or closes the popups.</summary>
    /// <param name="shouldBid">True to bid if the player can bid now, false to decline.</param>
    static void PlayOneStep(bool shouldBid)
    {
        if (GameData.Pages.currentPage == AuctionPageNames.Inspect)
            World.Current.Scenes.Find<AuctionInspectView>()!.Skip();
        else if (GameData.Pages.currentPage == AuctionPageNames.CameraAnimation)
            Send(new TriggerSkipAuctionCameraAnimation(doSkip: true));
        else if (FindContinueButton(shouldBid) is { } continueButton)
            continueButton.Click();
        else if (GameData.Pages.HasPopupOpen)
            Send(new TriggerClosePopup(closeAllPopups: true));
    }

    /// <summary>Returns the button that leads on. If there are several, the one that comes first in <see cref="continueButtonNames"/>.</summary>
    static Button? FindContinueButton(bool shouldBid)
    {
        var usableButtons = World.Current.Scenes.FindAll<Button>().FindAll(static button => button is { IsInteractable: true, CanBeTapped: true });
        foreach (var name in continueButtonNames.Append(shouldBid ? "bid" : "pass"))
            if (usableButtons.Find(button => button.Object.Name == name) is { } continueButton)
                return continueButton;
        return null;
    }
}
