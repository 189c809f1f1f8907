using Tests.Game.Auction;
using Vantor.FleaMarket;

namespace Tests.Game.Tutorial;

/// <summary>Tests the tutorials of buildings. They are shown until the player completes them or ignores them on two visits, and never block taps.</summary>
public sealed class BuildingTutorialJourneyTests() : BuildingTutorialTest(SamplePlayerProgress.Full)
{
    /// <summary>All tutorials that start in a building, except for that of the vault, because the player has already won all its items.</summary>
    public static TheoryData<TutorialStageType> BuildingTutorials =>
        [.. new DatabaseGlobalSettingsScriptable(new(ContentFolder.GetSubfolderPath("settings")))
            .Get<SettingsTutorialsConfigScriptable>().Data.tutorialsOrder[^1].tutorialOrderList.Except([TutorialStageType.Big5])];

    [Theory]
    [MemberData(nameof(BuildingTutorials))]
    public void Following_the_instructions_completes_a_building_tutorial(TutorialStageType tutorial) => CompleteTutorial(tutorial);

    [Fact]
    public void Flea_market_tutorial_suggests_an_item_only_at_a_fair_price()
    {
        StartInCity();
        var dearest = GameData.Items.items
            .Select(static kind => kind.Data)
            .Where(static kind => kind.IsTradable() && !kind.HasCollection())
            .MaxBy(static kind => kind.price)!;
        EnterBuildingWithTutorial(TutorialStageType.FleaMarket, state =>
        {
            state.playerInventory.itemsData = [new() { playerItemId = "treasure", itemConfigId = dearest.id, price = 20 * dearest.price }];
        });
        RunSeconds(1);
        Assert.NotNull(World.Scenes.Find<ActionBalloonObjectEffect>());
        Assert.Null(VisibleGlove);
        var stall = World.Scenes.Find<FleaMarketBuildingMenu>()!.slotView;
        var item = Player.playerInventory.itemsData[0];
        for (item.price = 1; !stall.IsFairPrice(item); item.price += 1 + item.price / 5)
            Assert.InRange(item.price, 1, 1_000_000);
        while (!IsCityIdle)
            GoBack();
        WaitForTask(PageNavigator.FindPageRoute(GetRouteName(TutorialStageType.FleaMarket))!.OpenPage!());
        RunSeconds(1);
        Assert.NotNull(VisibleGlove);
    }

    [Fact]
    public void Gallery_tutorial_shows_no_instruction_if_all_items_are_dirty()
    {
        StartInCity();
        EnterBuildingWithTutorial(TutorialStageType.Gallery,
            static state => state.playerInventory.itemsData = [new() { playerItemId = "lamp", itemConfigId = "reading_lamp", state = ItemState.DIRTY }]);
        RunSeconds(1);
        Assert.Null(World.Scenes.Find<ActionBalloonObjectEffect>());
    }

    [Theory]
    [InlineData(TutorialStageType.College)]
    [InlineData(TutorialStageType.CityVisit)]
    public void Ignored_building_tutorial_is_shown_on_two_visits_and_then_never_again(TutorialStageType tutorial)
    {
        StartInCity();
        EnterBuildingWithTutorial(tutorial);
        for (var visit = 1; visit <= 2; visit++)
        {
            AssertTutorialIsShownWithoutBlocking(tutorial);
            Assert.False(HasCompletedTutorial(tutorial));

            // on the second visit, stays inside until the tutorial ends by itself
            RunSteps(visit == 1 ? 90 : 21 * 60);
            Assert.Equal(visit == 1 ? tutorial : TutorialStageType.None, Player.playerTutorials.currentTutorial);
            while (!IsCityIdle)
                GoBack();
            Assert.Empty(World.Scenes.FindAll<ObjectEffectBase>());
            Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
            if (visit == 1)
                WaitForTask(PageNavigator.FindPageRoute(GetRouteName(tutorial))!.OpenPage!());
        }

        // enters the college again: the tutorial must have ended, but the first appraisal must still be free
        if (tutorial is TutorialStageType.College)
        {
            WaitForTask(PageNavigator.FindPageRoute(GetRouteName(tutorial))!.OpenPage!());
            RunSeconds(1.5f);
            Assert.Null(World.Scenes.Find<ActionBalloonObjectEffect>());
            Assert.True(Vantor.College.CollegeSlotController.FreeHurryUpInTutorial.IsAvailable);

            // uses the free appraisal, after which the tutorial must not start again
            Press(World.Scenes.Find<Vantor.College.CollegeController>()!.inventory.uiItemList.optionalItemScrollView.myItems[0]);
            RunUntil(static () => !Vantor.College.CollegeSlotController.FreeHurryUpInTutorial.IsAvailable);
            RunSeconds(1);
            Assert.Null(World.Scenes.Find<ActionBalloonObjectEffect>());
            return;
        }

        RunUntil(() => HasCompletedTutorial(tutorial));
        RunSeconds(1);
        Assert.True(ServerPlayer.playerTutorials.CheckTutorialHasCompleted(tutorial));
    }

