namespace Vantor.RuntimeData;

/// <summary>A parking spot that the player has bought.</summary>
public class ParkingSpotSaveData : BaseData
{
    public RuntimeItemData? vehicle;
    public DateTime purchasedDate;

    public bool HasItem() => !string.IsNullOrEmpty(vehicle?.playerItemId);
}
