namespace Vantor.Tutorial;

/// <summary>
/// Tutorial that leads the player to the map, to its first pin and into the auction. It starts again if the player leaves the first auction before its end.
/// </summary>
public sealed class MapScript : TutorialScript
{
    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;
    static bool IsInTown => Pages.currentPage == CityPages.Main && !Pages.HasPopupOpen;
    static bool IsAtPin => Pages.currentPage == BaseGameplayPin.PAGE_GAMEPLAY_INFO;
    static bool IsLeaving => Containers.Get<RuntimeGameplayScriptable>().Data.requestTask is not null;

    public override IEnumerable<TutorialStage> Stages
    {
        get
        {
            var way = Way;
            way.OnStageLeft += static _ => LedPart.Praise(TutorialStageType.Map);
            return [way];
        }
    }

    static TutorialStage Way => new(TutorialStageType.Map)
    {
        isHere = static () => !Containers.Get<RuntimeGameplayScriptable>().Data.hasEntered,
        waitRequirements = LedStage.After(TutorialStageType.FirstAuction, TutorialStageType.Pawnshop),
        findsItsWay = true,
        tutorialStates =
        [
            new Point("Bid", Point.Named("to the auctions"), static () => !IsInTown, CharacterType.JARROD, "map_open", isLed: true) { isDue = static () => IsInTown },
            new Point("Pin", new PinTarget { targetPinType = PinTarget.TargetPinType.FTUE_PIN, targetType = PinTarget.TargetType.Bounds }, static () => IsAtPin || IsLeaving) { isDue = static () => Pages.currentPage == MapPages.Map },
            new Point("Enter", Point.Named("enter 1")) { isDue = static () => IsAtPin && !IsLeaving },
        ],
    };
}
