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

    /// <summary>Maximum number of rows that are above each other. Further rows begin at the bottom again, and cover the first ones.</summary>
    const int MaxRows = 4;

    const int RewardsPerRow = 5;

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

    /// <summary>The parent of all flying icons and texts.</summary>
    SceneObject effectLayer = null!;

    /// <summary>Rewards that have just arrived. Their animations are queued when all rewards of the same server response are here.</summary>
    readonly List<ParticleRewardData> newRewards = [];
    int framesUntilQueued;

    /// <summary>Rewards whose animation starts in one of the next frames, with the screen position at which it starts.</summary>
    readonly Queue<(ParticleRewardData Reward, Vector3 Start)> queuedAnimations = [];

    /// <summary>The number of rewards that haven't reached their balance yet.</summary>
    int amountParticlesRunning;

    /// <summary>The screen position of the object in the 3D world from which the next rewards come, or null.</summary>
    Vector3? nextStartPosition;

    /// <summary>The cards from which the next rewards come, or null.</summary>
    Dictionary<CurrencyType, SceneObject>? startCards;

    /// <summary>The screen position of the player's last touch, or a position that <see cref="TriggerNextRewardScreenPosition"/> has set instead.</summary>
    Vector2 tapPosition;
    double tapTime = double.MinValue;

    /// <summary>Text that is shown above the next rewards to explain where they come from, or null.</summary>
    LocalizedText? rewardReason;

    /// <summary>Rewards that don't come from the open popup. Their animation waits until the popup is closed.</summary>
    readonly List<ParticleRewardData> waitingRewards = [];
    LocalizedText? waitingRewardReason;

    static bool IsPopupOpen => GameData.Pages.HasPopupOpen;

    protected override void OnCreated()
    {
        // allows these animations again, in case the game was restarted while a feature had switched them off
        GameData.Get<RuntimeGameUpdateResponseFeedback>().ResetScriptable();

        effectLayer = Canvas.Create("gains", PersistentSystems.FlyingRewardsSortOrder, Object).Object;
    }

    protected override void OnEnabled() => listeners
        .Add<TriggerRewardEvent>(e => CreateRewardParticles(e.triggerRewardsData))
        .Add<TriggerGameUpdateUpdatableValueEvent>(DoGameUpdateTriggerReward)
        .Add<TriggerRewardStartPosition>(e => nextStartPosition = World.Cameras.WorldToScreen(e.position) with { Z = 0 })
        .Add<TriggerNextRewardScreenPosition>(e => SetTapPosition(e.screenPosition))
        .Add<TriggerRewardStartCards>(e => startCards = e.cards)
        .Add<TriggerRewardReason>(e => rewardReason = e.reason);

    protected override void OnDisabled() => listeners.RemoveAll();

    void SetTapPosition(Vector2 screenPosition)
    {
        tapPosition = screenPosition;
        tapTime = World.Time.UnscaledSeconds;
    }

    /// <summary>Animates the balances that have increased, unless a feature has switched this off to show its rewards itself.</summary>
    void DoGameUpdateTriggerReward(TriggerGameUpdateUpdatableValueEvent e)
    {
        if (GameData.Get<RuntimeGameUpdateResponseFeedback>().Data.stopGameUpdateParticleFeedback)
            return;

        var increases = e.rewardsValueData.Where(static change => change.value > 0);
        CreateRewardParticles([.. increases.Select(static reward => new ParticleRewardData(reward))]);
    }

    /// <summary>Prepares the animations of new rewards. Negative amounts are subtracted from the balance immediately.</summary>
    void CreateRewardParticles(List<ParticleRewardData> rewards)
    {
        foreach (var particle in rewards)
        {
            if (particle.rewardValueData.value < 0)
            {
                DoUpdateUpdatable(particle);
                continue;
            }

            // a reward without a picture has no animation
            var hasPicture = particle.picture is not null || Icons.HasIcon(GetIconName(particle));
            if (hasPicture)
                AddNewReward(particle);
        }
    }

    void AddNewReward(ParticleRewardData particle)
    {
        if (newRewards.Count == 0)
            framesUntilQueued = ResponseFrames;
        newRewards.Add(particle);
        amountParticlesRunning++;
        KeepPopupsClosedDuringAnimation();
    }

    static string GetIconName(ParticleRewardData particle) => particle.rewardValueData.rewardSubType.ToString().ToLowerInvariant();

    void KeepPopupsClosedDuringAnimation() =>
        World.GetSingleton<RewardAnimationPopupBlocker>().BlockEndSecondsSinceGameStart = World.Time.UnscaledSeconds + MaxAnimationSeconds;

    protected override void OnStep()
    {
        RememberTouch();

        for (var count = 0; count < MaxStartsPerFrame && queuedAnimations.TryDequeue(out var next); count++)
            CreateRewardParticle(next.Reward, next.Start);

        // a reason is only for rewards that arrive together with it
        if (newRewards.Count == 0)
            rewardReason = null;
        else if (framesUntilQueued > 0)
            framesUntilQueued--;
        else
            QueueOrDelayNewRewards();

        if (waitingRewards.Count > 0 && newRewards.Count == 0 && !IsPopupOpen)
            ContinueWaitingRewards();
    }

    /// <summary>Remembers where the player touches the screen. The icons of new rewards start to fly from there if no better position is known.</summary>
    void RememberTouch()
    {
        var touches = World.Input.Touches;
        if (touches.Count == 0)
            return;

        var firstTouch = touches[0];
        var isTouching = firstTouch.State is not (TouchState.Ended or TouchState.Cancelled);
        if (isTouching)
            SetTapPosition(firstTouch.Position);
    }

    /// <summary>
    /// Queues the animations of the new rewards. Rewards that are shown with a reason, such as those for the previous day, wait until no popup is open.
    /// </summary>
    void QueueOrDelayNewRewards()
    {
        var areShownWithReason = rewardReason is not null;
        if (areShownWithReason && IsPopupOpen)
        {
            waitingRewards.AddRange(newRewards);
            waitingRewardReason = rewardReason;
            newRewards.Clear();
        }
        else
            QueueNewRewards();
    }

    /// <summary>Treats the rewards that have waited for the end of a popup as new ones.</summary>
    void ContinueWaitingRewards()
    {
        newRewards.AddRange(waitingRewards);
        rewardReason = waitingRewardReason;
        waitingRewards.Clear();
        KeepPopupsClosedDuringAnimation();
    }

    /// <summary>Queues the animations of all new rewards. Rewards that come from the same position are arranged in rows above it.</summary>
    void QueueNewRewards()
    {
        var defaultStart = GetDefaultStartPosition();
        var rewardsByStart = newRewards.GroupBy(reward => FindOwnStartPosition(reward) ?? defaultStart);
        foreach (var rewards in rewardsByStart)
        {
            QueueInRows([.. rewards], start: rewards.Key);

            // the text is shown only once
            rewardReason = null;
        }

        newRewards.Clear();
        nextStartPosition = null;
        startCards = null;
    }

    /// <summary>Returns where rewards without a position of their own start: at a building, at the player's last tap, or in the middle of the screen.</summary>
    Vector3 GetDefaultStartPosition()
    {
        if (nextStartPosition is { } position)
            return position;

        var isTapRecent = World.Time.UnscaledSeconds - tapTime < TapPositionSeconds;
        var startPosition = isTapRecent ? tapPosition : World.Ui.ScreenSizeInPixels / 2;
        return new Vector3(startPosition, 0);
    }

    /// <summary>Returns the start position that belongs to this reward only: its own one, or that of its card. Returns null if it has neither.</summary>
    Vector3? FindOwnStartPosition(ParticleRewardData reward)
    {
        if (reward.startPosition is not null)
            return reward.startPosition;

        var card = startCards?.GetValueOrDefault(reward.rewardValueData.rewardSubType);
        return card.NullIfDestroyed()?.Position;
    }

    /// <summary>Queues the animations of rewards in centred rows, from a start position upwards. The reason for the rewards is shown above them.</summary>
    void QueueInRows(ParticleRewardData[] rewards, Vector3 start)
    {
        var screenSize = World.Ui.ScreenSizeInPixels;
        var pixelsPerUnit = effectLayer.WorldScale.X;

        // the distance from a row's first reward to its middle, in columns: 0.5 for two rewards, 1 for three
        var columnCount = Math.Min(rewards.Length, RewardsPerRow);
        var columnsToMiddle = (columnCount - 1) / 2f;

        // the margin of the middle leaves enough space for the outermost rewards
        var middleMargin = (ScreenMargin + columnsToMiddle * RewardSpacing) * pixelsPerUnit;
        var middleX = KeepOnScreen(start.X, middleMargin, screenSize.X);

        for (var index = 0; index < rewards.Length; index++)
        {
            var column = index % RewardsPerRow;
            var row = index / RewardsPerRow % MaxRows;
            var x = middleX + (column - columnsToMiddle) * RewardSpacing * pixelsPerUnit;
            queuedAnimations.Enqueue((rewards[index], new(x, GetRowY(row), 0)));
        }

        if (rewardReason is { } reason)
        {
            // rows are counted from 0, so this is the first free row above the rewards
            var lastRow = (rewards.Length - 1) / RewardsPerRow;
            var freeRow = Math.Min(lastRow + 1, MaxRows);
            ShowFloatingText(reason.GetText(), new(middleX, GetRowY(freeRow), 0), Colour.White);
        }

        float GetRowY(int row) => KeepOnScreen(start.Y + row * RowSpacing * pixelsPerUnit, ScreenMargin * pixelsPerUnit, screenSize.Y);
    }

    /// <summary>Moves a position that is too close to an edge of the screen. If the screen is too small for both margins, returns its middle.</summary>
    /// <param name="position">The position on one axis. All values are in pixels.</param>
    /// <param name="screenLength">The width or height of the screen.</param>
    static float KeepOnScreen(float position, float margin, float screenLength)
    {
        var middle = screenLength / 2;
        return Math.Clamp(position, MathF.Min(margin, middle), MathF.Max(screenLength - margin, middle));
    }

    void ShowFloatingText(string text, Vector3 position, Colour colour) =>
        UI.Kit.EffectFactory.FloatingTextTemplate.Take(effectLayer).InitializeAndPlay(text, position, colour);

    /// <summary>Starts the animation of a reward: its icons fly to the balance, and a text shows the amount. Does nothing if there is no target.</summary>
    void CreateRewardParticle(ParticleRewardData particle, Vector3 start)
    {
        var target = GetTargetPosition(particle);
        if (target is null)
        {
            amountParticlesRunning--;
            return;
        }

        KeepPopupsClosedDuringAnimation();
        var reward = particle.rewardValueData;
        var burst = burstPool.Take(effectLayer);
        burst.Object.Position = start;
        burst.Initialize(
            particle.picture ?? Icons.Get(GetIconName(particle)),
            new(target.Value, 0),
            initialDelay: 0,
            GetAmount(reward, burst.GetMaxIcons()),
            callback: () => EndParticleMovement(particle),
            doDespawn: true);

        if (particle.showText)
        {
            var icon = HelperConvertAndFormat.GetTextIcon(reward.rewardSubType);
            ShowFloatingText($"{icon} +{HelperConvertAndFormat.FormatNumber(reward.value)}", start, amountColour);
        }

        if (reward.rewardSubType == CurrencyType.SOCIAL_COIN)
            ShowFriendshipCoinText(reward.value, start);
    }

    /// <summary>
    /// Shows a text with the name of the friendship coins above their amount, because the top bar doesn't show how many of them the player owns.
    /// </summary>
    void ShowFriendshipCoinText(int coins, Vector3 amountPosition)
    {
        var textKey = HasSkinForSocialCoins() ? "social_coin_earned" : "social_coin_without_use";
        var text = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, textKey), coins);
        var distance = RowSpacing * effectLayer.WorldScale.X * 0.7f;
        ShowFloatingText(text, amountPosition + new Vector3(0, distance, 0), Colour.White);
    }

    /// <summary>Returns whether the store has a skin for friendship coins that the player doesn't own yet.</summary>
    static bool HasSkinForSocialCoins()
    {
        var store = GameData.StoreSettings.storeData;
        var player = GameData.Player;
        return GameData.Get<SettingsSkinsScriptable>().Data.skins.Exists(skin =>
        {
            var isOwned = player.playerSkins.GetUnlockedSkinById(skin.id) is not null;
            return !isOwned && store.GetProductByID(skin.gameProductId)?.productCostType == CurrencyType.SOCIAL_COIN;
        });
    }

    /// <summary>
    /// Returns the screen position to which a reward flies. This is the currency's balance if it is visible, then the reward's own end position, and otherwise
    /// the centre of the screen's upper edge. Returns null if the reward must use its own end position but has none.
    /// </summary>
    Vector2? GetTargetPosition(ParticleRewardData particle)
    {
        if (particle.forceUseEndPosition)
            return particle.endPosition;

        var balance = FindVisibleBalance(particle.rewardValueData.rewardSubType);
        if (balance is not null)
            return new(balance.Position.X, balance.Position.Y);

        return particle.endPosition ?? World.Ui.ScreenSizeInPixels * UI.Anchor.Top;
    }

    /// <summary>Returns the object that shows a currency's balance: a toast, or else the entry in the top bar. Returns null if there is neither.</summary>
    SceneObject? FindVisibleBalance(CurrencyType currency)
    {
        var toastIcon = World.Scenes.Find<BalanceChangeToasts>()?.FindVisibleIcon(currency);
        if (toastIcon is not null)
            return toastIcon;

        var topBarEntries = GameData.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary;
        return topBarEntries.GetValueOrDefault(currency)?.gameObject.NullIfDestroyed();
    }

    /// <summary>
    /// Returns how many icons fly for a reward. Money, energy and experience have 1 to 12 icons, depending on the amount. Most other rewards have one icon per
    /// unit, up to the maximum.
    /// </summary>
    public static int GetAmount(RewardValueData reward, int maxIcons)
    {
        var isGemOrMaterial = reward.rewardSubType is CurrencyType.HC or CurrencyType.TOOL or CurrencyType.BRICK;
        var isStatusOrCurrency = reward.rewardType is EnumType.STATUS or EnumType.CURRENCY;
        var isMoneyOrExperience = isStatusOrCurrency && !isGemOrMaterial;
        if (!isMoneyOrExperience)
            return Math.Clamp(reward.value, 1, maxIcons);

        return reward.value switch
        {
            > 1000 => 12,
            > 300 => 7,
            1 => 1,
            _ => 3,
        };
    }

    /// <summary>Updates the balance when the first icon of a reward has reached it.</summary>
    void EndParticleMovement(ParticleRewardData particle)
    {
        var isExperience = particle.rewardValueData is { rewardType: EnumType.STATUS, rewardSubType: CurrencyType.EXPERIENCE };
        Send(new TriggerAudio(isExperience ? experienceSound : moveSound));
        DoUpdateUpdatable(particle);

        amountParticlesRunning--;
        if (amountParticlesRunning == 0)
            Send(new TriggerUpdateAllUpdatableValueEvent());
    }

    /// <summary>Adds a reward to the balance on the screen, or calls the reward's own callback instead.</summary>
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

        /// <summary>
        /// Reads the time from the world's own object of this class, because <see cref="IPopupBlocker.All"/> holds another one, which all worlds share.
        /// </summary>
        public bool IsActive => World.Current.GetSingleton<RewardAnimationPopupBlocker>().BlockEndSecondsSinceGameStart > World.Current.Time.UnscaledSeconds;
    }
}
