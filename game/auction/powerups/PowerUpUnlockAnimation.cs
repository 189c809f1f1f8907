namespace Vantor.UI;

/// <summary>
/// Presents a power-up that is new to the player in the middle of the screen, and then moves it to its place. A tap ends the presentation early.
/// </summary>
public class PowerUpUnlockAnimation : Component
{
    const float DiscSize = 250, DiscEdge = 14;

    public PowerUpBase powerUpBase = null!;

    /// <summary>The power-up at its usual place, which is hidden until the end.</summary>
    public SceneObject powerUpIcon = null!;
    public UpdatableValueSimple powerUpAmount = null!;
    public BaseTransition powerUpAnimationTransitions = null!, powerUpScreenTranstion = null!;
    public GroupTransition powerUpTranstion = null!;
    public float screenTranstionDuration = 3, powerUpTranstionDuration = 1;

    bool isHurried;

    /// <summary>Presents the power-up that the current tutorial introduces. Does this only once.</summary>
    public static IEnumerator CelebrateNew(World world)
    {
        if (world.Scenes.FindAll<AuctionPowerUpBase>().Find(static help => help.IsNew()) is not { } help)
            yield break;
        var key = $"power_up_celebrated_{help.powerUpId}";
        if (PlayerPrefs.GetBool(key))
            yield break;
        PlayerPrefs.SetBool(key, true);
        yield return Build(help.Object.Parent!.Parent!, help, $"power_up_{help.powerUpId}").Animate();
    }

    public void DoAnimation() => StartRoutine(nameof(DoAnimation), Animate());

    IEnumerator Animate()
    {
        var count = powerUpBase.GetAmount();
        var isCounted = count >= 1 && !HelperCore.HasTutorial();
        powerUpAmount.Object.Parent!.SetActive(isCounted);
        if (isCounted)
            powerUpAmount.SetValue(count);
        powerUpIcon.SetActive(false);
        powerUpTranstion.SetState(false);
        powerUpAnimationTransitions.SetState(false);
        powerUpAnimationTransitions.DoTween(true);
        powerUpScreenTranstion.DoTween(true);
        HelperCore.TriggerAudio(AudioList.AUCTION_ITEM_DISCOVERY);
        for (var left = screenTranstionDuration; left > 0 && !isHurried; left -= World.Time.Delta)
            yield return null;
        powerUpTranstion.DoTween(true);
        powerUpScreenTranstion.DoTween(false);
        yield return new WaitSeconds(powerUpTranstionDuration);
        powerUpIcon.SetActive(true);
    }

    /// <param name="power">The power-up to present, at its usual place.</param>
    public static PowerUpUnlockAnimation Build(SceneObject home, PowerUpBase power, string icon)
    {
        var screen = home.Child("new help").Filling();
        screen.Add<Shape>(static shape => shape.Style = Theme.CurtainNight);
        screen.Rays(Theme.Violet.WithAlpha(0.6f));
        var shown = screen.Fading();
        screen.Text(new LocalizedText(Texts.Auction, "power_up_new_title"), Theme.OnColour(52, Theme.Ink) with { Wraps = false }).Object.Pinned(new(0.5f), new(900, 70), new(0, 232));
        var stage = screen.Child("stage").Pinned(new(0.5f), new(DiscSize), new(0, 20));
        stage.Icon("glow", DiscSize * 2.4f).Object.Pinned(new(0.5f), new(DiscSize * 2.4f));
        // higher than wide, because the edge is drawn below the round face
        stage.Child("disc").Pinned(new(0.5f, 1), new(DiscSize, DiscSize + DiscEdge)).Add<Shape>(static shape => shape.Style = Theme.ButtonOf(Style.Dark).Box with { Radius = DiscSize / 2, Edge = DiscEdge, Border = 8, BorderColour = Theme.Orange });
        stage.Icon(icon, DiscSize * 0.62f).Object.Pinned(new(0.5f), new(DiscSize * 0.62f));
        var count = stage.Child("count").Pinned(new(1, 1), new(92, 56), new(16, 4));
        count.Add<Shape>(static shape => shape.Style = Theme.Badge with { Fill = Theme.GreenBelow, Border = 4 });
        var amount = count.Text("", Theme.OnGlass with { Size = 32 });
        amount.Object.Filling(4);
        var tip = screen.Child("tip").Pinned(new(0.5f), new(560, 64), new(0, -180));
        tip.Add<Shape>(static shape => shape.Style = Theme.Pill);
        tip.Text(power.GetDescription(), Theme.OnGlass with { Size = 26 }).Object.Filling(Theme.Space);
        var place = power.Object;
        return home.Add<PowerUpUnlockAnimation>(view =>
        {
            view.powerUpBase = power;
            view.powerUpIcon = place;
            view.powerUpAmount = amount.Object.Add<UpdatableValueSimple>(value =>
            {
                value.valueText = amount;
                value.SetFormatNumber(new CustomFormat(static number => $"×{number}"));
            });
            view.powerUpAnimationTransitions = stage.Popping();
            view.powerUpScreenTranstion = shown;
            view.powerUpTranstion = place.Popping();
            screen.Add<Button>(button => button.Clicked.Add(() => view.isHurried = true));
            shown.SetState(false);
        });
    }
}
