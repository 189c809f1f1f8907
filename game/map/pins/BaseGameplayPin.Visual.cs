namespace Vantor;

/// <summary>Updates the sign, the labels and the icons of a pin on the map, so that they show the pin's state.</summary>
public partial class BaseGameplayPin
{
    const string LOCALIZATION_KEY = "{0}_localization", IMAGE_ADDRESS_FORMAT = "pin_image_{0}_{1}", LEVEL_AMOUNT_KEY = "level_amount";
    const float COUNT_BAR_SMOOTH_TIME = 1;

    /// <summary>Scale of the whole pin on the map: its sign, its house and its labels.</summary>
    public const float PinScaleFactor = 1.4f;

    /// <summary>Minimum distance between the picture of the map pin's place and the left edge of the screen, as a fraction of the screen's width.</summary>
    const float MinLeftMargin = 0.025f;

    /// <summary>Factor by which the picture of the map pin's place shrinks in each frame until it fits on the screen.</summary>
    const float ShrinkFactor = 0.95f;

    public bool showBar;

    AddressableAsset<Picture>? iconAsset, cityPictureAsset;
    string shownIconAddress = "";

    /// <summary>True while the map pin's panel is open. This differs from being selected: a pin is also selected during its upgrade animation.</summary>
    bool isPanelOpen;

    protected bool IsEnabled => PinState == PinGameplayState.ENABLED;

    public virtual void UpdatePinVisual()
    {
        pinReferences.pinTransition.DoTween(PinState != PinGameplayState.DISABLED);
        SetIcon();
        SetNameLabel();
        SetCountValue();
        SetCountBar();
        SetPinTime();
        SetBlocked();
        SetEffectState();
        SetNewNotification();
        SetMissionNotification();
        SetMaterial();
        SetScavengeNotification();
        SetMainTrailInfos();
        UpdateSelectElements();
        var isCurrent = gameplayPinData.IsMainTrail() ? IsCurrentPin() : IsEnabled;
        foreach (var highlight in pinReferences.newAvailableHighlights)
            highlight.SetActive(isCurrent);
        SetCompletedCheck();
        ScoutMapMarker.UpdateMarker(Object, IsScoutPin(), GameData.MapPins.mapController!.mapLabels);
    }

    protected virtual void SetIcon()
    {
        if (gameplayPinData.specificAdressableId.Length > 0)
            ShowIcon($"{gameplayPinData.specificAdressableId}_icon");
    }

    /// <summary>Loads a picture and shows it on the map pin's sign.</summary>
    protected void ShowIcon(string address)
    {
        if (address == shownIconAddress)
            return;

        shownIconAddress = address;
        Load().Forget();

        async Task Load() => iconAsset = await HelperCore.LoadAdressableIcon(pinReferences.pinIcon, iconAsset, address);
    }

    protected virtual void SetNameLabel() => ShowName(gameplayPinData.specificAdressableId.Length == 0
        ? HelperCore.GetLocalizedMapPinTypeName(gameplayPinData.mapPinType)
        : StringTables.Get(TextTables.Auction, string.Format(LOCALIZATION_KEY, gameplayPinData.specificAdressableId)));

    protected void ShowName(string name)
    {
        pinReferences.labelName.Content = name;
        pinReferences.contentLabelName.SetActive(true);
    }

    // --- progress

    protected virtual void SetCountValue() => pinReferences.contentCountText.SetActive(false);

    protected virtual void SetCountBar() => pinReferences.contentBarCount.SetActive(false);

    protected void SetCommonCountValue(int? value, int maxValue)
    {
        var isShown = value is not null && IsEnabled;
        // updates the number for the player's progress only while it is visible, so that the player sees how it counts up
        if (isShown)
            pinReferences.countText.SetValue(value!.Value, maxValue, doFeedback: true);
        pinReferences.contentCountText.SetActive(isShown);
    }

