namespace Vantor;

public partial class BuildingNotificationsTriggerComponent
{
    const float LargeSize = 58, SmallSize = 32;

    /// <summary>The widths of the small badge if it shows a number beside its icon.</summary>
    const float SmallWidthWithNumber = 50, SmallWidthWithHours = 62;

    /// <summary>The smallest scale of the large badge. The player can still tap it easily at this size.</summary>
    const float MinLargeScale = 44 / LargeSize;

    static readonly BoxStyle largeBadgeStyle =
        new()
        {
            FillColour = Colour.White,
            CornerRadius = LargeSize / 2,
            BorderWidth = 4,
            BorderColour = Theme.Green,
            EdgeHeight = 4,
            EdgeColour = Theme.GreenEdge,
            ShadowWidth = 8,
        };

    static readonly BadgeContent noContent = new(IsLarge: false, Picture: "", Number: 0, NotificationIndicatorType.NONE);

    SceneObject? largeSign, largeBadgeRoot, smallSign;
    AllInOneTransition? largeBadge, smallBadge;
    Image largePicture = null!, smallIcon = null!;
    Text largeNumber = null!, smallNumber = null!;
    BadgeContent shownContent = noContent;

    /// <summary>How far the badge is moved aside to make room for the building's other signs, in interface units.</summary>
    public Vector2 BadgeOffset
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            largeBadgeRoot?.Rect!.AnchoredPosition = value;
            smallBadge?.Object.Rect!.AnchoredPosition = value;
            if (shownContent.IsLarge)
                ShowEdgeArrow();
        }
    }

    /// <summary>The button of the large badge; null until it is first shown.</summary>
    public Button? LargeBadgeButton => largeBadge?.Object.Get<Button>();

    /// <summary>Shows the most urgent notification on a large or a small badge, or hides the badge if there is none.</summary>
    /// <param name="delay">Seconds to wait before a new large badge appears. Several badges then appear one after another.</param>
    /// <param name="pitch">Pitch of the sound for a new large badge; 0 for no sound.</param>
    public void ShowBadge(bool isLarge, float delay = 0, float pitch = 0)
    {
        var content = GetCurrentContent(isLarge);
        if (content == shownContent)
            return;

        var wasLarge = shownContent.IsLarge;
        shownContent = content;
        ShowOrHideSmallBadge(content);
        ShowOrHideLargeBadge(content, wasLarge, delay, pitch);

        uiBuildingView?.MoveIncomeIconForBadge(hasBadge: !content.IsEmpty);
        if (content.IsLarge)
            ShowEdgeArrow();
    }

    /// <summary>Returns the content for the most urgent notification. It is empty if there is none, or if the building can't show a badge now.</summary>
    BadgeContent GetCurrentContent(bool isLarge)
    {
        var canShowBadge = isVisible && uiBuildingView is not null;
        if (!canShowBadge || activeCheck is null)
            return noContent;

        var picture = isLarge ? activeCheck.largeBadgePicture : activeCheck.smallBadgeIcon;
        return new(isLarge, picture, activeCheck.badgeNumber, activeCheck.notificationIndicatorType);
    }

    void ShowOrHideSmallBadge(BadgeContent content)
    {
        if (content.IsSmall)
            SetSmallBadgeContent(content, activeCheck!.showsHours);
        smallBadge?.DoTween(content.IsSmall);
    }

    void ShowOrHideLargeBadge(BadgeContent content, bool wasLarge, float delay, float pitch)
    {
        if (content.IsLarge)
            SetLargeBadgeContent(content);

        // a badge that was already large keeps its place, and only its content changes
        if (content.IsLarge && !wasLarge)
            StartRoutine(AnimateLargeBadge(delay, pitch));
        else if (!content.IsLarge && wasLarge)
            HideLargeBadge();
    }

    void HideLargeBadge()
    {
        largeBadge!.Hide();
        Send(new TriggerRemoveNotificationIndicator(uiBuildingView!.Object));
    }

    /// <summary>
    /// Shows an arrow at the edge of the screen that points to the building while the large badge is outside the screen. A tap on the arrow takes the player to
    /// the building.
    /// </summary>
    void ShowEdgeArrow() => Send(new TriggerNotificationIndicator(uiBuildingView!.Object, shownContent.IndicatorType, onClickCallback: GoToBuilding)
    {
        picture = shownContent.Picture,
        sign = largeBadgeRoot,
        signPosition = BadgeOffset,
        signHeight = uiBuildingView.SignHeight,
    });

    /// <summary>Moves the camera to the building, and then enters it if the player hasn't begun to do something else.</summary>
    void GoToBuilding()
    {
        // a tap on the arrow of another badge changes this value, so that this building isn't entered
        LargeBadgeSelector.Find(World)?.BadgeFollowedByCamera = this;
        Send(new TriggerCameraFocusPosition(uiBuildingView!.Object, EnterBuildingAfterCameraMovement));
    }

    void EnterBuildingAfterCameraMovement()
    {
        if (IsPlayerFollowingCamera())
            InputManager.Instance.RunTapWhenPageIsReady(EnterBuilding, IsPlayerFollowingCamera);
    }

    /// <summary>Returns whether the player still waits for the camera to reach this building, and hasn't begun to do something else.</summary>
    bool IsPlayerFollowingCamera()
    {
        if (IsDestroyed || LargeBadgeSelector.Find(World)?.BadgeFollowedByCamera != this)
            return false;

        var isTouchingScreen = World.Input.Touches.Count > 0;
        return !isTouchingScreen && CityPages.IsCityMainPageOpen;
    }

    /// <summary>Lets a new large badge appear after the delay, with a sound if the pitch isn't 0. Tutorials allow neither animation nor sound.</summary>
    IEnumerator AnimateLargeBadge(float delay, float pitch)
    {
        if (delay > 0)
            yield return new WaitSeconds(delay);

        // the badge may have been hidden during the delay
        if (!shownContent.IsLarge)
            yield break;

        if (HelperCore.HasTutorial())
        {
            largeBadge!.SetTransitionOn();
            yield break;
        }

        // the player can tap the badge before its animation has ended
        largeBadge!.Show();
        largeBadge.TargetCanvas.IsInteractable = true;
        if (pitch > 0)
            HelperCore.TriggerAudio("badge_call", pitch);
    }

    /// <summary>Fills the large badge. Its number is shown only if it is higher than 1.</summary>
    void SetLargeBadgeContent(BadgeContent content)
    {
        if (largeBadge is null)
            BuildLargeBadge();

        largePicture.Picture = Icons.GetModelPicture(content.Picture);
        largeNumber.Content = HelperConvertAndFormat.FormatNumberMax9(content.Number);
        var numberWithBackground = largeNumber.Object.Parent!;
        numberWithBackground.SetActive(content.Number > 1);
        FloatingSignCanvas.RequestPositionUpdate(largeSign!);
    }

    /// <summary>Fills the small badge with an icon, and with a number if it is higher than 1 or a number of hours.</summary>
    void SetSmallBadgeContent(BadgeContent content, bool showsHours)
    {
        if (smallBadge is null)
            BuildSmallBadge();

        var numberText = "";
        var width = SmallSize;
        if (showsHours)
        {
            numberText = $"{content.Number} h";
            width = SmallWidthWithHours;
        }
        else if (content.Number > 1)
        {
            numberText = HelperConvertAndFormat.FormatNumberMax9(content.Number);
            width = SmallWidthWithNumber;
        }

        smallIcon.Picture = Icons.Get(content.Picture);
        smallNumber.Content = numberText;
        smallBadge!.Object.Rect!.SizeDelta = new(width, SmallSize);
        FloatingSignCanvas.RequestPositionUpdate(smallSign!);
    }

    /// <summary>Builds the large badge: a white disc with a picture in the middle and a number at the corner. A tap on it enters the building.</summary>
    void BuildLargeBadge()
    {
        largeSign = AddFloatingSign(MinLargeScale);
        largeBadgeRoot = largeSign.AddChild("place").PinAt(Anchor.Bottom, size: new(LargeSize), offset: BadgeOffset);

        var disc = largeBadgeRoot.AddChild("disc").PinAt(Anchor.Centre, size: new(LargeSize));
        disc.Add<BoxGraphic>(static shape => shape.Style = largeBadgeStyle);
        disc.RunOnTap(EnterBuilding);

        const float pictureSize = LargeSize * 0.72f;
        largePicture = disc.AddEmptyPicture(pictureSize);
        largePicture.PinAt(Anchor.Centre, size: new(pictureSize), offset: new(0, 1));
        largeNumber = disc.AddNumberBadge("");
        largeBadge = disc.AddScaleAndFadeTransition();
    }

    /// <summary>Builds the small badge: an icon at the left, and room for a number at the right. A tap on it opens the building's menu.</summary>
    void BuildSmallBadge()
    {
        smallSign = AddFloatingSign(minScale: 0.5f, maxDistance: FloatingSignCanvas.TextReadableDistance);
        var pill = smallSign.AddChild("small badge").PinAt(Anchor.Bottom, size: new(SmallSize), offset: BadgeOffset);
        pill.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        pill.RunOnTap(OpenBuilding);

        const float iconSize = 18;
        smallIcon = pill.AddEmptyPicture(iconSize);
        smallIcon.PinAt(Anchor.Left, size: new(iconSize), offset: new(7, 0));
        smallNumber = pill.AddEmptyText(Theme.TextOnGlass with { FontSize = 14, Wraps = false });
        smallNumber.PinAt(Anchor.Right, size: new(24, 22), offset: new(-3, 0));
        smallBadge = pill.AddScaleAndFadeTransition();
    }

    /// <param name="maxDistance">The badge is hidden if the camera is farther away than this. In metres.</param>
    SceneObject AddFloatingSign(float minScale, float maxDistance = float.MaxValue) =>
        FloatingSignCanvas.AddSign(uiBuildingView!.Object, uiBuildingView.SignHeight, maxDistance, minScale: minScale);

    /// <summary>Sets the height in metres at which the badges float, for example after an upgrade.</summary>
    public void SetBadgeHeight(float height)
    {
        if (largeSign is not null)
            FloatingSignCanvas.SetSignHeight(largeSign, height);
        if (smallSign is not null)
            FloatingSignCanvas.SetSignHeight(smallSign, height);
    }

    /// <summary>Whether a tap on the badge may open the building. Tutorials can forbid it.</summary>
    bool CanOpenBuilding => CitySelectSystem.AcceptsTaps && World.Scenes.Find<CitySelectSystem>()?.CanTapSign(uiBuildingView!.buildingView) != false;

    /// <summary>Lets the player enter the building without opening its menu first.</summary>
    public void EnterBuilding()
    {
        if (uiBuildingView?.buildingView is { IsDestroyed: false } building && CanOpenBuilding)
            building.EnterDirectly();
    }

    /// <summary>The content of a notification badge. Without a picture, a small badge is hidden.</summary>
    readonly record struct BadgeContent(bool IsLarge, string Picture, int Number, NotificationIndicatorType IndicatorType)
    {
        public bool IsEmpty => Picture.Length == 0;

        public bool IsSmall => !IsLarge && !IsEmpty;
    }
}
