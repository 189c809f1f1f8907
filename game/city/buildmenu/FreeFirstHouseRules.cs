namespace Vantor;

/// <summary>Decides whether a new building is free. Only the first house that the player builds costs nothing.</summary>
static class FreeFirstHouseRules
{
    public static readonly OneTimeFreeOperation FirstHousePurchase = new(TutorialStageType.Building,
        TutorialFreeChargeType.BuildingFree, EndpointType.PostPurchaseBuilding);

    public static bool IsNextPurchaseFree(BuildingType buildingType) => buildingType == BuildingType.RENT_HOUSE && FirstHousePurchase.IsAvailable;
}
