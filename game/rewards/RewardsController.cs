namespace Vantor;

/// <summary>Animates new rewards: icons fly from the place where they were earned to the balance at the top of the screen, which then counts up.</summary>
public class RewardsController : Component
{
    /// <summary>Horizontal distance between two rewards in a row, in units.</summary>
    const float RewardSpacing = 180;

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

    /// <summary>
    /// How many seconds after a tap the icons of new rewards still start to fly from the position of that tap. The same applies to a position that an event has
    /// set, because some rewards, such as items, don't fly.
    /// </summary>
    const double TapPositionSeconds = 3;

    /// <summary>Maximum duration of a reward's animation, in seconds.</summary>
    const double MaxAnimationSeconds = 2.4;

    /// <summary>The time for which the player sees the new balances before a popup may open.</summary>
    const double SecondsAfterCounting = 0.1;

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

    /// <summary>Counts down from <see cref="ResponseFrames"/> after the first of the <see cref="newRewards"/> has arrived.</summary>
    int framesUntilQueued;

    /// <summary>Rewards whose animation starts in one of the next frames, with the screen position at which it starts, and its size compared with usual rewards.</summary>
    readonly Queue<(ParticleRewardData Reward, Vector3 Start, float Scale)> queuedAnimations = [];

    /// <summary>The start position, time and row count of the last rewards. Others that follow soon from the same place appear above them.</summary>
    (Vector3 Start, double Time, int RowCount) lastRows = (default, double.MinValue, 0);

    int amountParticlesRunning;

    /// <summary>The number of rewards that haven't reached their balance yet.</summary>
    int MovingRewardCount { get => amountParticlesRunning; set => amountParticlesRunning = value; }

    /// <summary>The point in the 3D world from which the next rewards come, or null.</summary>
    Vector3? nextStartPoint;

    /// <summary>When the rewards that come from <see cref="nextStartPoint"/> begin to fly.</summary>
    double nextStartPointTime;

    /// <summary>How much larger than usual the next rewards appear.</summary>
    float nextScale = 1;

    /// <summary>Returns whether a popup covers the place from which the rewards come. Null if this can't happen.</summary>
    Func<bool>? isStartCovered;

    /// <summary>The transparency of all flying icons and texts.</summary>
    CanvasGroup effectVisibility = null!;

    /// <summary>The point in the 3D world from which the last rewards came, or null. Their icons and texts stay at this point when the view moves.</summary>
    Vector3? followedPoint;

    /// <summary>Where <see cref="followedPoint"/> was on the screen in the last frame or, while the view is still moving there, where it will be.</summary>
    Vector3 followedPixel;

    /// <summary>True while the view is still moving to <see cref="followedPoint"/>.</summary>
    bool isViewArriving;

    /// <summary>The cards from which the next rewards come, or null.</summary>
    Dictionary<CurrencyType, SceneObject>? startCards;
    double startCardsTime;

    /// <summary>The screen position of the player's last touch, or a position that <see cref="TriggerNextRewardScreenPosition"/> has set instead.</summary>
    Vector2 tapPosition;
    double tapTime = double.MinValue;

    /// <summary>When the rewards from a position that another feature has set may begin to fly.</summary>
    double earliestStartTime;

    /// <summary>How much larger than usual the rewards from <see cref="tapPosition"/> appear.</summary>
    float tapScale = 1;

    /// <summary>Text that is shown above the next rewards to explain where they come from, or null.</summary>
    LocalizedText? rewardReason;

    /// <summary>Counts down from <see cref="ResponseFrames"/> after <see cref="rewardReason"/> was set, while its rewards haven't arrived yet.</summary>
    int framesUntilReasonExpires;

    /// <summary>Rewards that don't come from the open popup. Their animation waits until the popup is closed.</summary>
    readonly List<ParticleRewardData> waitingRewards = [];
    LocalizedText? waitingRewardReason;

    static bool IsPopupOpen => GameData.Pages.HasPopupOpen;

    protected override void OnCreated()
    {
        // allows these animations again, in case the game was restarted while a feature had switched them off
        GameData.Get<RuntimeGameUpdateResponseFeedback>().ResetScriptable();

        var canvas = Canvas.Create("gains", PersistentSystems.FlyingRewardsSortOrder, Object);
        effectLayer = canvas.Object.AddChild("effects").FillParent();
        effectVisibility = effectLayer.Add<CanvasGroup>();
    }

