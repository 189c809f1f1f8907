namespace Vantor.UI;

/// <summary>The button that buys the golden version of the vehicle in one slot of a hall.</summary>
public sealed class GoldenOfferIAPButton : IAPButton
{
    readonly BuildingPurchaseParameters purchaseParameters = new();

    protected override BuildingPurchaseParameters TargetBuilding => purchaseParameters;

    public void SetAssembleInfo(string buildingId, int slotNumber)
    {
        purchaseParameters.playerBuildingId = buildingId;
        purchaseParameters.slotNumber = slotNumber;
    }
}
