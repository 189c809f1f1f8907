namespace Vantor.UI;

/// <summary>Buys gold for what is built in one place of a hall.</summary>
public sealed class GoldenOfferIAPButton : IAPButton
{
    readonly BuildingPurchaseParameters place = new();

    protected override BuildingPurchaseParameters Building => place;

    public void SetAssembleInfo(string buildingId, int slot) => (place.playerBuildingId, place.slotNumber) = (buildingId, slot);
}