    protected override void OnEnabled() => listeners
        .Add<TriggerRewardEvent>(e => CreateRewardParticles(e.triggerRewardsData))
        .Add<TriggerGameUpdateUpdatableValueEvent>(DoGameUpdateTriggerReward)
        .Add<TriggerRewardStartPosition>(SetNextStartPosition)
        .Add<TriggerNextRewardScreenPosition>(SetNextScreenPosition)
        .Add<TriggerRewardStartCards>(SetStartCards)
        .Add<TriggerRewardReason>(SetRewardReason);

    protected override void OnDisabled() => listeners.RemoveAll();

    void SetRewardReason(TriggerRewardReason e)
    {
        rewardReason = e.reason;
        framesUntilReasonExpires = ResponseFrames;
    }

    void SetNextStartPosition(TriggerRewardStartPosition e)
    {
        nextStartPoint = e.position;
        nextStartPointTime = World.Time.UnscaledSeconds + e.delaySeconds;
        nextScale = e.scale;
        isStartCovered = e.isCovered;
    }

    void SetStartCards(TriggerRewardStartCards e)
    {
        startCards = e.cards;
        startCardsTime = World.Time.UnscaledSeconds;
    }

    void SetNextScreenPosition(TriggerNextRewardScreenPosition e)
    {
        SetTapPosition(e.screenPosition, e.scale);
        earliestStartTime = World.Time.UnscaledSeconds + e.delaySeconds;
    }

