using Tests.Game.Auction;
using Tests.Game.City;
using Tests.Game.Net;
using Vantor.Tutorial.Requirements;

namespace Tests.Game.Tutorial;

/// <summary>Tests the first tutorials, which guide a new player step by step. The test taps where the pointing hand shows.</summary>
public sealed class GuidedStartTests() : AuctionGameTest(isTaught: true)
{
    static TutorialController Tutorials => GameData.Get<RuntimePlayerTutorialScriptable>().currentTutorialController!;

    static bool HasCompletedTutorial(TutorialStageType tutorial) => Player.playerTutorials.CheckTutorialHasCompleted(tutorial);

    static bool IsHandVisible => World.Current.Scenes.Find<HandObjectEffect>() is { handContent.Object.IsActiveInHierarchy: true };

    /// <summary>True when the player has made the first bid of the first auction.</summary>
    static bool HasMadeFirstBid => Auction.auctionUnitModels is [ClassicAuctionUnitModel { bidsByPlayer: > 0 }, ..];

    static bool IsBackFromAuction => !Auction.isLeavingAuction && City.isCityLoaded && Pages.currentPage == CityPages.Main;

    /// <summary>The steps and taps so far, with their times. Shown if a test fails.</summary>
    readonly List<string> tutorialLog = [];

    /// <summary>Number of steps to wait after each tap.</summary>
    int stepsAfterTap = 60;

    /// <summary>Causes a fault after the first tap of each tutorial step, such as a restart of the game. Null causes none.</summary>
    Action? causeFault;
    readonly HashSet<string> stepsWithFault = [];

    /// <summary>The longest time that a response may take, in steps. 0 means that all responses are quick.</summary>
    int maxDelaySteps;
    readonly Random delayRandom = new(1);

    /// <summary>Set this to bid without inspecting any item before.</summary>
    bool skipsInspection;

    /// <summary>Set this if the player may have scrolled, so that balloons may lie outside the screen.</summary>
    bool hasScrolledAway;

    protected override void WaitForBackgroundTasks()
    {
        if (maxDelaySteps > 0)
            Proxy.DelaySteps = delayRandom.Next(1, maxDelaySteps);
        base.WaitForBackgroundTasks();
    }

    static string CurrentStep => $"{Tutorials.currentStagePlaying.tutorialStageType} {Tutorials.GetTutorial(Tutorials.currentStagePlaying)?.currentSate}";

    /// <summary>Causes the fault, unless this has already happened in the same tutorial step.</summary>
    void CauseFaultOncePerStep(string step)
    {
        if (causeFault is null || !stepsWithFault.Add(step))
            return;

        tutorialLog.Add($"{World.Time.ScaledSeconds:0} fault");
        causeFault();
    }

    void RestartGame()
    {
        ReopenGame();
        EnterCity(isFirstStart: false);
    }

