namespace Vantor.Tutorial;

/// <summary>The tutorial about inspecting a storage unit before the bidding, and about declining to bid when the price gets too high.</summary>
public sealed class ItemInspectionTutorialScript : TutorialScript
{
    static bool IsInspecting => GameData.Pages.currentPage == AuctionPageNames.Inspect && !GameData.Pages.HasPopupOpen;
    static bool IsFirstUnitOver => GameData.Gameplay.currentUnitIndex > 0 || GameData.Pages.currentPage is AuctionPageNames.Results or AuctionPageNames.Haul;

    /// <summary>True once the inspection of the storage unit is over.</summary>
    static bool HasInspected => IsFirstUnitOver || GameData.Pages.currentPage == AuctionPageNames.Auction;
    static bool IsTooExpensive => GameData.Gameplay is { auctionUnitModels.Count: > 0 }
        && GameData.Gameplay.GetCurrentUnit() is ClassicAuctionUnitModel { lastBidderIsPlayer: false } unit
        && unit.nextBidValue > unit.GetTotalValue(useFullPrice: false);
    static bool CanPass => World.Current.Scenes.FindObject("pass")?.Get<Button>() is { IsInteractableInHierarchy: true };
    static ItemClickTriggerSettings AnyItemClick => new() { itemTargetType = ItemTargetType.ANY_ITEM, onlyClickThisItems = false };

    public override IEnumerable<TutorialStage> TutorialStages => [new TutorialStage(TutorialStageType.Inspect)
    {
        suitsSituation = static () => GameData.Gameplay.hasEntered,
        waitRequirements = new()
        {
            waitRequirements = [new WaitRequerimentTutorial { checkTutoriaList = [TutorialStageType.FirstAuction] }, new WaitRequirementAuctionId()],
        },
        tutorialStates =
        [
            // skips the auctioneer's announcement of the inspection, because the player already knows the auctioneer
            new AuctionControllerState { setInpectAnimation = true, skipInspectInitialAnimation = true },
            new PointingTutorialState("Look", new AuctionTarget
            {
                itemTargetType = ItemTargetType.ANY_ITEM,
                filter = static view => view is { box: null, itemData: { isBox: false, isTrash: false } },
            }, isDone: static () => HasInspected, CharacterType.JARROD, "inspect_look", endTriggers: AnyItemClick)
            { isTargetExpected = static () => IsInspecting, isSkippedWithoutTarget = true },
            new PointingTutorialState("PostInspect",
                new AuctionTarget { itemTargetType = ItemTargetType.ANY_ITEM, filter = static view => view.itemData is { isBox: true } },
                isDone: static () => HasInspected, CharacterType.JARROD, "inspect_box", endTriggers: AnyItemClick)
            { isTargetExpected = static () => IsInspecting, isSkippedWithoutTarget = true },
            new PointingTutorialState("Dear", LocalTarget.ForObjectNamed("pass"), isDone: static () => IsFirstUnitOver, CharacterType.JARROD,
                "inspect_dear") { isTargetExpected = static () => GameData.Pages.currentPage == AuctionPageNames.Auction
                    && IsTooExpensive && CanPass, isSkippedWithoutTarget = true },
            new WaitUntilDoneState { tutorialName = "First unit", isDone = static () => IsFirstUnitOver },
            new CompleteTutorialState(),
        ],
    }];
}
