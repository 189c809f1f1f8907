using Vantor.App;
using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>Tutorials in the city: how to build a house, improve a building and visit another city.</summary>
public sealed class CityTutorialScripts : TutorialScript
{
    const float TabHeight = 70;

    /// <summary>Player level at which buildings get minor levels.</summary>
    const string MinorLevelsUnlockLevel = "3";

    public override IEnumerable<TutorialStage> TutorialStages =>
        [CreateBuildingTutorial().CreateStage(), CreateMinorUpgradeTutorial().CreateStage(), CreateVisitTutorial().CreateStage()];

    // --- building a house

    static OptionalTutorial CreateBuildingTutorial() => new(TutorialStageType.Building, CharacterType.SARAH, "building")
    {
        OpenPage = static () => PageRoute.OpenPageWithAction(static () => GameData.City.GetLotView(GameData.PlayerCity.GetFreeLotView())!.OnTapLot()),
        PrepareTestPlayer = static player =>
        {
            player.playerCity.archivedBuildingsData.Clear();
            player.playerCity.buildingsData.RemoveAll(static building => building.buildingType == BuildingType.RENT_HOUSE);
        },
        // false again when the house has been built, because the lot is then deselected
        IsPlayerOnTutorialPage = static () => GameData.City.SelectedLot is not null,
        StartRequirements =
        [
            new WaitRequirementNoLoadingScreen(),
            new WaitRequirementPage { currentPageState = CityPages.BuildMenu, checkHasPopupOpen = true },
        ],
        PointingTarget = new SelectMenuTarget
        {
            typeTarget = SelectMenuTarget.TypeTarget.Cell,
            buildingTarget = new() { buildingTargetType = BuildingTargetType.RENT_HOUSE },
        },
        DragDestination = new LocalTarget { findTarget = static () => GameData.City.SelectedLot?.Object },
        // places the speech balloon above the build menu's tabs, which lie right above the cards
        BalloonPlacement = new() { anchor = Vector2.UnitY, pivot = Vector2.Zero, offset = new(0, 2 * TabHeight) },
        FreeOperation = FreeFirstHouseRules.FirstHousePurchase,
    };

    // --- buying a minor level

    static OptionalTutorial CreateMinorUpgradeTutorial() => new(TutorialStageType.UpgradeBuildingMinor, CharacterType.BOB, "upgrade_minor")
    {
        OpenPage = static () => PageRoute.OpenPageWithAction(OpenStorageUpgrade),
        IsPlayerOnTutorialPage = static () => GameData.Pages.IsTopPopup(CityPages.UpgradePopup),
        StartRequirements =
        [
            new WaitRequirementNoLoadingScreen(),
            new WaitRequirementsSimple { requerements = [CreateLevelRequirement(MinorLevelsUnlockLevel)] },
            new WaitRequirementBuildingUpgrade { type = WaitRequirementBuildingUpgrade.Type.CAN_BUY_MINORS_LEVELS },
        ],
        PointingTarget = LocalTarget.ForPartOf<MinorUpgradeBuildingView>(static page => page.upgradeBt),
        BalloonPlacement = OptionalTutorial.UpperRightCornerPlacement,
    };

    /// <summary>Opens the upgrade popup for the storage.</summary>
    static void OpenStorageUpgrade()
    {
        var storage = GameData.City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
        GameData.City.SelectBuilding(storage);
        GameData.UpgradingBuilding.SetSelectedSaveBuilding(storage.buildingSaveData);
        CityPages.OpenPage(CityPages.UpgradeBackground);
        CityPages.OpenPopup(CityPages.UpgradePopup);
    }

    static RequirementData CreateLevelRequirement(string level) =>
        new() { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = level };

    // --- visiting another city

    static OptionalTutorial CreateVisitTutorial() => new(TutorialStageType.CityVisit, CharacterType.SARAH, "city_visit")
    {
        OpenPage = static () => PageRoute.OpenPageWithAction(TapBus),
        IsPlayerOnTutorialPage = static () => GameData.Pages.IsTopPopup(CityPages.VisitPopup),
        PointingTarget = LocalTarget.ForPartOf<PopupVisitCity>(GetVisitButton),
        BalloonPlacement = OptionalTutorial.UpperRightCornerPlacement,
    };

    static void TapBus() => World.Current.Scenes.Find<BusCityObjectView>()!.OnTapInteractableObj();

    /// <summary>Returns the button that the popup shows: one of them costs a ticket, the other one is free.</summary>
    static Component GetVisitButton(PopupVisitCity popup)
    {
        var costsTicket = popup.costButton.Object.IsActiveSelf;
        return costsTicket ? popup.costButton : popup.freeVisitButton;
    }
}
