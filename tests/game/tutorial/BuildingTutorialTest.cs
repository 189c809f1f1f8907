using Tests.Game.Auction;
using Tests.Game.City;
using Vantor.FleaMarket;

namespace Tests.Game.Tutorial;

/// <summary>Base class for tests of the tutorials that start when a player enters a building for the first time.</summary>
public abstract class BuildingTutorialTest(SamplePlayerProgress progress) : AuctionGameTest(progress)
{
    static TutorialController Tutorials => GameData.Get<RuntimePlayerTutorialScriptable>().currentTutorialController!;

    protected static HandObjectEffect? VisibleGlove =>
        World.Current.Scenes.Find<HandObjectEffect>() is { handContent.Object.IsActiveInHierarchy: true } glove ? glove : null;

    protected static bool HasCompletedTutorial(TutorialStageType tutorial) => Player.playerTutorials.CheckTutorialHasCompleted(tutorial);

    protected static string GetRouteName(TutorialStageType tutorial) => $"lesson {tutorial}";

    /// <summary>Restarts the game with a player who hasn't completed this tutorial yet, and enters its building.</summary>
    protected void EnterBuildingWithTutorial(TutorialStageType tutorial, Action<PlayerData>? prepare = null)
    {
        var route = PageNavigator.FindPageRoute(GetRouteName(tutorial))!;
        var state = ServerPlayer;
        route.PrepareTestPlayer!(state);
        prepare?.Invoke(state);
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        World.PostToMainThread(HelperCore.ResetGame);
        WaitForCityAndClosePopups();
        WaitForTask(route.OpenPage!());
    }

    /// <summary>Checks that the tutorial shows its text, and that the player can tap everything nevertheless.</summary>
    protected void AssertTutorialIsShownWithoutBlocking(TutorialStageType tutorial)
    {
        RunSteps(10);
        Assert.True(World.Scenes.Find<ActionBalloonObjectEffect>() is not null && (VisibleGlove is not null || tutorial is TutorialStageType.FleaMarket),
            $"{tutorial} isn't shown");
        Assert.True(InteractionManager.Instance.InteractionEnabled);
        Assert.False(GameData.InputState.lockInputs);
    }

    /// <summary>Does the last step of tutorials that don't show it to the player.</summary>
    void FinishLastAction(TutorialStageType tutorial)
    {
        if (tutorial is TutorialStageType.College or TutorialStageType.Dismantle)
            PressContinueButton(wantsUnit: true, Key.Enter);
        if (tutorial is TutorialStageType.FleaMarket && World.Scenes.Find<FleaMarketBuildingMenu>()!.slotView is var stall)
            Press(stall.inputBackgrounds[stall.fleaMarketSlotData.request].Object.Find("plus")!.Get<Button>()!);
        if (tutorial is not TutorialStageType.Gallery)
            return;

        // closes the popup that appears if the gallery's first room is full
        if (Pages.HasPopupOpen)
        {
            GoBack();
            RunSeconds(1);
        }

        var view = World.Scenes.FindAll<ItemView>().Find(static view => view.GetCollider() is not null)!;
        World.Tap(World.Cameras.WorldToScreen(view.GetCollider()!.WorldBounds.Centre));
        RunSeconds(0.5f);
        foreach (var button in (string[])["away", "publish"])
        {
            Press(World.Scenes.FindObject(button)!.GetInBranch<Button>()!);
            RunSeconds(0.5f);
        }
    }

    /// <summary>Plays a whole building tutorial by doing what the pointing hand shows, and checks its results on the server.</summary>
    protected void CompleteTutorial(TutorialStageType tutorial)
    {
        StartInCity();
        // advances the clock into the next league week, in which the player hasn't shown any items yet
        if (tutorial is TutorialStageType.League01)
            Clock.Advance(TimeSpan.FromHours(2));
        EnterBuildingWithTutorial(tutorial);
        AssertTutorialIsShownWithoutBlocking(tutorial);
        foreach (var screen in (Vector2[])[new(1024, 768), Canvas.ReferenceSize])
        {
            World.Ui.ScreenSizeInPixels = screen;
            RunSteps(75);
            BalloonAssertions.AssertNothingIsCovered(World);
        }

        var wallet = Player.playerWallet;
        var coins = wallet.Coins;
        var gems = wallet.Gems;
        var before = (wallet.powerUpKick, wallet.powerUpCalculator, wallet.powerUpWallet);
        var steps = new List<string>();
        for (var looks = 0; !HasCompletedTutorial(tutorial); looks++)
        {
            Assert.True(looks < 30, $"{tutorial}: playing {Tutorials.currentStagePlaying}, step {Tutorials.GetTutorial(TutorialId.Create(tutorial))!.currentSate}, page {Pages.currentPage}, popup {Pages.GetCurrentPopup()}\n{string.Join('\n', steps)}");
            if (VisibleGlove is { } glove)
            {
                steps.Add(glove.effectReferences.targetObject.Name);
                var position = glove.handContent.Object.Position with { Z = 0 };
                var isTap = glove.effectSettings.handEffectType == HandEffectType.CLICK;
                FollowTutorialGlove(glove);
                RunSteps(12);

                // taps a second time, as many players do
                if (isTap)
                    World.Tap(position);
            }
            else
                FinishLastAction(tutorial);
            RunSteps(80);
        }

        var server = ServerPlayer;
        Assert.True(server.playerTutorials.CheckTutorialHasCompleted(tutorial));

        // the power-ups that the tutorial has used must still be there, because they are free
        Assert.Equal(before, (server.playerWallet.powerUpKick, server.playerWallet.powerUpCalculator, server.playerWallet.powerUpWallet));
        if (tutorial is TutorialStageType.College or TutorialStageType.Dismantle)
            Assert.Equal(gems, server.playerWallet.Gems);
        if (tutorial is TutorialStageType.GuessThePrice)
            Assert.Equal(1, GameData.Get<RuntimeGuessThePriceScriptable>().Data.correctGuesses);
        if (tutorial is TutorialStageType.Building)
        {
            Assert.Equal(coins, server.playerWallet.Coins);
            Assert.Equal(BuildingStatus.NORMAL, server.playerCity.buildingsData
                    .Find(static building => building.buildingType == BuildingType.RENT_HOUSE)!.cityBuildingStatus);
        }

        RunSteps(10);
        Assert.Empty(World.Scenes.FindAll<ObjectEffectBase>());
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
    }
}
