namespace Vantor.Tutorial;

/// <summary>The tutorial after an auction, in which the player loads the won items on the car and drives home.</summary>
public sealed class HaulTutorialScript : TutorialScript
{
    /// <summary>True if the car and the storage have room for another item.</summary>
    static bool HasFreeSlot => GameData.Haul is { HasSpaceOnCar: true, HasSpaceOnInventory: true };

    static bool IsLoadingCar => GameData.Pages.currentPage == AuctionPageNames.Haul;

    /// <summary>True once an item is on the car, or if the player can't load any.</summary>
    static bool HasLoadedItem => !IsLoadingCar || !HasFreeSlot || GameData.Haul.carItems.Count > 0;

    /// <summary>True once all won items are on the car, or if no further one fits.</summary>
    static bool HasFinishedLoading => !IsLoadingCar || !HasFreeSlot || GameData.Haul.carItems.Count == GameData.Haul.allItems.Count;

    public override IEnumerable<TutorialStage> TutorialStages => [new TutorialStage(TutorialStageType.Haul)
    {
        canStartLater = true,
        canPlay = static () => GameData.Gameplay.hasEntered,
        waitRequirements = new()
        {
            waitRequirements = [new WaitRequerimentTutorial { checkTutoriaList = [TutorialStageType.FirstAuction] },
                new WaitRequirementPage { currentPageState = AuctionPageNames.Haul }, new WaitRequirementNoLoadingScreen()],
        },
        tutorialStates =
        [
            new PointingTutorialState("Load", new HaulTarget(), isDone: static () => HasLoadedItem, CharacterType.DOZAVEVI, "haul_load")
            {
                isSkippedWithoutTarget = true,
            },
            new WaitUntilDoneState { tutorialName = "Car", isDone = static () => HasFinishedLoading },
            new PointingTutorialState("Drive", LocalTarget.ForObjectNamed("leave"), isDone: static () => !IsLoadingCar) { isSkippedWithoutTarget = true },
            new CompleteTutorialState(),
        ],
    }];
}
