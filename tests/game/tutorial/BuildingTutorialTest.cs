using Tests.Game.Auction;
using Tests.Game.City;
using Vantor.FleaMarket;

namespace Tests.Game.Tutorial;

/// <summary>Base class for tests of the tutorials that start when a player enters a building for the first time.</summary>
public abstract class BuildingTutorialTest(SamplePlayerProgress progress) : AuctionGameTest(progress)
{
    static TutorialController Tutorials => GameData.Get<RuntimePlayerTutorialScriptable>().currentTutorialController!;

    /// <summary>The tutorial's pointing hand, a white glove. Null if it is hidden.</summary>
    protected static HandObjectEffect? VisibleGlove
    {
        get
        {
            var glove = World.Current.Scenes.Find<HandObjectEffect>();
            return glove is { handContent.Object.IsActiveInHierarchy: true } ? glove : null;
        }
    }

    protected static bool HasCompletedTutorial(TutorialStageType tutorial) => Player.playerTutorials.CheckTutorialHasCompleted(tutorial);

    static PageRoute GetRoute(TutorialStageType tutorial) => PageNavigator.FindPageRoute($"lesson {tutorial}")!;

    /// <summary>Opens the page on which this tutorial takes place, starting in the city.</summary>
    protected void OpenTutorialPage(TutorialStageType tutorial) => WaitForTask(GetRoute(tutorial).OpenPage!());

    /// <summary>Restarts the game with a player who hasn't completed this tutorial yet, and enters its building.</summary>
    /// <param name="prepare">Makes further changes to the player's data on the server.</param>
    protected void EnterBuildingWithTutorial(TutorialStageType tutorial, Action<PlayerData>? prepare = null)
    {
        ChangePlayer(player =>
        {
            GetRoute(tutorial).PrepareTestPlayer!(player);
            prepare?.Invoke(player);
        }, alsoInGame: false);
        ReopenGame();
        WaitForCityAndClosePopups();
        OpenTutorialPage(tutorial);
    }

    /// <summary>Checks that the tutorial shows its text, and that the player can tap everything nevertheless.</summary>
    protected void AssertTutorialIsShownWithoutBlocking(TutorialStageType tutorial)
    {
        RunSteps(10);
        Assert.True(World.Scenes.Find<ActionBalloonObjectEffect>() is not null, $"{tutorial} shows no text");

        // the tutorial of the flea market only points at an item if the player owns one that fits
        if (tutorial is not TutorialStageType.FleaMarket)
            Assert.True(VisibleGlove is not null, $"{tutorial} shows no pointing hand");
        Assert.True(InteractionManager.Instance.InteractionEnabled);
        Assert.False(GameData.InputState.lockInputs);
    }

    /// <summary>Does the last step of tutorials that don't show it to the player.</summary>
    void FinishLastAction(TutorialStageType tutorial)
    {
        switch (tutorial)
        {
            case TutorialStageType.College or TutorialStageType.Dismantle:
                PressContinueButton(wantsUnit: true, fallbackKey: Key.Enter);
                break;
            case TutorialStageType.FleaMarket:
                RaiseRequestAtFleaMarket();
                break;
            case TutorialStageType.Gallery:
                RemoveItemAndPublishGallery();
                break;
        }
    }

    /// <summary>Asks for more in exchange for the offered item.</summary>
    void RaiseRequestAtFleaMarket()
    {
        var stall = World.Scenes.Find<FleaMarketBuildingMenu>()!.slotView;
        var requestRow = stall.inputBackgrounds[stall.fleaMarketSlotData.request].Object;
        Press(requestRow.Find("plus")!.Get<Button>()!);
    }