    void SetTapPosition(Vector2 screenPosition, float scale = 1)
    {
        tapScale = scale;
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

    /// <summary>Prepares the animations of new rewards, in which their pictures fly to the balance. Negative amounts are subtracted immediately.</summary>
    void CreateRewardParticles(List<ParticleRewardData> rewards)
    {
        foreach (var reward in rewards)
        {
            var isLoss = reward.rewardValueData.value < 0;
            if (isLoss)
                UpdateBalance(reward);
            else if (HasPicture(reward))
                AddNewReward(reward);
        }
    }

    static bool HasPicture(ParticleRewardData reward) => reward.picture is not null || Icons.HasIcon(GetIconName(reward));

    void AddNewReward(ParticleRewardData reward)
    {
        if (newRewards.Count == 0)
            framesUntilQueued = ResponseFrames;
        newRewards.Add(reward);
        MovingRewardCount++;
        KeepPopupsClosedDuringAnimation();
    }

    static string GetIconName(ParticleRewardData reward) => reward.rewardValueData.rewardSubType.ToString().ToLowerInvariant();

    /// <summary>The seconds in which a balance counts to its new value.</summary>
    static double CountingSeconds => GameData.Get<SettingsValueFeedback>().Data.lerpTime;

    void KeepPopupsClosedDuringAnimation() => KeepPopupsClosed(MaxAnimationSeconds);

    void KeepPopupsClosed(double seconds) =>
        World.GetSingleton<RewardAnimationPopupBlocker>().BlockEndSecondsSinceGameStart = World.Time.UnscaledSeconds + seconds;

    protected override void OnStep()
    {
        RememberTouch();
        MoveEffectsWithView();
        HideCoveredEffects();
        StartQueuedAnimations();
        QueueNewRewardsAfterResponse();

        if (waitingRewards.Count > 0 && newRewards.Count == 0 && !IsPopupOpen)
            ContinueWaitingRewards();
    }

    /// <summary>Keeps icons and texts at the point in the 3D world from which they came, until the icons have arrived at the balance.</summary>
    void MoveEffectsWithView()
    {
        if (followedPoint is not { } point)
            return;

        if (isViewArriving)
        {
            // the icons and texts are already where the point will be on the screen when the camera has arrived
            isViewArriving = World.Cameras.IsBlending;
            return;
        }

        var pixel = World.Cameras.WorldToScreen(point);
        var isBehindCamera = pixel.Z <= 0;
        if (isBehindCamera || MovingRewardCount == 0)
        {
            followedPoint = null;
            return;
        }

        var movementOnScreen = (pixel - followedPixel) with { Z = 0 };
        effectLayer.Position += movementOnScreen;
        followedPixel = pixel;
    }

    /// <summary>Fades the flying icons and texts out while a popup covers the place from which they come.</summary>
    void HideCoveredEffects()
    {
        const float changePerSecond = 8;
        var change = changePerSecond * World.Time.UnscaledDeltaSeconds;
        var isCovered = isStartCovered?.Invoke() == true;
        effectVisibility.Alpha = Math.Clamp(effectVisibility.Alpha + (isCovered ? -change : change), 0, 1);
    }

    void StartQueuedAnimations()
    {
        for (var count = 0; count < MaxStartsPerFrame && queuedAnimations.TryDequeue(out var next); count++)
            CreateRewardParticle(next.Reward, next.Start, next.Scale);
    }

    /// <summary>Queues the animations of the new rewards when enough frames have passed for all rewards of the same server response to arrive.</summary>
    void QueueNewRewardsAfterResponse()
    {
        if (newRewards.Count == 0)
        {
            RemoveExpiredReason();
            return;
        }

        if (framesUntilQueued > 0)
        {
            framesUntilQueued--;
            return;
        }

        DelayStartWhileCovered();
        var startTime = nextStartPoint is null ? earliestStartTime : nextStartPointTime;
        var isStartTimeReached = World.Time.UnscaledSeconds >= startTime;
        if (isStartTimeReached)
            QueueNewRewardsOrWaitForPopup();
    }

    /// <summary>Removes a reason whose rewards haven't arrived in time, so that it isn't shown above other rewards.</summary>
    void RemoveExpiredReason()
    {
        if (framesUntilReasonExpires > 0)
            framesUntilReasonExpires--;
        else
            rewardReason = null;
    }

    /// <summary>Lets the new rewards wait while a popup covers their point in the 3D world, because the player couldn't read their amounts.</summary>
    void DelayStartWhileCovered()
    {
        const double popupClosingSeconds = 0.3;
        var isCovered = nextStartPoint is not null && isStartCovered?.Invoke() == true;
        if (isCovered)
            nextStartPointTime = Math.Max(nextStartPointTime, World.Time.UnscaledSeconds + popupClosingSeconds);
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
    void QueueNewRewardsOrWaitForPopup()
    {
        var mustWait = rewardReason is not null && IsPopupOpen;
        if (!mustWait)
        {
            QueueNewRewards();
            return;
        }

        waitingRewards.AddRange(newRewards);
        waitingRewardReason = rewardReason;
        newRewards.Clear();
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
        HideAmountsOfCards();
        var defaultStart = ChooseDefaultStartPosition();
        var rewardsByStart = newRewards.GroupBy(reward => FindOwnStartPosition(reward) ?? defaultStart ?? GetPositionBelowBalance(reward));
        foreach (var rewards in rewardsByStart)
        {
            QueueInRows([.. rewards], start: rewards.Key);

            // the reason is shown only above the first group
            rewardReason = null;
        }

        newRewards.Clear();
        nextStartPoint = null;
        nextScale = 1;
        startCards = null;
    }

    /// <summary>Rewards that start from a card need no text, because the card already shows the amount.</summary>
    void HideAmountsOfCards()
    {
        for (var index = 0; index < newRewards.Count; index++)
            if (FindStartCard(newRewards[index]) is not null)
                newRewards[index] = newRewards[index] with { showText = false };
    }

    /// <summary>Returns where rewards without a position of their own start: at a building or at the player's last tap. Null if there is neither. Also sets the
    /// size that the rewards have there, and whether they follow a building when the view moves.</summary>
    Vector3? ChooseDefaultStartPosition()
    {
        // an event can set the point for the next rewards, for example that of a building
        if (nextStartPoint is { } point && IsRecent(nextStartPointTime))
            return FollowPoint(point);

        followedPoint = null;
        isStartCovered = null;
        if (!IsRecent(tapTime))
            return null;

        nextScale = tapScale;
        return new(tapPosition, 0);
    }

    /// <summary>Returns a place just below the reward's balance, where the reward covers nothing that the player looks at.</summary>
    Vector3 GetPositionBelowBalance(ParticleRewardData reward)
    {
        var balance = GetTargetPosition(reward) ?? World.Ui.ScreenSizeInPixels / 2;
        return new(balance.X, balance.Y - ScreenMargin * PixelsPerUnit, 0);
    }

    /// <summary>Lets the next rewards stay at a point in the 3D world when the view moves. Returns where they start on the screen.</summary>
    Vector3 FollowPoint(Vector3 point)
    {
        // the view may still be moving to the place from which the rewards come
        isViewArriving = World.Cameras.IsBlending;
        followedPoint = point;
        followedPixel = World.Cameras.WorldToScreenAfterBlend(point);
        return followedPixel with { Z = 0 };
    }

    bool IsRecent(double time) => World.Time.UnscaledSeconds - time < TapPositionSeconds;

    /// <summary>Returns the start position that belongs to this reward only: its own one, or that of its card. Returns null if it has neither.</summary>
    Vector3? FindOwnStartPosition(ParticleRewardData reward)
    {
        if (reward.startPosition is not null)
            return reward.startPosition;

        return FindStartCard(reward)?.Position;
    }

    SceneObject? FindStartCard(ParticleRewardData reward) =>
        IsRecent(startCardsTime) ? startCards?.GetValueOrDefault(reward.rewardValueData.rewardSubType).NullIfDestroyed() : null;

    /// <summary>Queues the animations of rewards in centred rows above a start position, and above earlier rewards that are still visible there.
    /// The reason for the rewards is shown above them.</summary>
    void QueueInRows(ParticleRewardData[] rewards, Vector3 start)
    {
        ParticleRewardData[][] rows = [.. rewards.Chunk(RewardsPerRow)];
        var firstRow = CountRowsInUse(start);
        var rowAboveRewards = firstRow + rows.Length;

        // CountRowsInUse needs this for the next rewards
        lastRows = (start, Time: World.Time.UnscaledSeconds, RowCount: rowAboveRewards);

        // columns are counted from 0, so the middle of two columns is 0.5, and that of three is 1
        var middleColumn = (rows[0].Length - 1) / 2f;
        var middleX = GetMiddleOfRows(start.X, middleColumn);
        for (var row = 0; row < rows.Length; row++)
        {
            // begins at the bottom again when all rows are used
            var y = GetRowY(start.Y, (firstRow + row) % MaxRows);
            for (var column = 0; column < rows[row].Length; column++)
            {
                var distanceFromMiddle = (column - middleColumn) * GetSpacing(middleColumn) * PixelsPerUnit;
                queuedAnimations.Enqueue((rows[row][column], new(middleX + distanceFromMiddle, y, 0), nextScale));
            }
        }

        var reasonRow = Math.Min(rowAboveRewards, MaxRows);
        ShowRewardReason(new(middleX, GetRowY(start.Y, reasonRow), 0));
    }

    /// <summary>Returns how many rows above a start position still show the amounts of earlier rewards.</summary>
    int CountRowsInUse(Vector3 start)
    {
        const double amountSeconds = 0.8;
        var areAmountsVisible = World.Time.UnscaledSeconds - lastRows.Time < amountSeconds;
        return areAmountsVisible && start == lastRows.Start ? lastRows.RowCount : 0;
    }

    void ShowRewardReason(Vector3 position)
    {
        if (rewardReason is { } reason)
            ShowFloatingText(UI.Kit.EffectFactory.FloatingTextTemplate, reason.GetText(), position, Colour.White);
    }

    float PixelsPerUnit => effectLayer.WorldScale.X;

    /// <summary>Returns the horizontal distance between two rewards, in units. Larger rewards need more space, if the screen is wide enough.</summary>
    float GetSpacing(float middleColumn)
    {
        var freeWidth = World.Ui.ScreenSizeInPixels.X / PixelsPerUnit - 2 * ScreenMargin;
        var widestSpacing = freeWidth / MathF.Max(1, middleColumn * 2);
        return MathF.Max(RewardSpacing, MathF.Min(RewardSpacing * nextScale, widestSpacing));
    }

    /// <summary>Returns the horizontal middle of the rows, so far from the edges of the screen that their first and last rewards are visible, too.</summary>
    float GetMiddleOfRows(float startX, float middleColumn)
    {
        var margin = (ScreenMargin + middleColumn * GetSpacing(middleColumn)) * PixelsPerUnit;
        return KeepOnScreen(startX, margin, World.Ui.ScreenSizeInPixels.X);
    }

    /// <summary>Returns the vertical position of a row on the screen. Row 0 is the lowest one.</summary>
    float GetRowY(float startY, int row)
    {
        // less than at the other edges, so that rewards from a button at the bottom don't cover what is above the button
        const float bottomMargin = 80;
        var minY = bottomMargin * PixelsPerUnit;
        var y = MathF.Max(minY, startY + row * RowSpacing * PixelsPerUnit);
        return MathF.Min(y, MathF.Max(minY, World.Ui.ScreenSizeInPixels.Y - ScreenMargin * PixelsPerUnit));
    }

    /// <summary>Moves a position that is too close to an edge of the screen. If the screen is too small for both margins, returns its middle.</summary>
    /// <param name="position">The position on one axis. All values are in pixels.</param>
    /// <param name="screenLength">The width or height of the screen.</param>
    static float KeepOnScreen(float position, float margin, float screenLength)
    {
        var middle = screenLength / 2;
        return Math.Clamp(position, MathF.Min(margin, middle), MathF.Max(screenLength - margin, middle));
    }

    void ShowFloatingText(PooledTemplate<TextualFeedbackFX> template, string text, Vector3 position, Colour colour, float scale = 1)
    {
        var effect = template.Take(effectLayer);
        effect.Object.LocalScale = new(scale);
        effect.InitializeAndPlay(text, position, colour);
    }

    /// <summary>Starts the animation of a reward: its icons fly to the balance, and a text shows the amount. Does nothing if there is no target.</summary>
    void CreateRewardParticle(ParticleRewardData reward, Vector3 start, float scale)
    {
        var target = GetTargetPosition(reward);
        if (target is null)
        {
            // AddNewReward has counted this reward, but it will never arrive
            MovingRewardCount--;
            return;
        }

        KeepPopupsClosedDuringAnimation();

        // no icons fly to a balance that the player can't see
        if (IsBalanceHiddenByAuction(reward))
            EndParticleMovement(reward);
        else
            StartFlyingIcons(reward, start, new Vector3(target.Value, 0), scale);

        var gain = reward.rewardValueData;
        if (reward.showText)
        {
            var icon = HelperConvertAndFormat.GetTextIcon(gain.rewardSubType);
            var amount = $"{icon} +{HelperConvertAndFormat.FormatNumber(gain.value)}";
            ShowFloatingText(UI.Kit.EffectFactory.FloatingAmountTemplate, amount, start, amountColour, scale);
        }

        if (gain.rewardSubType == CurrencyType.SOCIAL_COIN)
            ShowFriendshipCoinText(gain.value, start);
    }

    /// <summary>
    /// Returns whether the reward's balance is invisible because the player is in an auction. Then no icons fly there, and only the text shows the amount.
    /// </summary>
    bool IsBalanceHiddenByAuction(ParticleRewardData reward) => GameData.Gameplay.hasEntered && reward is { showText: true, forceUseEndPosition: false }
        && FindOrShowBalance(reward.rewardValueData.rewardSubType) is not { IsActiveInHierarchy: true };

    /// <summary>Makes the icons of a reward fly to the balance, which is updated when the first one arrives.</summary>
    void StartFlyingIcons(ParticleRewardData reward, Vector3 start, Vector3 target, float scale)
    {
        var burst = burstPool.Take(effectLayer);
        burst.burstScale = scale;
        burst.Object.Position = start;

        var picture = reward.picture ?? Icons.Get(GetIconName(reward));
        var iconCount = GetAmount(reward.rewardValueData, maxIcons: burst.GetMaxIcons());
        burst.Initialize(picture, target, initialDelay: 0, iconCount, callback: OnFirstIconArrived, doDespawn: true);

        void OnFirstIconArrived() => EndParticleMovement(reward);
    }

    /// <summary>
    /// Shows a text with the name of the friendship coins above their amount, because the top bar doesn't show how many of them the player owns.
    /// </summary>
    void ShowFriendshipCoinText(int coins, Vector3 amountPosition)
    {
        var textKey = HasSkinForSocialCoins() ? "social_coin_earned" : "social_coin_without_use";
        var text = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, textKey), coins);
        var distance = RowSpacing * PixelsPerUnit * 0.7f;
        ShowFloatingText(UI.Kit.EffectFactory.FloatingTextTemplate, text, amountPosition + new Vector3(0, distance, 0), Colour.White);
    }

