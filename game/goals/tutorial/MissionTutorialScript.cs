namespace Vantor.Tutorial;

/// <summary>The tutorial that lets the player open the notice board and leads to the first mission.</summary>
public sealed class MissionTutorialScript : TutorialScript
{
    static bool IsInCity => GameData.Pages.currentPage == CityPages.Main && !GameData.Pages.HasPopupOpen;
    static bool IsBoardOpen => GameData.Pages.IsTopPopup(HubTasksController.PageName);

    public override IEnumerable<TutorialStage> TutorialStages => [new TutorialStage(TutorialStageType.Mission)
    {
        waitRequirements = CityTutorialRequirementsFactory.CreateRequirements(TutorialStageType.FirstAuction,
            TutorialStageType.Pawnshop, TutorialStageType.Map, TutorialStageType.Inspect),
        tutorialStates =
        [
            new PointingTutorialState("Board", LocalTarget.ForPartOf<HubTasksIconController>(static icon => icon),
                isDone: static () => IsBoardOpen, CharacterType.BOB, "mission_board", blocksOtherTaps: true) { isTargetExpected = static () => IsInCity },
            new PointingTutorialState("Go there", new LocalTarget { waitReference = true },
                isDone: static () => !IsBoardOpen) { isSkippedWithoutTarget = true },
            new CompleteTutorialState(),
        ],
    }];
}
