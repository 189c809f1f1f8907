using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

public sealed class CityScripts : TutorialScript
{
    const float RoomForTabs = 70;

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    public override IEnumerable<TutorialStage> Stages =>
    [
        new DoorStage(TutorialStageType.Building, CharacterType.SARAH, "building")
        {
            // the lot is let go when the house stands
            IsHere = static () => Containers.Get<RuntimeCityReferencesScriptable>().Data.SelectedLot is not null,
            Opening = [new WaitRequirementScreen(), new WaitRequirementPage { currentPageState = CityPages.BuildMenu, checkHasPopupOpen = true }],
            At = new SelectMenuTarget { typeTarget = SelectMenuTarget.TypeTarget.Cell, buildingTarget = new() { buildingTargetType = BuildingTargetType.RENT_HOUSE } },
            To = new LocalTarget { find = static () => Containers.Get<RuntimeCityReferencesScriptable>().Data.SelectedLot?.Object },
            // right above lie the tabs
            Balloon = new() { anchor = Vector2.UnitY, pivot = Vector2.Zero, offset = new(0, 2 * RoomForTabs) },
            Free = (EndpointType.PostPurchaseBuilding, TutorialFreeChargeType.BuildingFree),
        }.Create(),
        new DoorStage(TutorialStageType.UpgradeBuildingMinor, CharacterType.BOB, "upgrade_minor")
        {
            IsHere = static () => Pages.GetCurrentPopup() == CityPages.Upgrade,
            Opening = [new WaitRequirementScreen(), new WaitRequirementsSimple { requerements = [new() { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "3" }] }, new WaitRequirementBuildingUpgrade { type = WaitRequirementBuildingUpgrade.Type.CAN_BUY_MINORS_LEVELS }],
            At = Point.PartOf<MinorUpgradeBuildingView>(static page => page.upgradeBt),
            Balloon = DoorStage.Beside,
        }.Create(),
        new DoorStage(TutorialStageType.CityVisit, CharacterType.SARAH, "city_visit")
        {
            IsHere = static () => Pages.GetCurrentPopup() == CityPages.PopupVisit,
            At = Point.PartOf<PopupVisitCity>(static popup => popup.costButton.Object.ActiveSelf ? popup.costButton : popup.freeVisitButton),
            Balloon = DoorStage.Beside,
        }.Create(),
    ];
}