    /// <summary>Returns whether the store has a skin for friendship coins that the player doesn't own yet.</summary>
    static bool HasSkinForSocialCoins()
    {
        var store = GameData.StoreSettings.storeData;
        var playerSkins = GameData.Player.playerSkins;
        foreach (var skin in GameData.Get<SettingsSkinsScriptable>().Data.skins)
        {
            var isOwned = playerSkins.GetUnlockedSkinById(skin.id) is not null;
            var costsSocialCoins = store.GetProductByID(skin.gameProductId)?.productCostType == CurrencyType.SOCIAL_COIN;
            if (!isOwned && costsSocialCoins)
                return true;
        }

        return false;
    }

    /// <summary>Returns the screen position to which a reward flies, or null if the reward must fly to its own position but has none.</summary>
    Vector2? GetTargetPosition(ParticleRewardData reward)
    {
        var mustFlyToOwnPosition = reward.forceUseEndPosition;
        if (mustFlyToOwnPosition)
            return reward.endPosition;

        var balance = FindOrShowBalance(reward.rewardValueData.rewardSubType);
        if (balance is not null)
            return new(balance.Position.X, balance.Position.Y);

        var middleOfUpperEdge = World.Ui.ScreenSizeInPixels * UI.Anchor.Top;
        return reward.endPosition ?? middleOfUpperEdge;
    }

