using Tests.Game.Auction;

namespace Tests.Game.Tutorial;

/// <summary>Tests a new player who ignores the tutorials and enters the first buildings alone.</summary>
public sealed class FirstBuildingsTests() : AuctionGameTest(isTaught: true)
{
    static bool HasCompletedTutorial(TutorialStageType tutorial) => Player.playerTutorials.CheckTutorialHasCompleted(tutorial);

    static bool IsBalloonShown => World.Current.Scenes.Find<ActionBalloonObjectEffect>() is not null;

    static BuildingSaveData? FinishedRentHouse => Player.playerCity.buildingsData
        .Find(static building => building is { buildingType: BuildingType.RENT_HOUSE, cityBuildingStatus: BuildingStatus.NORMAL });

    [Fact]
    public void Rent_house_stays_free_and_calculator_tutorial_repeats_when_tutorials_are_ignored()
    {
        StartAndSkipGuidedTutorials();

        // the rent house that the tutorial explains must be free, although the player has ignored the tutorial
        Assert.False(HasCompletedTutorial(TutorialStageType.Building));
        IgnoreTutorialOfBuildMenu();
        BuildFreeRentHouse();

        // closes the popups that have opened in the meantime, such as the one about a new level
        PlayUntilBackInCity(wantsUnit: static _ => true);
        Assert.InRange(Player.playerStatus.level, 2, 3);

        // at this level, the player gets the calculator, a power-up with its own tutorial
        IgnoreCalculatorTutorialInTwoAuctions();
    }

    /// <summary>Starts the game with a new player, skips the guided tutorials during the first auction, and plays this auction to its end.</summary>
    void StartAndSkipGuidedTutorials()
    {
        World.GetSingleton<UrlOpener>().SystemUrlHandler = static _ => true; // opens no web pages on this computer
        StartGame();
        RunUntilCityLoaded();

        // skips the guided tutorials as soon as the pointing hand appears
        RunUntil(static () => World.Current.Scenes.Find<HandObjectEffect>() is not null);
        GuidedTutorial.Abort();
        PlayUntilBackInCity(wantsUnit: static _ => true);
    }

    static BuildingButton FindRentHouseCard() =>
        World.Current.Scenes.FindAll<BuildingButton>().Find(static card => card.GetBuildingType() == BuildingType.RENT_HOUSE)!;

    /// <summary>Opens the build menu, and does nothing until its tutorial ends by itself.</summary>
    void IgnoreTutorialOfBuildMenu()
    {
        // taps a free lot, which opens the build menu. The tutorial shows a text in a speech balloon there
        var freeLotId = Player.playerCity.GetFreeLotView();
        City.GetLotView(freeLotId)!.OnTapLot();
        WaitForPage(CityPages.BuildMenu);
        RunUntil(static () => IsBalloonShown);

        AssertBuildingDescriptionHidesBalloon();

        // the tutorial ends by itself after 20 seconds
        RunSeconds(21);
        Assert.False(IsBalloonShown);
    }

    /// <summary>Opens the description of the rent house, which must hide the tutorial until the player returns to the build menu.</summary>
    void AssertBuildingDescriptionHidesBalloon()
    {
        FindRentHouseCard().OnClick();
        WaitForPage(CityPages.BuildingInfo);
        RunSeconds(0.5f);
        Assert.Empty(World.Scenes.FindAll<ObjectEffectBase>());
        GoBack();
        RunUntil(static () => IsBalloonShown);
    }

    /// <summary>
    /// Builds a rent house on the lot for which the build menu is open. This must cost nothing, and the tutorial of the menu must then count as completed.
    /// </summary>
    void BuildFreeRentHouse()
    {
        var card = FindRentHouseCard();
        var coinsBefore = Player.playerWallet.Coins;
        Assert.Equal("FREE", card.txtPrice.Content);

        // drags the card to the lot, and waits until the house is built
        var cardPosition = card.Rect.WorldBounds.Centre;
        var lotPosition = World.Cameras.WorldToScreen(City.SelectedLot!.Object.Position);
        Drag(from: cardPosition, offset: new Vector2(lotPosition.X, lotPosition.Y) - cardPosition);
        RunUntil(static () => IsCityIdle && FinishedRentHouse is not null);
        Assert.True(HasCompletedTutorial(TutorialStageType.Building));
        Assert.Equal(coinsBefore, ServerPlayer.playerWallet.Coins);
        Assert.Equal(coinsBefore, Player.playerWallet.Coins);
    }

    /// <summary>Plays two auctions without doing what the calculator's tutorial shows. The tutorial must start in both.</summary>
    void IgnoreCalculatorTutorialInTwoAuctions()
    {
        // opens the panel of an auction on the map, where the tutorial must not start yet
        HelperCore.GoToAuctionPin("coast_1", skipsAnimation: true, enterPin: true);
        WaitForPage(BaseGameplayPin.PAGE_GAMEPLAY_INFO);
        RunSeconds(1);
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);

        EnterAuctionWithCalculatorTutorial();

        // the other power-up, with which the player can kick out a rival, must not be available yet
        Assert.False(World.Scenes.Find<KickPowerUp>(withInactive: true)!.Object.IsActiveSelf);
        PlayUntilBackInCity();

        EnterAuctionWithCalculatorTutorial();
        PlayUntilBackInCity();
    }

    /// <summary>Enters an auction, and waits until the calculator's tutorial has started there.</summary>
    void EnterAuctionWithCalculatorTutorial()
    {
        RequestAuctionEntry("coast_1");
        RunUntil(static () => IsBalloonShown);
        Assert.Equal(TutorialStageType.PowerUpCalculator, Player.playerTutorials.currentTutorial);
    }
}
