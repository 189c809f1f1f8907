namespace Vantor.UI;

/// <summary>Shows how many items are on the car, and how many slots it has.</summary>
public class HaulCarCapacityStoredComponent : UIBaseUpdatableValueEntry
{
    public AddressableScriptableReference<RuntimePlayerHaulShopScriptable> runtimeHaulShop = new();
    public AddressableScriptableReference<RuntimeHaulScriptable> haulScriptable = new();

    protected override void UpdateUpdatable(long amount, long maxAmount, bool doFeedback)
    {
        base.UpdateUpdatable(amount, maxAmount, doFeedback);
        updatableValue.Object.SetActive(true);
    }

    protected override bool CheckTriggerConditions(RewardValueData reward) => true;

    protected override bool CheckUpdateConditions() => updatableValue is not null && runtimeHaulShop.Value.Data.GetCarSelected() is not null;

    protected override long GetAmountTypeReward() => haulScriptable.Value.Data.carItems.Count;

    protected override long GetMaxAmountTypeReward() => runtimeHaulShop.Value.Data.CarAndTrailerItemSlotCount;
}
