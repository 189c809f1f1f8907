using Tests.Game.Auction;

namespace Tests.Game.Tutorial;

/// <summary>Tests a new player who ignores the tutorials and enters the first buildings alone.</summary>
public sealed class FirstBuildingsTests() : AuctionGameTest(isTaught: true)
{
    static bool HasCompletedTutorial(TutorialStageType tutorial) => Player.playerTutorials.CheckTutorialHasCompleted(tutorial);

    static bool IsBalloonShown => World.Current.Scenes.Find<ActionBalloonObjectEffect>() is not null;

    [Fact]
    public void Rent_house_stays_free_and_calculator_tutorial_repeats_when_tutorials_are_ignored()
    {
        World.GetSingleton<UrlOpener>().SystemUrlHandler = static _ => true;
        StartGame();
        RunUntilCityLoaded();
        RunUntil(static () => World.Current.Scenes.Find<HandObjectEffect>() is not null);
        GuidedTutorial.Abort();
        PlayUntil(static () => IsBackInCity, static _ => true);
        Assert.False(HasCompletedTutorial(TutorialStageType.Building));

        City.GetLotView(Player.playerCity.GetFreeLotView())!.OnTapLot();
        WaitForPage(CityPages.BuildMenu);
        RunUntil(static () => IsBalloonShown);

        // opens the description of a building, during which the tutorial must be hidden
        var card = World.Scenes.FindAll<BuildingButton>().Find(static card => card.GetBuildingType() == BuildingType.RENT_HOUSE)!;
        card.OnClick();
        WaitForPage(CityPages.BuildingInfo);
        RunSeconds(0.5f);
        Assert.Empty(World.Scenes.FindAll<ObjectEffectBase>());
        GoBack();
        RunUntil(static () => IsBalloonShown);

        // waits until the tutorial ends by itself, because the player does nothing
        RunSteps(21 * 60);
        Assert.False(IsBalloonShown);
        var coins = Player.playerWallet.Coins;
        Assert.Equal("FREE", card.txtPrice.Content);
        var from = card.Rect.WorldBounds.Centre;
        var lot = World.Cameras.WorldToScreen(City.SelectedLot!.Object.Position);
        Drag(from, new Vector2(lot.X, lot.Y) - from);
        RunUntil(static () => IsCityIdle && Player.playerCity.buildingsData
            .Exists(static building => building is { buildingType: BuildingType.RENT_HOUSE, cityBuildingStatus: BuildingStatus.NORMAL }));
        Assert.True(HasCompletedTutorial(TutorialStageType.Building));
        Assert.Equal(coins, ServerPlayer.playerWallet.Coins);
        Assert.Equal(coins, Player.playerWallet.Coins);

        // plays an auction to reach the next level; the tutorials of its new features follow in the next auctions, one in each
        PlayUntil(static () => IsBackInCity, static _ => true);
        Assert.InRange(Player.playerStatus.level, 2, 3);

        // opens the panel of an auction on the map, where the tutorial must not start yet
        HelperCore.GoToAuctionPin("coast_1", skipsAnimation: true, enterPin: true);
        WaitForPage(BaseGameplayPin.PAGE_GAMEPLAY_INFO);
        RunSeconds(1);
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
        RequestAuctionEntry("coast_1");
        RunUntil(static () => IsBalloonShown);
        Assert.Equal(TutorialStageType.PowerUpCalculator, Player.playerTutorials.currentTutorial);
        Assert.False(World.Scenes.Find<KickPowerUp>(withInactive: true)!.Object.IsActiveSelf);
        PlayUntil(static () => IsBackInCity, static _ => false);

        // enters another auction, in which the ignored tutorial must start once more
        RequestAuctionEntry("coast_1");
        RunUntil(static () => IsBalloonShown);
        Assert.Equal(TutorialStageType.PowerUpCalculator, Player.playerTutorials.currentTutorial);
        PlayUntil(static () => IsBackInCity, static _ => false);
    }
}
