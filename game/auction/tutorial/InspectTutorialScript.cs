namespace Vantor.Tutorial;

/// <summary>The tutorial about inspecting a storage unit before bidding, and passing when it gets too expensive.</summary>
public sealed class InspectTutorialScript : TutorialScript
{
    static PagesData Pages => DataContainers.Get<RuntimePagesScriptable>().Data;
    static RuntimeGameplayData Gameplay => DataContainers.Get<RuntimeGameplayScriptable>().Data;
    static bool IsLooking => Pages.currentPage == AuctionPages.Inspect && !Pages.HasPopupOpen;
    static bool IsOver => Gameplay.currentUnitIndex > 0 || Pages.currentPage is AuctionPages.Results or AuctionPages.Haul;

    /// <summary>True once the inspection of the storage unit is over.</summary>
    static bool HasLooked => IsOver || Pages.currentPage == AuctionPages.Auction;
    static bool IsTooExpensive => Gameplay is { auctionUnitModels.Count: > 0 }
        && Gameplay.GetCurrentUnit() is ClassicAuctionUnitModel { lastBidderIsPlayer: false } unit
        && unit.nextBidValue > unit.GetTotalValue(useFullPrice: false);
    static bool CanPass => World.Current.Scenes.FindObject("pass")?.Get<Button>() is { CanBeUsed: true };
    static ItemClickTriggerSettings AnyFind => new() { itemTargetType = ItemTargetType.ANY_ITEM, onlyClickThisItems = false };

    public override IEnumerable<TutorialStage> Stages => [new TutorialStage(TutorialStageType.Inspect)
    {
        isPlayerAtPlace = static () => DataContainers.Get<RuntimeGameplayScriptable>().Data.hasEntered,
        waitRequirements = new()
        {
            waitRequirements = [new WaitRequerimentTutorial { checkTutoriaList = [TutorialStageType.FirstAuction] }, new WaitRequirementAuctionId()],
        },
        tutorialStates =
        [
            // skips the auctioneer's introduction, because the player already knows the auctioneer and has little time for the inspection
            new AuctionControllerState { setInpectAnimation = true, skipInspectInitialAnimation = true },
            new PointingTutorialState("Look", new AuctionTarget
            {
                itemTargetType = ItemTargetType.ANY_ITEM,
                filter = static view => view is { box: null, itemData: { isBox: false, isTrash: false } },
            }, static () => HasLooked, CharacterType.JARROD, "inspect_look", endTriggers: AnyFind)
            { isTargetExpected = static () => IsLooking, isOptional = true },
            new PointingTutorialState("PostInspect",
                new AuctionTarget { itemTargetType = ItemTargetType.ANY_ITEM, filter = static view => view.itemData is { isBox: true } },
                static () => HasLooked, CharacterType.JARROD, "inspect_box", endTriggers: AnyFind)
            { isTargetExpected = static () => IsLooking, isOptional = true },
            new PointingTutorialState("Dear", PointingTutorialState.FindByName("pass"), static () => IsOver, CharacterType.JARROD,
                "inspect_dear") { isTargetExpected = static () => Pages.currentPage == AuctionPages.Auction && IsTooExpensive && CanPass, isOptional = true },
            new WaitDeedState { tutorialName = "First unit", isDone = static () => IsOver },
            new CompleteTutorialState(),
        ],
    }];
}