    [Fact]
    public void College_tutorial_starts_at_level_5_and_earlier_ones_are_not_repeated()
    {
        TutorialStageType[] later = [TutorialStageType.College, TutorialStageType.BidOrPass, TutorialStageType.Gallery,
            TutorialStageType.DutchAuction, TutorialStageType.Dismantle, TutorialStageType.League01];
        StartInCityWith(state =>
        {
            state.playerStatus.level = 4;
            Array.ForEach(later, tutorial => state.playerTutorials.GetTutorialStageData(tutorial).hasComplete = false);
        });
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
        RequestAuctionEntry("coast_1");
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Auction, static _ => false);
        Assert.All((AuctionPowerUpBase[])[World.Scenes.Find<KickPowerUp>(withInactive: true)!, World.Scenes.Find<CalculatorPowerUp>(withInactive: true)!],
            static powerUp => Assert.Equal((true, false), (powerUp.Object.IsActiveSelf, powerUp.IsFree())));
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
        Assert.Null(World.Scenes.Find<ActionBalloonObjectEffect>());
        PlayUntil(static () => IsBackInCity, static _ => false);

        var state = ServerPlayer;
        state.playerStatus.level = 5;
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        World.PostToMainThread(HelperCore.ResetGame);
        WaitForCityAndClosePopups();
        WaitForTask(PageNavigator.FindPageRoute(GetRouteName(TutorialStageType.College))!.OpenPage!());
        AssertTutorialIsShownWithoutBlocking(TutorialStageType.College);
    }

    [Fact]
    public void Tutorial_completed_during_another_request_stays_completed()
    {
        StartInCity();
        var tutorials = Player.playerTutorials;
        var first = tutorials.SetTutorialHasCompleted([TutorialStageType.Ranking]);
        var second = tutorials.SetTutorialHasCompleted([TutorialStageType.Networth]);
        WaitForTask(first);
        Assert.True(!second.IsCompleted && HasCompletedTutorial(TutorialStageType.Ranking) && HasCompletedTutorial(TutorialStageType.Networth));
        WaitForTask(second);
        Assert.True(ServerPlayer.playerTutorials.CheckTutorialHasCompleted(TutorialStageType.Networth));
    }

    [Fact]
    public void Dutch_auction_tutorial_pauses_the_price_before_another_bidder_bids()
    {
        StartInCity();
        EnterBuildingWithTutorial(TutorialStageType.DutchAuction);

        // restarts the game during the tutorial, which must not count as an unsuccessful attempt
        World.PostToMainThread(HelperCore.ResetGame);
        WaitForCityAndClosePopups();
        EnterBuildingWithTutorial(TutorialStageType.DutchAuction);
        var unit = (ClassicAuctionUnitModel)Auction.GetCurrentUnit();
        RunUntil(static () => World.Current.Scenes.Find<ArrowObjectEffect>() is not null);
        var price = unit.nextBidValue;
        RunSteps(4 * 60);
        Assert.Equal(price, unit.nextBidValue);
        Assert.False(unit.WasBiddenOn);
        RunUntil(() => unit.WasBiddenOn);
        Assert.False(unit.lastBidderIsPlayer);
        RunUntil(static () => Player.playerTutorials.currentTutorial == TutorialStageType.None);
        Assert.False(HasCompletedTutorial(TutorialStageType.DutchAuction));
    }
}
