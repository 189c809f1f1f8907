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

    /// <summary>Moves the building's signs, so that they float just above the roof of this model.</summary>
    public void SetModelPosition(BuildingModelComponent model)
    {
        var newHeight = model.height;
        if (buildingCanvas is not null && MathF.Abs(newHeight - height) > 0.01f)
            FloatingSignCanvas.SetSignHeight(buildingCanvas, newHeight);
        if (missionCanvas is not null)
            FloatingSignCanvas.SetSignHeight(missionCanvas, newHeight);
        badge?.SetBadgeHeight(newHeight);
        height = newHeight;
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
        pinViews[(int)pin] ??= BuildPin(pin);

        // pins that only inform the player are drawn behind the pins that the player should tap
        if (pinStyles[(int)pin].Style == ButtonStyle.Disabled)
            SignCanvas.SetAsFirstSibling();
        else
            SignCanvas.SetAsLastSibling();

        for (var index = 0; index < pinViews.Length; index++)
            pinViews[index]?.DoTween(index == (int)pin);
    }

    bool IsPinShown(PinType pin) => pinViews[(int)pin]?.hasEntered ?? false;

    AllInOneTransition BuildPin(PinType type)
    {
        var (icon, style) = pinStyles[(int)type];
        if (style == ButtonStyle.Disabled)
            return CityPinFactory.CreateSmallDarkPin(SignCanvas, icon, OnTapBuilding).AddScaleAndFadeTransition();

        var isSmall = type is PinType.RepairTooExpensive or PinType.RepairLater;
        return CityPinFactory.CreatePin(SignCanvas, icon, style, OnTapBuilding, isSmall ? SmallPinSize : PinSize).AddScaleAndFadeTransition();
    }

    /// <summary>Shows the icon of the currency that the building has earned. A tap on it collects the income.</summary>
    void ShowIncomeIcon(string currency)
    {
        ShowSign(true);
        incomeIcon ??= CityPinFactory.CreateIconWithoutPin(SignCanvas, currency.ToLowerInvariant(), OnTapBuilding).AddScaleAndFadeTransition();
        incomeIcon.Show();
        MoveIncomeIconForBadge(hasBadgeBeside);
    }

    /// <summary>Moves the income icon aside if there is a notification badge, or back to the middle if there is none.</summary>
    public void MoveIncomeIconForBadge(bool hasBadge)
    {
        hasBadgeBeside = hasBadge;
        incomeIcon?.Object.Rect!.AnchoredPosition = hasBadge ? -besideIncome : Vector2.Zero;
        PlaceMissionPortrait();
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
        timer.SetTimer(buildingView.GetEndDateTime(), onEnded, TimeSpan.FromSeconds(buildingView.GetBuildSecondsToBuild()));
        PlaceMissionPortrait();
    }

    TimerUI BuildTimer()
    {
        const float width = 136;
        var countdown = SignCanvas.AddTimer(width, isOnDarkBackground: true);

        // let the countdown continue while the player is in another place and the city is inactive
        countdown.stopOnDisable = false;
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
        PlaceMissionPortrait();
        ShowPin(pin);
    }

    // --- missions

    /// <summary>Adds the component that marks the building while the player can complete the current mission there.</summary>
    void AddMissionNotification(MissionNotificationLocation location)
    {
        missionNotification = Object.Add<MissionNotificationComponent>(mission =>
        {
            mission.building = location;
            mission.build = BuildMissionSigns;
        });
        PlaceMissionPortrait();
        missionNotification.CheckActiveNotification();
    }

    /// <summary>Moves the portrait that marks a mission in this building to the middle, or beside the building's other signs if there are any.</summary>
    void PlaceMissionPortrait()
    {
        if (missionNotification is null)
            return;

        var hasCountdown = timer is { Object.IsActiveSelf: true };
        missionNotification.SetSideNotification(hasNotification || hasBadgeBeside);
        missionNotification.centerNotification?.Object.Rect!.AnchoredPosition = new(0, hasCountdown ? 38 : 0);
        missionNotification.sideNotification?.Object.Rect!.AnchoredPosition = GetSidePortraitPosition(hasCountdown);
    }

    /// <summary>Returns where there is room for the portrait of a mission beside the building's other signs. (0, 0) is the middle of these signs.</summary>
    Vector2 GetSidePortraitPosition(bool hasCountdown)
    {
        // above the income icon, which is at the right of the badge
        if (hasBadgeBeside && isIncomeShown)
            return new(30, 50);

        // at the left of the badge, and higher if there is a countdown below the badge
        if (hasBadgeBeside)
            return new(-54, hasCountdown ? 42 : 6);

        // at the right of the building's pin, or above the countdown
        return new(48, hasCountdown ? 42 : 8);
    }

    /// <summary>Creates two portraits of the character who has given the mission: one for the middle, and a smaller one beside other signs.</summary>
    void BuildMissionSigns(MissionNotificationComponent mission)
    {
        missionCanvas = FloatingSignCanvas.AddSign(Object, height);
        (var centrePin, mission.centerNotificationIcon) = CityPinFactory.CreatePortraitPin(missionCanvas, OnTapBuilding, 60);
        (var sidePin, mission.sideNotificationIcon) = CityPinFactory.CreatePortraitPin(missionCanvas, OnTapBuilding, 46);
        sidePin.PinAt(Anchor.Bottom, size: new(46, 54), offset: new(48, 8));
        mission.centerNotification = centrePin.AddScaleAndFadeTransition();
        mission.sideNotification = sidePin.AddScaleAndFadeTransition();
        PlaceMissionPortrait();
    }

    /// <summary>The kinds of pins that can float above a building. A building shows only one of them at a time.</summary>
    enum PinType
    {
        Locked,

        /// <summary>The player could repair the building, but doesn't have enough money yet.</summary>
        RepairTooExpensive,
        RepairNow,

        /// <summary>A small pin above a broken building. The player can pay for the repair, but should do something more important first.</summary>
        RepairLater,
        MissingMaterials,
        Finished,
        Maintenance,
    }
}
