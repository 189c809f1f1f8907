using Tests.Game.Auction;
using Tests.Game.City;
using Tests.Game.Net;
using Vantor.Tutorial.Requirements;

namespace Tests.Game.Tutorial;

/// <summary>A newcomer who taps where the glove taps.</summary>
public sealed class LedPartTests() : AuctionGameTest(isTaught: true)
{
    static TutorialController Guide => Containers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController!;

    static bool Knows(TutorialStageType stage) => Player.playerTutorials.CheckTutorialHasCompleted(stage);

    readonly List<string> course = [];

    /// <summary>What befalls him after the first tap of each step.</summary>
    Action? accident;
    readonly HashSet<string> struck = [];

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
        Arrive(isFirst: false);
    }

    void BreakLine()
    {
        Proxy.Faults.Clear();
        foreach (var fault in (FaultyProxy.Fault[])[FaultyProxy.Fault.Cut, FaultyProxy.Fault.Half, FaultyProxy.Fault.Cut])
            Proxy.Faults.Enqueue(fault);
    }

    /// <summary>Comes as somebody who was never here.</summary>
    void Arrive(bool isFirst)
    {
        World.Slot<AddressOpener>().Launch = static _ => true;
        if (isFirst)
            Start();
        RunUntilCity();
        EventManager.Instance.AddListener<OnCompletedTutorialStep>(step => course.Add($"{World.Time.Now:0} {step.tutorialId.tutorialStageType} {step.indexStepName}"));
    }

    /// <summary>Follows the glove; where there is none, he presses what leads on.</summary>
    void FollowUntil(Func<bool> isDone)
    {
        for (var looks = 0; !isDone(); looks++)
        {
            Assert.True(looks < 600, $"stuck at {Guide.currentStagePlaying} {Guide.GetTutorial(Guide.currentStagePlaying)?.currentSate}, {Describe()}\n{string.Join("\n", course)}");
            if (World.Scenes.Find<HandObjectEffect>() is { effectReferences: { } target, handContent.Object.ActiveInHierarchy: true } hand)
            {
                var step = Now;
                course.Add($"{World.Time.Now:0} {step}: tap {target.targetObject.Name}");
                Follow(hand);
                Rest(60);
                Strike(step);
            }
            // whoever was thrown out of the auction goes there again
            else if ((IsCityFree || Pages is { currentPage: MapPages.Map, HasPopupOpen: false }) && !WaitRequirementScreen.IsCovered && Knows(TutorialStageType.Map) && !Knows(TutorialStageType.Inspect))
            {
                GoTo("coast_1");
                Rest(240);
            }
            else if (!Auction.HasSelectedAuction && !Pages.HasPopupOpen && !RuntimeCollectionScriptableData.globalCollectionPageIsOpen)
                Rest(60);
            else
            {
                var wants = Auction.currentUnitIndex == 0 && !Knows(TutorialStageType.FirstAuction) || Auction.currentUnitIndex == 1;
                var end = looks + 1;
                PlayUntil(() => --end < looks || isDone(), _ => wants);
                Rest(30);
            }
        }
    }

    void AssertHeIsAlone()
    {
        Assert.All(LedPart.Stages, static stage => Assert.True(Knows(stage), $"{stage}"));
        for (var pages = 0; pages < 4 && !IsCityFree; pages++)
        {
            GoBack();
            Rest(120);
        }
        RunUntil(static () => IsCityFree);
        Assert.Equal((TutorialStageType.None, true, false), (Player.playerTutorials.currentTutorial, InteractionManager.Instance.InteractionEnabled, Containers.Get<RuntimeInputStateScriptable>().Data.lockInputs));
        Assert.Equal(ReadServer().playerWallet.sc, Player.playerWallet.sc);
    }

    [Fact]
    public void He_bids_wins_sells_and_is_alone_after_a_few_minutes()
    {
        Arrive(isFirst: true);
        var began = World.Time.Now;
        FollowUntil(static () => Auction.auctionUnitModels is [ClassicAuctionUnitModel { bidsByPlayer: > 0 }, ..]);
        Assert.InRange(World.Time.Now - began, 0, 40);
        FollowUntil(static () => Knows(TutorialStageType.FirstAuction));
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
    public void Whatever_happens_after_any_tap_he_gets_on(string what)
    {
        accident = what switch { nameof(EndGame) => EndGame, nameof(BreakLine) => BreakLine, _ => RestartServer };
        Arrive(isFirst: true);
        FollowUntil(static () => Knows(TutorialStageType.Mission));
        Assert.Equal(LedPart.Stages, LedPart.Stages.Where(stage => struck.Any(step => step.StartsWith($"{stage} ", StringComparison.Ordinal))));
        AssertHeIsAlone();
    }

    [Fact]
    public void Who_knows_his_way_is_alone_at_once_and_the_auction_goes_on_like_any_other()
    {
        Arrive(isFirst: true);
        RunUntil(static () => World.Current.Scenes.Find<HandObjectEffect>() is not null);
        Press(World.Scenes.FindObject("i know my way")!.Get<Button>()!);
        Rest(30);
        Assert.All(LedPart.Stages, static stage => Assert.True(Knows(stage)));
        PlayUntil(static () => IsHome, static _ => true);
        AssertHeIsAlone();
        Assert.Equal(5, Items);
        World.Post(HelperCore.ResetGame);
        RunUntilCityIsFree();
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
    }
}
