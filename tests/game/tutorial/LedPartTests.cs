using Tests.Game.Auction;
using Tests.Game.City;
using Tests.Game.Net;
using Vantor.Tutorial.Requirements;

namespace Tests.Game.Tutorial;

/// <summary>Tests the first tutorials, which guide a new player step by step. The test taps where the pointing hand shows.</summary>
public sealed class LedPartTests() : AuctionGameTest(isTaught: true)
{
    static TutorialController Guide => DataContainers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController!;

    static bool Knows(TutorialStageType tutorial) => Player.playerTutorials.CheckTutorialHasCompleted(tutorial);

    readonly List<string> course = [];

    /// <summary>Number of steps to wait before each tap.</summary>
    int pace = 60;

    /// <summary>Causes a fault after the first tap of each tutorial step, such as a restart of the game. Null causes none.</summary>
    Action? accident;
    readonly HashSet<string> struck = [];

    /// <summary>The longest time that a response may take, in steps. 0 means that all responses are quick.</summary>
    int slowness;
    readonly Random line = new(1);

    protected override void WaitForBackgroundTasks()
    {
        if (slowness > 0)
            Proxy.DelaySteps = line.Next(1, slowness);
        base.WaitForBackgroundTasks();
    }

    /// <summary>Set this to bid without inspecting any item before.</summary>
    bool skipsLooking;
    bool hasStrayed;

    Button? FindSkip() => World.Scenes.FindAll<Button>().Find(static button => button.Object.Name == "skip" && button.CanBeTapped);

    static string Now => $"{Guide.currentStagePlaying.tutorialStageType} {Guide.GetTutorial(Guide.currentStagePlaying)?.currentSate}";

    void Strike(string step)
    {
        if (accident is null || !struck.Add(step))
            return;
        course.Add($"{World.Time.Now:0} ACCIDENT");
        accident();
    }

    void EndGame()
    {
        World.Post(HelperCore.ResetGame);
        Arrive(isFirstStart: false);
    }

    void BreakLine()
    {
        Proxy.Faults.Clear();
        foreach (var fault in (FaultyProxy.Fault[])[FaultyProxy.Fault.Cut, FaultyProxy.Fault.Half, FaultyProxy.Fault.Cut])
            Proxy.Faults.Enqueue(fault);
    }

    /// <summary>Starts the game with a new player, or waits for the city after a restart.</summary>
    void Arrive(bool isFirstStart)
    {
        World.GetSingleton<UrlOpener>().Launch = static _ => true;
        if (isFirstStart)
            Start();
        RunUntilCity();
        EventManager.Instance.AddListener<OnCompletedTutorialStep>(step =>
            course.Add($"{World.Time.Now:0} {step.tutorialId.tutorialStageType} {step.indexStepName}"));
    }

    /// <summary>Does what the pointing hand shows until the condition is true. If no hand is visible, it presses any button that leads on.</summary>
    void FollowUntil(Func<bool> isDone)
    {
        var idle = 0;
        for (var looks = 0; !isDone(); looks++)
        {
            Assert.True(looks < 600, $"stuck at {Guide.currentStagePlaying} {Guide.GetTutorial(Guide.currentStagePlaying)?.currentSate}, {DescribeOpenPage()}\n{string.Join("\n", course)}");
            if (skipsLooking && Pages.currentPage == AuctionPages.Inspect && FindSkip() is { } skip)
                Press(skip);
            else if (World.Scenes.Find<HandObjectEffect>() is { effectReferences: { } target, handContent.Object.ActiveInHierarchy: true } hand)
            {
                var step = Now;
                course.Add($"{World.Time.Now:0} {step}: tap {target.targetObject.Name}");
                // checks the balloons only if the player hasn't scrolled, because they may lie outside the screen otherwise
                if (!hasStrayed)
                    BalloonChecks.AssertTheyCoverNothing(World);
                // checks that the pointing hand doesn't cover the texts of the offer, such as its remaining time
                if (target.targetObject is { Name: "accept", Parent: { } offer })
                    Assert.DoesNotContain(offer.GetAllInBranch<Text>(), text => !target.targetObject.Rect!.WorldBounds.Contains(text.Rect.WorldBounds.Centre)
                        && text.Rect.WorldBounds.Contains(hand.hand.Rect.WorldBounds.Centre));
                FollowTutorialGlove(hand);
                idle = 0;
                RunSteps(pace);
                Strike(step);
            }
            else if (Auction.selectedAuction.id.Length == 0 && !Pages.HasPopupOpen && !RuntimeCollectionScriptableData.globalCollectionPageIsOpen)
            {
                RunSteps(60);
                // returns to the city if there has been nothing to tap for a long time
                if (++idle % 20 == 0 && !IsCityFree)
                    GoBack();
            }
            else
            {
                var wants = Auction.currentUnitIndex == 0 && !Knows(TutorialStageType.FirstAuction) || Auction.currentUnitIndex == 1;
                var end = looks + 1;
                PlayUntil(() => --end < looks || isDone(), _ => wants);
                RunSteps(30);
            }
        }
    }

