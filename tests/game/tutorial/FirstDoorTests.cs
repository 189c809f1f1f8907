using Tests.Game.Auction;

namespace Tests.Game.Tutorial;

/// <summary>A newcomer who knows his way, and opens his first doors alone.</summary>
public sealed class FirstDoorTests() : AuctionGameTest(isTaught: true)
{
    static bool Knows(TutorialStageType lesson) => Player.playerTutorials.CheckTutorialHasCompleted(lesson);

    static bool SomebodySpeaks => World.Current.Scenes.Find<ActionBalloonObjectEffect>() is not null;

    [Fact]
    public void His_first_house_and_his_first_help_cost_nothing()
    {
        World.Slot<AddressOpener>().Launch = static _ => true;
        Start();
        RunUntilCity();
        RunUntil(static () => World.Current.Scenes.Find<HandObjectEffect>() is not null);
        LedPart.End();
        PlayUntil(static () => IsHome, static _ => true);
        Assert.False(Knows(TutorialStageType.Building));

        City.GetLotView(Player.playerCity.GetFreeLotView())!.OnTapLot();
        WaitFor(CityPages.BuildMenu);
        RunUntil(static () => SomebodySpeaks);
        // nobody speaks or points while he reads
        var card = World.Scenes.FindAll<BuildingButton>().Find(static card => card.GetBuildingType() == BuildingType.RENT_HOUSE)!;
        card.OnClick();
        WaitFor(CityPages.Info);
        Rest(30);
        Assert.Empty(World.Scenes.FindAll<ObjectEffectBase>());
        GoBack();
        RunUntil(static () => SomebodySpeaks);
        // he takes his time, and is left in peace
        Rest(21 * 60);
        Assert.False(SomebodySpeaks);
        var coins = Player.playerWallet.sc;
        Assert.Equal("FREE", card.txtPrice.Content);
        var (from, lot) = (card.Rect.World.Centre, World.Cameras.ToScreen(City.SelectedLot!.Object.Position));
        Drag(from, new Vector2(lot.X, lot.Y) - from);
        RunUntil(static () => IsCityFree && Player.playerCity.buildingsData.Exists(static one => one is { buildingType: BuildingType.RENT_HOUSE, cityBuildingStatus: BuildingStatus.NORMAL }));
        Assert.Equal((true, coins), (Knows(TutorialStageType.Building), ReadServer().playerWallet.sc));
        Assert.Equal(coins, Player.playerWallet.sc);

        // what a higher level has opened comes in the next auction, one thing in each
        PlayUntil(static () => IsHome, static _ => true);
        Assert.InRange(Player.playerStatus.level, 2, 3);
        // who only reads the offer is taught nothing yet
        HelperCore.GoToGameplayPin("coast_1", null, immediate: true, enterPin: true);
        WaitFor(BaseGameplayPin.PAGE_GAMEPLAY_INFO);
        Rest(60);
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
        GoTo("coast_1");
        RunUntil(static () => SomebodySpeaks);
        Assert.Equal(TutorialStageType.PowerUpCalculator, Player.playerTutorials.currentTutorial);
        Assert.False(World.Scenes.Find<KickPowerUp>(withInactive: true)!.Object.ActiveSelf);
        PlayUntil(static () => IsHome, static _ => false);

        // who left it alone hears of it once more
        GoTo("coast_1");
        RunUntil(static () => SomebodySpeaks);
        Assert.Equal(TutorialStageType.PowerUpCalculator, Player.playerTutorials.currentTutorial);
        PlayUntil(static () => IsHome, static _ => false);
    }
}
