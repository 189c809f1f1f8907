namespace Vantor.UI;

/// <summary>The button that buys the golden version of the vehicle in one slot.</summary>
public sealed class GoldenOfferIAPButton : IAPButton
{
    readonly BuildingPurchaseParameters place = new();

    protected override BuildingPurchaseParameters Building => place;

    public void SetAssembleInfo(string buildingId, int slot) => (place.playerBuildingId, place.slotNumber) = (buildingId, slot);
}
