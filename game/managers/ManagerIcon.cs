namespace Vantor;

/// <summary>The button with a manager's portrait on the page of a building.
/// It opens the offer to hire the manager, or shows how long the manager stays.</summary>
public sealed class ManagerIcon : Component
{
    const float Width = 214, Height = 50, Face = 62, Ring = 74;

    public GroupTransition iconTransition = null!, stateTransition = null!;
    public TimerUI timerUI = null!;
    public ButtonUI buttonUI = null!;
    public Text iconTxt = null!, discountTxt = null!;

    public static ManagerIcon Build(SceneObject page, CharacterType character, Action onClick)
    {
        var root = page.Child("icon").PinAt(Vector2.One, new(Width, Height), new(-Theme.SpacingL, -RoomHeader.Top - 18));
        root.Add<TextureLayer>();
        root.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { Radius = Height / 2 });
        return root.Add<ManagerIcon>(icon =>
        {
            var button = root.Add<Button>(created => created.Clicked.Add(onClick)).ScaleWhenTouched().AddClickSound();
            icon.buttonUI = button.Object.Get<ButtonUI>()!;
            icon.iconTxt = root.Text("", Theme.TextOnGlass with { Size = 17 });
            PlaceBesidePortrait(icon.iconTxt.Object);

            var workPanel = root.Child("at work").FillParent();
            var ring = AddRing(workPanel, Theme.Green);
            ring.Style = PictureStyle.Fit with { FillDirection = FillDirection.Circle };
            var timeText = workPanel.Text("", Theme.TextOnGlass with { Size = 17 });
            PlaceBesidePortrait(timeText.Object);
            icon.timerUI = workPanel.Add<TimerUI>(timer => (timer.timerText, timer.fillBarImage, timer.inverseTimeFillBar) = (timeText, ring, false));
            var discountPanel = workPanel.Child("discount").PinAt(new(1, 0), new(62, 24), new(-10, -15));
            discountPanel.AddBackground(Theme.Sign with { Fill = Theme.GreenBelow });
            icon.discountTxt = discountPanel.Text("", Theme.TextOnGlass with { Size = 14 });
            icon.discountTxt.Object.FillParent(2);
            icon.stateTransition = workPanel.AddFadeTransition();

            var portrait = root.Portrait(character, ExpressionType.HAPPY, Face);
            portrait.Object.PinAt(new(0, 0.5f), new(Face), new(-10, 0));
            icon.iconTransition = root.AddScaleTransition();
        });

        static void PlaceBesidePortrait(SceneObject text)
        {
            text.FillParent();
            text.Rect!.OffsetMin = new(Face - 2, 0);
            text.Rect.OffsetMax = new(-Theme.SpacingS, 0);
        }

        static Image AddRing(SceneObject root, Colour tint)
        {
            var circle = root.Icon("ring");
            circle.Object.PinAt(new(0, 0.5f), new(Ring), new(-10 - (Ring - Face) / 2, 0));
            circle.Tint = tint;
            return circle;
        }
    }

    public void ChangeState(DateTime? startTime, DateTime? endTime, ManagerDiscount discount)
    {
        timerUI.SetTimer(endTime, totalTime: endTime - startTime);
        discountTxt.Content = HelperConvertAndFormat.FormatPercent($"−{discount.Percent}");
        Show(isAtWork: true);
    }

    public void EndTimer()
    {
        timerUI.StopTimer();
        Show(isAtWork: false);
    }

    void Show(bool isAtWork)
    {
        stateTransition.DoTween(isAtWork);
        iconTxt.Object.SetActive(!isAtWork);
        buttonUI.SetEnabled(!isAtWork);
    }
}
