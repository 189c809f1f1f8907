using Tests.Game.Auction;
using Tests.Game.City;
using Vantor.FleaMarket;

namespace Tests.Game.Tutorial;

/// <summary>Base class for tests of the tutorials that start when a player enters a building for the first time.</summary>
public abstract class BuildingTutorialTest(SamplePlayerProgress progress) : AuctionGameTest(progress)
{
    static TutorialController Tutorials => GameData.Get<RuntimePlayerTutorialScriptable>().currentTutorialController!;

    /// <summary>The tutorial's pointing hand. Null if it is hidden.</summary>
    protected static HandObjectEffect? VisibleHand
    {
        get
        {
            var hand = World.Current.Scenes.Find<HandObjectEffect>();
            return hand is { handContent.Object.IsActiveInHierarchy: true } ? hand : null;
        }
    }

    protected static bool HasCompletedTutorial(TutorialStageType tutorial) => Player.playerTutorials.CheckTutorialHasCompleted(tutorial);

    static PageRoute GetRoute(TutorialStageType tutorial) => PageNavigator.FindPageRoute($"lesson {tutorial}")!;

    /// <summary>Opens the page on which this tutorial takes place, starting in the city.</summary>
    protected void OpenTutorialPage(TutorialStageType tutorial) => WaitForTask(GetRoute(tutorial).OpenPage!());

