namespace Vantor.Tutorial;

public sealed class CityScripts : TutorialScript
{
    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    public override IEnumerable<TutorialStage> Stages =>
    [
        DoorStage.Create(TutorialStageType.Building, static () => Pages.currentPage == CityPages.BuildMenu && !Pages.HasPopupOpen,
            new SelectMenuTarget { typeTarget = SelectMenuTarget.TypeTarget.Cell, buildingTarget = new() { buildingTargetType = BuildingTargetType.RENT_HOUSE } }, CharacterType.SARAH, "building",
            before: new TutorialFreeCostButton { waitsForButton = false, endpointType = EndpointType.PostPurchaseBuilding, tutorialFreeChargeType = TutorialFreeChargeType.BuildingFree }),
        DoorStage.Create(TutorialStageType.UpgradeBuildingMinor, static () => Pages.GetCurrentPopup() == CityPages.Upgrade, Point.PartOf<MinorUpgradeBuildingView>(static page => page.upgradeBt), CharacterType.BOB, "upgrade_minor"),
        DoorStage.Create(TutorialStageType.CityVisit, static () => Pages.GetCurrentPopup() == CityPages.PopupVisit, Point.PartOf<PopupVisitCity>(static popup => popup.costButton.Object.ActiveSelf ? popup.costButton : popup.freeVisitButton), CharacterType.SARAH, "city_visit"),
    ];
}
