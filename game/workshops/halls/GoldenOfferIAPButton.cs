namespace Vantor.UI;

/// <summary>The button that buys the golden version of the vehicle in one slot of a hall.</summary>
public sealed class GoldenOfferIAPButton : IAPButton
{
    readonly BuildingPurchaseParameters place = new();

    protected override BuildingPurchaseParameters Building => place;

    public void SetAssembleInfo(string buildingId, int slotNumber) => (place.playerBuildingId, place.slotNumber) = (buildingId, slotNumber);
}
