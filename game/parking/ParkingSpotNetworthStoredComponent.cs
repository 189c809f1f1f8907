namespace Vantor;

/// <summary>Shows by how much all parked vehicles together increase the player's net worth.</summary>
public class ParkingSpotNetworthStoredComponent : UIBaseUpdatableValueEntry
{
    protected override bool CheckTriggerConditions(RewardValueData reward) => true;

    protected override bool CheckUpdateConditions() => updatableValue is not null;

    protected override long GetAmountTypeReward() =>
        DataContainers.Get<RuntimePlayerCityScriptable>().Data.GetParkingSpotsTotalNetworthItems(DataContainers.Get<SettingsNetworthConfigScriptable>().Data);

    protected override void UpdateUpdatable(long amount, long maxAmount, bool doFeedback)
    {
        base.UpdateUpdatable(amount, maxAmount, doFeedback);
        updatableValue.Object.SetActive(true);
    }
}
