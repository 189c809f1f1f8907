namespace Vantor;

public partial class UIBuildingView
{
    /// <summary>The pins that a sign can show, one at a time.</summary>
    enum Pin
    {
        Locked,

        /// <summary>The player can repair the building after getting more money.</summary>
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

    /// <summary>Height in metres at which the building's signs float.</summary>
    public float Height => height;

    /// <summary>The floating sign, created when it is first needed.</summary>
    SceneObject Canvas => buildingCanvas ??= FloatingSigns.AddSign(Object, height);

    /// <summary>Moves the signs above the roof of a model.</summary>
    public void SetModelPosition(BuildingModelComponent model)
    {
        var top = model.height;
        if (buildingCanvas is not null && MathF.Abs(top - height) > 0.01f)
            FloatingSigns.SetHeight(buildingCanvas, top);
        if (missionCanvas is not null)
            FloatingSigns.SetHeight(missionCanvas, top);
        buildingNotificationsTriggerComponent?.SetHeight(top);
        height = top;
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

    /// <summary>Shows one pin and hides the others.</summary>
    void ShowPin(Pin pin)
    {
        ShowCanvas(true);
        var (icon, style) = pins[(int)pin];
        pinViews[(int)pin] ??= BuildPin(icon, style, pin is Pin.Repair or Pin.RepairLater ? SmallPinSize : PinSize);
        // draw signs that only inform behind those that ask for an action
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

    void ShowCollect(string what)
    {
        ShowCanvas(true);
        collectView ??= CityPinBuilder.BuildIcon(Canvas, what.ToLowerInvariant(), OnTapBuilding).AddPopTransition();
        collectView.DoTween(true);
        MoveBesideBadge(hasBadgeBeside);
    }

    /// <summary>Sets whether a badge is shown beside the income icon, which then moves aside.</summary>
    public void MoveBesideBadge(bool isSharing)
    {
        this.hasBadgeBeside = isSharing;
        collectView?.Object.Rect!.AnchoredPosition = isSharing ? -besideIncome : Vector2.Zero;
        PlaceMission();
    }

    /// <summary>Shows a countdown to the given time. Null hides it.</summary>
    /// <param name="warns">Whether to add a warning, because the player can't pay the final costs yet.</param>
    void ShowTimer(DateTime? end, int totalSeconds, Action ended, bool warns = false)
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
            // the countdown continues while the map or a room replaces the city
            timer.stopOnDisable = false;
            timer.Object.Add<TextureLayer>();
            timer.Object.RunOnTap(OnTapBuilding);
            timer.Object.PinAt(new(0.5f, 0), new(width, 34));
        }
        if (warns)
            warning ??= timer.Object.Badge("!").Object.Parent!.PinAt(Vector2.One, new(26), new(16, 12));
        warning?.SetActive(warns);
        timer.Object.SetActive(true);
        timer.SetTimer(end, ended, TimeSpan.FromSeconds(totalSeconds));
        PlaceMission();
    }

    // --- missions

    void AddMissionNotification(MissionNotificationLocation place)
    {
        missionNotification = Object.Add<MissionNotificationComponent>(mission =>
        {
            mission.building = place;
            mission.build = BuildMissionSigns;
        });
        PlaceMission();
        missionNotification.CheckActiveNotification();
    }

    /// <summary>Places the portrait of the mission's character in the middle, or beside the other signs.</summary>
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
        (var centre, mission.centerNotificationIcon) = CityPinBuilder.BuildPortrait(missionCanvas, OnTapBuilding, 60);
        (var side, mission.sideNotificationIcon) = CityPinBuilder.BuildPortrait(missionCanvas, OnTapBuilding, 46);
        side.PinAt(new(0.5f, 0), new(46, 54), new(48, 8));
        mission.centerNotification = centre.AddPopTransition();
        mission.sideNotification = side.AddPopTransition();
        PlaceMission();
    }
}