    /// <summary>Closes all open pages and popups, except for a running auction.</summary>
    void GoHome()
    {
        for (var pages = 0; pages < 8 && !IsCityFree && !Auction.hasEntered; pages++)
            GoBack();
        if (World.Scenes.Find<QuitGamePopup>() is { thisPopup.isPageEnabled: true })
            GoBack();
    }

    void AssertHeIsAlone(params TutorialStageType[] openTutorials)
    {
        Assert.Equal(openTutorials, GuidedTutorial.Stages.Where(static stage => !Knows(stage)));
        for (var pages = 0; pages < 4 && !IsCityFree; pages++)
        {
            GoBack();
            RunSteps(120);
        }
        RunUntil(static () => IsCityFree);
        Assert.Equal((TutorialStageType.None, true, false), (Player.playerTutorials.currentTutorial,
            InteractionManager.Instance.InteractionEnabled, DataContainers.Get<RuntimeInputStateScriptable>().Data.lockInputs));
        Assert.Equal(ServerPlayer.playerWallet.sc, Player.playerWallet.sc);
    }

    [Fact]
    public void He_bids_wins_sells_and_is_alone_after_a_few_minutes()
    {
        pace = 120;
        Arrive(isFirstStart: true);
        var began = World.Time.Now;
        FollowUntil(static () => Auction.auctionUnitModels is [ClassicAuctionUnitModel { bidsByPlayer: > 0 }, ..]);
        Assert.InRange(World.Time.Now - began, 0, 40);
        RunUntil(static () => Auction.GetCurrentUnit() is ClassicAuctionUnitModel { lastBidderIsPlayer: false });
        RunSteps(120);
        Assert.False(World.Scenes.FindObject("pass")!.Get<Button>()!.CanBeUsed);
        FollowUntil(static () => Knows(TutorialStageType.FirstAuction));
        Assert.InRange(World.Time.Now - began, 0, 120);
        FollowUntil(static () => !Auction.isLeavingAuction && City.isCityLoaded && Pages.currentPage == CityPages.Main);
        Assert.Contains(Player.playerInventory.itemsData, static item => item.itemConfigId == "jack_in_the_box");
        Assert.Equal(5, Items);
        FollowUntil(static () => Knows(TutorialStageType.Pawnshop));
        Assert.InRange(World.Time.Now - began, 0, 240);
        FollowUntil(static () => Knows(TutorialStageType.Mission));
        Assert.InRange(World.Time.Now - began, 0, 540);
        AssertHeIsAlone();
    }

    [Theory]
    [InlineData(nameof(EndGame))]
    [InlineData(nameof(BreakLine))]
    [InlineData(nameof(RestartServer))]
    public void Whatever_happens_after_any_tap_he_gets_on(string accidentName)
    {
        // uses a narrow screen for this test
        World.Ui.ScreenSize = new(1024, 768);
        accident = accidentName switch { nameof(EndGame) => EndGame, nameof(BreakLine) => BreakLine, _ => RestartServer };
        Arrive(isFirstStart: true);
        FollowUntil(static () => Knows(TutorialStageType.Mission));
        Assert.Equal(GuidedTutorial.Stages, GuidedTutorial.Stages.Where(stage => struck.Any(step => step.StartsWith($"{stage} ", StringComparison.Ordinal))));
        AssertHeIsAlone();
    }

    [Fact]
    public void Who_begins_afresh_during_his_first_auction_comes_home_from_the_next()
    {
        Arrive(isFirstStart: true);
        FollowUntil(static () => Auction.auctionUnitModels is [ClassicAuctionUnitModel { bidsByPlayer: > 0 }, ..]);
        EndGame();
        FollowUntil(static () => Knows(TutorialStageType.FirstAuction));
        FollowUntil(static () => !Auction.isLeavingAuction && City.isCityLoaded && Pages.currentPage == CityPages.Main);
    }

    [Fact]
    public void Who_cannot_enter_his_first_auction_looks_around_alone()
    {
        Arrive(isFirstStart: true);
        EndGame();
        RunUntil(() =>
        {
            if (Auction.hasEntered && Proxy.Faults.Count == 0)
                Proxy.Faults.Enqueue(FaultyProxy.Fault.Cut);
            return !GuidedTutorial.IsUnfinished && IsCityFree;
        });
        Proxy.Faults.Clear();
        RunSteps(120);
        AssertHeIsAlone();
        Assert.True(World.Scenes.FindObject("to the auctions")!.GetInBranch<Button>()!.CanBeTapped);
    }

