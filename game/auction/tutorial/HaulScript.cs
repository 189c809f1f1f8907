namespace Vantor.Tutorial;

/// <summary>The tutorial about the haul: the player loads the car and drives home.</summary>
public sealed class HaulScript : TutorialScript
{
    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;
    static HaulData Haul => Containers.Get<RuntimeHaulScriptable>().Data;

    /// <summary>True if there is room for another item.</summary>
    static bool HasRoom => Haul is { HasSpaceOnCar: true, HasSpaceOnInventory: true };
    static bool IsLoading => Pages.currentPage == AuctionPages.Haul && !Pages.HasPopupOpen;

    public override IEnumerable<TutorialStage> Stages => [new TutorialStage(TutorialStageType.Haul)
    {
        isPatient = true,
        isHere = static () => Containers.Get<RuntimeGameplayScriptable>().Data.hasEntered,
        waitRequirements = new()
        {
            waitRequirements = [new WaitRequerimentTutorial { checkTutoriaList = [TutorialStageType.FirstAuction] }, new WaitRequirementPage { currentPageState = AuctionPages.Haul }, new WaitRequirementScreen()],
        },
        tutorialStates =
        [
            new Point("Load", new HaulTarget(), static () => !IsLoading || Haul.carItems.Count > 0 || !HasRoom, CharacterType.DOZAVEVI, "haul_load") { isOptional = true },
            new WaitDeedState { tutorialName = "Car", isDone = static () => !IsLoading || Haul.carItems.Count == Haul.allItems.Count || !HasRoom },
            new Point("Drive", Point.Named("leave"), static () => !IsLoading) { isOptional = true },
            new CompleteTutorialState(),
        ],
    }];
}
