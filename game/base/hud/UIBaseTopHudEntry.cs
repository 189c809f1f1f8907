namespace Vantor.UI;

/// <summary>Shows one of the player's balances at the top of the screen.</summary>
public class UIBaseTopHudEntry : UIBaseUpdatableValueEntry
{
    /// <summary>The currency whose balance is shown.</summary>
    public CurrencyType thisType;
    public AddressableScriptableReference<RuntimePlayerWalletScriptable> playerWalletScriptableReference = new();
    public AddressableScriptableReference<RuntimePlayerStatusScriptable> playerStatusScriptableReference = new();
    public AddressableScriptableReference<SettingsEconomyConfigScriptable> economyConfigScriptableReference = new();
    public AddressableScriptableReference<RuntimeTopHudScriptable> runtimeTopHudScriptableReference = new();
    public AddressableScriptableReference<SettingsSeasonPassScriptable> settingsSeasonPass = new();
    public AddressableScriptableReference<RuntimePlayerSeasonPassScriptable> runtimePlayerSeasonPassScriptableReference = new();

    TopHudElement? rewardTarget, previousTarget;

    protected PlayerWalletData Wallet => playerWalletScriptableReference.Value.Data;
    protected PlayerStatusData Status => playerStatusScriptableReference.Value.Data;
    protected EconomyConfigData Economy => economyConfigScriptableReference.Value.Data;

    protected override void OnCreated()
    {
        base.OnCreated();
        listeners.Add<TriggerUpdateTypeRewardUpdatable>(UpdateTypeRewardUpdatable);
    }

    protected override void OnStarted() => DoInitialization();

    /// <summary>Makes rewards of this currency fly to this balance. <see cref="OnDisabled" /> restores the previous destination.</summary>
    protected override void OnEnabled()
    {
        previousTarget = RewardTargets.GetValueOrDefault(thisType);
        RewardTargets[thisType] = rewardTarget = new TopHudElement(iconPosition);
    }

    protected override void OnDisabled()
    {
        // another display of the same currency may have replaced this one in the meantime
        var isStillTarget = RewardTargets.GetValueOrDefault(thisType) == rewardTarget;
        var previousTargetExists = previousTarget?.gameObject.NullIfDestroyed() is not null;
        if (isStillTarget && previousTargetExists)
            RewardTargets[thisType] = previousTarget!;
    }

    /// <summary>The displays to which rewards fly, by currency.</summary>
    Dictionary<CurrencyType, TopHudElement> RewardTargets => runtimeTopHudScriptableReference.Value.Data.topHudElementsDictionary;

    /// <summary>Called once, before the display is shown for the first time. Shows the player's current balance without animation.</summary>
    protected virtual void DoInitialization() => ShowCurrentAmount(doFeedback: false);

    /// <summary>Called when a reward of any currency has been added to the player's balance.</summary>
    protected virtual void UpdateTypeRewardUpdatable(TriggerUpdateTypeRewardUpdatable e) => OnParticleMovedToTarget(e.rewardValueData);

    protected override bool CheckTriggerConditions(RewardValueData reward) => reward.rewardSubType == thisType;

    /// <summary>Returns whether the displayed amount can be updated now. Season points are only updated while a season is in progress.</summary>
    protected override bool CheckUpdateConditions()
    {
        if (thisType != CurrencyType.SEASONPOINTS)
            return true;

        var seasonStatus = settingsSeasonPass.Value.Data.GetSeasonStatus(Status.level, GameTimeController.GetServerCurrentTime());
        return seasonStatus == SeasonStatusType.IN_PROGRESS;
    }

    protected override void UpdateUpdatable(long amount, long maxAmount, bool doFeedback)
    {
        base.UpdateUpdatable(amount, maxAmount, doFeedback);
        updatableValue.Object.SetActive(true);
    }

    protected override long GetAmountTypeReward() => thisType switch
    {
        CurrencyType.SC or CurrencyType.HC or CurrencyType.ENERGY or CurrencyType.SOCIAL_COIN
            or CurrencyType.POWER_UP_KICK or CurrencyType.POWER_UP_CALCULATOR or CurrencyType.POWER_UP_WALLET => Wallet.GetAmountCurrency(thisType),
        CurrencyType.TOOL or CurrencyType.BRICK => Wallet.GetAmountMaterial(thisType),
        CurrencyType.NET_WORTH => Status.GetTotalNetWorth(),
        CurrencyType.SEASONPOINTS => runtimePlayerSeasonPassScriptableReference.Value.Data.points,
        _ => 0,
    };

    protected override long GetMaxAmountTypeReward() => thisType == CurrencyType.ENERGY ? Economy.GetEnergyLimits(Status.level) : 0;
}
