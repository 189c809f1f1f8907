namespace Vantor;

/// <summary>What the player sees over the city: level, worth, balances, and the way to the options.</summary>
public sealed class CityHudFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<CityScreens>(world);
        CityScreens.Add(world, "top bar", Build);
    }

    static UIPage Build(SceneObject canvas)
    {
        var screen = canvas.Child("city hud").Filling();
        TopHud.Build(screen, static () => Send(new TriggerOpenPopup(PopupSettings.PageName)));
        var fade = screen.Add<CanvasGroupTransition>();
        return screen.Add<UIPage>(page =>
        {
            page.showOn = [CityPages.Main, .. CityPages.OfOneThing];
            page.transitions = [fade];
        });
    }
}
