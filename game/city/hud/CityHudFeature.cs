namespace Vantor;

/// <summary>What the player sees over the city: level, worth, balances, the way to the options, and the city's own page.</summary>
public sealed class CityHudFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<CityScreens>(world);
        ScenePages.SetTopBar(world, BuildTopBar);
        ScenePages.Add(world, new(CityPages.Main, CityMainPage.Build)
        {
            KeepsTopBar = true,
            HearsEvents = true,
        });
    }

    static UIPage BuildTopBar(SceneObject canvas)
    {
        var screen = canvas.Child("top hud").Filling();
        TopHud.Build(screen, static () => Send(new TriggerOpenPopup(CityPages.Settings)));
        var fade = screen.Add<CanvasGroupTransition>();
        // a visitor never sees his own balances over another town
        fade.SetState(false);
        return screen.Add<UIPage>(page => page.transitions = [fade]);
    }
}
