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
        var fade = screen.Add<TopBarFade>();
        fade.SetState(doEnable: false);
        return screen.Add<UIPage>(page => page.transitions = [fade]);
    }

    /// <summary>Fades the top bar. It stays while the camera flies to a building whose page shows the bar again, so that it doesn't blink.</summary>
    sealed class TopBarFade : CanvasGroupTransition
    {
        const float FlightSeconds = 0.9f;

        protected override void Apply(bool doEnable, bool animated)
        {
            exitDelay = GameData.Pages.currentPage == CityPages.EmptyPage ? FlightSeconds : 0;
            base.Apply(doEnable, animated);
        }
    }
}
