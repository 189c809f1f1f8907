namespace Vantor.RuntimeData;

/// <summary>Lists items that the player owns but that haven't reached the storage yet. Implementations are found by reflection.</summary>
public interface IItemsInTransit
{
    List<RuntimeItemData> ItemsInTransit { get; }
}
