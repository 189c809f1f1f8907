namespace Vantor;

/// <summary>Registers the city's main page, and the top bar with the player's level and balances.</summary>
public sealed class CityHudFeature : IFeature
{
    public void AddTo(World world)
    {
        ScenePages.SetTopBar(world, BuildTopBar);
        ScenePages.AddPage(world, new(CityPages.Main, CityMainPage.Build)
        {
            KeepsTopBar = true,
            IsCreatedInAdvance = true,
        });
    }

    static UIPage BuildTopBar(SceneObject canvas)
    {
        var screen = canvas.AddChild("top hud").FillParent();
        TopHudBuilder.Build(screen, static () => Send(new TriggerOpenPopup(CityPages.Settings)));

        // the top bar stays hidden until a page with KeepsTopBar opens. Otherwise, it would also appear over other players' cities
        var fade = screen.Add<CanvasGroupTransition>();
        fade.SetState(doEnable: false);
        return screen.Add<UIPage>(page => page.transitions = [fade]);
    }
}
