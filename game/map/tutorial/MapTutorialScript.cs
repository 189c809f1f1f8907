namespace Vantor.Tutorial;

/// <summary>
/// The tutorial that leads the player to the map, to the first pin and into its auction. It starts again if the player leaves this auction early.
/// </summary>
public sealed class MapTutorialScript : TutorialScript
{
    static PagesData Pages => DataContainers.Get<RuntimePagesScriptable>().Data;
    static bool IsInTown => Pages.currentPage == CityPages.Main && !Pages.HasPopupOpen;
    static bool IsAtPin => Pages.currentPage == BaseGameplayPin.PAGE_GAMEPLAY_INFO;
    static bool IsLeaving => DataContainers.Get<RuntimeGameplayScriptable>().Data.requestTask is not null;

    public override IEnumerable<TutorialStage> Stages
    {
        get
        {
            var stage = CreateStage;
            stage.OnStageAborted += static _ => GuidedTutorial.PlayStageMelody(TutorialStageType.Map);
            return [stage];
        }
    }

    static TutorialStage CreateStage => new(TutorialStageType.Map)
    {
        isPlayerAtPlace = static () => !DataContainers.Get<RuntimeGameplayScriptable>().Data.hasEntered,
        waitRequirements = CityTutorialRequirements.AfterStages(TutorialStageType.FirstAuction, TutorialStageType.Pawnshop),
        returnsToOpenStep = true,
        tutorialStates =
        [
            new PointingTutorialState("Bid", PointingTutorialState.FindByName("to the auctions"),
                static () => !IsInTown, CharacterType.JARROD, "map_open", blocksOtherTaps: true) { isTargetExpected = static () => IsInTown },
            new PointingTutorialState("Pin", new PinTarget { targetPinType = PinTarget.TargetPinType.FTUE_PIN, targetType = PinTarget.TargetType.Bounds },
                static () => IsAtPin || IsLeaving) { isTargetExpected = static () => Pages.currentPage == MapPages.Map },
            new PointingTutorialState("Enter", PointingTutorialState.FindByName("enter 1")) { isTargetExpected = static () => IsAtPin && !IsLeaving },
        ],
    };
}
