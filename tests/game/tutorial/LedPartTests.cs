using Tests.Game.Auction;
using Tests.Game.City;

namespace Tests.Game.Tutorial;

/// <summary>A newcomer who taps where the glove taps.</summary>
public sealed class LedPartTests() : AuctionGameTest(isTaught: true)
{
    static TutorialController Guide => Containers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController!;

    static bool Knows(TutorialStageType stage) => Player.playerTutorials.CheckTutorialHasCompleted(stage);

    readonly List<string> course = [];

    /// <summary>Where the game was ended right after a tap; none when it never is.</summary>
    HashSet<string>? ended;

    static bool IsOnHisWay => Knows(TutorialStageType.Map);

    void Return()
    {
        course.Add("ENDED");
        World.Post(HelperCore.ResetGame);
        Arrive(isFirst: false);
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
            Assert.True(looks < 600, $"stuck at {Guide.currentStagePlaying} {Guide.GetTutorial(Guide.currentStagePlaying)?.currentSate}, page {Pages.currentPage}, popup {Pages.GetCurrentPopup()}\n{string.Join("\n", course)}");
            if (World.Scenes.Find<HandObjectEffect>() is { effectReferences: { } target, handContent.Object.ActiveInHierarchy: true } hand)
            {
                course.Add($"{World.Time.Now:0} tap {target.targetObject.Name}");
                Follow(hand);
                Rest(60);
                // on his way into an auction he goes on; in one he would come home, and be alone there
                if (IsOnHisWay)
                    ended = null;
                else if (ended?.Add($"{Guide.currentStagePlaying} {target.targetObject.Name}") == true)
                    Return();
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

    [Fact]
    public void Whoever_ends_the_game_after_any_tap_goes_on_where_he_was()
    {
        ended = [];
        Arrive(isFirst: true);
        FollowUntil(static () => Knows(TutorialStageType.Mission));
        Assert.Null(ended);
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