    protected virtual void SetCommonCountBar(int? value, int maxValue)
    {
        var isShown = showBar && value is not null && IsEnabled && maxValue != 0;
        pinReferences.contentBarCount.SetActive(isShown);
        if (isShown && pinReferences.barCount.LocalScale.X != (float)value!.Value / maxValue)
            pinReferences.barCount.TweenScale(new((float)value.Value / maxValue, 1, 1), COUNT_BAR_SMOOTH_TIME);
    }

    /// <summary>Shows how much money the player needs for the map pin's first unlocked auction.</summary>
    protected virtual void SetInvestment() => SetFirstAuctionTypeInvestment();

    void SetFirstAuctionTypeInvestment()
    {
        var investment = IsEnabled ? gameplayPinData.GetFirstUnlockedAuctionByOrder(needUnlocked: true).Auction
            ?.auction?.GetInvestmentRange(GameData.PlayerStatus.level) : null;
        pinReferences.contentInvestmentText.SetActive(investment is not null);
        if (investment is null)
            return;

        pinReferences.investmentText.Content = HelperCore.GetLocalizedAuctionInvestment(investment.id, EnumIcons.SC);
        pinReferences.investmentText.Tint = pinReferences.investmentDictionaryColors.GetValueOrDefault(investment.id, Colour.White);
    }

    // --- time and level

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

