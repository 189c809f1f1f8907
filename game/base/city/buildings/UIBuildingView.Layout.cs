namespace Vantor;

public partial class UIBuildingView
{
    /// <summary>The icon and the colours of each kind of pin, in the order of <see cref="PinType"/>.</summary>
    static readonly (string Icon, ButtonStyle Style)[] pinStyles =
    [
        ("lock_white", ButtonStyle.Disabled),
        ("broken", ButtonStyle.Navigation),
        ("broken", ButtonStyle.Primary),
        ("broken", ButtonStyle.Primary),
        ("important", ButtonStyle.Accent),
        ("check", ButtonStyle.Primary),
        ("important", ButtonStyle.Accent),
    ];

    const float PinSize = 50, SmallPinSize = 34;

    /// <summary>Positions of the notification badge and the income icon while the building shows both.</summary>
    static readonly Vector2 badgeBesideIncome = new(-30, 0), incomeBesideBadge = new(30, 0);

    /// <summary>Position of the notification badge while the building also shows a countdown.</summary>
    static readonly Vector2 badgeAboveCountdown = new(0, 40);

    /// <summary>Position of the notification badge while a pin also shows that the building's upgrade is finished.</summary>
    static readonly Vector2 badgeAboveFinishedPin = new(0, 62);

    /// <summary>Positions of a mission's portrait beside the building's other signs.</summary>
    static readonly Vector2 portraitAboveIncome = new(30, 50), portraitLeftOfBadge = new(-54, 6), portraitRightOfPin = new(48, 8);

    /// <summary>How much higher than the building's other signs a mission's portrait is, so that it doesn't cover a countdown.</summary>
    const float PortraitHeightAboveCountdown = 38, SidePortraitHeightAboveCountdown = 42;

    /// <summary>The pin of each kind, in the order of <see cref="PinType"/>. A pin is created when it is first shown; null before that.</summary>
    readonly AllInOneTransition?[] pinViews = new AllInOneTransition?[pinStyles.Length];
    AllInOneTransition? incomeIcon;

    /// <summary>The countdown to the end of the current construction or upgrade. Created when the building first needs one; null before that.</summary>
    public TimerUI? timer { get; private set; }

    SceneObject? buildingCanvas, missionCanvas, warning;
    MissionNotificationComponent? missionNotification;
    float height = 9;
    bool hasBadgeBeside;

    /// <summary>The height in metres at which the building's signs float.</summary>
    public float SignHeight => height;

    /// <summary>The building's floating sign. It is created when it is first needed.</summary>
    protected SceneObject SignCanvas => buildingCanvas ??= FloatingSignCanvas.AddSign(Object, height);

    public void PlaceAboveModel(BuildingModelComponent model) => SetModelPosition(model);

    /// <summary>Lets the building's signs float just above the roof of this model.</summary>
    public void SetModelPosition(BuildingModelComponent model)
    {
        var hasNewHeight = MathF.Abs(model.height - height) > 0.01f;
        height = model.height;
        if (buildingCanvas is not null && hasNewHeight)
            FloatingSignCanvas.SetSignHeight(buildingCanvas, height);
        if (missionCanvas is not null)
            FloatingSignCanvas.SetSignHeight(missionCanvas, height);
        buildingNotificationsTriggerComponent?.SetBadgeHeight(height);
    }

    /// <summary>Shows or hides the building's floating sign. The parts of the sign keep their own visibility.</summary>
    protected void ShowSign(bool isShown)
    {
        if (buildingCanvas is null && !isShown)
            return;

        SignCanvas.SetActive(isShown);
        if (isShown)
            FloatingSignCanvas.RequestPositionUpdate(SignCanvas);
    }

    void HideSignParts()
    {
        foreach (var pin in pinViews)
            pin?.SetState(false);
        incomeIcon?.SetState(false);
        HideTimer();
    }

    /// <summary>Shows this kind of pin above the building, and hides the pins of all other kinds.</summary>
    void ShowPin(PinType pin)
    {
        ShowSign(true);
        var shownIndex = (int)pin;
        pinViews[shownIndex] ??= BuildPin(pin);

        // pins that the player should tap are drawn in front of those that only inform
        if (OnlyInforms(pin))
            SignCanvas.SetAsFirstSibling();
        else
            SignCanvas.SetAsLastSibling();

        for (var index = 0; index < pinViews.Length; index++)
        {
            var isShown = index == shownIndex;
            pinViews[index]?.DoTween(isShown);
        }
    }

    bool IsPinShown(PinType pin) => pinViews[(int)pin]?.hasEntered ?? false;

    /// <summary>Returns whether there is nothing that the player should do about a pin of this kind.</summary>
    static bool OnlyInforms(PinType pin) => pinStyles[(int)pin].Style == ButtonStyle.Disabled;

    AllInOneTransition BuildPin(PinType type)
    {
        var (icon, style) = pinStyles[(int)type];
        if (OnlyInforms(type))
            return CityPinFactory.AddSmallDarkPin(SignCanvas, icon, OnTapBuilding).AddScaleAndFadeTransition();

        var isSmall = type is PinType.RepairTooExpensive or PinType.SmallRepair;
        var size = isSmall ? SmallPinSize : PinSize;
        return CityPinFactory.AddPin(SignCanvas, icon, style, OnTapBuilding, size).AddScaleAndFadeTransition();
    }