    void RemoveItemAndPublishGallery()
    {
        // closes the popup that appears if the gallery's first room is full
        if (Pages.HasPopupOpen)
        {
            GoBack();
            RunSeconds(1);
        }

        var shownItem = World.Scenes.FindAll<ItemView>().Find(static view => view.GetCollider() is not null)!;
        World.Tap(World.Cameras.WorldToScreen(shownItem.GetCollider()!.WorldBounds.Centre));
        RunSeconds(0.5f);
        foreach (var button in (string[])["away", "publish"])
        {
            Press(button);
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
        AssertNothingIsCoveredOnDifferentScreens();

        // compares with a copy, because the game changes the wallet itself
        var walletBefore = GameJson.Deserialize<PlayerWalletData>(GameJson.Serialize(Player.playerWallet))!;
        FollowGloveUntilCompleted(tutorial);

        var serverPlayer = ServerPlayer;
        Assert.True(serverPlayer.playerTutorials.CheckTutorialHasCompleted(tutorial));
        AssertTutorialWasFree(tutorial, walletBefore, serverPlayer.playerWallet);
        AssertSuccess(tutorial, serverPlayer);

        // nothing of the tutorial may stay on the screen
        RunSteps(10);
        Assert.Empty(World.Scenes.FindAll<ObjectEffectBase>());
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
    }

    void AssertNothingIsCoveredOnDifferentScreens()
    {
        foreach (var screenSize in (Vector2[])[new(1024, 768), Canvas.ReferenceSize])
        {
            World.Ui.ScreenSizeInPixels = screenSize;
            RunSteps(75);
            BalloonAssertions.AssertNothingIsCovered(World);
        }
    }

    /// <summary>Does what the pointing hand shows until the tutorial is completed. After each tap, taps the same place again, as many players do.</summary>
    void FollowGloveUntilCompleted(TutorialStageType tutorial)
    {
        var tappedObjects = new List<string>();
        for (var attempts = 0; !HasCompletedTutorial(tutorial); attempts++)
        {
            Assert.True(attempts < 30, $"{tutorial}: {DescribeProgress(tutorial)}\n{string.Join('\n', tappedObjects)}");
            if (VisibleGlove is { } glove)
            {
                tappedObjects.Add(glove.effectReferences.targetObject.Name);
                var position = glove.handContent.Object.Position with { Z = 0 };
                var isTap = glove.effectSettings.handEffectType == HandEffectType.CLICK;
                FollowTutorialGlove(glove);

                // taps the same place again, unless the hand shows a drag
                RunSteps(12);
                if (isTap)
                    World.Tap(position);
            }
            else
                FinishLastAction(tutorial);

            RunSteps(80);
        }
    }

    static string DescribeProgress(TutorialStageType tutorial)
    {
        var step = Tutorials.GetTutorial(TutorialId.Create(tutorial))!.currentSate;
        return $"playing {Tutorials.currentStagePlaying}, step {step}, page {Pages.currentPage}, popup {Pages.GetCurrentPopup()}";
    }

    /// <summary>Checks that the player still has the power-ups, and the coins or gems, that the tutorial has used.</summary>
    static void AssertTutorialWasFree(TutorialStageType tutorial, PlayerWalletData before, PlayerWalletData after)
    {
        Assert.Equal(before.powerUpKick, after.powerUpKick);
        Assert.Equal(before.powerUpCalculator, after.powerUpCalculator);
        Assert.Equal(before.powerUpWallet, after.powerUpWallet);
        if (tutorial is TutorialStageType.College or TutorialStageType.Dismantle)
            Assert.Equal(before.Gems, after.Gems);
        if (tutorial is TutorialStageType.Building)
            Assert.Equal(before.Coins, after.Coins);
    }

    /// <summary>Checks the results of tutorials that must lead to a success.</summary>
    static void AssertSuccess(TutorialStageType tutorial, PlayerData serverPlayer)
    {
        if (tutorial is TutorialStageType.GuessThePrice)
            Assert.Equal(1, GameData.Get<RuntimeGuessThePriceScriptable>().Data.correctGuesses);

        if (tutorial is TutorialStageType.Building)
        {
            var rentHouse = serverPlayer.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.RENT_HOUSE)!;
            Assert.Equal(BuildingStatus.NORMAL, rentHouse.cityBuildingStatus);
        }
    }
}
