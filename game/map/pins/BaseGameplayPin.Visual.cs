using Vantor.Missions;

namespace Vantor;

/// <summary>Updates the sign, the labels and the icons of a pin on the map, so that they show the pin's state.</summary>
public partial class BaseGameplayPin
{
    const string LOCALIZATION_KEY = "{0}_localization", IMAGE_ADDRESS_FORMAT = "pin_image_{0}_{1}", LEVEL_AMOUNT_KEY = "level_amount";
    const float COUNT_BAR_SMOOTH_TIME = 1, CityCardFadeSeconds = 0.25f;

    /// <summary>Scale of the whole pin on the map: its sign, its house and its labels.</summary>
    public const float PinScaleFactor = 1.4f;

    /// <summary>Minimum distance between the picture of the map pin's place and the left edge of the screen, as a fraction of the screen's width.</summary>
    const float MinLeftMargin = 0.025f;

    /// <summary>Minimum distance between this picture and the top of the screen, where the player's coins are, as a fraction of the screen's height.</summary>
    const float MinTopMargin = 0.11f;

    /// <summary>Factor by which the picture of the map pin's place shrinks in each frame until it fits on the screen.</summary>
    const float ShrinkFactor = 0.95f;

    /// <summary>True if a bar below the sign shows the player's progress.</summary>
    public bool showBar;

    AddressableAsset<Picture>? iconAsset, cityPictureAsset;
    string shownIconAddress = "";

    /// <summary>True while the map pin's panel is open. This differs from being selected: a pin is also selected during its upgrade animation.</summary>
    bool isPanelOpen;

    /// <summary>True if the pin's texts are below its house, false if they are below its sign.</summary>
    bool areLabelsAtHouse;

    /// <summary>True while the pin's panel is open and a picture of its place is shown instead of its sign.</summary>
    bool ShowsPictureOfPlace => isPanelOpen && gameplayPinData.HasCityImage();

    protected bool IsEnabled => PinState == PinGameplayState.ENABLED;

    /// <summary>Updates all parts of the pin: its sign, its labels, its icons and its effects.</summary>
    public virtual void UpdatePinVisual()
    {
        var isVisible = PinState != PinGameplayState.DISABLED;
        pinReferences.pinTransition.DoTween(isVisible);
        Object.LocalScale = new(PinScaleFactor);
        SetIcon();
        SetNameLabel();
        ShowProgress();
        UpdateTimersAndLock();
        UpdateEffectsAndBadges();
        SetMainTrailInfos();
        UpdateSelectElements();
        SetAvailableHighlights();
        SetCompletedCheck();
        ScoutMapMarker.UpdateMarker(Object, IsScoutPin(), GameData.MapPins.mapController!.mapLabels);
    }

    /// <summary>Shows the player's progress at this map pin as a text and as a bar.</summary>
    void ShowProgress()
    {
        SetCountValue();
        SetCountBar();
    }

    void UpdateTimersAndLock()
    {
        // SetBlocked can replace the timers by the required player level
        SetPinTime();
        SetBlocked();
    }

    void UpdateEffectsAndBadges()
    {
        SetEffectState();
        SetNewNotification();
        SetMissionNotification();
        SetMaterial();
        SetScavengeNotification();
    }

    /// <summary>Highlights unlocked map pins. On the main trail, highlights only the player's latest pin.</summary>
    void SetAvailableHighlights()
    {
        var isHighlighted = gameplayPinData.IsMainTrail() ? IsCurrentPin() : IsEnabled;
        foreach (var highlight in pinReferences.newAvailableHighlights)
            highlight.SetActive(isHighlighted);
    }

    protected virtual void SetIcon()
    {
        if (gameplayPinData.specificAdressableId.Length > 0)
            ShowIcon($"{gameplayPinData.specificAdressableId}_icon");
    }

    /// <summary>Loads a picture and shows it on the map pin's sign. Does nothing if the sign already shows it.</summary>
    protected void ShowIcon(string address)
    {
        if (address == shownIconAddress)
            return;

        shownIconAddress = address;
        LoadIcon().Forget();

        async Task LoadIcon() => iconAsset = await HelperCore.LoadAdressableIcon(pinReferences.pinIcon, iconAsset, address);
    }

    /// <summary>Shows the pin's name below its sign. If the pin has no name of its own, shows the name of its type.</summary>
    protected virtual void SetNameLabel()
    {
        var nameId = gameplayPinData.specificAdressableId;
        if (nameId.Length == 0)
            ShowName(HelperCore.GetLocalizedMapPinTypeName(gameplayPinData.mapPinType));
        else
            ShowName(StringTables.Get(TextTables.Auction, string.Format(LOCALIZATION_KEY, nameId)));
    }

