using Tests.Game.Net;

namespace Tests.Game.Auction;

/// <summary>Tests entering an auction while the server refuses the entry, or its response gets lost.</summary>
public sealed class AuctionEntryTests : AuctionGameTest
{
    [Fact]
    public void Failed_auction_entry_returns_to_the_auction_info_and_costs_no_energy()
    {
        StartInCity();
        var energyBefore = Player.playerWallet.energy;

        // lets the request for the entry fail with all its repetitions, for which 9 faults are enough
        FailNextRequests(9, FaultyProxy.Fault.Status500);
        RequestAuctionEntry("coast_1");
        RunUntil(static () => Pages.GetCurrentPopup() == "IN_AUCTION_NOT_ENTERED");

        // the page about the auction must be open below this popup, and the player must have paid nothing
        RunSteps(200);
        Assert.Equal(BaseGameplayPin.PAGE_GAMEPLAY_INFO, Pages.currentPage);
        Assert.Equal(energyBefore, ServerPlayer.playerWallet.energy);

        // the player must be able to enter as soon as the server works again
        Proxy.NextFaults.Clear();
        EnterAuction();
    }

    [Fact]
    public void Popups_queued_for_the_city_do_not_block_an_auction()
    {
        StartInCity();

        // queues two popups, which must wait because the settings are open
        Send(new TriggerOpenPopup(PopupSettings.PageName));
        string[] queuedPopups = ["IN_AUCTION_UNKNOWN", "IN_AUCTION_UNSETTLED"];
        foreach (var popup in queuedPopups)
            Send(new TriggerQueuedUIPage(popup, canAccumulate: false));

        // enters an auction while they are still waiting
        EnterAuction();
        PlayUntilPage(AuctionPageNames.Auction);

        // another popup must nevertheless open during the auction
        Send(new TriggerOpenPopup(PopupNews.PageName));
        RunUntil(static () => World.Current.Scenes.Find<PopupNews>() is { thisPage.isPageEnabled: true });
        RunSeconds(2);

        // when the player closes it, the bidding must go on
        GoBack();
        RunUntil(static () => ((ClassicAuctionUnitModel)Auction.GetCurrentUnit()).WasBiddenOn);

        // the queued popups must open after the auction
        foreach (var popup in queuedPopups)
            PlayUntil(() => Pages.IsTopPopup(popup));
    }

    /// <param name="lostResponses">How many responses of the server get lost. The game repeats the request after each of them.</param>
    /// <param name="givesUp">True if so many responses get lost that the game stops repeating the request.</param>
    [Theory]
    [InlineData(2, false)]
    [InlineData(9, true)]
    public void Auction_entry_is_paid_only_once_if_its_response_is_lost(int lostResponses, bool givesUp)
    {
        StartInCity();
        var energyBefore = Player.playerWallet.energy;
        var energyAfterPayment = energyBefore - EntryEnergy;

        // the server receives each request, but its responses get lost: the first one completely, and the others in part
        FailNextRequests(1, FaultyProxy.Fault.ClosedBeforeResponse);
        FailNextRequests(lostResponses - 1, FaultyProxy.Fault.ClosedDuringResponse);
        if (givesUp)
            AssertFailedEntryIsPaid(energyAfterPayment);

        // however often the game has sent the request, the player must pay only once
        EnterAuction();
        Assert.Equal(energyAfterPayment, ServerPlayer.playerWallet.energy);
    }

    /// <summary>Tries to enter an auction until the game gives up. It must then learn from the server that the player has already paid.</summary>
    void AssertFailedEntryIsPaid(int energyAfterPayment)
    {
        RequestAuctionEntry("coast_1");
        RunUntil(static () => Pages.GetCurrentPopup() == "IN_AUCTION_NOT_ENTERED");

        // from now on, responses arrive again
        Proxy.NextFaults.Clear();
        RunSteps(200);
        Assert.Equal(energyAfterPayment, Player.playerWallet.energy);
        Assert.True(AuctionRequests.HasUnusedPaidEntry(Player.playerGameplayData.GetAuctionData("coast_1")));
    }

    /// <param name="steps">Number of steps after which the game restarts while the player is on the way into the auction.</param>
    [Theory]
    [InlineData(2)]
    [InlineData(20)]
    [InlineData(45)]
    [InlineData(70)]
    [InlineData(100)]
    [InlineData(180)]
    public void Restarting_the_game_while_entering_an_auction_leads_back_to_the_city(int steps)
    {
        StartInCity();
        var energyBefore = Player.playerWallet.energy;
        RequestAuctionEntry("coast_1");
        StepWorld(steps);
        ReopenGame();
        RunUntilCityIsIdle();
        RunSteps(200);

        // the scene of the auction must be gone, and no loading screen may be visible any more
        Assert.Equal([GameSceneNames.Loading, GameSceneNames.City], World.Scenes.Loaded.Select(static scene => scene.Name));
        Assert.DoesNotContain(World.Scenes.Find<UILoadingScreen>()!.dictionaryLoadingScreen, static screen => screen.Value.showCount > 0);

        // if the auction had already started, a popup says that it is over
        var hadAuctionStarted = Pages.GetCurrentPopup() == "IN_AUCTION_LEFT";
        if (hadAuctionStarted)
            GoBack();
        RunSeconds(1);
        Assert.True(IsCityIdle);

        // the player must pay for the next entry only if the first one has led into the auction
        EnterAuction();
        var paidEntries = hadAuctionStarted ? 2 : 1;
        Assert.Equal(energyBefore - paidEntries * EntryEnergy, ServerPlayer.playerWallet.energy);
    }
}
