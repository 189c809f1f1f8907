namespace Vantor.Tutorial;

/// <summary>The pawnshop's tutorial: the player repairs the building, puts an item on the counter and sells it.</summary>
public sealed class PawnshopTutorialScript : TutorialScript
{
    static RuntimePawnshopData Shop => DataContainers.Get<RuntimePawnshopScriptable>().Data;
    static PagesData Pages => DataContainers.Get<RuntimePagesScriptable>().Data;
    static PlayerData Player => DataContainers.Get<RuntimePlayerDataScriptable>().Data;
    static BuildingSaveData? Building => Player.playerCity.buildingsData.Find(static building => building.buildingType == BuildingType.PAWNSHOP);
    static string FirstItemId => DataContainers.Get<SettingsTutorialsConfigScriptable>().Data.tutorialValues.secondAuctionFtueItem;
    static bool IsRepaired => Building is { cityBuildingStatus: not BuildingStatus.BROKEN };
    static bool IsOpen => Building is { cityBuildingStatus: BuildingStatus.NORMAL };
    static PawnshopBuildingMenu? Menu => World.Current.Scenes.Find<PawnshopBuildingMenu>();
    static bool IsInside => Menu is { Object.ActiveInHierarchy: true };
    static bool IsOffered => Array.Exists(Shop.playerPawnshop?.pawnshopSlots ?? [], static slot => slot.HasItem);
    static bool HasBuyer => Array.Exists(Shop.playerPawnshop?.pawnshopSlots ?? [], static slot => slot.offer is { HasBuyer: true });

    static bool IsOfferOpen => World.Current.Scenes.Find<PawnshopCheckOfferPopup>() is { transition.hasEntered: true };

    /// <summary>True once the server has recorded the first sale.</summary>
    static bool IsSold => Player.playerTutorials.CheckTutorialHasCompleted(TutorialStageType.Pawnshop);

    static BuildingTarget PawnshopTarget => new() { buildingType = BuildingType.PAWNSHOP, onlyClickOnThisBuilding = false, zoom = CityCameraFocus.CloseZoom };

    /// <summary>An empty slot on the counter.</summary>
    static LocalTarget EmptySlotTarget => new() { find = static () => Menu?.GetEmptySlot()?.Object };

    static TargetObjectSettingsData RepairTarget => new()
    {
        target = PawnshopTarget,
        disableComponents = true,
        setLoadingReference = false,
        hasTrigger = true,
        triggersSettings = [new PageTriggerSettings { pageName = CityPages.Repair }],
        effectSettings = [new HandEffectSettings()],
    };

    public override IEnumerable<TutorialStage> Stages => [new TutorialStage(TutorialStageType.Pawnshop)
    {
        waitRequirements = CityTutorialRequirements.AfterStages(TutorialStageType.FirstAuction),
        // ends the tutorial early if the player can't pay for the repair
        canContinue = static () => IsRepaired || Building is null || CanPayRepair(),
        returnsToOpenStep = true,
        tutorialStates =
        [
            LargeSpeakerStepFactory.Create("Ruin", CharacterType.BOB, "shop_mend", RepairTarget,
                static () => IsRepaired || Pages.currentPage == CityPages.Repair),
            new PointingTutorialState("Repair", PointingTutorialState.FindPart<CityBuildingRepairView>(static page => page.costButton),
                static () => IsRepaired, blocksOtherTaps: true) { isTargetExpected = static () => Pages.currentPage == CityPages.Repair },
            new WaitDeedState { tutorialName = "Builders", isDone = static () => IsOpen
                || Building?.CheckEndDateTime(GameTimeController.GetServerCurrentTime()) == true && HelperCity.IsCityIdle },
            new PointingTutorialState("Opening", PawnshopTarget,
                static () => IsOpen, blocksOtherTaps: true) { isTargetExpected = static () => HelperCity.IsCityIdle },
            new PointingTutorialState("Enter", PawnshopTarget,
                static () => IsInside || IsSold, blocksOtherTaps: true) { isTargetExpected = static () => HelperCity.IsCityIdle },
            new PointingTutorialState("Counter", new InventoryTarget { forceOpenInventory = true, filter = static item => item.itemConfigId == FirstItemId },
                static () => IsOffered || IsSold, CharacterType.BOB, "shop_counter") { isTargetExpected = static () => IsInside && !Pages.HasPopupOpen }
                .DragTo(EmptySlotTarget).PlaceBalloon(null, EmptySlotTarget),
            new WaitDeedState { tutorialName = "Buyer", isDone = static () => HasBuyer || IsSold || !IsInside },
            new PointingTutorialState("Offer",
                PointingTutorialState.FindPart<PawnshopBuildingMenu>(static menu => menu.GetSlots()
                    .Find(static slot => slot.GetOfferData() is { HasBuyer: true })?.checkOfferButton),
                static () => IsSold || IsOfferOpen) { isTargetExpected = static () => IsInside },
            new PointingTutorialState("Sell", PointingTutorialState.FindPart<PawnshopCheckOfferPopup>(static offer => offer.acceptOfferButton),
                static () => IsSold) { isTargetExpected = static () => IsOfferOpen },
            new PointingTutorialState("Next", new InventoryTarget { forceOpenInventory = true, filter = SpareItems.IsSpare },
                static () => IsOffered || !IsInside, CharacterType.BOB, "shop_leave")
                {
                    isTargetExpected = static () => IsInside && !Pages.HasPopupOpen,
                    isOptional = true,
                }
                .DragTo(EmptySlotTarget).PlaceBalloon(null, EmptySlotTarget),
            new PointingTutorialState("Back", PointingTutorialState.FindByName("leave"),
                static () => !IsInside) { isTargetExpected = static () => IsInside && !Pages.HasPopupOpen, isOptional = true },
            new CompleteTutorialState(),
        ],
    }];

    static bool CanPayRepair() => DataContainers.Get<DatabaseBuildingsScriptable>().GetFirstFeatureLevel(BuildingType.PAWNSHOP) is { } level
        && Player.playerWallet.CheckCosts(level.Data.initialCost);
}
