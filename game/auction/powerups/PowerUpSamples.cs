namespace Vantor.UI;

/// <summary>What is rarely seen of the helps, to look at: <c>./play --page IN_POWER_UP_OFFER</c>.</summary>
static class PowerUpSamples
{
    public static void Register(World world)
    {
        SamplePage.Register(world, PowerUpBundleOffer.PageName, static _ => { }, static () =>
        {
            var page = PowerUpBundleOffer.Build(Home());
            page.Object.GetInParents<PowerUpBundleOffer>()!.Fill("power_up_bundle_classic", "");
            page.DoPageOpen();
        });
        SamplePage.Register(world, PowerUpGuides.Kick, static _ => { }, static () => PowerUpGuides.Build(Home()).DoPageOpen());
        SamplePage.Register(world, "power_up_new", static _ => { }, static () =>
        {
            var home = Home();
            var helps = PowerUpHolder.Build(home, GameplayType.CLASSIC, []);
            helps.transition.SetState(true);
            var power = helps.Object.GetInBranch<CalculatorPowerUp>(withInactive: true)!;
            power.references.powerUpPage.DoPageOpen();
            PowerUpUnlockAnimation.Build(home, power, "power_up_calculator").DoAnimation();
        });
    }

    static SceneObject Home() => Canvas.Create("sample", LastingSystems.GainsOrder).Object;
}
