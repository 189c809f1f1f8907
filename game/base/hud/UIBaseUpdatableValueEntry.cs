namespace Vantor.UI;

/// <summary>
/// Displays an amount that the player owns, such as the coins. Rewards fly over the screen to this display, and increase the amount when they arrive. A loss is
/// shown immediately.
/// </summary>
public abstract class UIBaseUpdatableValueEntry : Component
{
    public UpdatableValue updatableValue = null!;

    /// <summary>The effects that are played when a reward has reached <see cref="iconPosition"/>.</summary>
    public FeedbacksSystem? rewardFeedback;

    /// <summary>The icon to which rewards fly.</summary>
    public SceneObject iconPosition = null!;
    public AddressableScriptableReference<RuntimeGameUpdateResponseFeedback> runtimeGameUpdateResponseFeedback = new();

    protected readonly Listeners listeners = new();

    protected override void OnCreated() => listeners
        .Add<TriggerGameUpdateUpdatableValueEvent>(OnGameUpdate)
        .Add<TriggerUpdateAllUpdatableValueEvent>(_ => CheckUpdateUpdatable(true));

    protected override void OnDestroyed() => listeners.RemoveAll();

    void OnGameUpdate(TriggerGameUpdateUpdatableValueEvent update)
    {
        if (runtimeGameUpdateResponseFeedback.Value.Data.stopGameUpdateUpdatableFeedback)
            return;

        foreach (var change in update.rewardsValueData)
            if (change.value < 1 && CheckTriggerConditions(change))
                CheckUpdateUpdatable(update.doFeedback);
    }

    /// <summary>Called when a reward that flies over the screen has reached <see cref="iconPosition"/>.</summary>
    public virtual void OnParticleMovedToTarget(RewardValueData? reward)
    {
        if (reward is null || !CheckTriggerConditions(reward))
            return;
        CheckUpdateUpdatable(true);
        rewardFeedback?.PlayFeedbacks();
    }

    public virtual void CheckUpdateUpdatable(bool doFeedback)
    {
        if (CheckUpdateConditions())
            UpdateUpdatable(GetAmountTypeReward(), GetMaxAmountTypeReward(), doFeedback);
    }

    protected virtual void UpdateUpdatable(long amount, long maxAmount, bool doFeedback) => updatableValue.SetValue(amount, maxAmount, doFeedback);

    /// <summary>Returns whether a change affects the amount that is shown here.</summary>
    protected abstract bool CheckTriggerConditions(RewardValueData reward);

    /// <summary>Returns whether the displayed amount can be updated now.</summary>
    protected abstract bool CheckUpdateConditions();

    protected virtual long GetAmountTypeReward() => 0;

    protected virtual long GetMaxAmountTypeReward() => 0;

    public Vector3 GetIconPosition() => iconPosition.Position;

    public void DoFullFeedback() => updatableValue?.DoFullFeedback();
}
