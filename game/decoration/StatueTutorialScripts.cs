using Vantor.App;
using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

public sealed class StatueTutorialScripts : TutorialScript
{
    static readonly string squarePage = BuildingPageRegistry.GetPageName(BuildingType.STATUE_SQUARE);

    static PagesData PageState => DataContainers.Get<RuntimePagesScriptable>().Data;
    static CityReferencesData City => DataContainers.Get<RuntimeCityReferencesScriptable>().Data;

    public override IEnumerable<TutorialStage> TutorialStages =>
    [
        new OptionalTutorial(TutorialStageType.SquareStatue, CharacterType.DOZAVEVI, "square_statue")
        {
            OpenPage = static () => PageRoute.OpenPageWithAction(static () =>
                ((BuildingView)City.GetBaseBuildingViewByPlayerBuildingId(HelperCity.GetEmptySquareStatue())!).OnTapBuilding()),
            IsPlayerOnTutorialPage = static () => PageState.currentPage == squarePage && !PageState.HasPopupOpen,
            StartRequirements = [new WaitRequirementNoLoadingScreen(), new WaitRequirementStatue()],
            PointingTarget = PointingTutorialState.CreateNamedTarget("choose statue"),
            BalloonPlacement = new() { anchor = new(0, 0.5f), pivot = new(1, 0.5f), offset = new(-4 * Theme.SpacingL, 0) },
            SecondStep = new PointingTutorialState("StatueCellButton", new LocalTarget { waitReference = true }, endTriggers: new AnyClickTriggerSettings()),
        }.CreateStage(),
    ];
}