    protected void ShowName(string name)
    {
        pinReferences.labelName.Content = name;
        pinReferences.contentLabelName.SetActive(true);
    }

    // --- progress

    protected virtual void SetCountValue() => pinReferences.contentCountText.SetActive(false);

    protected virtual void SetCountBar() => pinReferences.contentBarCount.SetActive(false);

    /// <summary>Shows the player's progress as text. Hides the text if there is no value, or if the map pin isn't unlocked.</summary>
    protected void SetCommonCountValue(int? value, int maxValue)
    {
        if (value is null || !IsEnabled)
        {
            pinReferences.contentCountText.SetActive(false);
            return;
        }

        // the number counts up to its new value, unless the text was hidden until now
        pinReferences.countText.SetValue(value.Value, maxValue, doFeedback: true);
        pinReferences.contentCountText.SetActive(true);
    }

    /// <summary>Shows the player's progress as a bar. Hides the bar if there is no value, or if the map pin isn't unlocked.</summary>
    protected virtual void SetCommonCountBar(int? value, int maxValue)
    {
        var hasProgress = value is not null && maxValue != 0;
        var isShown = showBar && hasProgress && IsEnabled;
        pinReferences.contentBarCount.SetActive(isShown);
        if (!isShown)
            return;

        // the bar's width is its horizontal scale
        var fraction = (float)value!.Value / maxValue;
        if (pinReferences.barCount.LocalScale.X != fraction)
            pinReferences.barCount.TweenScale(new(fraction, 1, 1), COUNT_BAR_SMOOTH_TIME);
    }

    /// <summary>Shows how much money the player needs for the map pin's first unlocked auction.</summary>
    protected virtual void SetInvestment() => SetFirstAuctionTypeInvestment();

    /// <summary>Shows how much money the map pin's first unlocked auction needs. Hides this text if the pin is locked.</summary>
    void SetFirstAuctionTypeInvestment()
    {
        var firstAuction = IsEnabled ? gameplayPinData.FindFirstPlayableAuction() : null;
        var investment = firstAuction?.GetInvestmentRange(GameData.PlayerStatus.level);
        pinReferences.contentInvestmentText.SetActive(investment is not null);
        if (investment is not null)
            ShowInvestment(type: investment.id);
    }

    /// <summary>Shows a text for little, medium or much money. Each has its own colour.</summary>
    void ShowInvestment(InvestmentType type)
    {
        pinReferences.investmentText.Content = HelperCore.GetLocalizedAuctionInvestment(type, icon: EnumIcons.SC);
        pinReferences.investmentText.Tint = pinReferences.investmentDictionaryColors.GetValueOrDefault(type, Colour.White);
    }

    // --- time and level

    /// <summary>Shows the time until the map pin opens or disappears, if either is planned.</summary>
    void SetPinTime()
    {
        var hasTimer = gameplayPinData.TryGetTimer(gameplayPinSaveData, out var timer);
        ShowTimer(pinReferences.startsInTimer, PinTimerType.STARTS_IN, pinReferences.OnStartsInTimeUp);
        ShowTimer(pinReferences.endsInTimer, PinTimerType.ENDS_IN, pinReferences.OnEndsInTimeUp);

        void ShowTimer(TimerUI view, PinTimerType type, Action onTimeUp)
        {
            var isShown = hasTimer && timer.pinTimerType == type;
            view.Object.SetActive(isShown);
            if (isShown)
                view.SetTimer(timer.dateTime, onTimeUp);
        }
    }

    /// <summary>Shows a lock on locked map pins, with the required player level if it is too high. Pins of the main trail have no lock.</summary>
    void SetBlocked()
    {
        var showsLock = PinState == PinGameplayState.BLOCKED && !gameplayPinData.IsMainTrail();
        var showsRequiredLevel = showsLock && gameplayPinData.levelToPlay > GameData.PlayerStatus.level;
        if (showsRequiredLevel)
            ReplaceTimersByRequiredLevel();

        // there are two labels: a lock with the required level, and a lock alone
        pinReferences.contentBlockedLevel.SetActive(showsRequiredLevel);
        pinReferences.contentBlocked.SetActive(showsLock && !showsRequiredLevel);
    }

    void ReplaceTimersByRequiredLevel()
    {
        pinReferences.startsInTimer.Object.SetActive(false);
        pinReferences.endsInTimer.Object.SetActive(false);
        var levelText = StringTables.Get(TextTables.Common, LEVEL_AMOUNT_KEY);
        pinReferences.blockedLevelText.Content = TextFormat.FillPlaceholders(levelText, gameplayPinData.levelToPlay!);
    }

    // --- icons and effects

    /// <summary>Shows the effect that the settings assign to this map pin, such as fire. Locked pins have no effect.</summary>
    void SetEffectState()
    {
        foreach (var (type, effect) in pinReferences.pinEffectStates)
            effect.SetActive(IsEnabled && type == gameplayPinData.pinEffectStateType);
    }

