namespace Vantor.RuntimeData;

/// <summary>Items that the player owns, but that aren't in the storage yet. Implementations are found by reflection.</summary>
public interface IItemsInTransit
{
    List<RuntimeItemData> Items { get; }
}
