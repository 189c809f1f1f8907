namespace Vantor.Server;

sealed class CityLessons : ILessons
{
    public IEnumerable<Lesson> Lessons =>
    [
        new(TutorialStageType.Building, 1, static playerEvent => playerEvent is BuildingBuilt { Type: BuildingType.RENT_HOUSE }),
        new(TutorialStageType.UpgradeBuildingMinor, 3, static playerEvent => playerEvent is MinorLevelsBought),
        new(TutorialStageType.UpgradeBuildingMajor, 3, static playerEvent => playerEvent is BuildingUpgraded),
        new(TutorialStageType.CityVisit, 4, static playerEvent => playerEvent is CityVisited),
        new(TutorialStageType.SquareStatue, 8, static playerEvent => playerEvent is StatuePlaced),
    ];

    public IEnumerable<FreeUse> FreeUses =>
    [
        new(TutorialFreeChargeType.BuildingFree, TutorialStageType.Building, EndpointType.PostPurchaseBuilding),
        new(TutorialFreeChargeType.BuildingHurryUp, TutorialStageType.Building, EndpointType.PostHurryUpBuilding),
    ];
}
