namespace Vantor.Tutorial;

/// <summary>
/// Tutorial that leads the player to the map, to its first pin and into the auction. It starts again if the player leaves the first auction before its end.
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
            var way = CreateStage;
            way.OnStageAborted += static _ => GuidedTutorial.PlayStageMelody(TutorialStageType.Map);
            return [way];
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