    /// <summary>Returns the object that shows a currency's balance: a toast, or else the entry in the top bar, which becomes visible if no page is open. Returns
    /// null if there is neither.</summary>
    SceneObject? FindOrShowBalance(CurrencyType currency)
    {
        var toastIcon = World.Scenes.Find<BalanceChangeToasts>()?.FindVisibleIcon(currency);
        if (toastIcon is not null)
            return toastIcon;

        var topBarEntries = GameData.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary;
        var topBarEntry = topBarEntries.GetValueOrDefault(currency)?.gameObject.NullIfDestroyed();
        if (topBarEntry is not null)
            ShowTopBarIfNoPageIsOpen(topBarEntry);
        return topBarEntry;
    }

    /// <summary>
    /// Shows the top bar for the rewards that fly to it while all pages are hidden, for example because a building has just been finished. A popup can be open.
    /// The page that opens next decides whether the bar stays.
    /// </summary>
    static void ShowTopBarIfNoPageIsOpen(SceneObject topBarEntry)
    {
        var isOwnCityVisible = CityPages.IsNoPageOpen && !GameData.Player.isVisitingCity;
        if (isOwnCityVisible)
            topBarEntry.GetInParents<UIPage>()?.SetPageEnableStatus(doEnable: true);
    }

    /// <summary>
    /// Returns how many icons fly for a reward. Rewards with large amounts, such as money and experience, have 1 to 12 icons. All others, such as gems and
    /// items, have one icon per unit, up to the maximum.
    /// </summary>
    public static int GetAmount(RewardValueData reward, int maxIcons)
    {
        var isStatusOrCurrency = reward.rewardType is EnumType.STATUS or EnumType.CURRENCY;
        var isGemOrMaterial = reward.rewardSubType is CurrencyType.HC or CurrencyType.TOOL or CurrencyType.BRICK;
        var hasLargeAmounts = isStatusOrCurrency && !isGemOrMaterial;
        if (!hasLargeAmounts)
            return Math.Clamp(reward.value, 1, maxIcons);

        return reward.value switch
        {
            1 => 1,
            <= 300 => 3,
            <= 1000 => 7,
            _ => 12,
        };
    }

