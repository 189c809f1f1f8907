using Vantor.App;
using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

public sealed class StatueTutorialScripts : TutorialScript
{
    static readonly string square = BuildingInteriors.GetPageName(BuildingType.STATUE_SQUARE);

    static PagesData Pages => DataContainers.Get<RuntimePagesScriptable>().Data;
    static CityReferencesData City => DataContainers.Get<RuntimeCityReferencesScriptable>().Data;

    public override IEnumerable<TutorialStage> Stages =>
    [
        new OptionalTutorial(TutorialStageType.SquareStatue, CharacterType.DOZAVEVI, "square_statue")
        {
            OpenPlace = static () => PageRoute.RunStep(static () =>
                ((BuildingView)City.GetBaseBuildingViewByPlayerBuildingId(HelperCity.GetEmptySquareStatue())!).OnTapBuilding()),
            IsHere = static () => Pages.currentPage == square && !Pages.HasPopupOpen,
            StartRequirements = [new WaitRequirementNoLoadingScreen(), new WaitRequirementStatue()],
            Target = PointingTutorialState.FindByName("choose statue"),
            BalloonPlacement = new() { anchor = new(0, 0.5f), pivot = new(1, 0.5f), offset = new(-4 * Theme.SpacingL, 0) },
            SecondStep = new PointingTutorialState("StatueCellButton", new LocalTarget { waitReference = true }, endTriggers: new AnyClickTriggerSettings()),
        }.Create(),
    ];
}
