namespace Vantor;

public partial class UIBuildingView
{
    static readonly (string Icon, ButtonStyle Style)[] pinStyles =
        [("lock_white", ButtonStyle.Disabled), ("broken", ButtonStyle.Navigation), ("broken", ButtonStyle.Primary), ("broken", ButtonStyle.Primary),
            ("important", ButtonStyle.Accent), ("check", ButtonStyle.Primary), ("important", ButtonStyle.Accent)];

    const float PinSize = 50, SmallPinSize = 34;

    readonly AllInOneTransition?[] pinViews = new AllInOneTransition?[pinStyles.Length];
    AllInOneTransition? collectView;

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
        buildingNotificationsTriggerComponent?.SetBadgeHeight(newHeight);
        height = newHeight;
    }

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
        collectView?.SetState(false);
        timer?.StopTimer();
        timer?.Object.SetActive(false);
    }

    /// <summary>Shows this kind of pin above the building, and hides the pins of all other kinds.</summary>
    void ShowPin(PinType pin)
    {
        ShowSign(true);
        var (icon, style) = pinStyles[(int)pin];
        pinViews[(int)pin] ??= BuildPin(icon, style, pin is PinType.RepairTooExpensive or PinType.RepairLater ? SmallPinSize : PinSize);

        // pins that only inform the player are drawn behind the pins that the player should tap
        if (style == ButtonStyle.Disabled)
            SignCanvas.SetAsFirstSibling();
        else
            SignCanvas.SetAsLastSibling();
        for (var index = 0; index < pinViews.Length; index++)
            pinViews[index]?.DoTween(index == (int)pin);
    }

    bool IsPinShown(PinType pin) => pinViews[(int)pin]?.hasEntered ?? false;

    AllInOneTransition BuildPin(string icon, ButtonStyle style, float size) =>
        (style == ButtonStyle.Disabled ? CityPinFactory.CreateSmallDarkPin(SignCanvas, icon, OnTapBuilding)
            : CityPinFactory.CreatePin(SignCanvas, icon, style, OnTapBuilding, size)).AddScaleAndFadeTransition();

    void ShowIncomeIcon(string currency)
    {
        ShowSign(true);
        collectView ??= CityPinFactory.CreateIconWithoutPin(SignCanvas, currency.ToLowerInvariant(), OnTapBuilding).AddScaleAndFadeTransition();
        collectView.DoTween(true);
        MoveIncomeIconForBadge(hasBadgeBeside);
    }

    /// <summary>Moves the income icon aside if there is a notification badge, or back to the middle if there is none.</summary>
    public void MoveIncomeIconForBadge(bool hasBadge)
    {
        this.hasBadgeBeside = hasBadge;
        collectView?.Object.Rect!.AnchoredPosition = hasBadge ? -besideIncome : Vector2.Zero;
        PlaceMissionPortrait();
    }

    /// <summary>Shows a countdown to the given time above the building. Null hides the countdown.</summary>
    /// <param name="showsWarning">Whether to add a warning, because the player can't pay for the completion yet.</param>
    void ShowTimer(DateTime? end, int totalSeconds, Action onEnded, bool showsWarning = false)
    {
        if (end is null)
        {
            timer?.StopTimer();
            timer?.Object.SetActive(false);
            PlaceMissionPortrait();
            return;
        }

        ShowSign(true);
        if (timer is null)
        {
            const float width = 136;
            timer = SignCanvas.AddTimer(width, isOnDarkBackground: true);

            // let the countdown continue while the player is in another place and the city is inactive
            timer.stopOnDisable = false;
            timer.Object.Add<CachedUiLayer>();
            timer.Object.RunOnTap(OnTapBuilding);
            timer.PinAt(Anchor.Bottom, size: new(width, 34));
        }

        if (showsWarning)
            warning ??= timer.Object.AddExclamationBadge().PinAt(Anchor.TopRight, size: new(26), offset: new(16, 12));
        warning?.SetActive(showsWarning);
        timer.Object.SetActive(true);
        timer.SetTimer(end, onEnded, TimeSpan.FromSeconds(totalSeconds));
        PlaceMissionPortrait();
    }

    // --- missions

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

        var isCounting = timer is { Object.IsActiveSelf: true };
        missionNotification.SetSideNotification(hasNotification || hasBadgeBeside);
        missionNotification.centerNotification?.Object.Rect!.AnchoredPosition = new(0, isCounting ? 38 : 0);
        missionNotification.sideNotification?.Object.Rect!.AnchoredPosition = (hasBadgeBeside, isCollectShown, isCounting) switch
        {
            (true, true, _) => new(30, 50),
            (true, _, true) => new(-54, 42),
            (true, _, _) => new(-54, 6),
            (_, _, true) => new(48, 42),
            _ => new(48, 8),
        };
    }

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
