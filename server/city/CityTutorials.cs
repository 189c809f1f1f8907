namespace Vantor.Server;

sealed class CityTutorials : IFeatureTutorials
{
    public IEnumerable<Tutorial> Tutorials =>
    [
        new(TutorialStageType.Building, UnlockLevel: 1, static playerEvent => playerEvent is BuildingBoughtEvent { Type: BuildingType.RENT_HOUSE }),
        new(TutorialStageType.UpgradeBuildingMinor, UnlockLevel: 3, static playerEvent => playerEvent is BuildingMinorLevelsBoughtEvent),
        new(TutorialStageType.UpgradeBuildingMajor, UnlockLevel: 3, static playerEvent => playerEvent is BuildingUpgradedEvent),
        new(TutorialStageType.CityVisit, UnlockLevel: 4, static playerEvent => playerEvent is CityVisitedEvent),
        new(TutorialStageType.SquareStatue, UnlockLevel: 8, static playerEvent => playerEvent is StatuePlacedEvent),
    ];

    public IEnumerable<FreeOperation> FreeOperations =>
    [
        new(TutorialFreeChargeType.BuildingFree, TutorialStageType.Building, EndpointType.PostPurchaseBuilding),
        new(TutorialFreeChargeType.BuildingHurryUp, TutorialStageType.Building, EndpointType.PostHurryUpBuilding),
    ];
}