    void SetNewNotification() => pinReferences.newNotification.SetActive(gameplayPinSaveData.newNotification);

    /// <summary>Shows the character who gave the player the current mission, if the mission can be completed at this map pin.</summary>
    void SetMissionNotification()
    {
        var portrait = pinReferences.missionNotification;
        var mission = IsEnabled ? GetOngoingMission() : null;
        if (mission is null || !mission.HasPinNotification(gameplayPinData))
        {
            portrait.Object.SetActive(false);
            return;
        }

        portrait.Object.SetActive(true);
        portrait.FillCharacter(mission.missionsChapterData.character, ExpressionType.NONE).Forget();
    }

    static MissionBase? GetOngoingMission()
    {
        var playerMission = GameData.Player.playerMission;
        return playerMission.status == MissionStatus.ONGOING ? playerMission.CreateMission() : null;
    }

    /// <summary>Makes the sign grey while the map pin isn't unlocked.</summary>
    void SetMaterial()
    {
        if (IsEnabled)
            pinReferences.overrideMaterial.Undo();
        else
            pinReferences.overrideMaterial.SetMaterial();
    }

    public virtual void SetScavengeNotification() => pinReferences.genericNotification.SetActive(CanCollectScavengeHunt(gameplayPinData));

    /// <summary>Returns whether the player has found all items of the map pin's scavenger hunt, but hasn't collected the reward yet.</summary>
    public static bool CanCollectScavengeHunt(GameplayPinData pinData)
    {
        // the hunt has the ID of the item pool that contains the items to find
        var poolId = pinData.scavengeHunt?.id;
        if (string.IsNullOrEmpty(poolId) || HasCollectedHuntReward(pinData))
            return false;

        var pool = GameData.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(poolId);
        return pool is not null && pool.items.TrueForAll(static item => GameData.Catalog.HasDiscoveredItem(item.itemConfigId));
    }

    static bool HasCollectedHuntReward(GameplayPinData pinData) =>
        GameData.Player.mapPinsData.GetMapPinStateData(pinData.id)?.hasCollectedScavenge == true;

    /// <summary>Returns whether this is the latest pin that the player has reached on the main trail.</summary>
    bool IsCurrentPin() => GameData.MapPins.GetLastProgressionPinOnMap() == this;

    /// <summary>Shows the number of a pin on the main trail, and a golden border if the pin is unlocked. The player's current pin has another colour.</summary>
    protected virtual void SetMainTrailInfos()
    {
        var isMainTrail = gameplayPinData.IsMainTrail();
        pinReferences.trailCountGroup.SetActive(isMainTrail);
        pinReferences.goldenBorder.SetActive(isMainTrail && IsEnabled);
        if (!isMainTrail)
            return;

        pinReferences.trailNumberText.Content = gameplayPinData.progressionPinNumber.ToString(CultureInfo.InvariantCulture);
        pinReferences.trailNumberText.Tint = IsCurrentPin() ? pinReferences.currentPinColor : pinReferences.notCurrentPinColor;
    }

    /// <summary>Shows a check mark if the player has collected the reward of the map pin's scavenger hunt.</summary>
    public void SetCompletedCheck() => pinReferences.completeCheck.SetActive(IsEnabled && HasCollectedHuntReward(gameplayPinData));

    // --- while the panel is open

    /// <summary>Updates the pin when its panel opens or closes. While the panel is open, a picture of the pin's place above the house replaces the sign in
    /// front of the house.</summary>
    public void UpdateSelectElements()
    {
        ShowSign(!ShowsPictureOfPlace);
        if (ShowsPictureOfPlace)
        {
            AnimateHouse();

            // the picture of the place is attached to this point
            pinReferences.roofPoint.LocalPosition = MapPinFactory.GetRoofOffsetFromPin(pinReferences.houseModel);
        }

        MoveLabels();
        ShowPictureOfPlace(ShowsPictureOfPlace);
        ShowPlaceName();
    }

    /// <summary>Lets the sign in front of the house grow or shrink away.</summary>
    void ShowSign(bool isShown)
    {
        foreach (var signPart in pinReferences.disableOnSelect)
            GrowOrShrink(signPart, isShown);
    }

    /// <summary>Shows the full name of the map pin's place while the pin's panel is open, otherwise the short name.</summary>
    void ShowPlaceName()
    {
        var name = isPanelOpen ? gameplayPinData.GetFullNameByLocationPlace() : gameplayPinData.GetShortNameByLocationPlace();
        if (name is not null)
            ShowName(name);
    }

    /// <summary>Lets the moving parts of the house move, such as the hands of a clock. They stand still until the panel is opened for the first time.</summary>
    void AnimateHouse()
    {
        if (pinReferences.houseModel.Object.Get<MovingPartAnimator>() is null)
            MovingPartAnimator.AddToModel(pinReferences.houseModel);
    }