    /// <summary>Shows the icon of the currency that the building has earned. A tap on it collects the income.</summary>
    void ShowIncomeIcon(string currency)
    {
        ShowSign(true);
        incomeIcon ??= CityPinFactory.AddIconWithoutPin(SignCanvas, currency.ToLowerInvariant(), OnTapBuilding).AddScaleAndFadeTransition();
        incomeIcon.Show();
        MoveIncomeIconForBadge(hasBadgeBeside);
    }

    /// <summary>Moves the income icon aside if there is a notification badge, or back to the middle if there is none.</summary>
    public void MoveIncomeIconForBadge(bool hasBadge)
    {
        hasBadgeBeside = hasBadge;
        incomeIcon?.Object.Rect!.AnchoredPosition = hasBadge ? incomeBesideBadge : Vector2.Zero;
        UpdateMissionPortraitPosition();
    }

    /// <summary>Shows a countdown to the end of the building's current construction or upgrade.</summary>
    /// <param name="showsWarning">Whether to add a warning, because the player can't pay for the completion yet.</param>
    void ShowTimer(Action onEnded, bool showsWarning = false)
    {
        ShowSign(true);
        timer ??= BuildTimer();
        if (showsWarning)
            warning ??= timer.Object.AddExclamationBadge().PinAt(Anchor.TopRight, size: new(26), offset: new(16, 12));
        warning?.SetActive(showsWarning);

        timer.Object.SetActive(true);
        var totalTime = TimeSpan.FromSeconds(buildingView.GetBuildSecondsToBuild());
        timer.SetTimer(buildingView.GetEndDateTime(), onEnded, totalTime);
        UpdateMissionPortraitPosition();
    }

    TimerUI BuildTimer()
    {
        const float width = 136;
        var countdown = SignCanvas.AddTimer(width, isOnDarkBackground: true);

        // let the countdown continue while the player is in another place and the city is inactive
        countdown.stopOnDisable = false;

        // the rest of the sign isn't painted again each second
        countdown.Object.Add<CachedUiLayer>();
        countdown.Object.RunOnTap(OnTapBuilding);
        countdown.PinAt(Anchor.Bottom, size: new(width, 34));
        return countdown;
    }

    void HideTimer()
    {
        timer?.StopTimer();
        timer?.Object.SetActive(false);
    }

    /// <summary>Shows a pin where the countdown was, because its time is over.</summary>
    void ReplaceTimerWithPin(PinType pin)
    {
        HideTimer();
        UpdateMissionPortraitPosition();
        ShowPin(pin);
    }

    // --- missions

    /// <summary>Shows the portrait of a character above the building while the player can complete this character's mission there.</summary>
    void AddMissionNotification(MissionNotificationLocation location)
    {
        missionNotification = Object.Add<MissionNotificationComponent>(mission =>
        {
            mission.building = location;

            // called before the portrait is shown for the first time
            mission.build = BuildMissionSigns;
        });
        UpdateMissionPortraitPosition();
        missionNotification.CheckActiveNotification();
    }

    /// <summary>Moves the portrait that marks a mission in this building to the middle, or beside the building's other signs if there are any.</summary>
    void UpdateMissionPortraitPosition()
    {
        if (missionNotification is null)
            return;

        var hasOtherSigns = hasNotification || hasBadgeBeside;
        missionNotification.SetSideNotification(isAtSide: hasOtherSigns);

        // both portraits get their positions, although only one of them is visible
        var hasCountdown = timer is { Object.IsActiveSelf: true };
        var centrePosition = new Vector2(0, hasCountdown ? PortraitHeightAboveCountdown : 0);
        missionNotification.centerNotification?.Object.Rect!.AnchoredPosition = centrePosition;
        missionNotification.sideNotification?.Object.Rect!.AnchoredPosition = GetSidePortraitPosition(hasCountdown);
    }

    /// <summary>Returns where there is room for the portrait of a mission beside the building's other signs.</summary>
    Vector2 GetSidePortraitPosition(bool hasCountdown)
    {
        if (hasBadgeBeside && isIncomeShown)
            return portraitAboveIncome;

        var position = hasBadgeBeside ? portraitLeftOfBadge : portraitRightOfPin;
        return hasCountdown ? position with { Y = SidePortraitHeightAboveCountdown } : position;
    }

    /// <summary>Creates two portraits of the character who has given the mission: one for the middle, and a smaller one beside other signs.</summary>
    void BuildMissionSigns(MissionNotificationComponent mission)
    {
        missionCanvas = FloatingSignCanvas.AddSign(Object, height);
        var (centrePin, centreFace) = CityPinFactory.AddPortraitPin(missionCanvas, OnTapBuilding, size: 60);
        var (sidePin, sideFace) = CityPinFactory.AddPortraitPin(missionCanvas, OnTapBuilding, size: 46);

        // the component shows one of them at a time, and fills in the character's face
        mission.centerNotification = centrePin.AddScaleAndFadeTransition();
        mission.centerNotificationIcon = centreFace;
        mission.sideNotification = sidePin.AddScaleAndFadeTransition();
        mission.sideNotificationIcon = sideFace;
        UpdateMissionPortraitPosition();
    }

    /// <summary>The kinds of pins that can float above a building. A building shows only one of them at a time.</summary>
    enum PinType
    {
        Locked,

        /// <summary>The player could repair the building, but doesn't have enough money yet.</summary>
        RepairTooExpensive,

        /// <summary>The pin of the broken building that the player should repair next.</summary>
        LargeRepair,

        /// <summary>The player can pay for the repair, but should do something more important first.</summary>
        SmallRepair,
        MissingMaterials,
        Finished,
        Maintenance,
    }
}
