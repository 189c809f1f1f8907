namespace Vantor.Tutorial;

/// <summary>
/// The tutorial that leads the player to the map, to the first pin and into its auction. It starts again if the player leaves this auction early.
/// </summary>
public sealed class MapTutorialScript : TutorialScript
{
    static bool IsInCity => GameData.Pages.currentPage == CityPages.Main && !GameData.Pages.HasPopupOpen;
    static bool IsPinPanelOpen => GameData.Pages.currentPage == BaseGameplayPin.PAGE_GAMEPLAY_INFO;
    static bool IsAuctionStarting => GameData.Gameplay.requestTask is not null;

    public override IEnumerable<TutorialStage> TutorialStages
    {
        get
        {
            var stage = CreateStage();
            stage.OnStageAborted += static _ => GuidedTutorial.PlayStageMelody(TutorialStageType.Map);
            return [stage];
        }
    }

    static TutorialStage CreateStage() => new(TutorialStageType.Map)
    {
        suitsSituation = static () => !GameData.Gameplay.hasEntered,
        waitRequirements = CityTutorialRequirementsFactory.CreateRequirements(TutorialStageType.FirstAuction, TutorialStageType.Pawnshop),
        returnsToUnfinishedStep = true,
        tutorialStates = [CreateMapButtonStep(), CreatePinStep(), CreateEntryButtonStep()],
    };

    /// <summary>Points at the button in the city that opens the map.</summary>
    static PointingTutorialState CreateMapButtonStep() =>
        new("Bid", LocalTarget.ForObjectNamed("to the auctions"),
            isDone: static () => !IsInCity, CharacterType.JARROD, "map_open", blocksOtherTaps: true)
        {
            isTargetExpected = static () => IsInCity,
        };

    static PointingTutorialState CreatePinStep()
    {
        var firstPin = new PinTarget { targetPinType = PinTarget.TargetPinType.FTUE_PIN, targetType = PinTarget.TargetType.Bounds };
        return new("Pin", firstPin, isDone: static () => IsPinPanelOpen || IsAuctionStarting)
        {
            isTargetExpected = static () => GameData.Pages.currentPage == MapPageNames.Map,
        };
    }

    /// <summary>Points at the button in the pin's panel that enters the auction.</summary>
    static PointingTutorialState CreateEntryButtonStep() =>
        new("Enter", LocalTarget.ForObjectNamed("enter 1"))
        {
            isTargetExpected = static () => IsPinPanelOpen && !IsAuctionStarting,
        };
}