    void QueueNetworkFaults()
    {
        Proxy.NextFaults.Clear();
        Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
        Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedDuringResponse);
        Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
    }

    /// <summary>Starts the game with a new player, or waits for the city after a restart.</summary>
    void EnterCity(bool isFirstStart)
    {
        World.GetSingleton<UrlOpener>().SystemUrlHandler = static _ => true; // opens no web pages on this computer
        if (isFirstStart)
            StartGame();
        RunUntilCityLoaded();
        EventManager.Instance.AddListener<OnCompletedTutorialStep>(step =>
            tutorialLog.Add($"{World.Time.ScaledSeconds:0} {step.tutorialId.tutorialStageType} {step.indexStepName}"));
    }

    /// <summary>Does what the pointing hand shows until the condition is true. If no hand is visible, it presses any button that leads on.</summary>
    void FollowHandUntil(Func<bool> isDone)
    {
        var secondsWithoutHand = 0;
        for (var attempts = 0; !isDone(); attempts++)
        {
            // the tutorial itself says what happened to its auctions
            Assert.DoesNotContain(Pages.GetCurrentPopup(), (string[])["IN_AUCTION_LEFT", "IN_AUCTION_SETTLED"]);
            Assert.True(attempts < 600, $"stuck at {CurrentStep}, {DescribeOpenPage()}\n{string.Join("\n", tutorialLog)}");

            var hand = World.Scenes.Find<HandObjectEffect>();
            var isWaitingOutsideAuction = Auction.selectedAuction.id.Length == 0 && !Pages.HasPopupOpen
                && !RuntimeCollectionScriptableData.globalCollectionPageIsOpen;
            if (skipsInspection && Pages.currentPage == AuctionPageNames.Inspect && FindButton("skip") is { } skipButton)
                Press(skipButton);
            else if (hand is { effectReferences: not null } && IsHandVisible)
            {
                FollowHand(hand);
                secondsWithoutHand = 0;
            }
            else if (isWaitingOutsideAuction)
            {
                RunSeconds(1);
                secondsWithoutHand++;

                // returns to the city if there has been nothing to tap for a long time
                if (secondsWithoutHand % 20 == 0 && !IsCityIdle)
                    GoBack();
            }
            else
                LeadOnWithoutHand();
        }
    }

    /// <summary>
    /// Checks that neither the pointing hand nor a speech balloon covers anything important, and then taps what the hand shows.
    /// Afterwards causes the fault that the test has chosen, if there is one.
    /// </summary>
    void FollowHand(HandObjectEffect hand)
    {
        var step = CurrentStep;
        var target = hand.effectReferences.targetObject;
        tutorialLog.Add($"{World.Time.ScaledSeconds:0} {step}: tap {target.Name}");

        // after scrolling, balloons may lie outside the screen
        if (!hasScrolledAway)
            BalloonAssertions.AssertNothingIsCovered(World);

        // the pawnshop's offer has a button with this name, beside the texts about the offer
        if (target is { Name: "accept", Parent: { } offer })
            AssertNoTextIsCovered(hand, offer, button: target);

        FollowTutorialGlove(hand);
        RunSteps(stepsAfterTap);
        CauseFaultOncePerStep(step);
    }

    /// <summary>Checks that the pointing hand covers no text of the offer, such as its remaining time, except for the text of the button itself.</summary>
    static void AssertNoTextIsCovered(HandObjectEffect hand, SceneObject offer, SceneObject button)
    {
        var handCentre = hand.hand.Rect.WorldBounds.Centre;
        foreach (var text in offer.GetAllInBranch<Text>())
        {
            var isOnButton = button.Rect!.WorldBounds.Contains(text.Rect.WorldBounds.Centre);
            Assert.True(isOnButton || !text.Rect.WorldBounds.Contains(handCentre), $"the hand covers \"{text.Content}\"");
        }
    }

    /// <summary>Presses a button that leads on, for example in an auction, when the tutorial doesn't point at anything.</summary>
    void LeadOnWithoutHand()
    {
        // bids for the units that the tutorials suggest: the first one in the first auction, and the second, cheaper one in the next
        var isInFirstAuction = !HasCompletedTutorial(TutorialStageType.FirstAuction);
        var isFirstUnit = Auction.currentUnitIndex == 0;
        var isSecondUnit = Auction.currentUnitIndex == 1;
        var wantsCurrentUnit = isFirstUnit && isInFirstAuction || isSecondUnit;
        PressContinueButton(wantsCurrentUnit, fallbackKey: Key.Enter);
        RunSteps(42);
    }

    /// <summary>Closes an open ad and all open pages and popups, except for a running auction.</summary>
    void CloseOpenPages()
    {
        CloseAd();
        for (var pages = 0; pages < 8 && !IsCityIdle && !Auction.hasEntered; pages++)
            GoBack();
        if (World.Scenes.Find<QuitGamePopup>() is { thisPopup.isPageEnabled: true })
            GoBack();
    }

    /// <summary>Returns to the city, and checks that no tutorial is running or blocks the player.</summary>
    /// <param name="openTutorials">The guided tutorials that the player hasn't completed yet.</param>
    void AssertNoTutorialRuns(params TutorialStageType[] openTutorials)
    {
        Assert.Equal(openTutorials, GuidedTutorial.GuidedStages.Where(static stage => !HasCompletedTutorial(stage)));

        for (var pages = 0; pages < 4 && !IsCityIdle; pages++)
        {
            GoBack();
            RunSeconds(2);
        }

        RunUntil(static () => IsCityIdle);
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
        Assert.True(InteractionManager.Instance.InteractionEnabled);
        Assert.False(GameData.InputState.lockInputs);
        Assert.Equal(ServerPlayer.playerWallet.Coins, Player.playerWallet.Coins);
    }

    [Fact]
    public void New_player_completes_all_guided_tutorials_within_nine_minutes()
    {
        stepsAfterTap = 120; // a player who waits for two seconds after each tap
        EnterCity(isFirstStart: true);
        var startTime = World.Time.ScaledSeconds;

        // the first bid must be possible within 40 seconds
        FollowHandUntil(static () => HasMadeFirstBid);
        AssertSecondsSinceStart(atMost: 40);

        // when a rival has bid more, the player must not be able to pass
        RunUntil(static () => Auction.GetCurrentUnit() is ClassicAuctionUnitModel { lastBidderIsPlayer: false });
        RunSeconds(2);
        Assert.False(World.Scenes.FindObject("pass")!.Get<Button>()!.IsInteractableInHierarchy);

        // the first tutorial must be completed within two minutes
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.FirstAuction));
        AssertSecondsSinceStart(atMost: 120);

        // the player must have brought home all items of the auction
        FollowHandUntil(static () => IsBackFromAuction);
        Assert.Contains(Player.playerInventory.itemsData, static item => item.itemConfigId == "jack_in_the_box");
        Assert.Equal(5, StoredItemCount);

        // the tutorial of the pawnshop must be completed within four minutes, and the last one within nine
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.Pawnshop));
        AssertSecondsSinceStart(atMost: 240);
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.Mission));
        AssertSecondsSinceStart(atMost: 540);
        AssertNoTutorialRuns();

        void AssertSecondsSinceStart(double atMost) => Assert.InRange(World.Time.ScaledSeconds - startTime, 0, atMost);
    }

    [Theory]
    [InlineData(nameof(RestartGame))]
    [InlineData(nameof(QueueNetworkFaults))]
    [InlineData(nameof(RestartServer))]
    public void Guided_tutorials_continue_after_a_restart_or_network_fault_at_any_step(string faultName)
    {
        // uses a narrow screen for this test
        World.Ui.ScreenSizeInPixels = new(1024, 768);
        causeFault = faultName switch
        {
            nameof(RestartGame) => RestartGame,
            nameof(QueueNetworkFaults) => QueueNetworkFaults,
            _ => RestartServer,
        };
        EnterCity(isFirstStart: true);
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.Mission));

        // each of the guided tutorials must have had a fault
        Assert.All(GuidedTutorial.GuidedStages, stage =>
            Assert.Contains(stepsWithFault, step => step.StartsWith($"{stage} ", StringComparison.Ordinal)));
        AssertNoTutorialRuns();
    }

    [Fact]
    public void First_auction_tutorial_can_be_completed_after_a_game_restart()
    {
        // restarts the game in the middle of the first auction
        EnterCity(isFirstStart: true);
        FollowHandUntil(static () => HasMadeFirstBid);
        RestartGame();

        // the tutorial must lead the player to the end of the auction, and back to the city
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.FirstAuction));
        FollowHandUntil(static () => IsBackFromAuction);
    }

    [Fact]
    public void Guided_tutorials_show_no_item_arrival_popup_after_a_game_restart()
    {
        EnterCity(isFirstStart: true);
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.Pawnshop) && AuctionReportSender.HasUnsentReport);
        RestartGame();

        // FollowHandUntil fails if the popup about the items of the auction appears
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.Mission) && IsCityIdle);
    }

    [Fact]
    public void Guided_tutorials_end_if_the_first_auction_cannot_be_entered()
    {
        EnterCity(isFirstStart: true);
        RestartGame();

        // each attempt to enter the auction fails
        RunUntil(() =>
        {
            if (Auction.hasEntered && Proxy.NextFaults.Count == 0)
                Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
            return !GuidedTutorial.HasStagesLeft && IsCityIdle;
        });
        Proxy.NextFaults.Clear();
        RunSeconds(2);

        // the player must be able to enter auctions without the tutorials
        AssertNoTutorialRuns();
        Assert.True(World.Scenes.FindObject("to the auctions")!.GetInBranch<Button>()!.CanBeTapped);
    }

    [Fact]
    public void Guided_tutorials_can_be_completed_without_inspecting_any_item()
    {
        skipsInspection = true;
        EnterCity(isFirstStart: true);
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.Mission));
        AssertNoTutorialRuns();
    }

    [Fact]
    public void Tutorial_hand_reappears_after_scrolling_away_or_changing_the_language()
    {
        // scrolls away from a building of the city
        EnterCity(isFirstStart: true);
        FollowHandUntil(static () => CurrentStep == "Pawnshop Ruin" && IsHandVisible);
        ScrollAwayAndWaitForHand(distance: 600);

        // changes the language inside the building, so that its page is built again
        FollowHandUntil(static () => CurrentStep == "Pawnshop Offer" && IsHandVisible);
        StringTables.Language = "de";
        RunSeconds(2);
        Assert.True(IsHandVisible);

        // scrolls away from a pin on the map
        FollowHandUntil(static () => CurrentStep == "Map Pin" && IsHandVisible);
        ScrollAwayAndWaitForHand(distance: -600);
    }

    /// <summary>Scrolls until the pointing hand is out of sight, and checks that the view returns to it within five seconds.</summary>
    /// <param name="distance">The horizontal distance of each movement of the finger, in pixels.</param>
    void ScrollAwayAndWaitForHand(float distance)
    {
        for (var times = 0; times < 3; times++)
            Drag(World.Ui.ScreenSizeInPixels / 2, new(distance, 200));
        Assert.False(IsHandVisible);
        RunSeconds(5);
        Assert.True(IsHandVisible);
    }

    [Theory]
    [InlineData(60)]
    [InlineData(240)]
    public void Guided_tutorials_can_be_completed_with_slow_server_responses(int maxSteps)
    {
        EnterCity(isFirstStart: true);
        maxDelaySteps = maxSteps;
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.Mission));
        AssertNoTutorialRuns();
    }

    public static TheoryData<TutorialStageType> GuidedStages => [.. GuidedTutorial.GuidedStages];

    [Theory]
    [MemberData(nameof(GuidedStages))]
    public void Skipping_the_guided_tutorials_at_any_stage_ends_all_of_them(TutorialStageType tutorial)
    {
        EnterCity(isFirstStart: true);
        FollowHandUntil(() => Tutorials.currentStagePlaying.tutorialStageType == tutorial && World.Current.Scenes.Find<HandObjectEffect>() is not null);

        // skips the tutorials, which must complete all of them
        Press("skip lessons");
        RunSeconds(0.5f);
        Assert.All(GuidedTutorial.GuidedStages, static stage => Assert.True(HasCompletedTutorial(stage)));
        PlayUntil(static () => IsBackInCity, wantsUnit: static _ => true);
        AssertNoTutorialRuns();

        // the tutorials must not start again after a restart
        ReopenGame();
        RunUntilCityIsIdle();
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
        Assert.True(World.Scenes.FindObject("to the auctions")!.GetInBranch<Button>()!.CanBeTapped);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Guided_tutorials_do_not_block_a_player_without_coins_or_storage_space(bool hasCoins)
    {
        EnterCity(isFirstStart: true);
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.FirstAuction) && IsBackInCity);

        // on the server, takes all coins or fills all free storage slots; the game loads this change when it restarts
        ChangePlayer(player =>
        {
            if (hasCoins)
                FillStorage(player.playerInventory);
            else
                player.playerWallet.Coins = 0;
        }, alsoInGame: false);
        RestartGame();
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.Mission));
        if (hasCoins)
        {
            AssertNoTutorialRuns();
            return;
        }

        // without coins, the player can't enter the auction in which the tutorial about the haul takes place; with new money, this tutorial must follow
        AssertNoTutorialRuns(openTutorials: TutorialStageType.Haul);
        GiveMoneyAndEnergy();
        RequestAuctionEntry("coast_1");
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.Haul));
        Assert.Contains(tutorialLog, static step => step.EndsWith("Haul Load", StringComparison.Ordinal));
    }

    void FillStorage(PlayerInventoryData inventory)
    {
        var freeSlots = inventory.itemsLimitCount - StoredItemCount;
        for (var index = 0; index < freeSlots; index++)
            inventory.itemsData.Add(new() { playerItemId = $"{index}", itemConfigId = "rubber_duck" });
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Guided_tutorials_can_be_completed_after_ten_minutes_of_random_taps(int seed)
    {
        var random = new Random(seed);
        EnterCity(isFirstStart: true);

        // taps anywhere for ten minutes
        var endTime = World.Time.ScaledSeconds + 600;
        while (World.Time.ScaledSeconds < endTime)
        {
            TapAtRandom(random);
            RunSteps(random.Next(5, 60));
        }

        // now the player does what the tutorials show; the random taps may have scrolled the view
        hasScrolledAway = true;
        CloseOpenPages();
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.Mission));
        CloseOpenPages();
        if (Auction.hasEntered)
            PlayUntilBackInCity();
        AssertNoTutorialRuns();
    }

    /// <summary>Presses the back key, a random button, or any point of the screen. Leaves out the buttons that skip the tutorials or quit the game.</summary>
    void TapAtRandom(Random random)
    {
        var screen = new Box2(Vector2.Zero, World.Ui.ScreenSizeInPixels);
        var buttons = World.Scenes.FindAll<Button>().FindAll(button => button.CanBeTapped
            && screen.Contains(button.Rect.WorldBounds.Centre) && button.Object.Name is not ("skip lessons" or "quit"));
        if (random.Next(4) == 0)
            GoBack();
        else if (buttons.Count == 0 || random.Next(2) == 0)
            World.Tap(new(new Vector2(random.NextSingle(), random.NextSingle()) * World.Ui.ScreenSizeInPixels, 0));
        else
            Press(buttons[random.Next(buttons.Count)]);
    }
}
