namespace Vantor;

/// <summary>Animates new rewards: icons fly from the place where they were earned to the balance at the top of the screen, which then counts up.</summary>
public class RewardsController : Component
{
    /// <summary>Horizontal distance between two rewards in a row, in units.</summary>
    const float RewardSpacing = 156;

    /// <summary>Vertical distance between two rows of rewards, in units.</summary>
    const float RowSpacing = 64;

    /// <summary>Minimum distance between the start of a flying reward and the edge of the screen, in units.</summary>
    const float ScreenMargin = 130;

    const int RewardsPerRow = 5, MaxRows = 4;

    /// <summary>Maximum number of reward animations that start per frame, so that many rewards at once don't slow down the game.</summary>
    const int MaxStartsPerFrame = 3;

    /// <summary>
    /// Number of frames between the arrival of a reward and its animation. In this time, the other rewards of the same server response arrive, too.
    /// </summary>
    const int ResponseFrames = 2;

    /// <summary>How many seconds after a tap the icons of new rewards still start to fly from the position of that tap.</summary>
    const double TapPositionSeconds = 3;

    /// <summary>Maximum duration of a reward's animation, in seconds.</summary>
    const double MaxAnimationSeconds = 2.4;

    static readonly PooledTemplate<ParticlesBurstAndFollow> burstPool = new("burst", static parent => parent.AddIconBurst());
    static readonly Colour amountColour = new(1, 235 / 255f, 4 / 255f);

    /// <summary>Sound that is played when the first icon of a reward reaches the balance.</summary>
    public PlayAudioData moveSound = new() { audioClip = AudioList.GENERIC_COLLECT };

    /// <summary>Sound that replaces <see cref="moveSound"/> for experience points.</summary>
    public PlayAudioData experienceSound = new() { audioClip = AudioList.XP_COLLECT };

    readonly Listeners listeners = new();
    readonly List<ParticleRewardData> newRewards = [];
    readonly Queue<(ParticleRewardData Gain, Vector3 Place)> queuedAnimations = [];
    SceneObject fxContainer = null!;
    Vector2 lastTouchPosition;
    double lastTouchTime = double.MinValue;
    Vector3? nextStartPosition;

    /// <summary>Text that is shown above the next rewards to explain where they come from, or null.</summary>
    LocalizedText? rewardReason;

    /// <summary>Rewards that don't come from the open popup. Their animation waits until the popup is closed.</summary>
    readonly List<ParticleRewardData> waitingRewards = [];
    LocalizedText? waitingRewardReason;
    Dictionary<CurrencyType, SceneObject>? startCards;
    int amountParticlesRunning, framesToWait;

    protected override void OnCreated()
    {
        DataContainers.Get<RuntimeGameUpdateResponseFeedback>().ResetScriptable();
        fxContainer = Canvas.Create("gains", PersistentSystems.FlyingRewardsSortOrder, Object).Object;
    }

    protected override void OnEnabled() => listeners
        .Add<TriggerRewardEvent>(e => CreateRewardParticles(e.triggerRewardsData))
        .Add<TriggerGameUpdateUpdatableValueEvent>(DoGameUpdateTriggerReward)
        .Add<TriggerRewardStartPosition>(e => nextStartPosition = World.Cameras.WorldToScreen(e.position) with { Z = 0 })
        .Add<TriggerNextRewardScreenPosition>(e => (lastTouchPosition, lastTouchTime) = (e.screenPosition, World.Time.UnscaledSeconds))
        .Add<TriggerRewardStartCards>(e => startCards = e.cards)
        .Add<TriggerRewardReason>(e => rewardReason = e.reason);

    protected override void OnDisabled() => listeners.RemoveAll();

    void DoGameUpdateTriggerReward(TriggerGameUpdateUpdatableValueEvent e)
    {
        if (!DataContainers.Get<RuntimeGameUpdateResponseFeedback>().Data.stopGameUpdateParticleFeedback)
            CreateRewardParticles([.. e.rewardsValueData.Where(static reward => reward.value > 0).Select(static reward => new ParticleRewardData(reward))]);
    }

    void CreateRewardParticles(List<ParticleRewardData> rewards)
    {
        foreach (var particle in rewards)
            if (particle.rewardValueData.value < 0)
                DoUpdateUpdatable(particle);
            else if (particle.picture is not null || Icons.HasIcon(GetIconName(particle)))
            {
                if (newRewards.Count == 0)
                    framesToWait = ResponseFrames;
                newRewards.Add(particle);
                World.GetSingleton<RewardAnimationPopupBlocker>().BlockEndSecondsSinceGameStart = World.Time.UnscaledSeconds + MaxAnimationSeconds;
                amountParticlesRunning++;
            }
    }

