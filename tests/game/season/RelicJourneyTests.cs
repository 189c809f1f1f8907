using Tests.Game.Auction;

namespace Tests.Game.Season;

/// <summary>Tests a relic, an item that brings points in the current season. The player wins it in the season's auction.</summary>
public sealed class RelicJourneyTests : AuctionGameTest
{
    static PlayerSeasonPassData Pass => Player.playerSeasonPass;

    SeasonPassMenu Page => World.Scenes.Find<SeasonPassMenu>()!;

    List<RelicItemView> Bills => Page.relics.Object.GetAllInBranch<RelicItemView>();

    void EnterHouse()
    {
        CityPages.Open(Vantor.CurrentSeason.Page);
        WaitFor(Vantor.CurrentSeason.Page);
        RunUntil(() => !Page.seasonPassScrollView.IsLanternMoving);
    }

    /// <summary>Plays an auction, and loads the season's relics before all other items.</summary>
    void Fetch(string auctionId)
    {
        Enter(auctionId);
        PlayUntil(static () => Pages.currentPage == AuctionPages.Haul, static _ => true);
        var relics = Vantor.CurrentSeason.Settings.GetCurrentSeason(GameTimeController.GetServerCurrentTime())!.relicItems;
        foreach (var item in DataContainers.Get<RuntimeHaulScriptable>().Data.allItems
            .Where(foundItem => Array.Exists(relics, relic => relic.itemConfigId == foundItem.itemConfigId)))
            World.Scenes.Find<HaulController>()!.OnItemClicked(item);
        PlayHome(static _ => true);
    }

    [Fact]
    public void What_is_found_where_the_bill_leads_brings_its_points_once_though_the_game_ends_meanwhile()
    {
        StartInCityWith(static state => (state.playerWallet.sc, state.playerWallet.energy, state.playerInventory.itemsLimitCount) = (500_000, 500, 200));
        DisableNetworthPopups();
        EnterHouse();
        Press(Bills[0].goButton);
        RunUntil(static () => Pages.currentPage == BaseGameplayPin.PAGE_GAMEPLAY_INFO);
        var auction = DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.selectedPin!.gameplayPinData.auctionsData[0].auctionId;
        RunSteps(60);
        Fetch(auction);
        while (Vantor.CurrentSeason.CountRelicsToCollect() == 0)
        {
            // waits for two hours, because the auction is closed that long after each visit
            SpendTimeInBackground(TimeSpan.FromHours(2.1));
            DisableNetworthPopups();
            Fetch(auction);
        }

        var points = Pass.points;
        EnterHouse();
        var found = Bills.FindIndex(static bill => bill.currentState == RelicItemView.State.CAN_COLLECT);
        var relic = Bills[found].relicItem;
        Press(Bills[found].collectButton);
        World.Post(HelperCore.ResetGame);
        RunUntilCityIsFree();
        EnterHouse();
        if (Bills[found].currentState == RelicItemView.State.CAN_COLLECT)
            Press(Bills[found].collectButton);
        RunUntil(() => Bills[found].currentState == RelicItemView.State.COLLECTED);
        Assert.True(Bills[found].stamp.ActiveSelf);
        Assert.Equal((points + relic.points, points + relic.points), (Pass.points, ServerPlayer.playerSeasonPass.points));
    }
}
