using Tests.Game.Auction;
using Tests.Game.City;

namespace Tests.Game.Tutorial;

/// <summary>A newcomer who taps where the glove taps.</summary>
public sealed class LedPartTests() : AuctionGameTest(isTaught: true)
{
    static TutorialController Guide => Containers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController!;

    static bool Knows(TutorialStageType stage) => Player.playerTutorials.CheckTutorialHasCompleted(stage);

    readonly List<string> course = [];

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
            Assert.True(looks < 120, $"stuck at {Guide.currentStagePlaying} {Guide.GetTutorial(Guide.currentStagePlaying)?.currentSate}, page {Pages.currentPage}, popup {Pages.GetCurrentPopup()}, free {IsCityFree}, {string.Join(",", LedStage.After(TutorialStageType.FirstAuction).waitRequirements.ConvertAll(static one => $"{one.GetType().Name} {one.CheckRequirement()}"))} leaving {Auction.isLeavingAuction}\n{string.Join("\n", course)}");
            if (World.Scenes.Find<HandObjectEffect>() is { effectReferences: { } target, handContent.Object.ActiveInHierarchy: true } hand)
            {
                course.Add($"{World.Time.Now:0} tap {target.targetObject.Name}");
                if (hand.effectSettings.handEffectType == HandEffectType.DRAG && World.Scenes.FindAll<HandObjectEffect>().Count > 0)
                    Carry(hand);
                else
                    World.Tap(hand.handContent.Object.Position with { Z = 0 });
                Rest(60);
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

    void Carry(HandObjectEffect hand)
    {
        var way = World.Scenes.Find<ObjectEffectsController>()!.GetTargets(hand.effectReferences.targetObjectsSettings);
        Drag(way[0].targetObject.Get<ItemCell>()!, way[1].targetObject.Rect!.World.Centre - way[0].targetObject.Rect!.World.Centre);
    }

    [Fact]
    public void He_bids_wins_sells_and_is_alone_after_a_few_minutes()
    {
        Arrive(isFirst: true);
        FollowUntil(static () => Knows(TutorialStageType.FirstAuction));
        course.Add("HOME");
        FollowUntil(static () => Knows(TutorialStageType.Pawnshop));
        FollowUntil(static () => Knows(TutorialStageType.Map));
        FollowUntil(static () => Knows(TutorialStageType.Inspect));
        FollowUntil(static () => Knows(TutorialStageType.Mission));
        File.WriteAllLines("/tmp/gd/course.txt", course);
    }
}