    [Fact]
    public void Who_looks_at_nothing_can_bid_all_the_same()
    {
        skipsLooking = true;
        Arrive(isFirstStart: true);
        FollowUntil(static () => Knows(TutorialStageType.Mission));
        AssertHeIsAlone();
    }

    [Fact]
    public void Who_scrolls_everything_away_or_changes_the_language_soon_sees_again_what_to_do()
    {
        static bool IsShown() => World.Current.Scenes.Find<HandObjectEffect>() is { handContent.Object.ActiveInHierarchy: true };
        void ScrollAway(float distance)
        {
            for (var times = 0; times < 3; times++)
                Drag(World.Ui.ScreenSize / 2, new(distance, 200));
            Assert.False(IsShown());
            RunSteps(5 * GameTime.StepsPerSecond);
            Assert.True(IsShown());
        }
        Arrive(isFirstStart: true);
        FollowUntil(static () => Now == "Pawnshop Ruin" && IsShown());
        ScrollAway(600);
        FollowUntil(static () => Now == "Pawnshop Offer" && IsShown());
        StringTables.Language = "de";
        RunSteps(2 * GameTime.StepsPerSecond);
        Assert.True(IsShown());
        FollowUntil(static () => Now == "Map Pin" && IsShown());
        ScrollAway(-600);
    }

    [Theory]
    [InlineData(60)]
    [InlineData(240)]
    public void However_long_an_answer_takes_he_gets_on(int steps)
    {
        Arrive(isFirstStart: true);
        slowness = steps;
        FollowUntil(static () => Knows(TutorialStageType.Mission));
        AssertHeIsAlone();
    }

    public static TheoryData<TutorialStageType> Stages => [.. GuidedTutorial.Stages];

    [Theory]
    [MemberData(nameof(Stages))]
    public void Who_knows_his_way_is_alone_at_once_and_whatever_he_does_goes_on_like_at_any_other_time(TutorialStageType tutorial)
    {
        Arrive(isFirstStart: true);
        FollowUntil(() => Guide.currentStagePlaying.tutorialStageType == tutorial && World.Current.Scenes.Find<HandObjectEffect>() is not null);
        Press(World.Scenes.FindObject("skip lessons")!.Get<Button>()!);
        RunSteps(30);
        Assert.All(GuidedTutorial.Stages, static stage => Assert.True(Knows(stage)));
        PlayUntil(static () => IsHome, static _ => true);
        AssertHeIsAlone();
        World.Post(HelperCore.ResetGame);
        RunUntilCityIsFree();
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
        Assert.True(World.Scenes.FindObject("to the auctions")!.GetInBranch<Button>()!.CanBeTapped);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Without_coins_or_room_nobody_is_kept(bool hasCoins)
    {
        Arrive(isFirstStart: true);
        FollowUntil(static () => Knows(TutorialStageType.FirstAuction) && IsHome);
        var state = ServerPlayer;
        if (hasCoins)
            state.playerInventory.itemsData.AddRange(Enumerable.Range(0, state.playerInventory.itemsLimitCount - Items)
                .Select(static index => new RuntimeItemData { playerItemId = $"{index}", itemConfigId = "rubber_duck" }));
        else
            state.playerWallet.sc = 0;
        Run(SendAsStaff("save-full-game-state", GameJson.Write(state)));
        EndGame();
        FollowUntil(static () => Knows(TutorialStageType.Mission));
        AssertHeIsAlone(hasCoins ? [] : [TutorialStageType.Haul]);
        if (hasCoins)
            return;
        // gives the player money again and starts an auction, in which the skipped tutorial must follow
        GiveMoneyAndEnergy();
        GoTo("coast_1");
        FollowUntil(static () => Knows(TutorialStageType.Haul));
        Assert.Contains(course, static step => step.EndsWith("Haul Load", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Ten_minutes_of_wild_taps_lead_nobody_astray(int seed)
    {
        var random = new Random(seed);
        var screen = new Box2(Vector2.Zero, World.Ui.ScreenSize);
        Arrive(isFirstStart: true);
        for (var end = World.Time.Now + 600; World.Time.Now < end; RunSteps(random.Next(5, 60)))
        {
            var buttons = World.Scenes.FindAll<Button>().FindAll(button => button.CanBeTapped
                && screen.Contains(button.Rect.WorldBounds.Centre) && button.Object.Name is not ("skip lessons" or "quit"));
            if (random.Next(4) == 0)
                GoBack();
            else if (buttons.Count == 0 || random.Next(2) == 0)
                World.Tap(new(new Vector2(random.NextSingle(), random.NextSingle()) * World.Ui.ScreenSize, 0));
            else
                Press(buttons[random.Next(buttons.Count)]);
        }
        hasStrayed = true;
        GoHome();
        FollowUntil(static () => Knows(TutorialStageType.Mission));
        GoHome();
        if (Auction.hasEntered)
            PlayUntil(static () => IsHome, static _ => false);
        AssertHeIsAlone();
    }
}
