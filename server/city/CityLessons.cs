namespace Vantor.Server;

sealed class CityLessons : ILessons
{
    public IEnumerable<Lesson> Lessons =>
    [
        new(TutorialStageType.Building, 1, static fact => fact is BuildingBuilt { Type: BuildingType.RENT_HOUSE }),
        new(TutorialStageType.UpgradeBuildingMinor, 3, static fact => fact is MinorLevelsBought),
        new(TutorialStageType.UpgradeBuildingMajor, 3, static fact => fact is BuildingUpgraded),
        new(TutorialStageType.CityVisit, 4, static fact => fact is CityVisited),
        new(TutorialStageType.SquareStatue, 8, static fact => fact is StatuePlaced),
    ];

    public IEnumerable<FreeUse> FreeUses =>
    [
        new(TutorialFreeChargeType.BuildingFree, TutorialStageType.Building, EndpointType.PostPurchaseBuilding),
        new(TutorialFreeChargeType.BuildingHurryUp, TutorialStageType.Building, EndpointType.PostHurryUpBuilding),
    ];
}