    /// <summary>Adds a reward to the balance. Called when the reward's first icon has arrived there, while others may still be flying.</summary>
    void EndParticleMovement(ParticleRewardData reward)
    {
        var isExperience = reward.rewardValueData is { rewardType: EnumType.STATUS, rewardSubType: CurrencyType.EXPERIENCE };
        Send(new TriggerAudio(isExperience ? experienceSound : moveSound));
        UpdateBalance(reward);

        // when all rewards have arrived, each balance on the screen is set to what the player really has
        MovingRewardCount--;
        if (MovingRewardCount == 0)
        {
            Send(new TriggerUpdateAllUpdatableValueEvent());
            KeepPopupsClosed(CountingSeconds + SecondsAfterCounting);
        }
    }

    /// <summary>Adds a reward to the balance on the screen. A negative reward is subtracted.</summary>
    static void UpdateBalance(ParticleRewardData reward) => DoUpdateUpdatable(reward);

    /// <summary>Calls the reward's own callback if it has one. Otherwise sends the event to which the balances on the screen react.</summary>
    static void DoUpdateUpdatable(ParticleRewardData reward)
    {
        if (reward.callbackUpdatable is { } callback)
            callback(reward.rewardValueData);
        else
            Send(new TriggerUpdateTypeRewardUpdatable(reward.rewardValueData));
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
