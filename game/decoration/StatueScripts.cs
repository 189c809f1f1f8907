namespace Vantor.Tutorial;

public sealed class StatueScripts : TutorialScript
{
    static readonly string square = Interiors.NameOf(BuildingType.STATUE_SQUARE);

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    public override IEnumerable<TutorialStage> Stages =>
        [DoorStage.Create(TutorialStageType.SquareStatue, static () => Pages.currentPage == square && !Pages.HasPopupOpen, Point.Named("choose statue"), CharacterType.DOZAVEVI, "square_statue")];
}
