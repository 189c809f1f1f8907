using Vantor.App;
using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

public sealed class StatueTutorialScripts : TutorialScript
{
    static readonly string squarePage = BuildingPageRegistry.GetPageName(BuildingType.STATUE_SQUARE);


    public override IEnumerable<TutorialStage> TutorialStages =>
    [
        new OptionalTutorial(TutorialStageType.SquareStatue, CharacterType.DOZAVEVI, "square_statue")
        {
            OpenPage = static () => PageRoute.OpenPageWithAction(static () =>
                ((BuildingView)GameData.City.GetBaseBuildingViewByPlayerBuildingId(HelperCity.GetEmptySquareStatue())!).OnTapBuilding()),
            IsPlayerOnTutorialPage = static () => GameData.Pages.currentPage == squarePage && !GameData.Pages.HasPopupOpen,
            StartRequirements = [new WaitRequirementNoLoadingScreen(), new WaitRequirementStatue()],
            PointingTarget = LocalTarget.ForObjectNamed("choose statue"),
            BalloonPlacement = new() { anchor = new(0, 0.5f), pivot = new(1, 0.5f), offset = new(-4 * Theme.SpacingL, 0) },
            SecondStep = new PointingTutorialState("StatueCellButton", new LocalTarget { waitReference = true }, endTriggers: new AnyClickTriggerSettings()),
        }.CreateStage(),
    ];
}
