using Tests.Game.Auction;

namespace Tests.Game.Season;

/// <summary>Tests a relic, an item that brings points in the current season. The player wins it in the season's auction.</summary>
public sealed class RelicJourneyTests : AuctionGameTest
{
    static PlayerSeasonPassData SeasonPass => Player.playerSeasonPass;

    SeasonPassMenu SeasonPage => World.Scenes.Find<SeasonPassMenu>()!;

    List<RelicItemView> RelicViews => SeasonPage.relicPosters.Object.GetAllInBranch<RelicItemView>();

    void OpenSeasonPage()
    {
        CityPages.OpenPage(Vantor.CurrentSeason.SeasonPageName);
        WaitForPage(Vantor.CurrentSeason.SeasonPageName);
        RunUntil(() => !SeasonPage.seasonPassScrollView.IsLanternMoving);
    }

    /// <summary>Plays an auction in which the player buys all units, and loads the season's relics before all other items.</summary>
    void PlayAndLoadRelics(string auctionId)
    {
        EnterAuction(auctionId);
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Haul, wantsUnit: static _ => true);

        var relics = Vantor.CurrentSeason.AllSeasonsSettings.GetCurrentSeason(GameTimeController.GetServerCurrentTime())!.relicItems;
        var foundRelics = GameData.Haul.allItems.Where(item => Array.Exists(relics, relic => relic.itemConfigId == item.itemConfigId));
        foreach (var foundRelic in foundRelics)
            World.Scenes.Find<HaulController>()!.OnItemClicked(foundRelic);
        FinishAuction(wantsUnit: static _ => true);
    }

    [Fact]
    public void Collecting_a_relic_adds_its_season_points_once_despite_a_game_restart()
    {
        // the player can afford all units, and has space for all items
        StartInCityWith(static player =>
        {
            player.playerWallet.Coins = 500_000;
            player.playerWallet.energy = 500;
            player.playerInventory.itemsLimitCount = 200;
        });
        DisableNetworthPopups();
        FindRelic();

        // restarts the game while the points are being collected. The request may or may not have reached the server
        var pointsBefore = SeasonPass.points;
        OpenSeasonPage();
        var relicIndex = RelicViews.FindIndex(static poster => poster.currentState == RelicItemView.State.CAN_COLLECT);
        var expectedPoints = pointsBefore + RelicViews[relicIndex].relicItem.points;
        Press(RelicViews[relicIndex].collectButton);
        ReopenGame();
        RunUntilCityIsIdle();

        // collects the points now if the request has not reached the server; they must have been added once
        OpenSeasonPage();
        if (RelicViews[relicIndex].currentState == RelicItemView.State.CAN_COLLECT)
            Press(RelicViews[relicIndex].collectButton);
        RunUntil(() => RelicViews[relicIndex].currentState == RelicItemView.State.COLLECTED);
        Assert.True(RelicViews[relicIndex].foundStamp.IsActiveSelf);
        Assert.Equal(expectedPoints, SeasonPass.points);
        Assert.Equal(expectedPoints, ServerPlayer.playerSeasonPass.points);
    }

    /// <summary>Goes from a relic's poster to the season's auction, and plays it until the player has won a relic.</summary>
    void FindRelic()
    {
        OpenSeasonPage();
        Press(RelicViews[0].goButton);
        RunUntil(static () => Pages.currentPage == BaseGameplayPin.PAGE_GAMEPLAY_INFO);
        var auctionId = GameData.MapPins.selectedPin!.gameplayPinData.auctionsData[0].auctionId;
        RunSeconds(1);

        PlayAndLoadRelics(auctionId);
        while (Vantor.CurrentSeason.CountRelicsToCollect() == 0)
        {
            // waits for two hours, because the auction is closed that long after each visit
            SpendTimeInBackground(TimeSpan.FromHours(2.1));
            DisableNetworthPopups();
            PlayAndLoadRelics(auctionId);
        }
    }
}
