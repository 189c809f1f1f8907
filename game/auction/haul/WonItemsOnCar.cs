namespace Vantor.RuntimeData;

/// <summary>The items on the car. They count as being on their way to the storage.</summary>
sealed class WonItemsOnCar : IItemsInTransit
{
    public List<RuntimeItemData> ItemsInTransit => GameData.Haul.carItems;
}
