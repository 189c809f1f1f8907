namespace Vantor;

public partial class BuildingNotificationsTriggerComponent
{
    const float LargeSize = 58, SmallSize = 32;

    /// <summary>The smallest scale of the large badge. The player can still tap it easily at this size.</summary>
    const float MinLargeScale = 44 / LargeSize;

    static readonly BoxStyle largeBadgeStyle =
        new() { Fill = Colour.White, Radius = LargeSize / 2, Border = 4, BorderColour = Theme.Green, Edge = 4, EdgeColour = Theme.GreenEdge, Shadow = 8 };

    /// <summary>The content of a notification badge. Without a picture, the badge is hidden.</summary>
    readonly record struct BadgeContent(bool IsLarge, string Picture, int Amount, NotificationIndicatorType Kind)
    {
        public bool IsEmpty => Picture.Length == 0;
    }

    static readonly BadgeContent noContent = new(false, "", 0, NotificationIndicatorType.NONE);

    SceneObject? largeSign, largeBadgeRoot, smallSign;
    AllInOneTransition? largeBadge, smallBadge;
    Image largePicture = null!, smallIcon = null!;
    Text largeNumber = null!, smallNumber = null!;
    BadgeContent shownContent = noContent;

    /// <summary>The badge's distance from its usual position, in interface units, so that it doesn't overlap the building's other signs.</summary>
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
                PointArrow();
        }
    }

    /// <summary>The button of the large badge; null until it is first shown.</summary>
    public Button? LargeBadgeButton => largeBadge?.Object.Get<Button>();

    SceneObject AddSign(float minScale, float maxDistance) =>
        FloatingSigns.AddSign(uiBuildingView!.Object, uiBuildingView.Height, maxDistance, minScale: minScale);

    /// <summary>Shows the most urgent notification on a large or a small badge, or hides the badge if there is none.</summary>
    /// <param name="delay">Seconds to wait before a new large badge appears. Several badges then appear one after another.</param>
    /// <param name="pitch">Pitch of the sound for a new large badge; 0 for no sound.</param>
    public void ShowBadge(bool isLarge, float delay = 0, float pitch = 0)
    {
        var check = isShown && uiBuildingView is not null ? activeCheck : null;
        var content = check is null ? noContent
            : new BadgeContent(isLarge, isLarge ? check.portrait : check.icon, check.amount, check.notificationIndicatorType);
        if (content == shownContent)
            return;
        var wasLarge = shownContent.IsLarge;
        shownContent = content;
        if (content.IsLarge)
            ShowLargeBadge(content);
        else if (!content.IsEmpty)
            ShowSmallBadge(content, check!.showsHours);
        smallBadge?.DoTween(!content.IsLarge && !content.IsEmpty);
        uiBuildingView?.MoveBesideBadge(!content.IsEmpty);
        if (content.IsLarge)
        {
            if (!wasLarge)
                StartRoutine(AnimateLargeBadge(delay, pitch));
            PointArrow();
        }
        else if (wasLarge)
        {
            largeBadge!.DoTween(false);
            Send(new TriggerRemoveNotificationIndicator(uiBuildingView!.Object));
        }
    }

    /// <summary>Shows an arrow at the edge of the screen that points to the building. A tap on the arrow leads there.</summary>
    void PointArrow() => Send(new TriggerNotificationIndicator(uiBuildingView!.Object, shownContent.Kind, GoToBuilding)
    {
        picture = shownContent.Picture,
        sign = largeBadgeRoot,
        signPlace = BadgeOffset,
        height = uiBuildingView.Height,
    });

    /// <summary>Moves the camera to the building and enters it. Stops if the player touches the screen or opens a page on the way.</summary>
    void GoToBuilding()
    {
        CityBadgeManager.Find(World)?.FollowedBadge = this;
        Send(new TriggerCameraFocusPosition(uiBuildingView!.Object, () =>
        {
            if (IsFollowed())
                InputManager.Instance.TapWhenPageIsReady(EnterBuilding, IsFollowed);
        }));

        bool IsFollowed() =>
            !IsDestroyed && CityBadgeManager.Find(World)?.FollowedBadge == this && World.Input.Touches.Count == 0 && CityPages.IsCityMainPageOpen;
    }

    IEnumerator AnimateLargeBadge(float delay, float pitch)
    {
        if (delay > 0)
            yield return new WaitSeconds(delay);
        if (!shownContent.IsLarge)
            yield break;
        if (HelperCore.HasTutorial())
        {
            // show the badge without an animation during tutorials
            largeBadge!.SetState(true);
            yield break;
        }
        largeBadge!.DoTween(true);
        // let the player tap the badge before its animation has ended
        largeBadge.TargetCanvas.Interactable = true;
        if (pitch > 0)
            HelperCore.TriggerAudio("badge_call", pitch);
    }

    void ShowLargeBadge(BadgeContent content)
    {
        if (largeBadge is null)
            BuildLargeBadge();
        largePicture.Picture = Icons.Portrait(content.Picture);
        largeNumber.Content = HelperConvertAndFormat.FormatNumberMax9(content.Amount);
        largeNumber.Object.Parent!.SetActive(content.Amount > 1);
        FloatingSigns.RequestUpdate(largeSign!);
    }

    void ShowSmallBadge(BadgeContent content, bool isTime)
    {
        if (smallBadge is null)
            BuildSmallBadge();
        smallIcon.Picture = Icons.Get(content.Picture);
        smallNumber.Content = isTime ? $"{content.Amount} h" : content.Amount > 1 ? HelperConvertAndFormat.FormatNumberMax9(content.Amount) : "";
        smallBadge!.Object.Rect!.SizeDelta = new(isTime ? 62 : content.Amount > 1 ? 50 : SmallSize, SmallSize);
        FloatingSigns.RequestUpdate(smallSign!);
    }

    void BuildLargeBadge()
    {
        largeSign = AddSign(MinLargeScale, float.MaxValue);
        largeBadgeRoot = largeSign.Child("place").PinAt(new(0.5f, 0), new(LargeSize), BadgeOffset);
        var disc = largeBadgeRoot.Child("call").PinAt(new(0.5f), new(LargeSize));
        disc.Add<BoxGraphic>(static shape => shape.Style = largeBadgeStyle);
        disc.RunOnTap(EnterBuilding);
        largePicture = disc.Picture(null, LargeSize * 0.72f);
        largePicture.Object.PinAt(new(0.5f), new(LargeSize * 0.72f), new(0, 1));
        largeNumber = disc.Badge("");
        largeBadge = disc.AddPopTransition();
    }

    void BuildSmallBadge()
    {
        smallSign = AddSign(0.5f, FloatingSigns.TextVisibleDistance);
        var pill = smallSign.Child("whisper").PinAt(new(0.5f, 0), new(SmallSize), BadgeOffset);
        pill.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        pill.RunOnTap(OpenBuilding);
        smallIcon = pill.Picture(null, 18);
        smallIcon.Object.PinAt(new(0, 0.5f), new(18), new(7, 0));
        smallNumber = pill.Text("", Theme.TextOnGlass with { Size = 14, Wraps = false });
        smallNumber.Object.PinAt(new(1, 0.5f), new(24, 22), new(-3, 0));
        smallBadge = pill.AddPopTransition();
    }

    /// <summary>Sets the height in metres at which the badges float, for example after an upgrade.</summary>
    public void SetHeight(float height)
    {
        foreach (var sign in (SceneObject?[])[largeSign, smallSign])
            if (sign is not null)
                FloatingSigns.SetHeight(sign, height);
    }

    /// <summary>Whether a tap on the badge may open the building. During a tutorial, the player may only be allowed to open another building.</summary>
    bool CanTap => CitySelectSystem.AcceptsTaps && World.Scenes.Find<CitySelectSystem>()?.AllowsTap(uiBuildingView!.buildingView) != false;

    public void EnterBuilding()
    {
        if (uiBuildingView?.buildingView is not { IsDestroyed: false } building || !CanTap)
            return;
        building.EnterDirectly();
    }
}
