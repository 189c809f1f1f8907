namespace Vantor.Tutorial;

/// <summary>The pawnshop's tutorial: the player repairs the building, puts an item on the counter and sells it.</summary>
public sealed class PawnshopTutorialScript : TutorialScript
{
    static BuildingSaveData? PawnshopBuilding =>
        GameData.Player.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.PAWNSHOP);
    static string FirstItemId => GameData.TutorialSettings.tutorialValues.secondAuctionFtueItem;
    static bool IsRepaired => PawnshopBuilding is { cityBuildingStatus: not BuildingStatus.BROKEN };
    static bool IsPawnshopOpen => PawnshopBuilding is { cityBuildingStatus: BuildingStatus.NORMAL };
    static bool HaveBuildersFinished => PawnshopBuilding?.CheckEndDateTime(GameTimeController.GetServerCurrentTime()) == true;
    static PawnshopBuildingMenu? Menu => World.Current.Scenes.Find<PawnshopBuildingMenu>();
    static bool IsPlayerInside => Menu is { Object.IsActiveInHierarchy: true };
    static bool HasItemOnSale => GameData.Pawnshop.HasItemsOnSale();
    static bool HasBuyer => GameData.Pawnshop.HasBuyer();

    /// <summary>True until the last buyer has left with the bought item.</summary>
    static bool IsBuyerInside => World.Current.Scenes.Find<PawnshopDoor>() is { HasBuyerInside: true };

    static bool IsOfferOpen => World.Current.Scenes.Find<PawnshopCheckOfferPopup>() is { transition.hasEntered: true };

    /// <summary>True once the player has sold an item. The server completes the tutorial of the pawnshop at the first sale.</summary>
    static bool HasSoldItem => GameData.Player.playerTutorials.CheckTutorialHasCompleted(TutorialStageType.Pawnshop);

    /// <summary>The distance at which the city's camera shows the building nearly as large as its close-up camera, so that the view stays calm between two taps.</summary>
    const float CloseUpZoomDistance = 43;

    static BuildingTarget PawnshopTarget => new() { buildingType = BuildingType.PAWNSHOP, onlyClickOnThisBuilding = false, zoom = CloseUpZoomDistance };

    /// <summary>The same building, but the camera doesn't move to it.</summary>
    static BuildingTarget BuildingSiteTarget =>
        new() { buildingType = BuildingType.PAWNSHOP, onlyClickOnThisBuilding = false, moveCameraToBuilding = false, zoomCameraToBuilding = false };

    /// <summary>An empty slot on the counter.</summary>
    static LocalTarget EmptySlotTarget => new() { findTarget = static () => Menu?.GetEmptySlot()?.Object };

    static TargetObjectSettingsData RepairTarget => new()
    {
        target = PawnshopTarget,
        disableComponents = true,
        setLoadingReference = false,
        hasTrigger = true,
        triggersSettings = [new PageTriggerSettings { pageName = CityPages.BuildingRepair }],
        effectSettings = [new HandEffectSettings()],
    };

    public override IEnumerable<TutorialStage> TutorialStages => [new TutorialStage(TutorialStageType.Pawnshop)
    {
        waitRequirements = CityTutorialRequirementsFactory.CreateRequirements(TutorialStageType.FirstAuction),

        // ends the tutorial early if the player can't pay for the repair
        canBeFinished = static () => IsRepaired || PawnshopBuilding is null || CanPayRepair(),
        returnsToUnfinishedStep = true,
        tutorialStates =
        [
            // the player opens the page of the broken building
            LargeCharacterTutorialStepFactory.CreateStep("Ruin", CharacterType.BOB, "shop_mend", RepairTarget,
                static () => IsRepaired || GameData.Pages.currentPage == CityPages.BuildingRepair),

            // the player pays for the repair
            new PointingTutorialState("Repair", LocalTarget.ForPartOf<CityBuildingRepairView>(static page => page.costButton),
                isDone: static () => IsRepaired, blocksOtherTaps: true)
                {
                    isTargetExpected = static () => GameData.Pages.currentPage == CityPages.BuildingRepair,
                },

            // the builders work for some time, and then a tap opens the finished building
            new PointingTutorialState("Builders", BuildingSiteTarget,
                isDone: static () => IsPawnshopOpen || HaveBuildersFinished && HelperCity.IsCityIdle,
                CharacterType.BOB, "shop_builders") { isTargetExpected = static () => HelperCity.IsCityIdle }.WithoutGlove(),
            new PointingTutorialState("Opening", PawnshopTarget,
                isDone: static () => IsPawnshopOpen, blocksOtherTaps: true) { isTargetExpected = static () => HelperCity.IsCityIdle },

            // the player enters the pawnshop and puts the first item on the counter
            new PointingTutorialState("Enter", PawnshopTarget,
                isDone: static () => IsPlayerInside || HasSoldItem, blocksOtherTaps: true) { isTargetExpected = static () => HelperCity.IsCityIdle },
            new PointingTutorialState("Counter", new InventoryTarget
            {
                forceOpenInventory = true,
                itemFilter = static item => item.itemConfigId == FirstItemId,
            },
                isDone: static () => HasItemOnSale || HasSoldItem,
                CharacterType.BOB, "shop_counter") { isTargetExpected = static () => IsPlayerInside && !GameData.Pages.HasPopupOpen }
                .DemonstrateDragTo(EmptySlotTarget).PlaceBalloon(null, EmptySlotTarget),

            // a buyer comes, and the player opens and accepts the buyer's offer
            new PointingTutorialState("Buyer",
                LocalTarget.ForPartOf<PawnshopBuildingMenu>(static menu => menu.GetSlots().Find(static slot => slot.GetOfferData() is not null)?.offerTimer),
                isDone: static () => HasBuyer || HasSoldItem || !IsPlayerInside,
                CharacterType.BOB, "shop_buyer") { isTargetExpected = static () => IsPlayerInside, isSkippedWithoutTarget = true }.WithoutGlove(),
            new PointingTutorialState("Offer",
                LocalTarget.ForPartOf<PawnshopBuildingMenu>(static menu => menu.GetSlots()
                    .Find(static slot => slot.HasBuyer)?.checkOfferButton),
                isDone: static () => HasSoldItem || IsOfferOpen) { isTargetExpected = static () => IsPlayerInside },
            new PointingTutorialState("Sell", LocalTarget.ForPartOf<PawnshopCheckOfferPopup>(static offer => offer.acceptOfferButton),
                isDone: static () => HasSoldItem) { isTargetExpected = static () => IsOfferOpen },

            // the player puts another item on the counter if there is one that isn't needed elsewhere, and then leaves the pawnshop
            new PointingTutorialState("Next", new InventoryTarget { forceOpenInventory = true, itemFilter = ItemsSafeToSellFinder.IsSafeToSell },
                isDone: static () => HasItemOnSale || !IsPlayerInside, CharacterType.BOB, "shop_leave")
                {
                    isTargetExpected = static () => IsPlayerInside && !IsBuyerInside && !GameData.Pages.HasPopupOpen,
                    isSkippedWithoutTarget = true,
                }
                .DemonstrateDragTo(EmptySlotTarget).PlaceBalloon(null, EmptySlotTarget),
            new PointingTutorialState("Back", LocalTarget.ForObjectNamed("leave"),
                isDone: static () => !IsPlayerInside)
                {
                    isTargetExpected = static () => IsPlayerInside && !GameData.Pages.HasPopupOpen,
                    isSkippedWithoutTarget = true,
                },

            new CompleteTutorialState(),
        ],
    }];

    static bool CanPayRepair()
    {
        var repairedLevel = GameData.Get<DatabaseBuildingsScriptable>().GetFirstFeatureLevel(BuildingType.PAWNSHOP);
        return repairedLevel is not null && GameData.Wallet.CheckCosts(repairedLevel.Data.initialCost);
    }
}
