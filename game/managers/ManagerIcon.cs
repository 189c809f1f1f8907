namespace Vantor;

/// <summary>The button with a manager's portrait on the page of a building.
/// It opens the offer to hire the manager, or shows how long the manager stays.</summary>
public sealed class ManagerIcon : Component
{
    const float ButtonWidth = 214, ButtonHeight = 50, PortraitSize = 62, RingSize = 74;

    /// <summary>The left edge of the portrait. It is to the left of the button's own edge.</summary>
    const float PortraitLeft = -10;

    public GroupTransition iconTransition = null!, stateTransition = null!;
    public TimerUI timerUI = null!;
    public ButtonUI buttonUI = null!;
    public Text iconTxt = null!, discountTxt = null!;

    public static ManagerIcon AddButton(SceneObject page, CharacterType character, Action onClick)
    {
        // the button is at the right of the page's header
        const float distanceFromTop = RoomHeaderFactory.HeaderDistanceFromTop + 18;
        var root = page.AddChild("icon").PinAt(Anchor.TopRight, size: new(ButtonWidth, ButtonHeight), offset: new(-Theme.SpacingL, -distanceFromTop));
        root.Add<CachedUiLayer>();
        root.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { CornerRadius = ButtonHeight / 2 });
        return root.Add<ManagerIcon>(icon =>
        {
            icon.MakeClickable(onClick);
            icon.iconTxt = AddTextBesidePortrait(root);
            icon.BuildWorkPanel(root.AddChild("at work").FillParent());
            AddPortrait(root, character);
            icon.iconTransition = root.AddScaleTransition();
        });
    }

    /// <summary>Attracts the player's attention to the new manager, when the popup with the application has closed.</summary>
    public void CelebrateArrival()
    {
        const float secondsUntilPopupIsClosed = 0.35f, sparkDistance = 110, firstScale = 1.5f;
        CallLater(secondsUntilPopupIsClosed, () =>
        {
            Object.Parent!.ThrowSparks(new(Rect.WorldBounds.Centre, 0), Theme.GoldLight, sparkDistance);
            Object.LocalScale = new(firstScale);
            Object.TweenScale(Vector3.One, seconds: 0.7f, Ease.BackOut);
        });
    }

    void MakeClickable(Action onClick)
    {
        var button = Object.Add<Button>(button => button.Clicked.Add(onClick));
        button.ScaleWhenTouched().AddClickSound();

        // the component that plays the click sound can also disable the button
        buttonUI = Object.Get<ButtonUI>()!;
    }

    static void AddPortrait(SceneObject root, CharacterType character)
    {
        var portrait = root.AddRoundPortrait(character, ExpressionType.HAPPY, PortraitSize);
        portrait.PinAt(Anchor.Left, size: new(PortraitSize), offset: new(PortraitLeft, 0));
    }

    /// <summary>Builds what replaces the text while the manager is at work: the remaining time as a text and as a ring, and the discount.</summary>
    void BuildWorkPanel(SceneObject panel)
    {
        var ring = AddRingAroundPortrait(panel);
        var timeText = AddTextBesidePortrait(panel);
        timerUI = panel.Add<TimerUI>(timer =>
        {
            timer.timerText = timeText;
            timer.fillBarImage = ring;

            // the ring is full at first, and becomes shorter
            timer.inverseTimeFillBar = false;
        });

        discountTxt = AddDiscountSign(panel);
        stateTransition = panel.AddFadeTransition();
    }

    /// <summary>Adds a small green sign, which extends beyond the lower edge of the button. Returns its text.</summary>
    static Text AddDiscountSign(SceneObject panel)
    {
        var sign = panel.AddChild("discount").PinAt(Anchor.BottomRight, size: new(62, 24), offset: new(-10, -15));
        sign.AddBackground(Theme.RoundSign with { FillColour = Theme.GreenBottom });
        var text = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 14 });
        text.FillParent(margin: 2);
        return text;
    }

    static Image AddRingAroundPortrait(SceneObject panel)
    {
        // the ring is a little larger than the portrait, and has the same centre
        const float ringLeft = PortraitLeft - (RingSize - PortraitSize) / 2;
        var ring = panel.AddIcon("ring");
        ring.PinAt(Anchor.Left, size: new(RingSize), offset: new(ringLeft, 0));
        ring.Tint = Theme.Green;
        ring.Style = PictureStyle.Fit with { PartialFillDirection = FillDirection.Circle };
        return ring;
    }

    static Text AddTextBesidePortrait(SceneObject parent)
    {
        var text = parent.AddEmptyText(Theme.TextOnGlass with { FontSize = 17 });
        text.FillParent();
        text.Rect.OffsetMin = new(PortraitSize - 2, 0);
        text.Rect.OffsetMax = new(-Theme.SpacingS, 0);
        return text;
    }

    /// <summary>Shows how long the manager stays, and the manager's discount.</summary>
    public void ChangeState(DateTime? startTime, DateTime? endTime, ManagerDiscount discount)
    {
        timerUI.SetTimer(endTime, totalTime: endTime - startTime);
        discountTxt.Content = HelperConvertAndFormat.FormatPercent($"−{discount.Percent}");
        ShowWorkState(isAtWork: true);
    }

    /// <summary>Shows the offer to hire the manager.</summary>
    public void EndTimer()
    {
        timerUI.StopTimer();
        ShowWorkState(isAtWork: false);
    }

    void ShowWorkState(bool isAtWork)
    {
        stateTransition.DoTween(isAtWork);
        iconTxt.Object.SetActive(!isAtWork);
        buttonUI.SetEnabled(!isAtWork);
    }
}
