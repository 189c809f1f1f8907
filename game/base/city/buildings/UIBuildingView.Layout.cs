namespace Vantor;

public partial class UIBuildingView
{
    /// <summary>The kinds of pins that can float above a building. It shows only one at a time.</summary>
    enum Pin
    {
        Locked,

        /// <summary>The player could repair the building, but doesn't have enough money yet.</summary>
        Repair,
        RepairNow,

        /// <summary>The player can repair the building now, but something else in the city is more important.</summary>
        RepairLater,
        MissingMaterials,
        Ended,
        Maintenance,
    }

    static readonly (string Icon, ButtonStyle Style)[] pins =
        [("lock_white", ButtonStyle.Disabled), ("broken", ButtonStyle.See), ("broken", ButtonStyle.Buy), ("broken", ButtonStyle.Buy),
            ("important", ButtonStyle.Go), ("check", ButtonStyle.Buy), ("important", ButtonStyle.Go)];

    const float PinSize = 50, SmallPinSize = 34;

    readonly AllInOneTransition?[] pinViews = new AllInOneTransition?[pins.Length];
    AllInOneTransition? collectView;

    /// <summary>Countdown to the end of the current construction or upgrade; null until the first one.</summary>
    public TimerUI? timer { get; private set; }

    SceneObject? buildingCanvas, missionCanvas, warning;
    MissionNotificationComponent? missionNotification;
    float height = 9;
    bool hasBadgeBeside;

    /// <summary>The height in metres at which the building's signs float.</summary>
    public float Height => height;

    /// <summary>The building's floating sign. It is created when it is first needed.</summary>
    SceneObject Canvas => buildingCanvas ??= FloatingSigns.AddSign(Object, height);

    /// <summary>Moves the building's signs, so that they float just above the roof of this model.</summary>
    public void SetModelPosition(BuildingModelComponent model)
    {
        var newHeight = model.height;
        if (buildingCanvas is not null && MathF.Abs(newHeight - height) > 0.01f)
            FloatingSigns.SetHeight(buildingCanvas, newHeight);
        if (missionCanvas is not null)
            FloatingSigns.SetHeight(missionCanvas, newHeight);
        buildingNotificationsTriggerComponent?.SetHeight(newHeight);
        height = newHeight;
    }

    void ShowCanvas(bool isShown)
    {
        if (buildingCanvas is null && !isShown)
            return;
        Canvas.SetActive(isShown);
        if (isShown)
            FloatingSigns.RequestUpdate(Canvas);
    }

    void HideParts()
    {
        foreach (var pin in pinViews)
            pin?.SetState(false);
        collectView?.SetState(false);
        timer?.StopTimer();
        timer?.Object.SetActive(false);
    }

    /// <summary>Shows this kind of pin above the building and hides the others.</summary>
    void ShowPin(Pin pin)
    {
        ShowCanvas(true);
        var (icon, style) = pins[(int)pin];
        pinViews[(int)pin] ??= BuildPin(icon, style, pin is Pin.Repair or Pin.RepairLater ? SmallPinSize : PinSize);
        // draw a pin that only informs the player behind those that ask for a tap
        if (style == ButtonStyle.Disabled)
            Canvas.SetAsFirstSibling();
        else
            Canvas.SetAsLastSibling();
        for (var index = 0; index < pinViews.Length; index++)
            pinViews[index]?.DoTween(index == (int)pin);
    }

    AllInOneTransition BuildPin(string icon, ButtonStyle style, float size) =>
        (style == ButtonStyle.Disabled ? CityPinBuilder.BuildInfoPin(Canvas, icon, OnTapBuilding)
            : CityPinBuilder.Build(Canvas, icon, style, OnTapBuilding, size)).AddPopTransition();

    void ShowCollect(string currency)
    {
        ShowCanvas(true);
        collectView ??= CityPinBuilder.BuildIcon(Canvas, currency.ToLowerInvariant(), OnTapBuilding).AddPopTransition();
        collectView.DoTween(true);
        MoveBesideBadge(hasBadgeBeside);
    }

    /// <summary>Sets whether a notification badge is visible. The income icon then moves aside to make room for it.</summary>
    public void MoveBesideBadge(bool hasBadge)
    {
        this.hasBadgeBeside = hasBadge;
        collectView?.Object.Rect!.AnchoredPosition = hasBadge ? -besideIncome : Vector2.Zero;
        PlaceMission();
    }

    /// <summary>Shows a countdown to the given time above the building. Null hides the countdown.</summary>
    /// <param name="showsWarning">Whether to add a warning, because the player can't pay for the completion yet.</param>
    void ShowTimer(DateTime? end, int totalSeconds, Action onEnded, bool showsWarning = false)
    {
        if (end is null)
        {
            timer?.StopTimer();
            timer?.Object.SetActive(false);
            PlaceMission();
            return;
        }
        ShowCanvas(true);
        if (timer is null)
        {
            const float width = 136;
            timer = Canvas.Timer(width, isOnDarkBackground: true);
            // let the countdown continue while the player is in another place and the city is inactive
            timer.stopOnDisable = false;
            timer.Object.Add<TextureLayer>();
            timer.Object.RunOnTap(OnTapBuilding);
            timer.Object.PinAt(new(0.5f, 0), new(width, 34));
        }
        if (showsWarning)
            warning ??= timer.Object.Badge("!").Object.Parent!.PinAt(Vector2.One, new(26), new(16, 12));
        warning?.SetActive(showsWarning);
        timer.Object.SetActive(true);
        timer.SetTimer(end, onEnded, TimeSpan.FromSeconds(totalSeconds));
        PlaceMission();
    }

    // --- missions

    void AddMissionNotification(MissionNotificationLocation location)
    {
        missionNotification = Object.Add<MissionNotificationComponent>(mission =>
        {
            mission.building = location;
            mission.build = BuildMissionSigns;
        });
        PlaceMission();
        missionNotification.CheckActiveNotification();
    }

    /// <summary>Places the portrait that belongs to a mission: in the middle, or beside the building's other signs.</summary>
    void PlaceMission()
    {
        if (missionNotification is null)
            return;
        var isCounting = timer is { Object.ActiveSelf: true };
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
        missionCanvas = FloatingSigns.AddSign(Object, height);
        (var centrePin, mission.centerNotificationIcon) = CityPinBuilder.BuildPortrait(missionCanvas, OnTapBuilding, 60);
        (var sidePin, mission.sideNotificationIcon) = CityPinBuilder.BuildPortrait(missionCanvas, OnTapBuilding, 46);
        sidePin.PinAt(new(0.5f, 0), new(46, 54), new(48, 8));
        mission.centerNotification = centrePin.AddPopTransition();
        mission.sideNotification = sidePin.AddPopTransition();
        PlaceMission();
    }
}