    static string GetIconName(ParticleRewardData particle) => particle.rewardValueData.rewardSubType.ToString().ToLowerInvariant();

    protected override void OnStep()
    {
        // remembers the position of the last touch. The icons of new rewards start to fly from there if no better position is known
        if (World.Input.Touches is [{ State: not (TouchState.Ended or TouchState.Cancelled) } touch, ..])
        {
            lastTouchPosition = touch.Position;
            lastTouchTime = World.Time.UnscaledSeconds;
        }

        for (var count = 0; count < MaxStartsPerFrame && queuedAnimations.TryDequeue(out var next); count++)
            CreateRewardParticle(next.Gain, next.Place);
        if (newRewards.Count == 0)
            rewardReason = null;
        else if (framesToWait-- <= 0)
            ArrangeOrDelayRewards();
        if (waitingRewards.Count > 0 && newRewards.Count == 0 && !IsPopupOpen)
        {
            newRewards.AddRange(waitingRewards);
            waitingRewards.Clear();
            rewardReason = waitingRewardReason;
            World.GetSingleton<RewardAnimationPopupBlocker>().BlockEndSecondsSinceGameStart = World.Time.UnscaledSeconds + MaxAnimationSeconds;
        }
    }

    static bool IsPopupOpen => DataContainers.Get<RuntimePagesScriptable>().Data.HasPopupOpen;

    void ArrangeOrDelayRewards()
    {
        if (rewardReason is null || !IsPopupOpen)
        {
            ArrangeRewards();
            return;
        }

        waitingRewards.AddRange(newRewards);
        newRewards.Clear();
        waitingRewardReason = rewardReason;
    }

    /// <summary>Arranges the new rewards in rows above the position from which they come, and queues their animations.</summary>
    void ArrangeRewards()
    {
        var size = World.Ui.ScreenSizeInPixels;
        var scale = fxContainer.WorldScale.X;
        var defaultStart = nextStartPosition ?? new Vector3(World.Time.UnscaledSeconds - lastTouchTime < TapPositionSeconds ? lastTouchPosition : size / 2, 0);
        foreach (var group in newRewards.GroupBy(reward => reward.startPosition
            ?? startCards?.GetValueOrDefault(reward.rewardValueData.rewardSubType).NullIfDestroyed()?.Position ?? defaultStart))
        {
            var rewards = group.ToArray();
            var width = MathF.Min(rewards.Length, RewardsPerRow) - 1;
            var middle = KeepInside(group.Key.X, ScreenMargin + width / 2 * RewardSpacing, size.X);
            for (var index = 0; index < rewards.Length; index++)
            {
                var x = middle + (index % RewardsPerRow - width / 2) * RewardSpacing * scale;
                var y = KeepInside(group.Key.Y + index / RewardsPerRow % MaxRows * RowSpacing * scale, ScreenMargin, size.Y);
                queuedAnimations.Enqueue((rewards[index], new(x, y, 0)));
            }

            if (rewardReason is { } text)
                UI.Kit.EffectFactory.FloatingTextTemplate.Take(fxContainer).InitializeAndPlay(text.GetText(), new(middle,
                    KeepInside(group.Key.Y + Math.Min((rewards.Length - 1) / RewardsPerRow + 1, MaxRows) * RowSpacing * scale, ScreenMargin, size.Y), 0),
                    Colour.White);
            rewardReason = null;
        }

        newRewards.Clear();
        nextStartPosition = null;
        startCards = null;

        float KeepInside(float position, float margin, float length) =>
            Math.Clamp(position, MathF.Min(margin * scale, length / 2), MathF.Max(length - margin * scale, length / 2));
    }

