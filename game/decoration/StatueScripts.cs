using Vantor.App;
using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

public sealed class StatueScripts : TutorialScript
{
    static readonly string square = Interiors.NameOf(BuildingType.STATUE_SQUARE);

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;
    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    public override IEnumerable<TutorialStage> Stages =>
    [
        new DoorStage(TutorialStageType.SquareStatue, CharacterType.DOZAVEVI, "square_statue")
        {
            Door = static () => PageWay.Do(static () => ((BuildingView)City.GetBaseBuildingViewByPlayerBuildingId(HelperCity.GetEmptySquareStatue())!).OnTapBuilding()),
            IsHere = static () => Pages.currentPage == square && !Pages.HasPopupOpen,
            Opening = [new WaitRequirementScreen(), new WaitRequirementStatue()],
            At = Point.Named("choose statue"),
            Balloon = new() { anchor = new(0, 0.5f), pivot = new(1, 0.5f), offset = new(-4 * Theme.Wide, 0) },
            Then = new Point("StatueCellButton", new LocalTarget { waitReference = true }, ends: new AnyClickTriggerSettings()),
        }.Create(),
    ];
}
