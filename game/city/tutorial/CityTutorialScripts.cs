using Vantor.App;
using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>Tutorials in the city: how to build a house, buy a minor level and visit another city.</summary>
public sealed class CityTutorialScripts : TutorialScript
{
    const float TabHeight = 70;

    static PagesData Pages => DataContainers.Get<RuntimePagesScriptable>().Data;
    static CityReferencesData City => DataContainers.Get<RuntimeCityReferencesScriptable>().Data;

    public override IEnumerable<TutorialStage> Stages =>
    [
        new OptionalTutorial(TutorialStageType.Building, CharacterType.SARAH, "building")
        {
            OpenPlace = static () => PageRoute.RunStep(static () =>
                City.GetLotView(DataContainers.Get<RuntimePlayerCityScriptable>().Data.GetFreeLotView())!.OnTapLot()),
            Prepare = static player =>
            {
                player.playerCity.archivedBuildingsData.Clear();
                player.playerCity.buildingsData.RemoveAll(static one => one.buildingType == BuildingType.RENT_HOUSE);
            },
            // false again when the house has been built, because the lot is then deselected
            IsHere = static () => City.SelectedLot is not null,
            StartRequirements = [new WaitRequirementNoLoadingScreen(),
                new WaitRequirementPage { currentPageState = CityPages.BuildMenu, checkHasPopupOpen = true }],
            Target = new SelectMenuTarget
            {
                typeTarget = SelectMenuTarget.TypeTarget.Cell,
                buildingTarget = new() { buildingTargetType = BuildingTargetType.RENT_HOUSE },
            },
            DragDestination = new LocalTarget { find = static () => City.SelectedLot?.Object },
            // leaves room for the tabs, which lie right above the cards
            BalloonPlacement = new() { anchor = Vector2.UnitY, pivot = Vector2.Zero, offset = new(0, 2 * TabHeight) },
            FreeTutorialUse = FreeFirstHouse.FreePurchase,
        }.Create(),
        new OptionalTutorial(TutorialStageType.UpgradeBuildingMinor, CharacterType.BOB, "upgrade_minor")
        {
            OpenPlace = static () => PageRoute.RunStep(static () =>
            {
                var storage = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
                City.SetSelectedBuilding(storage, true);
                DataContainers.Get<RuntimeUpgradingBuildingScriptable>().Data.SetSelectedSaveBuilding(storage.buildingSaveData);
                CityPages.Open(CityPages.BuildingUpgrade);
                CityPages.OpenPopup(CityPages.Upgrade);
            }),
            IsHere = static () => Pages.GetCurrentPopup() == CityPages.Upgrade,
            StartRequirements = [new WaitRequirementNoLoadingScreen(), new WaitRequirementsSimple { requerements = [new()
            {
                requirementType = EnumType.STATUS,
                requirementSubType = RequirementsType.LEVEL,
                value = "3",
            }] }, new WaitRequirementBuildingUpgrade { type = WaitRequirementBuildingUpgrade.Type.CAN_BUY_MINORS_LEVELS }],
            Target = PointingTutorialState.FindPart<MinorUpgradeBuildingView>(static page => page.upgradeBt),
            BalloonPlacement = OptionalTutorial.AtUpperRightCorner,
        }.Create(),
        new OptionalTutorial(TutorialStageType.CityVisit, CharacterType.SARAH, "city_visit")
        {
            OpenPlace = static () => PageRoute.RunStep(static () => World.Current.Scenes.Find<BusCityObjectView>()!.OnTapInteractableObj()),
            IsHere = static () => Pages.GetCurrentPopup() == CityPages.PopupVisit,
            Target = PointingTutorialState.FindPart<PopupVisitCity>(static popup => popup.costButton.Object.ActiveSelf ? popup.costButton
                : popup.freeVisitButton),
            BalloonPlacement = OptionalTutorial.AtUpperRightCorner,
        }.Create(),
    ];
}
