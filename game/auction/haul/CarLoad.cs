namespace Vantor.RuntimeData;

/// <summary>The items on the car, which count as being on their way to the storage.</summary>
sealed class CarLoad : IFindsUnderway
{
    public List<RuntimeItemData> Finds => Containers.Get<RuntimeHaulScriptable>().Data.carItems;
}
