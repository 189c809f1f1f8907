namespace Vantor;

/// <summary>The manager's portrait on his building's page: offers him, or shows how long he stays.</summary>
public sealed class ManagerIcon : Component
{
    const float Width = 214, Height = 50, Face = 62, Ring = 74;

    public GroupTransition iconTransition = null!, stateTransition = null!;
    public TimerUI timerUI = null!;
    public ButtonUI buttonUI = null!;
    public Text iconTxt = null!, discountTxt = null!;

    public static ManagerIcon Build(SceneObject page, CharacterType who, Action open)
    {
        var home = page.Child("icon").PinAt(Vector2.One, new(Width, Height), new(-Theme.SpacingL, -RoomHeader.Top - 18));
        home.Add<TextureLayer>();
        home.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { Radius = Height / 2 });
        return home.Add<ManagerIcon>(icon =>
        {
            var button = home.Add<Button>(one => one.Clicked.Add(open)).ScaleWhenTouched().AddClickSound();
            icon.buttonUI = button.Object.Get<ButtonUI>()!;
            icon.iconTxt = home.Text("", Theme.TextOnGlass with { Size = 17 });
            Beside(icon.iconTxt.Object);

            var work = home.Child("at work").FillParent();
            var ring = Circle(work, Theme.Green);
            ring.Style = PictureStyle.Fit with { FillDirection = FillDirection.Circle };
            var time = work.Text("", Theme.TextOnGlass with { Size = 17 });
            Beside(time.Object);
            icon.timerUI = work.Add<TimerUI>(timer => (timer.timerText, timer.fillBarImage, timer.inverseTimeFillBar) = (time, ring, false));
            var sign = work.Child("discount").PinAt(new(1, 0), new(62, 24), new(-10, -15));
            sign.AddBackground(Theme.Sign with { Fill = Theme.GreenBelow });
            icon.discountTxt = sign.Text("", Theme.TextOnGlass with { Size = 14 });
            icon.discountTxt.Object.FillParent(2);
            icon.stateTransition = work.AddFadeTransition();

            var face = home.Portrait(who, ExpressionType.HAPPY, Face);
            face.Object.PinAt(new(0, 0.5f), new(Face), new(-10, 0));
            icon.iconTransition = home.AddScaleTransition();
        });

        static void Beside(SceneObject text)
        {
            text.FillParent();
            text.Rect!.OffsetMin = new(Face - 2, 0);
            text.Rect.OffsetMax = new(-Theme.SpacingS, 0);
        }

        static Image Circle(SceneObject home, Colour tint)
        {
            var circle = home.Icon("ring");
            circle.Object.PinAt(new(0, 0.5f), new(Ring), new(-10 - (Ring - Face) / 2, 0));
            circle.Tint = tint;
            return circle;
        }
    }

    public void ChangeState(DateTime? from, DateTime? until, ManagerDiscount discount)
    {
        timerUI.SetTimer(until, totalTime: until - from);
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
