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

    readonly List<string> tutorialLog = [];

    /// <summary>Number of steps to wait before each tap.</summary>
    int stepsBeforeTap = 60;

    /// <summary>Causes a fault after the first tap of each tutorial step, such as a restart of the game. Null causes none.</summary>
    Action? causeFault;
    readonly HashSet<string> stepsWithFault = [];

    /// <summary>The longest time that a response may take, in steps. 0 means that all responses are quick.</summary>
    int maxDelaySteps;
    readonly Random delayRandom = new(1);

    protected override void WaitForBackgroundTasks()
    {
        if (maxDelaySteps > 0)
            Proxy.DelaySteps = delayRandom.Next(1, maxDelaySteps);
        base.WaitForBackgroundTasks();
    }

    /// <summary>Set this to bid without inspecting any item before.</summary>
    bool skipsInspection;
    bool hasScrolledAway;

    Button? FindSkipButton() => World.Scenes.FindAll<Button>().Find(static button => button.Object.Name == "skip" && button.CanBeTapped);

    static string CurrentStep => $"{Tutorials.currentStagePlaying.tutorialStageType} {Tutorials.GetTutorial(Tutorials.currentStagePlaying)?.currentSate}";

    void CauseFaultOnce(string step)
    {
        if (causeFault is null || !stepsWithFault.Add(step))
            return;
        tutorialLog.Add($"{World.Time.ScaledSeconds:0} ACCIDENT");
        causeFault();
    }

    void RestartGame()
    {
        World.PostToMainThread(HelperCore.ResetGame);
        EnterCity(isFirstStart: false);
    }

    void QueueNetworkFaults()
    {
        Proxy.NextFaults.Clear();
        foreach (var fault in (FaultyProxy.Fault[])[FaultyProxy.Fault.ClosedBeforeResponse,
            FaultyProxy.Fault.ClosedDuringResponse, FaultyProxy.Fault.ClosedBeforeResponse])
            Proxy.NextFaults.Enqueue(fault);
    }

    /// <summary>Starts the game with a new player, or waits for the city after a restart.</summary>
    void EnterCity(bool isFirstStart)
    {
        World.GetSingleton<UrlOpener>().SystemUrlHandler = static _ => true;
        if (isFirstStart)
            StartGame();
        RunUntilCityLoaded();
        EventManager.Instance.AddListener<OnCompletedTutorialStep>(step =>
            tutorialLog.Add($"{World.Time.ScaledSeconds:0} {step.tutorialId.tutorialStageType} {step.indexStepName}"));
    }

    /// <summary>Does what the pointing hand shows until the condition is true. If no hand is visible, it presses any button that leads on.</summary>
    void FollowGloveUntil(Func<bool> isDone)
    {
        var idle = 0;
        for (var looks = 0; !isDone(); looks++)
        {
            // the tutorial itself says what happened to its auctions
            Assert.DoesNotContain(Pages.GetCurrentPopup(), (string[])["IN_AUCTION_LEFT", "IN_AUCTION_SETTLED"]);
            Assert.True(looks < 600, $"stuck at {Tutorials.currentStagePlaying} {Tutorials.GetTutorial(Tutorials.currentStagePlaying)?.currentSate}, {DescribeOpenPage()}\n{string.Join("\n", tutorialLog)}");
            if (skipsInspection && Pages.currentPage == AuctionPageNames.Inspect && FindSkipButton() is { } skip)
                Press(skip);
            else if (World.Scenes.Find<HandObjectEffect>() is { effectReferences: { } target, handContent.Object.IsActiveInHierarchy: true } hand)
            {
                var step = CurrentStep;
                tutorialLog.Add($"{World.Time.ScaledSeconds:0} {step}: tap {target.targetObject.Name}");

                // checks the balloons only if the player hasn't scrolled, because they may lie outside the screen otherwise
                if (!hasScrolledAway)
                    BalloonAssertions.AssertNothingIsCovered(World);

                // checks that the pointing hand doesn't cover the texts of the offer, such as its remaining time
                if (target.targetObject is { Name: "accept", Parent: { } offer })
                    Assert.DoesNotContain(offer.GetAllInBranch<Text>(), text => !target.targetObject.Rect!.WorldBounds.Contains(text.Rect.WorldBounds.Centre)
                        && text.Rect.WorldBounds.Contains(hand.hand.Rect.WorldBounds.Centre));
                FollowTutorialGlove(hand);
                idle = 0;
                RunSteps(stepsBeforeTap);
                CauseFaultOnce(step);
            }
            else if (Auction.selectedAuction.id.Length == 0 && !Pages.HasPopupOpen && !RuntimeCollectionScriptableData.globalCollectionPageIsOpen)
            {
                RunSeconds(1);
                // returns to the city if there has been nothing to tap for a long time
                if (++idle % 20 == 0 && !IsCityIdle)
                    GoBack();
            }
            else
            {
                var wants = Auction.currentUnitIndex == 0 && !HasCompletedTutorial(TutorialStageType.FirstAuction) || Auction.currentUnitIndex == 1;
                var end = looks + 1;
                PlayUntil(() => --end < looks || isDone(), _ => wants);
                RunSeconds(0.5f);
            }
        }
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
        stepsBeforeTap = 120;
        EnterCity(isFirstStart: true);
        var began = World.Time.ScaledSeconds;
        FollowGloveUntil(static () => Auction.auctionUnitModels is [ClassicAuctionUnitModel { bidsByPlayer: > 0 }, ..]);
        Assert.InRange(World.Time.ScaledSeconds - began, 0, 40);
        RunUntil(static () => Auction.GetCurrentUnit() is ClassicAuctionUnitModel { lastBidderIsPlayer: false });
        RunSeconds(2);
        Assert.False(World.Scenes.FindObject("pass")!.Get<Button>()!.IsInteractableInHierarchy);
        FollowGloveUntil(static () => HasCompletedTutorial(TutorialStageType.FirstAuction));
        Assert.InRange(World.Time.ScaledSeconds - began, 0, 120);
        FollowGloveUntil(static () => !Auction.isLeavingAuction && City.isCityLoaded && Pages.currentPage == CityPages.Main);
        Assert.Contains(Player.playerInventory.itemsData, static item => item.itemConfigId == "jack_in_the_box");
        Assert.Equal(5, StoredItemCount);
        FollowGloveUntil(static () => HasCompletedTutorial(TutorialStageType.Pawnshop));
        Assert.InRange(World.Time.ScaledSeconds - began, 0, 240);
        FollowGloveUntil(static () => HasCompletedTutorial(TutorialStageType.Mission));
        Assert.InRange(World.Time.ScaledSeconds - began, 0, 540);
        AssertNoTutorialRuns();
    }

    [Theory]
    [InlineData(nameof(RestartGame))]
    [InlineData(nameof(QueueNetworkFaults))]
    [InlineData(nameof(RestartServer))]
    public void Guided_tutorials_continue_after_a_restart_or_network_fault_at_any_step(string accidentName)
    {
        // uses a narrow screen for this test
        World.Ui.ScreenSizeInPixels = new(1024, 768);
        causeFault = accidentName switch { nameof(RestartGame) => RestartGame, nameof(QueueNetworkFaults) => QueueNetworkFaults, _ => RestartServer };
        EnterCity(isFirstStart: true);
        FollowGloveUntil(static () => HasCompletedTutorial(TutorialStageType.Mission));
        Assert.Equal(GuidedTutorial.GuidedStages,
            GuidedTutorial.GuidedStages.Where(stage => stepsWithFault.Any(step => step.StartsWith($"{stage} ", StringComparison.Ordinal))));
        AssertNoTutorialRuns();
    }

    [Fact]
    public void First_auction_tutorial_can_be_completed_after_a_game_restart()
    {
        EnterCity(isFirstStart: true);
        FollowGloveUntil(static () => Auction.auctionUnitModels is [ClassicAuctionUnitModel { bidsByPlayer: > 0 }, ..]);
        RestartGame();
        FollowGloveUntil(static () => HasCompletedTutorial(TutorialStageType.FirstAuction));
        FollowGloveUntil(static () => !Auction.isLeavingAuction && City.isCityLoaded && Pages.currentPage == CityPages.Main);
    }

    [Fact]
    public void Guided_tutorials_show_no_item_arrival_popup_after_a_game_restart()
    {
        EnterCity(isFirstStart: true);
        FollowGloveUntil(static () => HasCompletedTutorial(TutorialStageType.Pawnshop) && AuctionReportSender.HasUnsentReport);
        RestartGame();
        FollowGloveUntil(static () => HasCompletedTutorial(TutorialStageType.Mission) && IsCityIdle);
    }

    [Fact]
    public void Guided_tutorials_end_if_the_first_auction_cannot_be_entered()
    {
        EnterCity(isFirstStart: true);
        RestartGame();
        RunUntil(() =>
        {
            if (Auction.hasEntered && Proxy.NextFaults.Count == 0)
                Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
            return !GuidedTutorial.HasStagesLeft && IsCityIdle;
        });
        Proxy.NextFaults.Clear();
        RunSeconds(2);
        AssertNoTutorialRuns();
        Assert.True(World.Scenes.FindObject("to the auctions")!.GetInBranch<Button>()!.CanBeTapped);
    }

    [Fact]
    public void Guided_tutorials_can_be_completed_without_inspecting_any_item()
    {
        skipsInspection = true;
        EnterCity(isFirstStart: true);
        FollowGloveUntil(static () => HasCompletedTutorial(TutorialStageType.Mission));
        AssertNoTutorialRuns();
    }

    [Fact]
    public void Tutorial_hand_reappears_after_scrolling_away_or_changing_the_language()
    {
        static bool IsShown() => World.Current.Scenes.Find<HandObjectEffect>() is { handContent.Object.IsActiveInHierarchy: true };

        void ScrollAway(float distance)
        {
            for (var times = 0; times < 3; times++)
                Drag(World.Ui.ScreenSizeInPixels / 2, new(distance, 200));
            Assert.False(IsShown());
            RunSteps(5 * GameTime.StepsPerSecond);
            Assert.True(IsShown());
        }

        EnterCity(isFirstStart: true);
        FollowGloveUntil(static () => CurrentStep == "Pawnshop Ruin" && IsShown());
        ScrollAway(600);
        FollowGloveUntil(static () => CurrentStep == "Pawnshop Offer" && IsShown());
        StringTables.Language = "de";
        RunSteps(2 * GameTime.StepsPerSecond);
        Assert.True(IsShown());
        FollowGloveUntil(static () => CurrentStep == "Map Pin" && IsShown());
        ScrollAway(-600);
    }

    [Theory]
    [InlineData(60)]
    [InlineData(240)]
    public void Guided_tutorials_can_be_completed_with_slow_server_responses(int steps)
    {
        EnterCity(isFirstStart: true);
        maxDelaySteps = steps;
        FollowGloveUntil(static () => HasCompletedTutorial(TutorialStageType.Mission));
        AssertNoTutorialRuns();
    }

    public static TheoryData<TutorialStageType> GuidedStages => [.. GuidedTutorial.GuidedStages];

    [Theory]
    [MemberData(nameof(GuidedStages))]
    public void Skipping_the_guided_tutorials_at_any_stage_ends_all_of_them(TutorialStageType tutorial)
    {
        EnterCity(isFirstStart: true);
        FollowGloveUntil(() => Tutorials.currentStagePlaying.tutorialStageType == tutorial && World.Current.Scenes.Find<HandObjectEffect>() is not null);
        Press(World.Scenes.FindObject("skip lessons")!.Get<Button>()!);
        RunSeconds(0.5f);
        Assert.All(GuidedTutorial.GuidedStages, static stage => Assert.True(HasCompletedTutorial(stage)));
        PlayUntil(static () => IsBackInCity, static _ => true);
        AssertNoTutorialRuns();
        World.PostToMainThread(HelperCore.ResetGame);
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
        FollowGloveUntil(static () => HasCompletedTutorial(TutorialStageType.FirstAuction) && IsBackInCity);
        var state = ServerPlayer;
        if (hasCoins)
            state.playerInventory.itemsData.AddRange(Enumerable.Range(0, state.playerInventory.itemsLimitCount - StoredItemCount)
                .Select(static index => new RuntimeItemData { playerItemId = $"{index}", itemConfigId = "rubber_duck" }));
        else
            state.playerWallet.Coins = 0;
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        RestartGame();
        FollowGloveUntil(static () => HasCompletedTutorial(TutorialStageType.Mission));
        AssertNoTutorialRuns(hasCoins ? [] : [TutorialStageType.Haul]);
        if (hasCoins)
            return;

        // gives the player money again and starts an auction, in which the skipped tutorial must follow
        GiveMoneyAndEnergy();
        RequestAuctionEntry("coast_1");
        FollowGloveUntil(static () => HasCompletedTutorial(TutorialStageType.Haul));
        Assert.Contains(tutorialLog, static step => step.EndsWith("Haul Load", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Guided_tutorials_can_be_completed_after_ten_minutes_of_random_taps(int seed)
    {
        var random = new Random(seed);
        var screen = new Box2(Vector2.Zero, World.Ui.ScreenSizeInPixels);
        EnterCity(isFirstStart: true);
        for (var end = World.Time.ScaledSeconds + 600; World.Time.ScaledSeconds < end; RunSteps(random.Next(5, 60)))
        {
            var buttons = World.Scenes.FindAll<Button>().FindAll(button => button.CanBeTapped
                && screen.Contains(button.Rect.WorldBounds.Centre) && button.Object.Name is not ("skip lessons" or "quit"));
            if (random.Next(4) == 0)
                GoBack();
            else if (buttons.Count == 0 || random.Next(2) == 0)
                World.Tap(new(new Vector2(random.NextSingle(), random.NextSingle()) * World.Ui.ScreenSizeInPixels, 0));
            else
                Press(buttons[random.Next(buttons.Count)]);
        }

        hasScrolledAway = true;
        CloseOpenPages();
        FollowGloveUntil(static () => HasCompletedTutorial(TutorialStageType.Mission));
        CloseOpenPages();
        if (Auction.hasEntered)
            PlayUntil(static () => IsBackInCity, static _ => false);
        AssertNoTutorialRuns();
    }
}
