using Tests.Game.Auction;
using Tests.Game.City;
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

        // the player's only item costs 20 times as much as the most expensive kind of item that the flea market accepts
        var mostExpensiveKind = GameData.Items.items
            .Select(static kind => kind.Data)
            .Where(static kind => kind.IsTradable() && !kind.HasCollection())
            .MaxBy(static kind => kind.price)!;
        var treasure = new RuntimeItemData { playerItemId = "treasure", itemConfigId = mostExpensiveKind.id, price = 20 * mostExpensiveKind.price };
        RestartAndOpenTutorialPage(TutorialStageType.FleaMarket, player => player.playerInventory.itemsData = [treasure]);

        // the tutorial must show its text, but no hand that points at the item
        RunSeconds(1);
        Assert.NotNull(World.Scenes.Find<ActionBalloonObjectEffect>());
        Assert.Null(VisibleHand);

        // a tap beside the buttons must close the text
        var offerPanel = World.Scenes.Find<FleaMarketBuildingMenu>()!.slotView.fleaMarketOffersInputController;
        World.TapAt(offerPanel.Rect.WorldBounds.Min + Vector2.One);
        RunSteps(5);
        Assert.Null(World.Scenes.Find<ActionBalloonObjectEffect>());

        // at the next visit, the item has a fair price, so the hand must appear
        SetFairPrice(Player.playerInventory.itemsData[0]);
        LeaveTutorialPage();
        OpenTutorialPage(TutorialStageType.FleaMarket);
        RunSeconds(1);
        Assert.NotNull(VisibleHand);
    }

    /// <summary>Raises an item's price, beginning at 1, until it is fair for the current offer of the flea market.</summary>
    void SetFairPrice(RuntimeItemData item)
    {
        var stall = World.Scenes.Find<FleaMarketBuildingMenu>()!.slotView;
        item.price = 1;
        while (!stall.IsFairPrice(item))
        {
            Assert.InRange(item.price, 1, 1_000_000);
            item.price += 1 + item.price / 5;
        }
    }

    [Fact]
    public void Gallery_tutorial_shows_no_instruction_if_all_items_are_dirty()
    {
        StartInCity();

        // the player's only item is dirty
        RestartAndOpenTutorialPage(TutorialStageType.Gallery,
            static player => player.playerInventory.itemsData = [new() { playerItemId = "lamp", itemConfigId = "reading_lamp", state = ItemState.DIRTY }]);
        RunSeconds(1);
        Assert.Null(World.Scenes.Find<ActionBalloonObjectEffect>());
    }

    [Theory]
    [InlineData(TutorialStageType.College)]
    [InlineData(TutorialStageType.CityVisit)]
    public void Ignored_building_tutorial_is_shown_on_two_visits_and_then_never_again(TutorialStageType tutorial)
    {
        StartInCity();

        // on the first visit, leaves the page while the tutorial is still running
        RestartAndOpenTutorialPage(tutorial);
        AssertTutorialIsShownWithoutBlocking(tutorial);
        Assert.False(HasCompletedTutorial(tutorial));
        RunSteps(90);
        Assert.Equal(tutorial, Player.playerTutorials.currentTutorial);
        ReturnToCityWithoutTutorial();

        // on the second visit, waits until the tutorial ends by itself after 20 seconds
        OpenTutorialPage(tutorial);
        AssertTutorialIsShownWithoutBlocking(tutorial);
        Assert.False(HasCompletedTutorial(tutorial));
        RunSeconds(21);
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
        ReturnToCityWithoutTutorial();

        // now the tutorial must be completed, but that of the college only after the player has used its free appraisal
        if (tutorial is TutorialStageType.College)
            AssertFirstAppraisalIsStillFree();
        else
            WaitUntilCompletedOnServer(tutorial);
    }

    void WaitUntilCompletedOnServer(TutorialStageType tutorial)
    {
        RunUntil(() => HasCompletedTutorial(tutorial));
        RunSeconds(1);
        Assert.True(HasCompletedTutorialOnServer(tutorial));
    }

    /// <summary>Leaves the building, and checks that its tutorial has ended.</summary>
    void ReturnToCityWithoutTutorial()
    {
        LeaveTutorialPage();
        Assert.Empty(World.Scenes.FindAll<ObjectEffectBase>());
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
    }

    void LeaveTutorialPage()
    {
        while (!IsCityIdle)
            GoBack();
    }

    bool HasCompletedTutorialOnServer(TutorialStageType tutorial) => ServerPlayer.playerTutorials.CheckTutorialHasCompleted(tutorial);

    /// <summary>Checks that the player can still appraise one item for free in the college, and that the tutorial doesn't start again.</summary>
    void AssertFirstAppraisalIsStillFree()
    {
        // enters the college, which must not show the tutorial any more
        OpenTutorialPage(TutorialStageType.College);
        RunSeconds(1.5f);
        Assert.Null(World.Scenes.Find<ActionBalloonObjectEffect>());
        var freeAppraisal = Vantor.College.CollegeSlotController.FreeHurryUpInTutorial;
        Assert.True(freeAppraisal.IsAvailable);

        // appraises an item, which uses up the free appraisal, but must not start the tutorial
        var items = World.Scenes.Find<Vantor.College.CollegeController>()!.inventory.uiItemList.optionalItemScrollView.myItems;
        Press(items[0]);
        RunUntil(() => !freeAppraisal.IsAvailable);
        RunSeconds(1);
        Assert.Null(World.Scenes.Find<ActionBalloonObjectEffect>());
    }

    [Fact]
    public void College_tutorial_starts_at_level_5_and_earlier_ones_are_not_repeated()
    {
        TutorialStageType[] laterTutorials = [TutorialStageType.College, TutorialStageType.BidOrPass, TutorialStageType.Gallery,
            TutorialStageType.DutchAuction, TutorialStageType.Dismantle, TutorialStageType.League01];
        StartInCityWith(player =>
        {
            player.playerStatus.level = 4;
            foreach (var tutorial in laterTutorials)
                player.playerTutorials.GetTutorialStageData(tutorial).hasComplete = false;
        });

        // at level 4, no tutorial may start in the city
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);

        // the player already knows both power-ups of this auction, so no tutorial may explain them
        RequestAuctionEntry("coast_1");
        PlayUntilPage(AuctionPageNames.Auction);
        AssertPowerUpHasNormalPrice<KickPowerUp>();
        AssertPowerUpHasNormalPrice<CalculatorPowerUp>();
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
        Assert.Null(World.Scenes.Find<ActionBalloonObjectEffect>());
        PlayUntilBackInCity();

        // at level 5, the tutorial of the college must start
        ChangePlayer(static player => player.playerStatus.level = 5, alsoInGame: false);
        ReopenGame();
        WaitForCityAndClosePopups();
        OpenTutorialPage(TutorialStageType.College);
        AssertTutorialIsShownWithoutBlocking(TutorialStageType.College);
    }

    /// <summary>Checks that the player can use a power-up, and must pay for it. It would be free of charge during its tutorial.</summary>
    void AssertPowerUpHasNormalPrice<T>() where T : AuctionPowerUpBase
    {
        var powerUp = World.Scenes.Find<T>(withInactive: true)!;
        Assert.True(powerUp.Object.IsActiveSelf);
        Assert.False(powerUp.IsFree());
    }

    [Fact]
    public void Tutorial_completed_during_another_request_stays_completed()
    {
        StartInCity();

        // sends two requests at the same time, each of which completes a tutorial
        var tutorials = Player.playerTutorials;
        var firstRequest = tutorials.SetTutorialHasCompleted([TutorialStageType.Ranking]);
        var secondRequest = tutorials.SetTutorialHasCompleted([TutorialStageType.Networth]);

        // the first response doesn't contain the second tutorial yet
        WaitForTask(firstRequest);
        Assert.False(secondRequest.IsCompleted);

        // in the game, both tutorials must stay completed
        Assert.True(HasCompletedTutorial(TutorialStageType.Ranking));
        Assert.True(HasCompletedTutorial(TutorialStageType.Networth));

        // the second tutorial must be completed on the server, too
        WaitForTask(secondRequest);
        Assert.True(HasCompletedTutorialOnServer(TutorialStageType.Networth));
    }

    [Fact]
    public void Dutch_auction_tutorial_pauses_the_price_before_another_bidder_bids()
    {
        // closes the game during the tutorial, which must start again in the next auction
        StartInCity();
        RestartAndOpenTutorialPage(TutorialStageType.DutchAuction);
        ReopenGame();
        WaitForCityAndClosePopups();
        RestartAndOpenTutorialPage(TutorialStageType.DutchAuction);
        var unit = (ClassicAuctionUnitModel)Auction.GetCurrentUnit();

        // while the tutorial points at a rival with an arrow, the price must not change
        RunUntil(static () => World.Current.Scenes.Find<ArrowObjectEffect>() is not null);
        var price = unit.nextBidValue;
        RunSeconds(4);
        Assert.Equal(price, unit.nextBidValue);
        Assert.False(unit.WasBiddenOn);

        // the player does nothing, so the rival bids, and the tutorial ends without being completed
        RunUntil(() => unit.WasBiddenOn);
        Assert.False(unit.lastBidderIsPlayer);
        RunUntil(static () => Player.playerTutorials.currentTutorial == TutorialStageType.None);
        Assert.False(HasCompletedTutorial(TutorialStageType.DutchAuction));
    }
}
