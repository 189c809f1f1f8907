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

    /// <summary>The pointing hand while it is visible and points at something, otherwise null.</summary>
    static HandObjectEffect? PointingHand
    {
        get
        {
            var hand = World.Current.Scenes.Find<HandObjectEffect>();
            var hasTarget = hand?.effectReferences is not null;
            return IsHandVisible && hasTarget ? hand : null;
        }
    }

    /// <summary>True if the player can only wait for the hand, because no auction and no popup offers a button that leads on.</summary>
    static bool MustWaitForHand =>
        !Auction.hasEntered && !Auction.isLeavingAuction && !Pages.HasPopupOpen && !RuntimeCollectionScriptableData.globalCollectionPageIsOpen;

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
        WaitForCityAndLogTutorials();
    }

    void QueueNetworkFaults()
    {
        Proxy.NextFaults.Clear();
        Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
        Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedDuringResponse);
        Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
    }

    /// <summary>Starts the game for the first time, and waits until the player is in the city.</summary>
    void StartWithNewPlayer()
    {
        World.GetSingleton<UrlOpener>().SystemUrlHandler = static _ => true; // opens no web pages on this computer
        StartGame();
        WaitForCityAndLogTutorials();
    }

    /// <summary>Waits for the city, and from then on adds each completed tutorial step to the log.</summary>
    void WaitForCityAndLogTutorials()
    {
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
            AssertTutorialsLeadOn(attempts);
            if (FindInspectionSkipButton() is { } skipButton)
                Press(skipButton);
            else if (PointingHand is { } hand)
            {
                FollowHand(hand);
                secondsWithoutHand = 0;
            }
            else if (MustWaitForHand)
            {
                RunSeconds(1);
                secondsWithoutHand++;

                // returns to the city if the hand hasn't appeared for a long time
                if (secondsWithoutHand % 20 == 0 && !IsCityIdle)
                    GoBack();

                // the city shows no hand while a large badge is there
                else if (secondsWithoutHand % 70 == 0)
                    HelperCore.GoToMap();
            }
            else
                LeadOnWithoutHand();
        }
    }

    void AssertTutorialsLeadOn(int attempts)
    {
        // no popup may tell the player how an auction has ended after a restart, because the tutorial itself says this
        Assert.DoesNotContain(Pages.GetCurrentPopup(), (string[])["IN_AUCTION_LEFT", "IN_AUCTION_SETTLED"]);
        Assert.True(attempts < 600, $"stuck at {CurrentStep}, {DescribeOpenPage()}\n{string.Join("\n", tutorialLog)}");
    }

    /// <summary>Returns the button that ends the inspection before an auction, if the test skips inspections and one is open.</summary>
    Button? FindInspectionSkipButton() => skipsInspection && Pages.currentPage == AuctionPageNames.Inspect ? FindButton("skip") : null;

    /// <summary>
    /// Does what the pointing hand shows. Checks before that the hand and the speech balloons cover nothing important. Causes a fault afterwards, if the test
    /// has set <see cref="causeFault"/>.
    /// </summary>
    void FollowHand(HandObjectEffect hand)
    {
        var tutorialStep = CurrentStep;
        var target = hand.effectReferences.targetObject;
        tutorialLog.Add($"{World.Time.ScaledSeconds:0} {tutorialStep}: tap {target.Name}");

        // balloons may lie outside the screen if the player has scrolled
        if (!hasScrolledAway)
        {
            RunUntil(() => BalloonAssertions.AreBalloonsOpen(World));
            BalloonAssertions.AssertNothingIsCovered(World);
        }

        // the button that accepts a buyer's offer in the pawnshop lies beside the texts about this offer
        if (target is { Name: "accept", Parent: { } offer })
            AssertNoTextIsCovered(hand, offer, button: target);

        PerformShownGesture(hand);
        RunSteps(stepsAfterTap);
        CauseFaultOncePerStep(tutorialStep);
    }

    /// <summary>Checks that the pointing hand covers no text of the offer, such as its remaining time. Only the text on the button may be covered.</summary>
    static void AssertNoTextIsCovered(HandObjectEffect hand, SceneObject offer, SceneObject button)
    {
        var handCentre = hand.hand.Rect.WorldBounds.Centre;
        var textsBesideButton = offer.GetAllInBranch<Text>().FindAll(text => !button.Rect!.WorldBounds.Contains(text.Rect.WorldBounds.Centre));
        foreach (var text in textsBesideButton)
            Assert.False(text.Rect.WorldBounds.Contains(handCentre), $"the hand covers \"{text.Content}\"");
    }

    /// <summary>Presses a button that leads on, for example in an auction, when the tutorial doesn't point at anything.</summary>
    void LeadOnWithoutHand()
    {
        // the player bids for the first two units in the first auction, and only for the second one in later auctions
        var isInFirstAuction = !HasCompletedTutorial(TutorialStageType.FirstAuction);
        int[] wantedUnitIndexes = isInFirstAuction ? [0, 1] : [1];
        PressContinueButton(wantsUnit: wantedUnitIndexes.Contains(Auction.currentUnitIndex), fallbackKey: Key.Enter);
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

    /// <summary>Checks that the player has completed all guided tutorials. Then returns to the city, where no tutorial may block anything.</summary>
    /// <param name="exceptFor">The guided tutorials that the player must not have completed yet.</param>
    void AssertTutorialsAreCompleted(params TutorialStageType[] exceptFor)
    {
        var uncompletedTutorials = GuidedTutorial.GuidedStages.Where(static stage => !HasCompletedTutorial(stage));
        Assert.Equal(exceptFor, uncompletedTutorials);

        ReturnToCity();
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
        Assert.True(InteractionManager.Instance.InteractionEnabled);
        Assert.False(GameData.InputState.lockInputs);
        Assert.Equal(ServerPlayer.playerWallet.Coins, Player.playerWallet.Coins);
    }

    /// <summary>Presses the back key until the player is in the city.</summary>
    void ReturnToCity()
    {
        for (var pages = 0; pages < 4 && !IsCityIdle; pages++)
        {
            GoBack();
            RunSeconds(2);
        }

        RunUntil(static () => IsCityIdle);
    }

    void AssertAuctionsCanBeOpened() => Assert.True(World.Scenes.FindObject("to the auctions")!.GetInBranch<Button>()!.CanBeTapped);

    [Fact]
    public void New_player_completes_all_guided_tutorials_within_nine_minutes()
    {
        stepsAfterTap = 120; // a player who waits for two seconds after each tap
        StartWithNewPlayer();
        var startTime = World.Time.ScaledSeconds;

        // the first bid must be possible within 40 seconds
        FollowHandUntil(static () => HasMadeFirstBid);
        AssertSecondsSinceStart(atMost: 40);

        // when a rival has bid more, the player must not be able to pass
        RunUntil(static () => Auction.GetCurrentUnit() is ClassicAuctionUnitModel { lastBidderIsPlayer: false });
        RunSeconds(2);
        Assert.Null(World.Scenes.FindObject("pass"));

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
        AssertTutorialsAreCompleted();

        void AssertSecondsSinceStart(double atMost) => Assert.InRange(World.Time.ScaledSeconds - startTime, 0, atMost);
    }

    [Theory]
    [InlineData(nameof(RestartGame))]
    [InlineData(nameof(QueueNetworkFaults))]
    [InlineData(nameof(RestartServer))]
    public void Guided_tutorials_continue_after_a_restart_or_network_fault_at_any_step(string faultName)
    {
        // on a narrow screen, the hand and the texts of the tutorials have the least space
        World.Ui.ScreenSizeInPixels = new(1024, 768);

        // FollowHandUntil causes this fault once in each tutorial step
        causeFault = faultName switch
        {
            nameof(RestartGame) => RestartGame,
            nameof(QueueNetworkFaults) => QueueNetworkFaults,
            _ => RestartServer,
        };
        StartWithNewPlayer();
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.Mission));

        // each of the guided tutorials must have had a fault
        Assert.All(GuidedTutorial.GuidedStages, tutorial => Assert.Contains(stepsWithFault, step => IsStepOf(tutorial, step)));
        AssertTutorialsAreCompleted();

        // the name of a step begins with that of its tutorial
        static bool IsStepOf(TutorialStageType tutorial, string step) => step.StartsWith($"{tutorial} ", StringComparison.Ordinal);
    }

    [Fact]
    public void First_auction_tutorial_can_be_completed_after_a_game_restart()
    {
        // restarts the game in the middle of the first auction
        StartWithNewPlayer();
        FollowHandUntil(static () => HasMadeFirstBid);
        RestartGame();

        // the tutorial must lead the player to the end of the auction, and back to the city
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.FirstAuction));
        FollowHandUntil(static () => IsBackFromAuction);
    }

    [Fact]
    public void Guided_tutorials_show_no_item_arrival_popup_after_a_game_restart()
    {
        StartWithNewPlayer();

        // restarts the game before the server has received the result of an auction
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.Pawnshop) && AuctionReportSender.HasUnsentReport);
        RestartGame();

        // normally, a popup would now say that the items from this auction have arrived. FollowHandUntil fails if it opens
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.Mission) && IsCityIdle);
    }

    [Fact]
    public void Guided_tutorials_end_if_the_first_auction_cannot_be_entered()
    {
        StartWithNewPlayer();
        RestartGame();

        // the game tries to enter the first auction again and again, but gets no response. After some time, it must end the tutorials
        RunUntil(() =>
        {
            LoseNextResponseInAuction();
            return !GuidedTutorial.HasStagesLeft && IsCityIdle;
        });
        Proxy.NextFaults.Clear();
        RunSeconds(2);

        // the player must be able to enter auctions without the tutorials
        AssertTutorialsAreCompleted();
        AssertAuctionsCanBeOpened();

        void LoseNextResponseInAuction()
        {
            if (Auction.hasEntered && Proxy.NextFaults.Count == 0)
                Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
        }
    }

    [Fact]
    public void Guided_tutorials_can_be_completed_without_inspecting_any_item()
    {
        skipsInspection = true;
        StartWithNewPlayer();
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.Mission));
        AssertTutorialsAreCompleted();
    }

    [Fact]
    public void Tutorial_hand_reappears_after_scrolling_away_or_changing_the_language()
    {
        // scrolls away from the ruined pawnshop in the city
        StartWithNewPlayer();
        FollowHandUntil(static () => CurrentStep == "Pawnshop Ruin" && IsHandVisible);
        ScrollAwayAndWaitForHand(fingerMovementX: 600);

        // changes the language inside the pawnshop, so that its page is built again
        FollowHandUntil(static () => CurrentStep == "Pawnshop Offer" && IsHandVisible);
        StringTables.Language = "de";
        RunSeconds(4); // until the buyer has come to the counter again
        Assert.True(IsHandVisible);

        // scrolls away from a pin on the map
        FollowHandUntil(static () => CurrentStep == "Map Pin" && IsHandVisible);
        ScrollAwayAndWaitForHand(fingerMovementX: -600);
    }

    /// <summary>Scrolls until the pointing hand is out of sight, and checks that the view returns to it within five seconds.</summary>
    /// <param name="fingerMovementX">How far the finger moves to the right each time, in pixels. A negative value moves it to the left.</param>
    void ScrollAwayAndWaitForHand(float fingerMovementX)
    {
        RunSeconds(1); // until the camera has arrived
        for (var times = 0; times < 3; times++)
            Drag(World.Ui.ScreenSizeInPixels / 2, new(fingerMovementX, 200));
        Assert.False(IsHandVisible);
        RunSeconds(5);
        Assert.True(IsHandVisible);
    }

    [Theory]
    [InlineData(60)]
    [InlineData(240)]
    public void Guided_tutorials_can_be_completed_with_slow_server_responses(int maxSteps)
    {
        StartWithNewPlayer();
        maxDelaySteps = maxSteps;
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.Mission));
        AssertTutorialsAreCompleted();
    }

    public static TheoryData<TutorialStageType> GuidedStages => [.. GuidedTutorial.GuidedStages];

    [Theory]
    [MemberData(nameof(GuidedStages))]
    public void Skipping_the_guided_tutorials_at_any_stage_ends_all_of_them(TutorialStageType tutorial)
    {
        StartWithNewPlayer();
        FollowHandUntil(() => Tutorials.currentStagePlaying.tutorialStageType == tutorial && World.Current.Scenes.Find<HandObjectEffect>() is not null);

        // after this button, all of them must count as completed
        Press("skip lessons");
        RunSeconds(0.5f);
        Assert.All(GuidedTutorial.GuidedStages, static stage => Assert.True(HasCompletedTutorial(stage)));

        // if the player is in an auction, plays it to its end
        PlayUntilBackInCity(wantsUnit: static _ => true);
        AssertTutorialsAreCompleted();

        // the tutorials must not start again after a restart
        ReopenGame();
        RunUntilCityIsIdle();
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
        AssertAuctionsCanBeOpened();
    }

    [Theory]
    [InlineData(false)] // the player has no coins
    [InlineData(true)] // the player has coins, but no storage space
    public void Guided_tutorials_do_not_block_a_player_without_coins_or_storage_space(bool hasCoins)
    {
        StartWithNewPlayer();
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.FirstAuction) && IsBackInCity);

        // takes the player's coins or storage space away on the server, and restarts the game, which then loads this change
        ChangePlayer(hasCoins ? FillStorage : TakeAllCoins, alsoInGame: false);
        RestartGame();
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.Mission));

        // without coins, the player can't enter the auction in which the tutorial about loading the car takes place
        TutorialStageType[] missedTutorials = hasCoins ? [] : [TutorialStageType.Haul];
        AssertTutorialsAreCompleted(missedTutorials);
        if (!hasCoins)
            AssertHaulTutorialStartsInNextAuction();
    }

    /// <summary>Gives the player money, and plays another auction. The tutorial about loading the car must start there.</summary>
    void AssertHaulTutorialStartsInNextAuction()
    {
        GiveMoneyAndEnergy();
        RequestAuctionEntry("coast_1");
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.Haul));
        Assert.Contains(tutorialLog, static step => step.EndsWith("Haul Load", StringComparison.Ordinal));
    }

    static void TakeAllCoins(PlayerData player) => player.playerWallet.Coins = 0;

    static void FillStorage(PlayerData player)
    {
        var inventory = player.playerInventory;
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
        StartWithNewPlayer();

        // taps anywhere for ten minutes
        var endTime = World.Time.ScaledSeconds + 600;
        while (World.Time.ScaledSeconds < endTime)
        {
            TapAtRandom(random);
            RunSteps(random.Next(5, 60));
        }

        // from now on, the player does what the tutorials show. The random taps may have scrolled their texts out of sight
        hasScrolledAway = true;
        CloseOpenPages();

        // the player returns to the pawnshop, at which the next tip may point
        if (IsCityIdle)
            Send(new TriggerCameraFocusPosition(City.GetBuildingViewByType(BuildingType.PAWNSHOP)!.Object));
        FollowHandUntil(static () => HasCompletedTutorial(TutorialStageType.Mission));

        // the random taps may also have led into an auction, which must end first
        CloseOpenPages();
        if (Auction.hasEntered)
            PlayUntilBackInCity();
        AssertTutorialsAreCompleted();
    }

    /// <summary>Presses the back key, a random point of the screen, or a random button.</summary>
    void TapAtRandom(Random random)
    {
        var screen = new Box2(Vector2.Zero, World.Ui.ScreenSizeInPixels);
        var buttons = World.Scenes.FindAll<Button>().FindAll(IsAllowedButton);
        if (random.Next(4) == 0)
            GoBack();
        else if (buttons.Count == 0 || random.Next(2) == 0)
            World.Tap(new(new Vector2(random.NextSingle(), random.NextSingle()) * World.Ui.ScreenSizeInPixels, 0));
        else
            Press(buttons[random.Next(buttons.Count)]);

        bool IsAllowedButton(Button button)
        {
            var endsTutorials = button.Object.Name is "skip lessons" or "quit";
            return button.CanBeTapped && screen.Contains(button.Rect.WorldBounds.Centre) && !endsTutorials;
        }
    }
}
