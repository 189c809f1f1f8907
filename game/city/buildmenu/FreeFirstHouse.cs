namespace Vantor;

/// <summary>Decides whether a new building is free. Only the first house that the player builds costs nothing.</summary>
static class FreeFirstHouse
{
    public static readonly FreeTutorialUse FreePurchase = new(TutorialStageType.Building,
        TutorialFreeChargeType.BuildingFree, EndpointType.PostPurchaseBuilding);

    public static bool IsFree(BuildingType type) => type == BuildingType.RENT_HOUSE && FreePurchase.IsOpen;
}
