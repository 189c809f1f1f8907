namespace Vantor.Tutorial;

/// <summary>The tutorial that lets the player open the notice board and leads to the first mission.</summary>
public sealed class MissionTutorialScript : TutorialScript
{
    static PagesData Pages => DataContainers.Get<RuntimePagesScriptable>().Data;
    static bool IsInTown => Pages.currentPage == CityPages.Main && !Pages.HasPopupOpen;
    static bool IsAtBoard => Pages.GetCurrentPopup() == HubTasksController.PageName;

    public override IEnumerable<TutorialStage> Stages => [new TutorialStage(TutorialStageType.Mission)
    {
        waitRequirements = CityTutorialRequirements.AfterStages(TutorialStageType.FirstAuction,
            TutorialStageType.Pawnshop, TutorialStageType.Map, TutorialStageType.Inspect),
        tutorialStates =
        [
            new PointingTutorialState("Board", PointingTutorialState.FindPart<HubTasksIconController>(static icon => icon),
                static () => IsAtBoard, CharacterType.BOB, "mission_board", blocksOtherTaps: true) { isTargetExpected = static () => IsInTown },
            new PointingTutorialState("Go there", new LocalTarget { waitReference = true }, static () => !IsAtBoard) { isOptional = true },
            new CompleteTutorialState(),
        ],
    }];
}
