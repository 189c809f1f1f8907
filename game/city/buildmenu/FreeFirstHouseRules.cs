namespace Vantor;

/// <summary>Decides whether a new building is free. Only the first house that the player builds costs nothing.</summary>
static class FreeFirstHouseRules
{
    public static readonly OneTimeFreeOperation FreePurchaseOperation = new(TutorialStageType.Building,
        TutorialFreeChargeType.BuildingFree, EndpointType.PostPurchaseBuilding);

    public static bool IsBuildingFree(BuildingType type) => type == BuildingType.RENT_HOUSE && FreePurchaseOperation.IsAvailable;
}