    void SetBlocked()
    {
        Object.LocalScale = new(PinScaleFactor);
        var isBlocked = PinState == PinGameplayState.BLOCKED && !gameplayPinData.IsMainTrail();
        var waitsForLevel = isBlocked && gameplayPinData.levelToPlay > GameData.PlayerStatus.level;
        if (waitsForLevel)
        {
            pinReferences.startsInTimer.Object.SetActive(false);
            pinReferences.endsInTimer.Object.SetActive(false);
            pinReferences.blockedLevelText.Content =
                TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, LEVEL_AMOUNT_KEY), gameplayPinData.levelToPlay!);
        }

        pinReferences.contentBlockedLevel.SetActive(waitsForLevel);
        pinReferences.contentBlocked.SetActive(isBlocked && !waitsForLevel);
    }

    // --- icons and effects

    void SetEffectState()
    {
        foreach (var (type, effect) in pinReferences.pinEffectStates)
            effect.SetActive(IsEnabled && type == gameplayPinData.pinEffectStateType);
    }

    void SetNewNotification() => pinReferences.newNotification.SetActive(gameplayPinSaveData.newNotification);

    /// <summary>Shows the character who gave the player the current mission, if the mission can be completed at this map pin.</summary>
    void SetMissionNotification()
    {
        var mission = IsEnabled && GameData.Player.playerMission.status == MissionStatus.ONGOING ? GameData.Player.playerMission.CreateMission() : null;
        var isShown = mission?.HasPinNotification(gameplayPinData) == true;
        pinReferences.missionNotification.Object.SetActive(isShown);
        if (isShown)
            pinReferences.missionNotification.FillCharacter(mission!.missionsChapterData.character, ExpressionType.NONE).Forget();
    }

    void SetMaterial()
    {
        if (IsEnabled)
            pinReferences.overrideMaterial.Undo();
        else
            pinReferences.overrideMaterial.SetMaterial();
    }

    public virtual void SetScavengeNotification() => pinReferences.genericNotification.SetActive(CanCollectScavengeHunt(gameplayPinData));

    /// <summary>Returns whether the player has found all items of the map pin's scavenger hunt, but hasn't collected the reward yet.</summary>
    public static bool CanCollectScavengeHunt(GameplayPinData pinData) => pinData.scavengeHunt is { id.Length: > 0 } hunt
        && GameData.Player.mapPinsData.GetMapPinStateData(pinData.id)?.hasCollectedScavenge != true
        && GameData.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(hunt.id)
            ?.items.TrueForAll(static item => GameData.Catalog.HasDiscoveredItem(item.itemConfigId)) == true;

    bool IsCurrentPin() => GameData.MapPins.GetLastProgressionPinOnMap() == this;

    protected virtual void SetMainTrailInfos()
    {
        pinReferences.trailCountGroup.SetActive(gameplayPinData.IsMainTrail());
        pinReferences.goldenBorder.SetActive(gameplayPinData.IsMainTrail() && IsEnabled);
        if (!gameplayPinData.IsMainTrail())
            return;

        pinReferences.trailNumberText.Content = gameplayPinData.progressionPinNumber.ToString(CultureInfo.InvariantCulture);
        pinReferences.trailNumberText.Tint = IsCurrentPin() ? pinReferences.currentPinColor : pinReferences.notCurrentPinColor;
    }

    public void SetCompletedCheck() =>
        pinReferences.completeCheck.SetActive(IsEnabled && GameData.Player.mapPinsData.GetMapPinStateData(gameplayPinData.id)?.hasCollectedScavenge == true);

    // --- while the panel is open

    /// <summary>
    /// Shows the full name and a picture of the map pin's place while the panel with the pin's auctions is open. At other times, shows only the short name.
    /// </summary>
    public void UpdateSelectElements()
    {
        var hasPicture = isPanelOpen && gameplayPinData.HasCityImage();
        foreach (var hiddenObject in pinReferences.disableOnSelect)
            hiddenObject.SetActive(!hasPicture);
        if (hasPicture)
        {
            if (pinReferences.houseModel.Object.Get<MovingPartAnimator>() is null)
                MovingPartAnimator.AddToModel(pinReferences.houseModel);
            pinReferences.roofPoint.LocalPosition = MapPinFactory.GetRoofOffsetFromPin(pinReferences.houseModel);
            pinReferences.topOfLabelsPoint.Position = Vector3.Transform(MapPinFactory.HouseLabelOffsetFromPin, Object.LocalToWorld);
        }
        else
            pinReferences.topOfLabelsPoint.LocalPosition = MapPinFactory.SignLabelOffsetFromPin;
        UpdateShowCityImage(hasPicture);
        if ((isPanelOpen ? gameplayPinData.GetFullNameByLocationPlace() : gameplayPinData.GetShortNameByLocationPlace()) is { } name)
            ShowName(name);
    }

    void UpdateShowCityImage(bool isShown)
    {
        var image = pinReferences.cityImage;
        image.Object.Parent!.SetActive(isShown);
        image.Object.Parent.LocalScale = Vector3.One;
        if (isShown && cityPictureAsset is null)
            Load().Forget();

        async Task Load()
        {
            cityPictureAsset = new(string.Format(IMAGE_ADDRESS_FORMAT, gameplayPinData.cityLocation, gameplayPinData.cityPlace).ToLowerInvariant());
            image.Picture = await cityPictureAsset.Load();
        }
    }

    /// <summary>
    /// Makes the city picture above the map pin a little smaller in each frame, until the picture fits on the screen. Waits while the camera moves.
    /// </summary>
    void ShrinkCityImage()
    {
        var frame = pinReferences.cityImage.Object.Parent!;
        if (!frame.IsActiveInHierarchy || World.Cameras.IsBlending || World.Cameras.ActiveCamera != pinReferences.pinCamera)
            return;

        if (frame.Rect!.WorldBounds.Min.X < MinLeftMargin * World.Ui.ScreenSizeInPixels.X)
            frame.LocalScale *= ShrinkFactor;
    }

    void ReleasePictures()
    {
        iconAsset?.Release();
        cityPictureAsset?.Release();
    }

    /// <summary>
    /// Returns the item pool level of the unlocked auction with the highest order, or 0 if no auction is unlocked. Higher levels have better items.
    /// </summary>
    protected int GetPoolLevelAtLastAuction() =>
        gameplayPinData.GetLastUnlockedPinAuctionOrder(needUnlocked: true).Auction?.auction?.GetActivePoolLevel(GameData.PlayerStatus.level).Level ?? 0;
}
