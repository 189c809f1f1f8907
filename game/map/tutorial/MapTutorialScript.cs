namespace Vantor.Tutorial;

/// <summary>
/// The tutorial that leads the player to the map, to the first pin and into its auction. It starts again if the player leaves this auction early.
/// </summary>
public sealed class MapTutorialScript : TutorialScript
{
    static bool IsInCity => GameData.Pages.currentPage == CityPages.Main && !GameData.Pages.HasPopupOpen;
    static bool IsPinPanelOpen => GameData.Pages.currentPage == BaseGameplayPin.PAGE_GAMEPLAY_INFO;
    static bool IsInAuction => GameData.Gameplay.hasEntered;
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

    /// <summary>Creates the stage. It starts in the city after two other stages, and stops when the player enters an auction.</summary>
    static TutorialStage CreateStage()
    {
        var startRequirements = CityTutorialRequirementsFactory.CreateRequirements(TutorialStageType.FirstAuction, TutorialStageType.Pawnshop);
        return new(TutorialStageType.Map)
        {
            waitRequirements = startRequirements,
            canPlay = static () => !IsInAuction,
            returnsToUnfinishedStep = true,
            tutorialStates = [CreateMapButtonStep(), CreatePinStep(), CreateEntryButtonStep()],
        };
    }

    /// <summary>Points at the button that opens the map. It is only on the city's page, and the step is done when the player leaves this page.</summary>
    static PointingTutorialState CreateMapButtonStep() =>
        new(name: "Bid", LocalTarget.ForObjectNamed("to the auctions"), isDone: static () => !IsInCity,
            speaker: CharacterType.JARROD, textKey: "map_open", blocksOtherTaps: true)
        {
            isTargetExpected = static () => IsInCity,
        };

    /// <summary>Points at the first pin while the map is open, until the player has opened the pin's panel.</summary>
    static PointingTutorialState CreatePinStep()
    {
        var firstPin = new PinTarget { targetPinType = PinTarget.TargetPinType.FTUE_PIN, targetType = PinTarget.TargetType.Bounds };
        return new(name: "Pin", firstPin, isDone: static () => IsPinPanelOpen || IsAuctionStarting)
        {
            isTargetExpected = static () => GameData.Pages.currentPage == MapPageNames.Map,
        };
    }

    /// <summary>Points at the button that enters the auction, while the pin's panel is open.</summary>
    static PointingTutorialState CreateEntryButtonStep() =>
        new(name: "Enter", LocalTarget.ForObjectNamed("enter 1"))
        {
            isTargetExpected = static () => IsPinPanelOpen && !IsAuctionStarting,
        };
}