    void CreateRewardParticle(ParticleRewardData particle, Vector3 start)
    {
        var reward = particle.rewardValueData;
        if (GetTargetPosition(particle) is not { } target)
        {
            amountParticlesRunning--;
            return;
        }

        World.GetSingleton<RewardAnimationPopupBlocker>().BlockEndSecondsSinceGameStart = World.Time.UnscaledSeconds + MaxAnimationSeconds;
        var burst = burstPool.Take(fxContainer);
        burst.Object.Position = start;
        burst.Initialize(particle.picture ?? Icons.Get(GetIconName(particle)), new(target, 0), 0, GetAmount(reward, burst.GetMaxIcons()),
            () => EndParticleMovement(particle), doDespawn: true);
        if (particle.showText)
            UI.Kit.EffectFactory.FloatingTextTemplate.Take(fxContainer).InitializeAndPlay(
                $"{HelperConvertAndFormat.GetTextIcon(reward.rewardSubType)} +{HelperConvertAndFormat.FormatNumber(reward.value)}", start, amountColour);

        // also shows a text with the currency's name, because the top bar doesn't show how much of this currency the player owns
        if (reward.rewardSubType == CurrencyType.SOCIAL_COIN)
            UI.Kit.EffectFactory.FloatingTextTemplate.Take(fxContainer).InitializeAndPlay(
                TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, HasSkinForSocialCoins() ? "social_coin_earned" : "social_coin_without_use"),
                    reward.value),
                start + new Vector3(0, RowSpacing * fxContainer.WorldScale.X * 0.7f, 0), Colour.White);
    }

    /// <summary>Returns whether the store has a skin for friendship coins that the player doesn't own yet.</summary>
    static bool HasSkinForSocialCoins()
    {
        var store = DataContainers.Get<SettingsIAPStoreScriptable>().Data.storeData;
        var player = DataContainers.Get<RuntimePlayerDataScriptable>().Data;
        return DataContainers.Get<SettingsSkinsScriptable>().Data.skins.Exists(skin => player.playerSkins.GetUnlockedSkinById(skin.id) is null
            && store.GetProductByID(skin.gameProductId)?.productCostType == CurrencyType.SOCIAL_COIN);
    }

    /// <summary>Returns the screen position of the currency's balance. Without a visible balance, returns the centre of the screen's upper edge.</summary>
    Vector2? GetTargetPosition(ParticleRewardData particle)
    {
        if (particle.forceUseEndPosition)
            return particle.endPosition;

        var currency = particle.rewardValueData.rewardSubType;
        var entries = DataContainers.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary;
        var place = World.Scenes.Find<BalanceChangeToasts>()?.FindVisibleIcon(currency) ?? entries.GetValueOrDefault(currency)?.gameObject.NullIfDestroyed();
        return place is not null ? new(place.Position.X, place.Position.Y) : particle.endPosition ?? World.Ui.ScreenSizeInPixels * new Vector2(0.5f, 1);
    }

    /// <summary>
    /// Returns how many icons fly for a reward. Money, energy and experience have 1 to 12 icons, depending on the amount. Most other rewards have one icon per
    /// unit, up to the maximum.
    /// </summary>
    public static int GetAmount(RewardValueData reward, int maxIcons) => reward switch
    {
        { rewardType: not (EnumType.STATUS or EnumType.CURRENCY) } or { rewardSubType: CurrencyType.HC or CurrencyType.TOOL or CurrencyType.BRICK } =>
            Math.Clamp(reward.value, 1, maxIcons),
        { value: > 1000 } => 12,
        { value: > 300 } => 7,
        { value: 1 } => 1,
        _ => 3,
    };

    void EndParticleMovement(ParticleRewardData particle)
    {
        Send(new TriggerAudio(particle.rewardValueData is { rewardType: EnumType.STATUS, rewardSubType: CurrencyType.EXPERIENCE } ? experienceSound
            : moveSound));
        DoUpdateUpdatable(particle);
        if (--amountParticlesRunning == 0)
            Send(new TriggerUpdateAllUpdatableValueEvent());
    }

    static void DoUpdateUpdatable(ParticleRewardData particle)
    {
        if (particle.callbackUpdatable is { } callback)
            callback(particle.rewardValueData);
        else
            Send(new TriggerUpdateTypeRewardUpdatable(particle.rewardValueData));
    }

    /// <summary>Sends an event. Does nothing if the game is closing and the event manager no longer exists.</summary>
    static void Send(GameEvent gameEvent) => EventManager.InstanceOrNull?.DispatchEvent(gameEvent);

    /// <summary>Keeps pages from opening automatically while icons of rewards fly across the screen.</summary>
    sealed class RewardAnimationPopupBlocker : IPopupBlocker
    {
        public double BlockEndSecondsSinceGameStart = double.MinValue;

        public bool IsActive => World.Current.GetSingleton<RewardAnimationPopupBlocker>().BlockEndSecondsSinceGameStart > World.Current.Time.UnscaledSeconds;
    }
}
