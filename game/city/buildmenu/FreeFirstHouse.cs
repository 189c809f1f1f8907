namespace Vantor;

/// <summary>The first house that the player builds is free.</summary>
static class FreeFirstHouse
{
    public static readonly FreeTutorialUse FreePurchase = new(TutorialStageType.Building,
        TutorialFreeChargeType.BuildingFree, EndpointType.PostPurchaseBuilding);

    public static bool IsFree(BuildingType type) => type == BuildingType.RENT_HOUSE && FreePurchase.IsOpen;
}
