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

    /// <summary>Plays a whole auction in which the player buys all units, and takes home all relics of the season.</summary>
    void PlayAuctionAndTakeRelicsHome(string auctionId)
    {
        EnterAuction(auctionId);
        PlayUntilPage(AuctionPageNames.Haul, wantsUnit: static _ => true);

        // loads the relics onto the car first, because it may not have space for all items
        var season = Vantor.CurrentSeason.AllSeasonsSettings.GetCurrentSeason(GameTimeController.GetServerCurrentTime())!;
        foreach (var relic in GameData.Haul.allItems.Where(IsRelic))
            World.Scenes.Find<HaulController>()!.OnItemClicked(relic);
        FinishAuction(wantsUnit: static _ => true);

        bool IsRelic(RuntimeItemData item) => Array.Exists(season.relicItems, relic => relic.itemConfigId == item.itemConfigId);
    }

    [Fact]
    public void Collecting_a_relic_adds_its_season_points_once_despite_a_game_restart()
    {
        StartWithMoneyAndSpace();
        FindRelic();
        OpenSeasonPage();
        var relicIndex = RelicViews.FindIndex(static relic => relic.currentState == RelicItemView.State.CAN_COLLECT);
        var expectedPoints = SeasonPass.points + GetRelicView().relicItem.points;

        // collects the relic's points, and restarts the game at once. The server may or may not have received the request
        Press(GetRelicView().collectButton);
        ReopenGame();
        RunUntilCityIsIdle();

        // if the server hasn't received the request, the player can collect the points now
        OpenSeasonPage();
        if (GetRelicView().currentState == RelicItemView.State.CAN_COLLECT)
            Press(GetRelicView().collectButton);

        // in both cases, the points must have been added once
        RunUntil(() => GetRelicView().currentState == RelicItemView.State.COLLECTED);
        Assert.True(GetRelicView().foundStamp.IsActiveSelf);
        Assert.Equal(expectedPoints, SeasonPass.points);
        Assert.Equal(expectedPoints, ServerPlayer.playerSeasonPass.points);

        RelicItemView GetRelicView() => RelicViews[relicIndex];
    }

    /// <summary>Starts with a player who can afford all units of an auction, and has space for all their items.</summary>
    void StartWithMoneyAndSpace()
    {
        StartInCityWith(static player =>
        {
            player.playerWallet.Coins = 500_000;
            player.playerWallet.energy = 500;
            player.playerInventory.itemsLimitCount = 200;
        });
        DisableNetworthPopups();
    }

    /// <summary>Plays the season's auction again and again until the player has found a relic.</summary>
    void FindRelic()
    {
        // the button beside a relic leads to this auction on the map
        OpenSeasonPage();
        Press(RelicViews[0].goButton);
        RunUntil(static () => Pages.currentPage == BaseGameplayPin.PAGE_GAMEPLAY_INFO);
        var auctionId = GameData.MapPins.selectedPin!.gameplayPinData.auctionsData[0].auctionId;
        RunSeconds(1);

        PlayAuctionAndTakeRelicsHome(auctionId);
        while (Vantor.CurrentSeason.CountRelicsToCollect() == 0)
        {
            // after each visit, the auction is closed for two hours. The game may restart in this time, which would bring back the popups
            SpendTimeInBackground(TimeSpan.FromHours(2.1));
            DisableNetworthPopups();
            PlayAuctionAndTakeRelicsHome(auctionId);
        }
    }
}
