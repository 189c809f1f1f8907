namespace Vantor.RuntimeData;

/// <summary>What lies on the car comes home.</summary>
sealed class CarLoad : IFindsUnderway
{
    public List<RuntimeItemData> Finds => Containers.Get<RuntimeHaulScriptable>().Data.carItems;
}