    /// <summary>Restarts the game with a player who hasn't completed this tutorial yet, and opens its page.</summary>
    /// <param name="prepare">Makes further changes to the player's data on the server.</param>
    protected void RestartAndOpenTutorialPage(TutorialStageType tutorial, Action<PlayerData>? prepare = null)
    {
        // changes the player only on the server, because the restarted game loads the data from there
        var makeTutorialPlayable = GetRoute(tutorial).PrepareTestPlayer!;
        ChangePlayer(player =>
        {
            makeTutorialPlayable(player);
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
            Assert.True(VisibleHand is not null, $"{tutorial} shows no pointing hand");

        // nothing may block taps
        Assert.True(InteractionManager.Instance.InteractionEnabled);
        Assert.False(GameData.InputState.lockInputs);
    }

    /// <summary>Does the last step of a tutorial if no hand shows it. Most tutorials have no such step.</summary>
    void DoLastStepWithoutHand(TutorialStageType tutorial)
    {
        switch (tutorial)
        {
            // closes the page that presents the result. In the scrapyard, the player only waits until the press has finished
            case TutorialStageType.College:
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

    /// <summary>Takes one of the shown items out of the gallery, and publishes the gallery.</summary>
    void RemoveItemAndPublishGallery()
    {
        // closes the popup that opens if the gallery's first room is full
        if (Pages.HasPopupOpen)
        {
            GoBack();
            RunSeconds(1);
        }

        // selects an item in the room, and puts it back into the storage
        var shownItem = World.Scenes.FindAll<ItemView>().Find(static view => view.GetCollider() is not null)!;
        World.Tap(World.Cameras.WorldToScreen(shownItem.GetCollider()!.WorldBounds.Centre));
        RunSeconds(0.5f);
        Press("away");
        RunSeconds(0.5f);

        Press("publish");
        RunSeconds(0.5f);
    }

    /// <summary>Plays a whole building tutorial by doing what the pointing hand shows, and checks its results on the server.</summary>
    protected void CompleteTutorial(TutorialStageType tutorial)
    {
        StartInCity();

        // two hours later, a new league week has begun, in which the player hasn't shown any items yet
        if (tutorial is TutorialStageType.League01)
            Clock.Advance(TimeSpan.FromHours(2));

        RestartAndOpenTutorialPage(tutorial);
        AssertTutorialIsShownWithoutBlocking(tutorial);
        AssertTextCoversNothingOnDifferentScreens();

        // copies the player's wallet, because the game changes the original during the tutorial
        var walletBefore = GameJson.Deserialize<PlayerWalletData>(GameJson.Serialize(Player.playerWallet))!;
        FollowHandUntilCompleted(tutorial);

        // on the server, the tutorial must be completed, and have cost the player nothing
        var serverPlayer = ServerPlayer;
        Assert.True(serverPlayer.playerTutorials.CheckTutorialHasCompleted(tutorial));
        AssertTutorialWasFree(tutorial, walletBefore, serverPlayer.playerWallet);
        AssertResultOfTutorial(tutorial, serverPlayer);

        // nothing of the tutorial may stay on the screen
        RunSteps(10);
        Assert.Empty(World.Scenes.FindAll<ObjectEffectBase>());
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
    }

    /// <summary>Checks on a narrow screen and on one of the usual size that the tutorial's text covers nothing important.</summary>
    void AssertTextCoversNothingOnDifferentScreens()
    {
        foreach (var screenSize in (Vector2[])[new(1024, 768), Canvas.ReferenceSize])
        {
            // the layout needs a moment to follow the new size
            World.Ui.ScreenSizeInPixels = screenSize;
            RunSteps(75);
            BalloonAssertions.AssertNothingIsCovered(World);
        }
    }

    /// <summary>Does what the pointing hand shows, until the tutorial is completed.</summary>
    void FollowHandUntilCompleted(TutorialStageType tutorial)
    {
        var tappedObjects = new List<string>();
        for (var attempts = 0; !HasCompletedTutorial(tutorial); attempts++)
        {
            Assert.True(attempts < 30, $"{tutorial}: {DescribeProgress(tutorial)}\n{string.Join('\n', tappedObjects)}");
            if (VisibleHand is { } hand)
            {
                tappedObjects.Add(hand.effectReferences.targetObject.Name);
                FollowHandAndTapAgain(hand);
            }
            else
                DoLastStepWithoutHand(tutorial);

            RunSteps(80);
        }
    }

    /// <summary>Does what the pointing hand shows. If it shows a tap, taps the same place a second time, as many players do.</summary>
    void FollowHandAndTapAgain(HandObjectEffect hand)
    {
        // the hand can disappear after the first tap, so its position is needed before
        var position = hand.handContent.Object.Position with { Z = 0 };
        var showsTap = hand.effectSettings.handEffectType == HandEffectType.CLICK;
        PerformShownGesture(hand);
        RunSteps(12);
        if (showsTap)
            World.Tap(position);
    }

    static string DescribeProgress(TutorialStageType tutorial)
    {
        var step = Tutorials.GetTutorial(TutorialId.Create(tutorial))!.currentSate;
        return $"playing {Tutorials.currentStagePlaying}, step {step}, page {Pages.currentPage}, popup {Pages.GetCurrentPopup()}";
    }

    /// <summary>Checks that the player hasn't paid for anything that the tutorial explains.</summary>
    static void AssertTutorialWasFree(TutorialStageType tutorial, PlayerWalletData before, PlayerWalletData after)
    {
        // in auctions, the player tries out power-ups
        Assert.Equal(before.powerUpKick, after.powerUpKick);
        Assert.Equal(before.powerUpCalculator, after.powerUpCalculator);
        Assert.Equal(before.powerUpWallet, after.powerUpWallet);

        // in these buildings, the player shortens a waiting time, which normally costs gems
        if (tutorial is TutorialStageType.College or TutorialStageType.Dismantle)
            Assert.Equal(before.Gems, after.Gems);

        // the player builds a rent house, which normally costs coins
        if (tutorial is TutorialStageType.Building)
            Assert.Equal(before.Coins, after.Coins);
    }

    /// <summary>Checks what the player has achieved at the end of the tutorial. Only some tutorials have a certain result.</summary>
    static void AssertResultOfTutorial(TutorialStageType tutorial, PlayerData serverPlayer)
    {
        // the player must have guessed one price correctly
        if (tutorial is TutorialStageType.GuessThePrice)
            Assert.Equal(1, GameData.Get<RuntimeGuessThePriceScriptable>().Data.correctGuesses);

        // the new rent house must be finished
        if (tutorial is TutorialStageType.Building)
        {
            var rentHouse = serverPlayer.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.RENT_HOUSE)!;
            Assert.Equal(BuildingStatus.NORMAL, rentHouse.cityBuildingStatus);
        }
    }
}
