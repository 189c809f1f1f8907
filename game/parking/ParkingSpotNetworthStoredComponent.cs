namespace Vantor;

/// <summary>Shows by how much all parked vehicles together increase the player's net worth.</summary>
public class ParkingSpotNetworthStoredComponent : UIBaseUpdatableValueEntry
{
    /// <summary>The total counts up when the first icon of the new net worth has reached the player's balance.</summary>
    protected override void OnCreated()
    {
        base.OnCreated();
        listeners.Add<TriggerUpdateTypeRewardUpdatable>(arrived => OnParticleMovedToTarget(arrived.rewardValueData));
    }

    /// <summary>Always true: the net worth is calculated again after every change, whatever the player has gained or lost.</summary>
    protected override bool CheckTriggerConditions(RewardValueData reward) => true;

    protected override bool CheckUpdateConditions() => updatableValue is not null;

    /// <summary>Returns the net worth of all parked vehicles.</summary>
    protected override long GetAmountTypeReward()
    {
        var city = GameData.PlayerCity;
        return city.GetParkingSpotsTotalNetworthItems(GameData.Get<SettingsNetworthConfigScriptable>().Data);
    }

    /// <summary>Shows the amount. If its label was hidden, it becomes visible.</summary>
    protected override void UpdateUpdatable(long amount, long maxAmount, bool doFeedback)
    {
        base.UpdateUpdatable(amount, maxAmount, doFeedback);
        updatableValue.Object.SetActive(true);
    }
}
