using Vantor.App;
using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>Tutorials in the city: how to build a house, buy a minor level and visit another city.</summary>
public sealed class CityScripts : TutorialScript
{
    const float RoomForTabs = 70;

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;
    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    public override IEnumerable<TutorialStage> Stages =>
    [
        new DoorStage(TutorialStageType.Building, CharacterType.SARAH, "building")
        {
            Door = static () => PageWay.Do(static () => City.GetLotView(Containers.Get<RuntimePlayerCityScriptable>().Data.GetFreeLotView())!.OnTapLot()),
            Prepare = static player =>
            {
                player.playerCity.archivedBuildingsData.Clear();
                player.playerCity.buildingsData.RemoveAll(static one => one.buildingType == BuildingType.RENT_HOUSE);
            },
            // the lot is deselected when the house has been built
            IsHere = static () => City.SelectedLot is not null,
            Opening = [new WaitRequirementScreen(), new WaitRequirementPage { currentPageState = CityPages.BuildMenu, checkHasPopupOpen = true }],
            At = new SelectMenuTarget { typeTarget = SelectMenuTarget.TypeTarget.Cell, buildingTarget = new() { buildingTargetType = BuildingTargetType.RENT_HOUSE } },
            To = new LocalTarget { find = static () => City.SelectedLot?.Object },
            // leaves room for the tabs, which lie right above the cards
            Balloon = new() { anchor = Vector2.UnitY, pivot = Vector2.Zero, offset = new(0, 2 * RoomForTabs) },
            Gift = FirstHouse.Gift,
        }.Create(),
        new DoorStage(TutorialStageType.UpgradeBuildingMinor, CharacterType.BOB, "upgrade_minor")
        {
            Door = static () => PageWay.Do(static () =>
            {
                var storage = City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
                City.SetSelectedBuilding(storage, true);
                Containers.Get<RuntimeUpgradingBuildingScriptable>().Data.SetSelectedSaveBuilding(storage.buildingSaveData);
                CityPages.Open(CityPages.BuildingUpgrade);
                CityPages.OpenPopup(CityPages.Upgrade);
            }),
            IsHere = static () => Pages.GetCurrentPopup() == CityPages.Upgrade,
            Opening = [new WaitRequirementScreen(), new WaitRequirementsSimple { requerements = [new() { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "3" }] }, new WaitRequirementBuildingUpgrade { type = WaitRequirementBuildingUpgrade.Type.CAN_BUY_MINORS_LEVELS }],
            At = Point.PartOf<MinorUpgradeBuildingView>(static page => page.upgradeBt),
            Balloon = DoorStage.Beside,
        }.Create(),
        new DoorStage(TutorialStageType.CityVisit, CharacterType.SARAH, "city_visit")
        {
            Door = static () => PageWay.Do(static () => World.Current.Scenes.Find<BusCityObjectView>()!.OnTapInteractableObj()),
            IsHere = static () => Pages.GetCurrentPopup() == CityPages.PopupVisit,
            At = Point.PartOf<PopupVisitCity>(static popup => popup.costButton.Object.ActiveSelf ? popup.costButton : popup.freeVisitButton),
            Balloon = DoorStage.Beside,
        }.Create(),
    ];
}
