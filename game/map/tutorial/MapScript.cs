namespace Vantor.Tutorial;

/// <summary>The way to the auctions: the map, its first pin, and in.</summary>
public sealed class MapScript : TutorialScript
{
    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;
    static bool IsInTown => Pages.currentPage == CityPages.Main && !Pages.HasPopupOpen;
    static bool IsAtPin => Pages.currentPage == BaseGameplayPin.PAGE_GAMEPLAY_INFO;
    static bool IsLeaving => Containers.Get<RuntimeGameplayScriptable>().Data.requestTask is not null;

    public override IEnumerable<TutorialStage> Stages => [new TutorialStage(TutorialStageType.Map)
    {
        waitRequirements = LedStage.After(TutorialStageType.FirstAuction, TutorialStageType.Pawnshop),
        findsItsWay = true,
        tutorialStates =
        [
            new Point("Bid", Point.Named("to the auctions"), static () => !IsInTown, CharacterType.JARROD, "map_open", isLed: true) { isDue = static () => IsInTown },
            new Point("Pin", new PinTarget { targetPinType = PinTarget.TargetPinType.FTUE_PIN, targetType = PinTarget.TargetType.Bounds }, static () => IsAtPin || IsLeaving) { isDue = static () => Pages.currentPage == MapPages.Map },
            new Point("Enter", Point.Named("enter 1"), static () => IsLeaving) { isDue = static () => IsAtPin },
            new CompleteTutorialState(),
        ],
    }];
}