    /// <summary>Lets the pin's texts disappear below its sign and appear below its house, or the other way round.</summary>
    void MoveLabels()
    {
        const float shrinkSeconds = 0.12f;
        if (ShowsPictureOfPlace == areLabelsAtHouse)
            return;

        // the texts are inside this object, and shrink with it
        var labels = pinReferences.topOfLabelsPoint;
        World.Tweens.Kill(labels);
        labels.TweenScale(Vector3.Zero, shrinkSeconds).OnEnd = ShowLabelsAtNewPlace;
    }

    void ShowLabelsAtNewPlace()
    {
        const float growSeconds = 0.25f;
        areLabelsAtHouse = ShowsPictureOfPlace;
        PlaceLabels();

        // the texts appear together with the picture of the place, or with the sign
        var delay = areLabelsAtHouse ? CameraSeconds : SecondsUntilSignsReturn;
        pinReferences.topOfLabelsPoint.TweenScale(Vector3.One, growSeconds, Ease.BackOut, delay);
    }

    /// <summary>Places the pin's texts below its house or its sign. The house doesn't grow with the sign, so this is also called when the sign's size changes.
    /// </summary>
    void PlaceLabels()
    {
        var labels = pinReferences.topOfLabelsPoint;
        if (areLabelsAtHouse)
            labels.Position = Vector3.Transform(MapPinFactory.GetHouseLabelOffsetFromPin(pinReferences.houseModel), Object.LocalToWorld);
        else
            labels.LocalPosition = MapPinFactory.SignLabelOffsetFromPin;
    }

    void ShowPictureOfPlace(bool isShown) => UpdateShowCityImage(isShown);

    /// <summary>Fades the picture of the map pin's place in or out. Loads the picture when it is shown for the first time.</summary>
    void UpdateShowCityImage(bool isShown)
    {
        var card = pinReferences.cityCard;
        World.Tweens.Kill(card);
        if (!isShown)
        {
            if (card.Object.IsActiveSelf)
                card.TweenAlpha(0, CityCardFadeSeconds).OnEnd = () => card.Object.SetActive(false);
            return;
        }

        // the picture may have been shrunk to fit on the screen
        card.Object.LocalScale = Vector3.One;
        card.Object.SetActive(true);

        // the picture appears shortly before the camera arrives at the map pin
        card.TweenAlpha(1, CityCardFadeSeconds, delay: CameraSeconds * 0.75f);
        if (cityPictureAsset is null)
            LoadCityPicture().Forget();
    }

    async Task LoadCityPicture()
    {
        var address = string.Format(IMAGE_ADDRESS_FORMAT, gameplayPinData.cityLocation, gameplayPinData.cityPlace).ToLowerInvariant();
        cityPictureAsset = new(address);
        pinReferences.cityImage.Picture = await cityPictureAsset.Load();
    }

    /// <summary>
    /// Makes the picture of the map pin's place a little smaller in each frame while it is too close to the left or upper edge of the screen, or beyond it. Does
    /// nothing while the picture is hidden or the camera moves.
    /// </summary>
    void KeepPlacePictureOnScreen()
    {
        var picture = pinReferences.cityImage.Object.Parent!;
        var isCameraAtPin = !World.Cameras.IsBlending && World.Cameras.ActiveCamera == pinReferences.pinCamera;
        if (!picture.IsActiveInHierarchy || !isCameraAtPin)
            return;

        var bounds = picture.Rect!.WorldBounds;
        var screenSize = World.Ui.ScreenSizeInPixels;
        var isTooFarLeft = bounds.Min.X < MinLeftMargin * screenSize.X;
        var isTooHigh = bounds.Max.Y > (1 - MinTopMargin) * screenSize.Y;

        // above a very tall house, the picture may end beyond the upper edge, so that it stays large enough to see something on it
        const float minScaleAboveHouse = 0.7f;
        var canShrinkAboveHouse = picture.LocalScale.X > minScaleAboveHouse;
        if (isTooFarLeft || (isTooHigh && canShrinkAboveHouse))
            picture.LocalScale *= ShrinkFactor;
    }

    void ReleasePictures()
    {
        iconAsset?.Release();
        cityPictureAsset?.Release();
    }

    /// <summary>
    /// Returns the item pool level of the unlocked auction with the highest order, or 0 if no auction is unlocked. Higher levels have better items.
    /// </summary>
    protected int GetPoolLevelAtLastAuction()
    {
        var lastAuction = gameplayPinData.FindLastAuction(mustBePlayable: true);
        return lastAuction?.GetActivePoolLevel(GameData.PlayerStatus.level).Level ?? 0;
    }
}
