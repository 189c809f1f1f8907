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

    /// <summary>True if the amount depends on the items in the player's storage.</summary>
    protected virtual bool ShowsStorage => false;

    protected override void OnCreated() => listeners
        .Add<TriggerGameUpdateUpdatableValueEvent>(OnGameUpdate)
        .Add<TriggerUpdateAllUpdatableValueEvent>(update =>
        {
            if (ShowsStorage || !update.isForStorageOnly)
                ShowCurrentAmount(doFeedback: true);
        });

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Shows a loss immediately. A gain is shown by <see cref="OnParticleMovedToTarget"/>.</summary>
    void OnGameUpdate(TriggerGameUpdateUpdatableValueEvent update)
    {
        var areAmountsFrozen = runtimeGameUpdateResponseFeedback.Value.Data.stopGameUpdateUpdatableFeedback;
        if (areAmountsFrozen)
            return;

        foreach (var change in update.rewardsValueData)
        {
            var isGain = change.value > 0;
            if (IsShownHere(change) && !isGain)
                ShowCurrentAmount(update.doFeedback);
        }
    }

    /// <summary>Called when a reward that flies over the screen has reached <see cref="iconPosition"/>.</summary>
    public virtual void OnParticleMovedToTarget(RewardValueData? reward)
    {
        if (reward is null || !IsShownHere(reward))
            return;

        ShowCurrentAmount(doFeedback: true);
        rewardFeedback?.PlayFeedbacks();
    }

    /// <summary>Shows the amount that the player owns now.</summary>
    /// <param name="doFeedback">True to animate the change.</param>
    public void ShowCurrentAmount(bool doFeedback) => CheckUpdateUpdatable(doFeedback);

    /// <summary>Shows the current amount, unless <see cref="CheckUpdateConditions"/> forbids it.</summary>
    /// <param name="doFeedback">True to animate the change.</param>
    public virtual void CheckUpdateUpdatable(bool doFeedback)
    {
        if (CheckUpdateConditions())
            ShowAmount(GetAmountTypeReward(), GetMaxAmountTypeReward(), doFeedback);
    }

    /// <param name="maxAmount">The player's limit, or 0 if there is none.</param>
    protected void ShowAmount(long amount, long maxAmount, bool doFeedback) => UpdateUpdatable(amount, maxAmount, doFeedback);

    /// <summary>Shows an amount. An override can also update what depends on this amount, and must call the base method.</summary>
    /// <param name="maxAmount">The player's limit, or 0 if there is none.</param>
    protected virtual void UpdateUpdatable(long amount, long maxAmount, bool doFeedback) => updatableValue.SetValue(amount, maxAmount, doFeedback);

    bool IsShownHere(RewardValueData change) => CheckTriggerConditions(change);

    /// <summary>Returns whether a change affects the amount that is shown here.</summary>
    protected abstract bool CheckTriggerConditions(RewardValueData reward);

    /// <summary>Returns whether the displayed amount can be updated now.</summary>
    protected abstract bool CheckUpdateConditions();

    /// <summary>Returns the amount that the player owns now.</summary>
    protected virtual long GetAmountTypeReward() => 0;

    /// <summary>Returns the largest amount that the player can own, or 0 if there is no limit.</summary>
    protected virtual long GetMaxAmountTypeReward() => 0;

    public Vector3 GetIconPosition() => iconPosition.Position;

    /// <summary>Plays the animation that tells the player that the limit is reached.</summary>
    public void DoFullFeedback() => updatableValue?.DoFullFeedback();
}
