namespace Vantor.Tutorial;

/// <summary>The tutorial about inspecting a storage unit before the bidding, and about declining to bid when the price gets too high.</summary>
public sealed class ItemInspectionTutorialScript : TutorialScript
{
    static bool IsInspecting => GameData.Pages.currentPage == AuctionPageNames.Inspect && !GameData.Pages.HasPopupOpen;
    static bool IsFirstUnitOver => GameData.Gameplay.currentUnitIndex > 0 || GameData.Pages.currentPage is AuctionPageNames.Results or AuctionPageNames.Haul;

    /// <summary>True once the inspection of the storage unit is over.</summary>
    static bool HasInspected => IsFirstUnitOver || GameData.Pages.currentPage == AuctionPageNames.Auction;

    /// <summary>True if a rival has the highest bid, and a higher one would cost more than the items are worth.</summary>
    static bool IsTooExpensive
    {
        get
        {
            if (GameData.Gameplay.auctionUnitModels.Count == 0 || GameData.Gameplay.GetCurrentUnit() is not ClassicAuctionUnitModel unit)
                return false;

            return !unit.lastBidderIsPlayer && unit.nextBidValue > unit.GetTotalValue(useFullPrice: false);
        }
    }

    static bool CanPass => World.Current.Scenes.FindObject("pass")?.Get<Button>() is { IsInteractableInHierarchy: true };

    public override IEnumerable<TutorialStage> TutorialStages => [new TutorialStage(TutorialStageType.Inspect)
    {
        canPlay = static () => GameData.Gameplay.hasEntered,
        waitRequirements = new()
        {
            waitRequirements = [new WaitRequerimentTutorial { checkTutoriaList = [TutorialStageType.FirstAuction] }, new WaitRequirementAuctionId()],
        },
        tutorialStates =
        [
            // skips the auctioneer's announcement of the inspection, because the player already knows the auctioneer
            new AuctionControllerState { setInpectAnimation = true, skipInspectInitialAnimation = true },
            CreateInspectionStep("Look", "inspect_look", static view => view is { box: null, itemData: { isBox: false, isTrash: false } }),
            CreateInspectionStep("PostInspect", "inspect_box", static view => view.itemData is { isBox: true }),
            CreatePassStep(),
            new WaitUntilDoneState { tutorialName = "First unit", isDone = static () => IsFirstUnitOver },
            new CompleteTutorialState(),
        ],
    }];

    /// <summary>Creates a step that points at one of the items that pass a filter. It ends with a tap on any item, or with the inspection.</summary>
    static PointingTutorialState CreateInspectionStep(string name, string textKey, Predicate<ItemView> filter)
    {
        var item = new AuctionTarget { itemTargetType = ItemTargetType.ANY_ITEM, filter = filter };
        var anyItemTap = new ItemClickTriggerSettings { itemTargetType = ItemTargetType.ANY_ITEM, onlyClickThisItems = false };
        return new(name, item, isDone: static () => HasInspected, CharacterType.JARROD, textKey, endTriggers: anyItemTap)
        {
            isTargetExpected = static () => IsInspecting,

            // the storage unit may contain no such item
            isSkippedWithoutTarget = true,
        };
    }

    /// <summary>Creates the step that points at the button for passing when the price gets too high.</summary>
    static PointingTutorialState CreatePassStep() =>
        new("Dear", LocalTarget.ForObjectNamed("pass"), isDone: static () => IsFirstUnitOver, CharacterType.JARROD, "inspect_dear")
        {
            isTargetExpected = static () => GameData.Pages.currentPage == AuctionPageNames.Auction && IsTooExpensive && CanPass,
            isSkippedWithoutTarget = true,
        };
}
