namespace Vantor.UI;

/// <summary>A help that is new to the player: it stands in the middle with what he owns of it, and then springs to its place.</summary>
public class PowerUpUnlockAnimation : Component
{
    const string Sample = "power_up_new";

    const float PictureSize = 230;

    public PowerUpBase powerUpBase = null!;

    /// <summary>The one at its place; it comes at the end.</summary>
    public SceneObject powerUpIcon = null!;
    public UpdatableValueSimple powerUpAmount = null!;
    public BaseTransition powerUpAnimationTransitions = null!, powerUpScreenTranstion = null!;
    public GroupTransition powerUpTranstion = null!;
    public float screenTranstionDuration = 3, powerUpTranstionDuration = 1;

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
        yield return new WaitSeconds(screenTranstionDuration);
        powerUpTranstion.DoTween(true);
        powerUpScreenTranstion.DoTween(false);
        yield return new WaitSeconds(powerUpTranstionDuration);
        powerUpIcon.SetActive(true);
    }

    /// <param name="power">At its place, with its picture.</param>
    public static PowerUpUnlockAnimation Build(SceneObject home, PowerUpBase power, string icon)
    {
        var screen = home.Child("new help").Filling();
        screen.Add<Shape>(static shape => shape.Style = Theme.CurtainNight);
        var shown = screen.Fading();
        var stage = screen.Child("stage").Pinned(new(0.5f), new(PictureSize * 2));
        stage.Icon("glow", PictureSize * 2).Object.Filling();
        stage.Emblem(Icons.Get(icon), PictureSize).Object.Pinned(new(0.5f), new(PictureSize));
        var count = stage.Child("count").Pinned(new(0.5f, 0), new(120, 50), new(0, Theme.Room));
        count.Add<Shape>(static shape => shape.Style = Theme.Badge);
        var amount = count.Text("", Theme.OnGlass with { Size = 30 });
        amount.Object.Filling();
        var place = power.Object;
        return home.Add<PowerUpUnlockAnimation>(view =>
        {
            view.powerUpBase = power;
            view.powerUpIcon = place;
            view.powerUpAmount = amount.Object.Add<UpdatableValueSimple>(value =>
            {
                value.valueText = amount;
                value.SetFormatNumber(new CustomFormat(static number => $"x{number}"));
            });
            view.powerUpAnimationTransitions = stage.Popping();
            view.powerUpScreenTranstion = shown;
            view.powerUpTranstion = place.Popping();
            shown.SetState(false);
        });
    }

    public static void RegisterSample(World world) => SamplePage.Register(world, Sample, static _ => { }, static () =>
    {
        var home = Canvas.Create("new help").Object;
        var helps = PowerUpHolder.Build(home, GameplayType.CLASSIC, []);
        helps.transition.SetState(true);
        var power = helps.Object.GetInBranch<CalculatorPowerUp>(withInactive: true)!;
        power.references.powerUpPage.DoPageOpen();
        Build(home, power, "power_up_calculator").DoAnimation();
    });
}
