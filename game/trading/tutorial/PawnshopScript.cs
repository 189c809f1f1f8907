namespace Vantor.Tutorial;

/// <summary>The pawnshop's tutorial: the player repairs the building, puts an item on the counter and sells it.</summary>
public sealed class PawnshopScript : TutorialScript
{
    static RuntimePawnshopData Shop => Containers.Get<RuntimePawnshopScriptable>().Data;
    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;
    static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;
    static BuildingSaveData? Building => Player.playerCity.buildingsData.Find(static one => one.buildingType == BuildingType.PAWNSHOP);
    static string FirstFind => Containers.Get<SettingsTutorialsConfigScriptable>().Data.tutorialValues.secondAuctionFtueItem;
    static bool IsMended => Building is { cityBuildingStatus: not BuildingStatus.BROKEN };
    static bool IsOpen => Building is { cityBuildingStatus: BuildingStatus.NORMAL };
    static PawnshopBuildingMenu? Menu => World.Current.Scenes.Find<PawnshopBuildingMenu>();
    static bool IsInside => Menu is { Object.ActiveInHierarchy: true };
    static bool IsOffered => Array.Exists(Shop.playerPawnshop?.pawnshopSlots ?? [], static slot => slot.HasItem);
    static bool HasBuyer => Array.Exists(Shop.playerPawnshop?.pawnshopSlots ?? [], static slot => slot.offer is { IsOnTable: true });

    static bool IsOfferOpen => World.Current.Scenes.Find<PawnshopCheckOfferPopup>() is { transition.hasEntered: true };

    /// <summary>True once the server has recorded the first sale.</summary>
    static bool IsSold => Player.playerTutorials.CheckTutorialHasCompleted(TutorialStageType.Pawnshop);

    static BuildingTarget House => new() { buildingType = BuildingType.PAWNSHOP, onlyClickOnThisBuilding = false, zoom = CityCamera.CloseZoom };

    /// <summary>An empty slot on the counter.</summary>
    static LocalTarget Place => new() { find = static () => Menu?.GetEmptySlot()?.Object };

    static TargetObjectSettingsData Ruin => new()
    {
        target = House,
        disableComponents = true,
        setLoadingReference = false,
        hasTrigger = true,
        triggersSettings = [new PageTriggerSettings { pageName = CityPages.Repair }],
        effectSettings = [new HandEffectSettings()],
    };

    public override IEnumerable<TutorialStage> Stages => [new TutorialStage(TutorialStageType.Pawnshop)
    {
        waitRequirements = LedStage.After(TutorialStageType.FirstAuction),
        // the tutorial doesn't hold a player who can't pay for the repair
        canGoOn = static () => IsMended || Building is null || IsPayable(),
        findsItsWay = true,
        tutorialStates =
        [
            LargeLine.Create("Ruin", CharacterType.BOB, "shop_mend", Ruin, static () => IsMended || Pages.currentPage == CityPages.Repair),
            new Point("Repair", Point.PartOf<CityBuildingRepairView>(static page => page.costButton), static () => IsMended, isLed: true) { isDue = static () => Pages.currentPage == CityPages.Repair },
            new WaitDeedState { tutorialName = "Builders", isDone = static () => IsOpen || Building?.CheckEndDateTime(GameTimeController.GetServerCurrentTime()) == true && HelperCity.IsCityFree },
            new Point("Opening", House, static () => IsOpen, isLed: true) { isDue = static () => HelperCity.IsCityFree },
            new Point("Enter", House, static () => IsInside || IsSold, isLed: true) { isDue = static () => HelperCity.IsCityFree },
            new Point("Counter", new InventoryTarget { forceOpenInventory = true, fits = static item => item.itemConfigId == FirstFind }, static () => IsOffered || IsSold, CharacterType.BOB, "shop_counter") { isDue = static () => IsInside && !Pages.HasPopupOpen }
                .To(Place).SpeakAt(null, Place),
            new WaitDeedState { tutorialName = "Buyer", isDone = static () => HasBuyer || IsSold || !IsInside },
            new Point("Offer", Point.PartOf<PawnshopBuildingMenu>(static menu => menu.GetSlots().Find(static slot => slot.GetOfferData() is { IsOnTable: true })?.checkOfferButton), static () => IsSold || IsOfferOpen) { isDue = static () => IsInside },
            new Point("Sell", Point.PartOf<PawnshopCheckOfferPopup>(static offer => offer.acceptOfferButton), static () => IsSold) { isDue = static () => IsOfferOpen },
            new Point("Next", new InventoryTarget { forceOpenInventory = true, fits = SpareFinds.IsSpare }, static () => IsOffered || !IsInside, CharacterType.BOB, "shop_leave") { isDue = static () => IsInside && !Pages.HasPopupOpen, isOptional = true }
                .To(Place).SpeakAt(null, Place),
            new Point("Back", Point.Named("leave"), static () => !IsInside) { isDue = static () => IsInside && !Pages.HasPopupOpen, isOptional = true },
            new CompleteTutorialState(),
        ],
    }];

    static bool IsPayable() => Containers.Get<DatabaseBuildingsScriptable>().GetFirstFeatureLevel(BuildingType.PAWNSHOP) is { } level && Player.playerWallet.CheckCosts(level.Data.initialCost);
}
