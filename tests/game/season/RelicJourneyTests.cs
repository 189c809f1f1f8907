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

    /// <summary>Plays an auction, and loads the season's relics before all other items.</summary>
    void PlayAndLoadRelics(string auctionId)
    {
        EnterAuction(auctionId);
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Haul, static _ => true);
        var relics = Vantor.CurrentSeason.AllSeasonsSettings.GetCurrentSeason(GameTimeController.GetServerCurrentTime())!.relicItems;
        foreach (var item in GameData.Haul.allItems
            .Where(foundItem => Array.Exists(relics, relic => relic.itemConfigId == foundItem.itemConfigId)))
            World.Scenes.Find<HaulController>()!.OnItemClicked(item);
        FinishAuction(static _ => true);
    }

    [Fact]
    public void Collecting_a_relic_adds_its_season_points_once_despite_a_game_restart()
    {
        StartInCityWith(static state => (state.playerWallet.Coins, state.playerWallet.energy, state.playerInventory.itemsLimitCount) = (500_000, 500, 200));
        DisableNetworthPopups();
        OpenSeasonPage();
        Press(RelicViews[0].goButton);
        RunUntil(static () => Pages.currentPage == BaseGameplayPin.PAGE_GAMEPLAY_INFO);
        var auction = GameData.MapPins.selectedPin!.gameplayPinData.auctionsData[0].auctionId;
        RunSeconds(1);
        PlayAndLoadRelics(auction);
        while (Vantor.CurrentSeason.CountRelicsToCollect() == 0)
        {
            // waits for two hours, because the auction is closed that long after each visit
            SpendTimeInBackground(TimeSpan.FromHours(2.1));
            DisableNetworthPopups();
            PlayAndLoadRelics(auction);
        }

        var points = SeasonPass.points;
        OpenSeasonPage();
        var found = RelicViews.FindIndex(static bill => bill.currentState == RelicItemView.State.CAN_COLLECT);
        var relic = RelicViews[found].relicItem;
        Press(RelicViews[found].collectButton);
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityIsIdle();
        OpenSeasonPage();
        if (RelicViews[found].currentState == RelicItemView.State.CAN_COLLECT)
            Press(RelicViews[found].collectButton);
        RunUntil(() => RelicViews[found].currentState == RelicItemView.State.COLLECTED);
        Assert.True(RelicViews[found].foundStamp.IsActiveSelf);
        Assert.Equal(points + relic.points, SeasonPass.points);
        Assert.Equal(points + relic.points, ServerPlayer.playerSeasonPass.points);
    }
}
